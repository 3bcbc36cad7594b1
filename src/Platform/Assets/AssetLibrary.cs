using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Assets;

/// <summary>
/// What is made by code and found by path: templates, meshes, materials, sprites, sounds. Each is made when it is first
/// asked for and then shared. Kinds have names of their own: a template and a material may have the same path.
/// </summary>
public sealed class AssetLibrary
{
    readonly Dictionary<(Type Kind, string Path), Entry> entries = [];
    readonly Dictionary<Type, Func<object>> standIns = [];
    readonly HashSet<(Type, string)> reported = [];

    sealed class Entry(Func<object> make)
    {
        object? made;
        WeakReference? loose;

        public object Asset => made ??= make();

        public void Loosen() => (loose, made) = (made is null ? null : new WeakReference(made), null);

        public void Hold() => made ??= loose?.Target;
    }

    /// <summary>A path given twice is a fault of whoever registers.</summary>
    public void Add<T>(string path, Func<T> make)
        where T : class
    {
        if (!AssetPath.IsValid(path))
            throw new ArgumentException($"'{path}' is no path of an asset", nameof(path));
        if (!entries.TryAdd((typeof(T), path), new Entry(make)))
            throw new ArgumentException($"There is a {typeof(T).Name} '{path}' already", nameof(path));
    }

    public void AddTemplate(string path, Func<SceneObject> build) => Add(path, () => new Template(path, build));

    /// <summary>What is seen in place of a missing one of this kind; made once, when it is first needed.</summary>
    public void AddStandIn<T>(Func<T> make)
        where T : class
    {
        var entry = new Entry(make);
        standIns[typeof(T)] = () => entry.Asset;
    }

    public bool Has<T>(string path)
        where T : class => entries.ContainsKey((typeof(T), path));

    /// <summary>None when there is no such asset; the log tells its path once.</summary>
    public T? Find<T>(string path)
        where T : class
    {
        if (entries.TryGetValue((typeof(T), path), out var entry))
            return (T)entry.Asset;
        if (reported.Add((typeof(T), path)))
            Log.Warning($"There is no {typeof(T).Name} '{path}'");
        return null;
    }

    /// <summary>For what has to show something: a missing asset gives the stand-in of its kind.</summary>
    public T FindOrStandIn<T>(string path)
        where T : class => Find<T>(path) ?? StandIn<T>();

    public T StandIn<T>()
        where T : class =>
        standIns.TryGetValue(typeof(T), out var standIn)
            ? (T)standIn()
            : throw new InvalidOperationException($"Nothing stands in for a missing {typeof(T).Name}");

    /// <summary>
    /// Forgets what nobody uses any more; asked for again, it is made anew. Collects all memory, so that it is seen.
    /// </summary>
    public void ReleaseUnused()
    {
        foreach (var entry in entries.Values)
            entry.Loosen();
        GC.Collect();
        foreach (var entry in entries.Values)
            entry.Hold();
    }

    /// <summary>All paths of one kind, in the order in which they were registered.</summary>
    public IEnumerable<string> PathsOf<T>()
        where T : class => entries.Keys.Where(static key => key.Kind == typeof(T)).Select(static key => key.Path);
}
