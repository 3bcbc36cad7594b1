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
    readonly Dictionary<Type, Func<object>> placeholders = [];
    readonly HashSet<(Type, string)> reported = [];

    sealed class Entry(Func<object> factory)
    {
        object? instance;
        WeakReference? weak;

        public object Asset => instance ??= factory();

        public void Weaken() => (weak, instance) = (instance is null ? null : new WeakReference(instance), null);

        public void Restore() => instance ??= weak?.Target;
    }

    /// <summary>Registers a factory. Throws if the path is invalid or already registered for this type.</summary>
    public void Add<T>(string path, Func<T> factory)
        where T : class
    {
        if (!AssetPath.IsValid(path))
            throw new ArgumentException($"'{path}' is not a valid asset path", nameof(path));
        if (!entries.TryAdd((typeof(T), path), new Entry(factory)))
            throw new ArgumentException($"There is a {typeof(T).Name} '{path}' already", nameof(path));
    }

    public void AddTemplate(string path, Func<SceneObject> build) => Add(path, () => new Template(path, build));

    /// <summary>Registers the placeholder for missing assets of this type, created on first use.</summary>
    public void AddPlaceholder<T>(Func<T> factory)
        where T : class
    {
        var entry = new Entry(factory);
        placeholders[typeof(T)] = () => entry.Asset;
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
    public T FindOrPlaceholder<T>(string path)
        where T : class => Find<T>(path) ?? Placeholder<T>();

    public T Placeholder<T>()
        where T : class =>
        placeholders.TryGetValue(typeof(T), out var placeholder)
            ? (T)placeholder()
            : throw new InvalidOperationException($"No placeholder is registered for {typeof(T).Name}");

    /// <summary>
    /// Evicts unreferenced assets from the cache; they are recreated on demand. Forces a full garbage collection, so it
    /// causes a hitch.
    /// </summary>
    public void ReleaseUnused()
    {
        foreach (var entry in entries.Values)
            entry.Weaken();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        foreach (var entry in entries.Values)
            entry.Restore();
    }

    /// <summary>All paths of one type, in registration order.</summary>
    public IEnumerable<string> PathsOf<T>()
        where T : class => entries.Keys.Where(static key => key.Kind == typeof(T)).Select(static key => key.Path);
}
