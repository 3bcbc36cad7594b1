using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;

namespace Emberhold.Client.Common.Pools;

/// <summary>Owner of a group of pools.</summary>
public enum CacheType
{
    /// <summary>Pools that live as long as the game.</summary>
    GUI = 0,

    /// <summary>Pools of the current location or map.</summary>
    Object = 1,

    Shop = 2,
}

/// <summary>Registry of object pools. A scene adds its pools when it loads and removes them when it unloads.</summary>
public sealed class ObjectsCacheManager : ComponentManagerBase
{
    readonly Dictionary<CacheType, ObjectsCacheItem> groups = [];
    ObjectsCacheItem? guiPools;

    /// <summary>Called again for each loaded player.</summary>
    public override void Init(IGameRoot game)
    {
        Dispose();
        guiPools ??= ObjectsCacheItem.CreateCacheItem(Object, nameof(CacheType.GUI));
        Add(CacheType.GUI, guiPools);
    }

    public override void Dispose()
    {
        foreach (var group in groups.Values)
            group.Dispose();
        groups.Clear();
    }

    public void Add(CacheType type, ObjectsCacheItem group) => groups.Add(type, group);

    /// <summary>Removes a scene's pools. Loading another player may have removed them already.</summary>
    public void Remove(CacheType type)
    {
        if (groups.Remove(type, out var group))
            group.Dispose();
    }

    public bool Contains(CacheType type, string key) => groups.TryGetValue(type, out var group) && group.Contains(key);

    /// <summary>Takes an item in the state it was released in. The caller disposes it to return it.</summary>
    public T Take<T>(CacheType type, string key)
        where T : PoolItemController => (T)groups[type].Take(key);

    /// <summary>Returns an item to the pool it was taken from.</summary>
    public static void Release(PoolItemController item) => item.Dispose();
}
