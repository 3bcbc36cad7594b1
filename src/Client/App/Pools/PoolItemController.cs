using Emberhold.Client.Ui.Kit;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Pools;

/// <summary>
/// Something that is used again and again: an arrow, a bar above a head. Whoever took it disposes it, and it goes back to
/// where it came from.
/// </summary>
public class PoolItemController : ControllerBase
{
    ObjectPoolController? home;

    /// <summary>Gives it back, once; from then on it may be somebody else's.</summary>
    public override void Dispose()
    {
        var pool = home;
        home = null;
        // What went with its scene comes back to no pool.
        if (pool is not null && this.Exists())
            pool.Release(this);
    }

    /// <summary>Makes it ready for the next one: a pool hands it out as it lies.</summary>
    public virtual void Prepare() { }

    internal void Leave(ObjectPoolController pool) => home = pool;
}
