/*
 * Holds one scene's pools in a dictionary by key and passes takes, prewarming and removal on to
 * them. Prebuilt pools enter through FillScreenPool, others when AddToPool first meets their key.
 * Disposal ends each pool, so items still in use are destroyed on release instead of queued.
 */
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Pools;

/// <summary>A scene's object pools, by key.</summary>
public sealed class ObjectsCacheItem : ControllerBase
{
    readonly Dictionary<string, ObjectPoolController> pools = [];

    /// <summary>Pools prebuilt with the scene.</summary>
    public List<ObjectPoolController> Cache { get; init; } = [];

    public static ObjectsCacheItem CreateCacheItem(SceneObject parent, string name) =>
        new SceneObject($"{name} ObjectsCacheItem", parent).AddComponent<ObjectsCacheItem>();

    /// <summary>Initializes the prebuilt pools; call before taking items.</summary>
    public void FillScreenPool()
    {
        foreach (var pool in Cache)
        {
            // Run this once per scene: Init queues the prebuilt instances, so a second run would
            // hand the same instance to two takers.
            pool.Init(Object);
            pools[pool.Key] = pool;
        }
        CallInited();
    }

    /// <summary>Prewarms a pool, creating it if needed.</summary>
    public void AddToPool(string key, string templatePath, int count)
    {
        if (!pools.TryGetValue(key, out var pool))
        {
            pools[key] = pool = new ObjectPoolController(key, templatePath);
            pool.Init(Object);
        }
        pool.Add(count);
    }

    public void RemoveFromPool(string key, int count) => pools[key].Remove(count);

    public bool Contains(string key) => pools.ContainsKey(key);

    /// <summary>
    /// An unknown key throws KeyNotFoundException; check Contains first.
    /// </summary>
    public PoolItemController Take(string key) => pools[key].Take();

    protected override void OnDispose()
    {
        foreach (var pool in pools.Values)
            pool.Dispose();
        pools.Clear();
    }
}
