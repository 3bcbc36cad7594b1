using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Ticking;

namespace Emberhold.Game.ModelViews;

/// <summary>Ticks once per second of game time; drives on-screen countdowns.</summary>
public sealed class SecondsRateModelView : IDisposable
{
    public event Action? OnTick;

    public void CallTick() => OnTick?.Invoke();

    public void Dispose() => OnTick = null;
}

/// <summary>Ticks the views once in the first frame of each new second, even if several seconds have passed.</summary>
public sealed class SecondsRateSystem(ITsNow tsNow) : System<SecondsRateModelView>("time_seconds")
{
    long lastTs;

    public override void Update(double deltaTime)
    {
        var ts = tsNow.Now.ToLong();
        if (ts == lastTs)
            return;
        lastTs = ts;
        base.Update(deltaTime);
    }

    protected override void Update(SecondsRateModelView item, double deltaTime) => item.CallTick();
}
