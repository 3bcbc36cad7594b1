using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;

namespace Emberhold.Client.App.Pools;

/// <summary>Whose pools they are.</summary>
public enum CacheType
{
    /// <summary>Those of the game itself.</summary>
    GUI = 0,

    /// <summary>Those of the place or the map that the player is in.</summary>
    Object = 1,

    Shop = 2,
}

/// <summary>
/// What appears and disappears often is taken from here and given back, instead of being made anew each time. A scene
/// brings its pools along and takes them with it.
/// </summary>
public sealed class ObjectsCacheManager : ComponentManagerBase
{
    readonly Dictionary<CacheType, ObjectsCacheItem> groups = [];
    ObjectsCacheItem? own;

    /// <summary>Again for each player.</summary>
    public override void Init(IGameRoot game)
    {
        Dispose();
        own ??= ObjectsCacheItem.CreateCacheItem(Object, nameof(CacheType.GUI));
        Add(CacheType.GUI, own);
    }

    public override void Dispose()
    {
        foreach (var group in groups.Values)
            group.Dispose();
        groups.Clear();
    }

    public void Add(CacheType type, ObjectsCacheItem group) => groups.Add(type, group);

    /// <summary>The scene goes. A new player may have taken its pools away before.</summary>
    public void Remove(CacheType type)
    {
        if (groups.Remove(type, out var group))
            group.Dispose();
    }

    public bool Contains(CacheType type, string key) => groups.TryGetValue(type, out var group) && group.Contains(key);

    /// <summary>As it lay when it was given back; whoever takes it disposes it.</summary>
    public T Take<T>(CacheType type, string key)
        where T : PoolItemController => (T)groups[type].Take(key);
}
