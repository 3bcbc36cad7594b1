using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>
/// What the game makes copies of. The function builds one tree, asleep, with its references filled in; copies share
/// meshes and materials because the function takes them from where they are made once.
/// </summary>
public sealed class Template(string path, Func<SceneObject> build)
{
    public string Path { get; } = path;

    /// <summary>Hangs a copy under the parent, its own local pose kept; it is awake when this returns.</summary>
    public SceneObject Create(SceneObject parent)
    {
        var copy = Build();
        copy.SetParent(parent);
        return copy;
    }

    /// <summary>Stands a copy at the top of the scene that is being played.</summary>
    public SceneObject Create()
    {
        var copy = Build();
        copy.MoveTo(World.Current.Scene);
        return copy;
    }

    /// <summary>The place is counted from the parent, if one is given.</summary>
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

    /// <summary>A copy, and the component on its top that the caller works with.</summary>
    public T Create<T>(SceneObject parent)
        where T : class => Part<T>(Create(parent));

    public T Create<T>()
        where T : class => Part<T>(Create());

    T Part<T>(SceneObject copy)
        where T : class =>
        copy.GetComponent<T>() ?? throw new InvalidOperationException($"Template {Path} has no {typeof(T).Name}");

    SceneObject Build()
    {
        var copy = build();
        if (copy.World is not null)
            throw new InvalidOperationException($"Template {Path} gave a tree that is already awake");
        return copy;
    }
}
