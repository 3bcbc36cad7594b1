using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Net.Start;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Telemetry;

/// <summary>
/// Gameplay-facing analytics API. Events are only logged locally. Safe to call before <see cref="Init"/>, when there is
/// no player yet.
/// </summary>
public sealed partial class AnalyticsManager : IAnalyticsManager, ISessionEndSink, IDisposable
{
    const string FirstTimeEvent = "first_time_event";
    const string LastGameActionKey = "analitycs_last_game_action";
    const string LastLocationMovementType = "analitycs_last_location_movement_type";
    const double InventoryEventInterval = 60;

    static readonly Dictionary<string, string> AttributionConversionParams = new() { ["amount"] = "1" };

    readonly Dictionary<(string, string, string), StatsServiceSender> statsServiceSenders = [];
    readonly ThrottledAnalyticsSender throttle = new();

    IGameRoot? game;
    StatsServiceAdapter? stats;
    CombatAnalyticsTracker? combat;
    bool sendAdditionalStatsEvents;
    bool firstGameActionSent;

    public IAttributionAdapter Attribution { get; init; } = new AttributionDisabledAdapter();

    /// <summary>Frame-rate measurement for location visits; null when headless.</summary>
    public ILocationMeasurement? LocationMeasurement { get; set; }

    static CloudAnalyticsService? Events => CloudServicesAdapter.Instance.AnalyticsService;

    /// <summary>A/B bucket of this device, 0 or 1.</summary>
    public int AbVersion => stats is null ? 0 : TextHash.Of(stats.StatsDeviceId) & 1;

    /// <summary>Unread support messages.</summary>
    public int CountMessage { get; private set; }

    public void SetUnreadMessagesCount(int count) => CountMessage = count;

    public void ClearMessageCount() => CountMessage = 0;

    /// <summary>Called once the player is loaded, and again on every restart.</summary>
    public void Init(IGameRoot game, ConnectionInfo settings)
    {
        this.game = game;
        sendAdditionalStatsEvents = settings.SendAdditionalStatsEvents;
        stats = settings.SendStatsEvents ? new StatsServiceAdapter(World.Current.Preferences) : null;
        combat?.Dispose();
        combat = GameEventBus.Instance is { } bus ? new CombatAnalyticsTracker(bus, this) : null;
        throttle.Reset();
        ClearMessageCount();
        AnalyticsService.SetGlobalKey("is_test_user", "false");
        AnalyticsService.SetGlobalKey("player_level", $"{GetPlayerLevel() ?? 0}");
        Events?.InitTrack("identity_set");
        SendCustomEvent("stats_version", "set", $"{AbVersion}");
    }

    public void Dispose()
    {
        combat?.Dispose();
        combat = null;
    }

    /// <summary>One-based level; null while there is no player.</summary>
    public int? GetPlayerLevel() =>
        game?.Player?.TryGet<IResourceCollection>("resources") is { } resources
        && resources.TryGetValue("experience", out var resource)
        && resource is ExperienceResource experience
            ? experience.CurrentLevelIndex + 1
            : null;

    /// <summary>Returns the location's label in events.</summary>
    public string GetLocationAlias(string locationId) =>
        game?.References.Analytics.GlobalMapLocationAliases.GetValueOrDefault(locationId) ?? locationId;

    /// <summary>Sends an event to the stats service. Does nothing without a player.</summary>
    public void SendCustomEvent(string category, string action, string label, int value = 1, string subLabel = "")
    {
        if (GetPlayerLevel() is { } level)
            stats?.SendCustomEvent(category, action, label, value, subLabel, level);
    }

    /// <summary>Sends a stats event requested by static data.</summary>
    /// <param name="sendToStats">Sends it even when additional stats events are disabled.</param>
    public void CustomTrack(bool sendToStats, string category, string action, string label, int value, string subLabel)
    {
        if (sendToStats || sendAdditionalStatsEvents)
            SendCustomEvent(category, action, label, value, subLabel);
    }

    /// <summary>Sends a throttled stats event: immediately, then at most once per interval.</summary>
    public void AddStatsServiceSender(string category, string action, string label, int amount, float waitSeconds)
    {
        if (!statsServiceSenders.TryGetValue((category, action, label), out var sender))
            statsServiceSenders[(category, action, label)] = sender = new StatsServiceSender(
                () => SendCustomEvent(category, action, label, amount),
                waitSeconds
            );
        sender.Send();
    }

    /// <summary>Returns true only the first time on this device.</summary>
    public static bool IsFirstEventOccur(string key)
    {
        var preferences = World.Current.Preferences;
        if (preferences.Has($"analytics_{key}"))
            return false;
        preferences.SetInt($"analytics_{key}", 1);
        return true;
    }

    /// <summary>Reports this session's first action and the one stored by the previous session.</summary>
    public void CheckFirstGameAction(string eventName)
    {
        if (firstGameActionSent)
            return;
        firstGameActionSent = true;
        var preferences = World.Current.Preferences;
        if (preferences.Has(LastGameActionKey))
            SendAdditional("event_distribution", "exit_event", preferences.GetText(LastGameActionKey));
        SendAdditional("event_distribution", "entry_event", eventName);
        preferences.SetText(LastGameActionKey, eventName);
    }

    void SendAdditional(string category, string action, string label, int value = 1, string subLabel = "") =>
        CustomTrack(false, category, action, label, value, subLabel);

    void SendOnce(string key, string action, string label, string subLabel = "")
    {
        if (IsFirstEventOccur(key))
            SendAdditional(FirstTimeEvent, action, label, 1, subLabel);
    }
}
