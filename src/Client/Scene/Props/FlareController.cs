using Emberhold.Client.Common.Pools;
using Emberhold.Platform.Drawing;

namespace Emberhold.Client.Scene.Props;

/// <summary>The pooled effects of a signal flare. Its action view moves the object.</summary>
public sealed class FlareController : PoolItemController
{
    public const string PoolKey = "flare";

    public Particles Bullet { get; set; } = null!;

    public Particles Hitting { get; set; } = null!;

    public Particles HittingFire { get; set; } = null!;

    public Particles MissFire { get; set; } = null!;

    public override void Prepare()
    {
        Bullet.Stop();
        HittingFire.Stop();
        MissFire.Stop();
        Hitting.Stop();
    }
}
