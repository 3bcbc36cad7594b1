/*
 * Subscribes to kill events in the constructor and passes each one to the analytics manager until
 * Dispose unsubscribes the same handler, so the owner must call Dispose to end the forwarding.
 */
using Emberhold.Game.Model.Entities.Events;

namespace Emberhold.Game.Telemetry;

/// <summary>Forwards kill events to analytics.</summary>
public sealed class CombatAnalyticsTracker : IDisposable
{
    readonly GameEventBus eventBus;
    readonly AnalyticsManager analytics;

    public CombatAnalyticsTracker(GameEventBus eventBus, AnalyticsManager analytics)
    {
        this.eventBus = eventBus;
        this.analytics = analytics;
        eventBus.Subscribe<KillEvent>(OnKill);
    }

    public void Dispose() => eventBus.Unsubscribe<KillEvent>(OnKill);

    void OnKill(KillEvent kill) => analytics.SendCombatKill(kill);
}
