/*
 * Checks what analytics writes to the log, line by line. The constructor subscribes to the log and
 * collects each text in one list; Start puts in a fresh cloud adapter, initialises it and then the
 * manager with the given settings, and Take returns the lines and empties the list, so an
 * assertion sees only what came after the last Take. Simulated time stands still until Advance
 * steps it and ticks the world. The log, the event bus and the cloud adapter are static, so
 * Dispose has to undo what the tests did to them.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Telemetry;

public sealed class AnalyticsTests : IDisposable
{
    /// <summary>
    /// Only the perk fast, the trigger lift and the label for home are listed, so tests can use
    /// other ids as unknown ones. Events that use the label show Home where the caller passed home.
    /// </summary>
    const string References = """
        {
            "analytics": {
                "analityc_actions": {},
                "perks": ["fast"],
                "triggers": ["lift"],
                "global_map_location_labels": { "home": "Home" }
            },
            "locations": { "home": {} },
            "resources": {
                "experience": { "type": "experience", "modifier": 1, "levels": [{ "experience": 10 }, { "experience": 20 }] },
                "bunker_a_hardmode": { "type": "static_resource" }
            }
        }
        """;

    readonly SteppedTime time = new();
    readonly World world;
    readonly TestGame game = new(References);
    readonly AnalyticsManager analytics = new();
    readonly List<string> lines = [];

    public AnalyticsTests()
    {
        world = new World(time);
        game.Player.Add<IResourceCollection>(
            "resources",
            new ResourceCollection(game.References.ResourceDescriptions, [])
        );
        GameEventBus.Init();
        Log.Written += OnLog;
    }

    /// <summary>The event format that consumers rely on: names and field order.</summary>
    const string Catalogue = """
        network action=ping ping=41.5 loss=0.25
        network action=disconnect reason=timeout phase=boot mid=false
        character action=set_name name="Ann = \u0022A\u0022\n"
        character action=death location=Home death_cause=wolf
        character action=customization gender=woman
        map action=location_enter location=Home
        map action=location_leave location=Home reason=death perf_dist_skip=not_active
        map action=location_change location=farm move_type=1 energy_before=90 energy_cost=12
        map action=speed_up location=home energy=12
        map action=scene_load scene_id=play location_id= duration_ms=900 engine_alive_ms=5000
        location action=flood location=Home
        inventory action=full_pickup stack_type=wood attempted_item_id=log location_id=home
        inventory action=full_loot loot_source=chest blocked_items_count=3 location_id=home
        craft id=axe
        builder action=upgrade id=wall category=walls tier=2 location=
        builder action=collection_finalize id=barn
        pet action=add rank=2 perks="fast, calm"
        quest action=take id=q1
        ads action=ad_load ad_unit_name=energy
        ad_impression ad_unit_name=energy
        spend_virtual_currency item_name=workbench_oven_skip virtual_currency_name=coins value=5
        shop action=use_transaction item_id=pack transaction_id=o1 time=77
        tutorial_begin
        tutorial_complete step=fire
        combat action=kill killer_type=pet killer_avatar=dog enemy_type=wolf location_id=home
        combat action=kill killer_type=pet killer_avatar=dog enemy_type=wolf location_id=home location_type=base
        combat action=kill killer_type=pet killer_avatar=dog enemy_type=wolf location_id=home weapon_id=axe location_type=base
        session action=end reason=normal duration_ms=5 unconfirmed_saves_at_end=2
        session action=end reason=idle_quit duration_ms=5 unconfirmed_saves_at_end=2 idle_ms_before_quit=0 idle_subtype=alone
        init action=load_source save_source=server is_new_player=false local_ts=9 server_ts=10 ts_gap=-1 local_level=2 server_level=3 selected_marker=4
        shop action=retry_blocked item_id=pack transaction_id= reason= message=
        perf action=frame_segment location=aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa
        """;

    /// <summary>
    /// Call number n must produce line n of the catalogue, so a new call needs its line at the same
    /// place. Several calls pin down edge cases: a null scene location is written as an empty
    /// field, while kills leave out an empty weapon or location type; an idle time of -1 is left
    /// out but 0 is written; the times 9.5 and 10.9 come out as 9 and 10.
    /// </summary>
    static readonly Action<AnalyticsManager>[] Calls =
    [
        a => a.PingEvent(41.5, 0.25),
        a => a.DisconnectEvent("timeout", "boot", false),
        a => a.SetName("Ann = \"A\"\n"),
        a => a.SendPlayerDeath("home", "wolf"),
        a => a.CustomizationUse("woman"),
        a => a.EnterLocation("home"),
        a => a.LeaveLocation("home", "death"),
        a => a.ChangeGlobalMapLocation("farm", 1, 90, 12),
        a => a.GlobalMapSpeedUpMovement("home", 12),
        a => a.TrackSceneLoad("play", null, 900, 5000),
        a => a.LocationEvent("flood", "home"),
        a => a.SendInventoryFullPickup("wood", "log", "home"),
        a => a.SendInventoryFullLoot("chest", 3, "home"),
        a => a.SendCraftItem("axe"),
        a => a.SendBuilderUpgrade("wall", "walls", 2),
        a => a.CollectionFinalize("barn"),
        a => a.PetsTrack("add", 2, ["fast", "calm"]),
        a => a.SendQuestTake("q1"),
        a => a.SendActionAds("energy", "load"),
        a => a.SendActionAds("energy", "full"),
        a => a.SendWorkbenchSkip("oven", 5),
        a => a.SendUseTransaction("pack", "o1", 77),
        a => a.LogAnalyticsEvent(AnalyticsEventName.TutorialBegin, null),
        a =>
            a.LogAnalyticsEvent(
                AnalyticsEventName.TutorialComplete,
                new Dictionary<string, string> { ["step"] = "fire" }
            ),
        a => a.SendCombatKill(Kill("", "")),
        a => a.SendCombatKill(Kill("", "base")),
        a => a.SendCombatKill(Kill("axe", "base")),
        a => a.Send(new SessionEndPayload("normal", 5, -1, "", 2)),
        a => a.Send(new SessionEndPayload("idle_quit", 5, 0, "alone", 2)),
        a => a.TrackInitLoadSource(new LoadedSaveContext(3, 4, SaveSource.Server), false, 9.5, 10.9, 2, 3),
        _ => AnalyticsService.TrackPurchaseFailure("retry_blocked", "pack", null, null, null),
        _ => AnalyticsService.TrackPerf(("action", "frame_segment"), ("location", new string('a', 101))),
    ];

    [Fact]
    public void EventsMatchCatalogue()
    {
        Start("{}");
        foreach (var call in Calls)
            call(analytics);
        Assert.Equal(Catalogue.Split('\n').Select(line => $"event {line}"), Take());
    }

    [Fact]
    public void ReportsEachLevelGained()
    {
        Start("""{ "send_stats_events": true, "send_additional_stats_events": true }""");
        // Going from 2 to 4 gains two levels, each shown one higher: 3 as 4 and 4 as 5. Each has
        // its own three lines, but the user property is set once, with the last level.
        analytics.LevelUp(2, 4, "home");
        Assert.Equal(
            [
                "stats hero/level_up/Home/4/ lvl=1",
                "stats level_up 4",
                "event level_up level=4",
                "stats hero/level_up/Home/5/ lvl=1",
                "stats level_up 5",
                "event level_up level=5",
                "user_property player_level=5",
            ],
            Take()
        );
    }

    [Fact]
    public void FrequentEventsAreThrottled()
    {
        Start("""{ "send_stats_events": true }""");
        void Pickup(string type) => analytics.SendInventoryFullPickup(type, "log", "home");
        void Count() => analytics.AddStatsServiceSender("hero", "run", "", 1, 10);
        Pickup("wood");
        Pickup("wood");
        Pickup("stone");
        // The second wood is dropped but stone passes, so the limit holds for each stack type and
        // not for the event as a whole.
        Assert.Equal(2, Take().Length);
        Count();
        Count();
        Count();
        Assert.Single(Take());
        // Of the three counts only one line was written at once; the rest come out as a single
        // line while time passes, with no further call.
        Advance(61);
        Assert.Single(Take());
        Count();
        Pickup("wood");
        Assert.Equal(2, Take().Length);
    }

    [Fact]
    public void FirstTimeEventsAreSentOncePerDevice()
    {
        Start("""{ "send_stats_events": true }""");
        analytics.SendOpenShopDialogWindow();
        Start("""{ "send_stats_events": true, "send_additional_stats_events": true }""");
        // The second Start discarded whatever the first opening wrote. The opening is still
        // remembered after the new Init, so this call is silent even with the additional events
        // turned on.
        analytics.SendOpenShopDialogWindow();
        analytics.PerkClick("unlisted");
        analytics.BunkerTrigger("unlisted");
        Assert.Empty(Take());
        analytics.PerkClick("fast");
        analytics.PerkClick("fast");
        analytics.BunkerTrigger("lift");
        Assert.Equal(["stats first_time_event/click/fast/1/ lvl=1", "stats bunker/trigger/lift/1/ lvl=1"], Take());
    }

    /// <summary>
    /// The cases show how values are filled in: the label argument new replaces old from the data,
    /// a missing action leaves an empty part between two slashes, 2.9 is cut to 2, a null parameter
    /// becomes an empty field and a location id is replaced by its label.
    /// </summary>
    [Theory]
    [InlineData(
        """{ "type": "analytics", "category": "fire", "label": "old", "value_amount": 2.9 }""",
        "stats fire//new/2/ lvl=1"
    )]
    [InlineData("""{ "type": "analytics", "value_amount": 1, "send_to_stats": false }""", "")]
    [InlineData(
        """{ "type": "analytics_event", "event": "tutorial_begin", "params": { "step": 3, "none": null } }""",
        "event tutorial_begin step=3 none="
    )]
    [InlineData(
        """{ "type": "cloud_loc_analytics", "action": "flood", "location": "home" }""",
        "event location action=flood location=Home"
    )]
    [InlineData(
        """{ "type": "location_entity", "reward": { "type": "location_set_trigger", "trigger_id": "lift" } }""",
        "stats bunker/trigger/lift/1/ lvl=1"
    )]
    public void RewardsSendEvents(string reward, string expected)
    {
        Start("""{ "send_stats_events": true }""");
        // The rewards find the manager through the game root, where TestGame leaves it null.
        game.AnalyticsManager = analytics;
        Description
            .BuildTypedDescription<IReward>(JsonReader.ReadNode(reward))
            .Award(
                game.Player,
                new Arguments { ["label"] = "new", ["location"] = new LocationModel("home", game.Context, []) }
            );
        Assert.Equal(expected, string.Join('|', Take()));
    }

    [Fact]
    public void AttributionReceivesConversionEvents()
    {
        Start("{}");
        var service = new TestAttribution();
        // Attribution is set before Init on a separate manager, so the one shared by the tests
        // stays without it.
        using var attributed = new AnalyticsManager { Attribution = service };
        attributed.Init(game, Settings("""{ "send_stats_events": true }"""));
        attributed.StartAttribution("me");
        Take();
        // Raised as spring, hunters, web, and logged with the last value first:
        // web/spring/hunters.
        service.RaiseConversionData();
        attributed.SendPayingConversionEvent();
        Assert.Equal(["stats referrer web/spring/hunters"], Take());
        // Reads back the stored id, which checks that attribution was started with the same device
        // id that stats use.
        var deviceId = StatsServiceAdapter.GetOrCreateDeviceId(world.Preferences);
        Assert.Equal([$"start me {deviceId}", "paying_conversion amount=1"], service.Calls);
    }

    sealed class TestAttribution : IAttributionAdapter
    {
        public event Action<string, string, string>? ConversionDataReceived;

        public bool IsInit => true;

        public List<string> Calls { get; } = [];

        public void RaiseConversionData() => ConversionDataReceived?.Invoke("spring", "hunters", "web");

        public void Start(string userId, string otherId) => Calls.Add($"start {userId} {otherId}");

        public void SendEvent(string name, IReadOnlyDictionary<string, string> values) =>
            Calls.Add($"{name} {string.Join(' ', values.Select(value => $"{value.Key}={value.Value}"))}");

        public void SendAttributionTransaction(
            string receipt,
            string productId,
            string orderId,
            string price,
            string currencyCode
        ) => throw new NotSupportedException();
    }

    /// <param name="answer">The server's response, sent after the given delay.</param>
    [Theory]
    [InlineData("new values", 1, "activated")]
    [InlineData("nothing new", 1, "fetched_no_change")]
    [InlineData("failure", 1, "failed")]
    [InlineData("an error", 1, "failed")]
    [InlineData("nothing in time", 3600, "timeout")]
    public void RemoteValuesApplyAfterActivation(string answer, int seconds, string expected)
    {
        Start("{}");
        var server = new TestRemoteConfig(answer, seconds);
        var config = new RemoteConfigService(server);
        config.Init();
        // A tuple is evaluated from left to right, so GetInt has set isRemote before it is read as
        // the second element. Before activation the caller's default 7 is returned.
        Assert.Equal((7, false), (config.GetInt("level", 7, out var isRemote), isRemote));
        // Steps up to 1000 simulated seconds and stops at the first log line. The answer that
        // takes 3600 seconds cannot arrive in that span, so only the service's own time limit can
        // end that case.
        for (var second = 0; second < 1000 && lines.Count == 0; second++)
        {
            Advance(1);
            // Task.WhenAny completes on another thread.
            Thread.Sleep(1);
        }
        Assert.Contains($"action=remote_config result={expected} ", Assert.Single(Take()));
        var isKnown = answer == "new values";
        // Only new values bring the remote 3; in the other cases the default stays and isRemote is
        // false.
        Assert.Equal((isKnown ? 3 : 7, isKnown), (config.GetInt("level", 7, out isRemote), isRemote));
        // The remote text three is not a number, so the default is returned even after activation.
        Assert.Equal(2.5f, config.GetFloat("word", 2.5f));
    }

    /// <summary>
    /// Gives one chosen answer after a delay in simulated time, which passes only while Advance
    /// ticks the world.
    /// </summary>
    sealed class TestRemoteConfig(string answer, int seconds) : IRemoteConfig
    {
        bool isKnown;

        /// <summary>
        /// Both a failure and nothing new make FetchAndActivate return false; this status is what
        /// tells them apart.
        /// </summary>
        public string LastFetchStatus => answer == "failure" ? "failure" : "success";

        public async Task<bool> FetchAndActivate()
        {
            await Frame.Seconds(seconds);
            if (answer == "an error")
                throw new IOException(answer);
            // Assigns and returns in one step, so values become readable exactly when the fetch
            // reports a change.
            return isKnown = answer == "new values";
        }

        public string? GetValue(string key) =>
            !isKnown ? null
            : key == "level" ? "3"
            : "three";
    }

    [Fact]
    public void UnavailableServicesDropEventsButLogExceptions()
    {
        // The factory throws, so Init has to absorb the error and leave the services unavailable.
        CloudServicesAdapter.Instance = new CloudServicesAdapter(() => throw new NotSupportedException("no services"));
        CloudServicesAdapter.Instance.Init();
        analytics.Init(game, Settings("{}"));
        Take();
        foreach (var call in Calls)
            call(analytics);
        Assert.Empty(Take());
        AnalyticsService.TrackExceptionWithLog(new FormatException(), "still told");
        Assert.StartsWith("still told", Assert.Single(Take()));
    }

    [Fact]
    public void PendingKeysAreBoundedAndSurviveFailedFlush()
    {
        var pending = new PendingAnalyticsKeys();
        // Only 64 keys are kept: 0 to 63 are stored and 64 to 69 are refused. Key 5 can still be
        // changed when the store is full, and the empty key is ignored.
        for (var i = 0; i < 70; i++)
            pending.AddCrashReportKey($"{i}", "old");
        pending.AddCrashReportKey("5", "new");
        pending.AddCrashReportKey("", "nothing");
        var applied = new Dictionary<string, string>();
        // The flush fails while writing and must keep the keys for the next try.
        Assert.Throws<IOException>(() => pending.Flush((_, _) => throw new IOException(), applied.Add));
        pending.Flush(applied.Add, applied.Add);
        Assert.Equal((64, "new", false), (applied.Count, applied["5"], applied.ContainsKey("64")));
        // Dictionary.Add throws on a key it already holds, so this call passes only if the
        // successful flush emptied the store.
        pending.Flush(applied.Add, applied.Add);
    }

    [Fact]
    public void KeysSetConcurrentlyWithInitAreNotLost()
    {
        // Repeated because the race depends on timing and a single round could miss it.
        for (var start = 0; start < 200; start++)
        {
            Start("{}");
            // Start leaves an initialised adapter, so a new one is needed for keys to arrive
            // before and during its Init.
            CloudServicesAdapter.Instance = new CloudServicesAdapter();
            var worker = new Thread(() =>
            {
                for (var i = 0; i < 50; i++)
                    AnalyticsService.SetLogKey($"fact{i}", "known");
            });
            worker.Start();
            CloudServicesAdapter.Instance.Init();
            worker.Join();
            Take();

            AnalyticsService.TrackException(new FormatException());

            // The exception line carries the keys, and splitting at =known gives one piece more
            // than the number of matches. The 50 keys stay below the limit of 64 pending ones.
            Assert.Equal(50, Assert.Single(Take()).Split("=known").Length - 1);
        }
    }

    public void Dispose()
    {
        Log.Written -= OnLog;
        analytics.Dispose();
        GameEventBus.Dispose();
        // A later test would otherwise inherit the adapter set here, such as the one whose factory
        // throws.
        CloudServicesAdapter.Instance = new CloudServicesAdapter();
        game.Dispose();
        world.Dispose();
    }

    static KillEvent Kill(string weapon, string locationType) =>
        new("wolf", new HashSet<string>(), "home", locationType, KillerType.Pet, "dog", weapon);

    static ConnectionInfo Settings(string node) => new(JsonReader.ReadNode(node), "android", new ConnectionParams());

    /// <summary>
    /// The final Take also throws away lines from earlier steps of the test, so check those before
    /// calling Start again.
    /// </summary>
    void Start(string settings)
    {
        CloudServicesAdapter.Instance = new CloudServicesAdapter();
        CloudServicesAdapter.Instance.Init();
        analytics.Init(game, Settings(settings));
        Take();
    }

    /// <summary>
    /// Moves in steps of 0.1 seconds with a tick after each, so Advance(61) is 610 ticks and waits
    /// end in the order they fall due.
    /// </summary>
    void Advance(int seconds)
    {
        for (var i = 0; i < seconds * 10; i++)
        {
            time.Advance(0.1);
            world.Tick();
        }
    }

    string[] Take()
    {
        var taken = lines.ToArray();
        lines.Clear();
        return taken;
    }

    /// <summary>
    /// The level is ignored, so events and errors end up in the same list, in the order they were
    /// logged.
    /// </summary>
    void OnLog(LogLevel level, string text) => lines.Add(text);
}
