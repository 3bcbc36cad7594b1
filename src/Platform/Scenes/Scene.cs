namespace Emberhold.Platform.Scenes;

/// <summary>Objects that are loaded and unloaded together.</summary>
public sealed class Scene(string name, World world)
{
    public string Name { get; } = name;

    public World World { get; } = world;

    public bool IsLoaded { get; private set; } = true;

    public IReadOnlyList<SceneObject> Objects => Roots;

    internal List<SceneObject> Roots { get; } = [];

    /// <summary>Creates an empty, active root object.</summary>
    public SceneObject Create(string name)
    {
        var created = new SceneObject(name);
        created.MoveTo(this);
        return created;
    }

    /// <summary>Finds the first object with this name, including descendants and inactive objects.</summary>
    public SceneObject? Find(string name)
    {
        foreach (var root in Roots)
        {
            if (root.Name == name)
                return root;
            if (root.Find(name) is { } found)
                return found;
        }
        return null;
    }

    internal void Unload()
    {
        IsLoaded = false;
        while (Roots.Count > 0)
            Roots[^1].DestroyNow();
    }
}
