using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>
/// A factory for an object hierarchy. The function builds one dormant tree with its references wired up; instances
/// share cached meshes and materials.
/// </summary>
public sealed class Template(string path, Func<SceneObject> build)
{
    public string Path { get; } = path;

    /// <summary>Instantiates under the parent, keeping the local pose. The instance is awake on return.</summary>
    public SceneObject Create(SceneObject parent)
    {
        var copy = Build();
        copy.SetParent(parent);
        return copy;
    }

    /// <summary>Instantiates as a root of the current scene.</summary>
    public SceneObject Create()
    {
        var copy = Build();
        copy.MoveTo(World.Current.Scene);
        return copy;
    }

    /// <summary>Instantiates at a pose, which is local to the parent if one is given.</summary>
    public SceneObject Create(Vector3 position, Quaternion rotation, SceneObject? parent = null)
    {
        var copy = Build();
        copy.Transform.SetLocalPose(position, rotation);
        if (parent is null)
            copy.MoveTo(World.Current.Scene);
        else
            copy.SetParent(parent);
        return copy;
    }

    /// <summary>Instantiates and returns a component of the root.</summary>
    public T Create<T>(SceneObject parent)
        where T : class => RequireComponent<T>(Create(parent));

    public T Create<T>()
        where T : class => RequireComponent<T>(Create());

    T RequireComponent<T>(SceneObject copy)
        where T : class =>
        copy.GetComponent<T>() ?? throw new InvalidOperationException($"Template {Path} has no {typeof(T).Name}");

    SceneObject Build()
    {
        var copy = build();
        if (copy.World is not null)
            throw new InvalidOperationException($"Template {Path} returned an object that is already awake");
        return copy;
    }
}
