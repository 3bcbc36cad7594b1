using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Ticking;

namespace Emberhold.Game.ModelViews;

/// <summary>Ticks once in every second of the game time: for whatever counts down on the screen.</summary>
public sealed class SecondsRateModelView : IDisposable
{
    public event Action? OnTick;

    public void CallTick() => OnTick?.Invoke();

    public void Dispose() => OnTick = null;
}

/// <summary>Ticks the views in the first frame of every new second, however many seconds have gone by.</summary>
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
