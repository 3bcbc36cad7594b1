using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Events;
using Emberhold.Game.Model.Resources;
using Emberhold.Game.Net.Start;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Telemetry;

/// <summary>
/// Whom every part of the game tells what happened, in the game's own words. It makes events of that, which stay on this
/// machine. Before <see cref="Init"/> it can be called as well, and knows no player yet.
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

    /// <summary>Watches how smooth the game runs in a place; none where nothing is drawn.</summary>
    public ILocationMeasurement? LocationMeasurement { get; set; }

    static CloudAnalyticsService? Events => CloudServicesAdapter.Instance.AnalyticsService;

    /// <summary>Two halves of all devices, to try two ways of something.</summary>
    public int AbVersion => stats is null ? 0 : TextHash.Of(stats.StatsDeviceId) & 1;

    /// <summary>Called when the player is there, and again when the game begins anew.</summary>
    public void Init(IGameRoot game, ConnectionInfo settings)
    {
        this.game = game;
        sendAdditionalStatsEvents = settings.SendAdditionalStatsEvents;
        stats = settings.SendStatsEvents ? new StatsServiceAdapter(World.Current.Preferences) : null;
        combat?.Dispose();
        combat = GameEventBus.Instance is { } bus ? new CombatAnalyticsTracker(bus, this) : null;
        throttle.Reset();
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

    /// <summary>As players count, from 1; none before there is a player.</summary>
    public int? GetPlayerLevel() =>
        game?.Player?.TryGet<IResourceCollection>("resources") is { } resources
        && resources.TryGetValue("experience", out var resource)
        && resource is ExperienceResource experience
            ? experience.CurrentLevelIndex + 1
            : null;

    /// <summary>What the place is called in events.</summary>
    public string GetLocationAlias(string locationId) =>
        game?.References.Analytics.GlobalMapLocationAliases.GetValueOrDefault(locationId) ?? locationId;

    /// <summary>Counts something in the second place. Without a player nothing is counted.</summary>
    public void SendCustomEvent(string category, string action, string label, int value = 1, string subLabel = "")
    {
        if (GetPlayerLevel() is { } level)
            stats?.SendCustomEvent(category, action, label, value, subLabel, level);
    }

    /// <summary>The same for what the static data asks to count.</summary>
    /// <param name="sendToStats">Also when only the more important events are counted.</param>
    public void CustomTrack(bool sendToStats, string category, string action, string label, int value, string subLabel)
    {
        if (sendToStats || sendAdditionalStatsEvents)
            SendCustomEvent(category, action, label, value, subLabel);
    }

    /// <summary>The same for what happens again and again: at once, and then at most once in so many seconds.</summary>
    public void AddStatsServiceSender(string category, string action, string label, int amount, float waitSeconds)
    {
        if (!statsServiceSenders.TryGetValue((category, action, label), out var sender))
            statsServiceSenders[(category, action, label)] = sender = new StatsServiceSender(
                () => SendCustomEvent(category, action, label, amount),
                waitSeconds
            );
        sender.Send();
    }

    /// <summary>True once on this device.</summary>
    public static bool IsFirstEventOccur(string key)
    {
        var preferences = World.Current.Preferences;
        if (preferences.Has($"analytics_{key}"))
            return false;
        preferences.SetInt($"analytics_{key}", 1);
        return true;
    }

    /// <summary>What players do first, and what they did last when they were here before.</summary>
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
