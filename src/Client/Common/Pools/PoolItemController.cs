using Emberhold.Client.App;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Pools;

/// <summary>A pooled object, such as an arrow or a health bar. Disposing it returns it to its pool.</summary>
public class PoolItemController : ControllerBase
{
    ObjectPoolController? owner;

    /// <summary>False for a moment at the end of a scene, whose pools end before its objects.</summary>
    protected bool HasPool => owner is { IsDisposed: false };

    /// <summary>Returns the item to its pool, at most once. It must not be used afterwards.</summary>
    public override void Dispose()
    {
        base.Dispose();
        var pool = owner;
        owner = null;
        // An item destroyed with its scene is not returned.
        if (pool is not null && this.Exists())
            pool.Release(this);
    }

    /// <summary>Resets the item on release; the pool hands it out unchanged.</summary>
    public virtual void Prepare() { }

    internal void Leave(ObjectPoolController pool) => owner = pool;
}

/// <summary>A pooled view that needs the game manager while it is in use.</summary>
public class SinglePoolItemController : PoolItemController
{
    protected GameManager? Manager { get; private set; }

    public void ManagerInit(GameManager manager)
    {
        Manager = manager;
        CallInited();
    }

    public override void Dispose()
    {
        base.Dispose();
        Manager = null;
    }
}
