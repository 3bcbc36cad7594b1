using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Assets;

/// <summary>
/// Registry of code-generated assets (templates, meshes, materials, sprites, sounds), keyed by type and path. Each is
/// created lazily and cached.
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

    /// <summary>Registers a factory. Throws if the path is invalid or already registered for this type.</summary>
    public void Add<T>(string path, Func<T> make)
        where T : class
    {
        if (!AssetPath.IsValid(path))
            throw new ArgumentException($"'{path}' is not a valid asset path", nameof(path));
        if (!entries.TryAdd((typeof(T), path), new Entry(make)))
            throw new ArgumentException($"There is a {typeof(T).Name} '{path}' already", nameof(path));
    }

    public void AddTemplate(string path, Func<SceneObject> build) => Add(path, () => new Template(path, build));

    /// <summary>Registers the placeholder for missing assets of this type, created on first use.</summary>
    public void AddStandIn<T>(Func<T> make)
        where T : class
    {
        var entry = new Entry(make);
        standIns[typeof(T)] = () => entry.Asset;
    }

    public bool Has<T>(string path)
        where T : class => entries.ContainsKey((typeof(T), path));

    /// <summary>Returns null for a missing asset, and logs its path once.</summary>
    public T? Find<T>(string path)
        where T : class
    {
        if (entries.TryGetValue((typeof(T), path), out var entry))
            return (T)entry.Asset;
        if (reported.Add((typeof(T), path)))
            Log.Warning($"There is no {typeof(T).Name} '{path}'");
        return null;
    }

    /// <summary>Returns the type's placeholder for a missing asset.</summary>
    public T FindOrStandIn<T>(string path)
        where T : class => Find<T>(path) ?? StandIn<T>();

    public T StandIn<T>()
        where T : class =>
        standIns.TryGetValue(typeof(T), out var standIn)
            ? (T)standIn()
            : throw new InvalidOperationException($"No placeholder is registered for {typeof(T).Name}");

    /// <summary>
    /// Evicts unreferenced assets from the cache; they are recreated on demand. Forces a full garbage collection, so it
    /// causes a hitch.
    /// </summary>
    public void ReleaseUnused()
    {
        foreach (var entry in entries.Values)
            entry.Loosen();
        GC.Collect();
        foreach (var entry in entries.Values)
            entry.Hold();
    }

    /// <summary>All paths of one type, in registration order.</summary>
    public IEnumerable<string> PathsOf<T>()
        where T : class => entries.Keys.Where(static key => key.Kind == typeof(T)).Select(static key => key.Path);
}
