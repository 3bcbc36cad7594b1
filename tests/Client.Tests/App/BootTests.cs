using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Emberhold.Client.App;
using Emberhold.Client.App.Boot;
using Emberhold.Client.Common;
using Emberhold.Client.Ui.Customization;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Compression;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.App;

/// <summary>The process has one user folder, so nothing else may run meanwhile.</summary>
[CollectionDefinition(nameof(BootTests), DisableParallelization = true)]
[Collection(nameof(BootTests))]
public sealed class BootTests : IDisposable
{
    static readonly string[] Steps =
    [
        "disable_sending_saves_step",
        "assets_load",
        "factory_manager_init",
        "ads_manager_init",
        "load_manager_init",
        "modal_dialogs_manager_init",
        "confirm_system_requirements",
        "show_licence_dialog",
        "request_manager_init",
        "load_config",
        "frame_stats_gate_resolve",
        "beta_mode_resolve",
        "beta_save_migration",
        "ftue_dialog",
        "engine_services_init",
        "apply_config_data",
        "patch_note_loading",
        "host_connection",
        "load_references",
        "promo_transactions_observer",
        "load_player",
        "game_event_bus_init",
        "init_notifications_step",
        "engine_init",
        "quest_assist_service_init",
        "payments_manager_init",
        "use_unused_transactions",
        "social_services_init",
        "IDFA",
        "attribution_init",
        "prepare_daily_login_supply_dialog",
        "start_scene_initialization",
        "enable_sending_saves_step",
        "deep_link_init",
    ];

    static readonly GameSystemInfo Machine = new(SystemMemorySize: 8000, ProcessorCount: 8);

    readonly string userFolder = UserFolder.Path;
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("emberhold");
    readonly PreferenceStore preferences = new();
    readonly List<string> events = [];
    int startedScenes;
    TestServer server = new();
    TestWorld test = null!;
    GameManager manager = null!;

    public BootTests()
    {
        UserFolder.Path = folder.FullName;
        preferences.SetInt("license", 1);
    }

    public void Dispose()
    {
        Shutdown();
        UserFolder.Path = userFolder;
        folder.Delete(recursive: true);
    }

    [Fact]
    public void RunsStepsInOrderAndShowsFirstScene()
    {
        var progress = new List<(int, int)>();
        Launch(loader => loader.Progress += (done, total) => progress.Add((done, total)));
        Until(() => IsPlaying);
        Assert.Equal(Steps, manager.GameLoader.LastLoadStepDurations.Keys);
        Assert.Equal(Enumerable.Range(0, Steps.Length + 1).Select(done => (done, Steps.Length)), progress);
        Assert.Equal("battle", manager.GameSceneManager.CurrentScene!.View.Id);
        Assert.Equal("me", manager.Player!.Uid);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void QuitSavesLocallyAndOnServer(bool isMinimised)
    {
        Launch();
        Until(() => manager.LoadCompleted);
        manager.Player!.SetPlayerName("Ada");
        test.World.Application.SetPaused(isMinimised);
        manager.Player.Resources["experience"].SetAmount(50);
        manager.DayNightTimeManager.SetDeviceTime(useDeviceTime: false, hours: 22);
        Quit();
        var saves = manager.CryptoManager;
        Assert.Equal((0, saves.LastIssuedSaveMarker), (saves.UnconfirmedSaves, saves.LastConfirmedSaveMarker));

        Launch();
        Until(() => manager.LoadCompleted);
        Assert.Equal(("Ada", 50), (manager.Player!.Name, manager.Player.Resources["experience"].GetAmount()));
        Assert.Equal(22, manager.DayNightTimeManager.CurrentTime, tolerance: 0.5f);
    }

    [Fact]
    public void QuitWaitsUntilTheServerIsDisconnected()
    {
        Launch();
        Until(() => IsPlaying);
        var transport = server.Session.Transport;
        transport.DefersCommands = true;
        server.Session.TakeEvents();
        test.World.Application.Quit();
        var frames = 0;
        Until(() =>
        {
            // The network thread is slower than the frames.
            if (++frames % 10 == 0)
                transport.RunCommands();
            return test.World.Application.HasQuit;
        });

        Assert.Equal("closed manual_close", server.Session.Events[^1]);
    }

    [Fact]
    public void SaveMarkersOutliveEngineInit()
    {
        Launch();
        Until(() => manager.LoadCompleted);
        Quit();
        var marker = manager.CryptoManager.LastIssuedSaveMarker;
        Launch();
        Until(() => manager.LoadCompleted);
        Assert.Equal(new LoadedSaveContext(marker, 0, SaveSource.Local), manager.Context.LoadedSaveContext);
    }

    [Fact]
    public void CorruptCredentialInSaveIsRepairedFromLoginFile()
    {
        Launch();
        Until(() => manager.LoadCompleted);
        var token = manager.Player!.Auth;
        manager.Player.SetPlayerName("Ada");
        manager.Player.SetAuthSocket("me", new StringValue("secrut"));
        Quit();
        Launch();
        Until(() => IsPlaying && !manager.ModalDialogsManager!.ConnectionLostDialog.IsShow);
        Assert.Equal(("Ada", token), (manager.Player!.Name, manager.Player.Auth));
    }

    /// <param name="section">Section of the newer save that throws while the game is built from it.</param>
    [Theory]
    [InlineData("""{"player": {"trader": 5, "last_save_ts": 1e12}}""")]
    [InlineData("""{"player": {"last_save_ts": 1e12}, "locations": {"home": {"builder": 5}}}""")]
    public void SaveThatCannotBeBuiltIsPassedOverForTheNextBest(string section)
    {
        Launch();
        Until(() => manager.LoadCompleted);
        manager.Player!.SetPlayerName("Ada");
        Quit();

        server.Load = Save(section);
        Launch();
        Until(() => IsPlaying);
        Assert.Equal(
            ("Ada", SaveSource.Local),
            (manager.Player!.Name, manager.Context.LoadedSaveContext.SelectedSaveSource)
        );
        Until(() => manager.ModalDialogsManager!.ShowMessageNotifyDialog.IsShow);
        Assert.Contains("server keeps its own", manager.ModalDialogsManager!.ShowMessageNotifyDialog.Body.Text);
    }

    [Fact]
    public void FailedSaveDelaysQuittingUntilThePlayerQuitsAgain()
    {
        Launch();
        Until(() => IsPlaying);
        var saving = manager.CryptoManager.StartSaveAsync(forceAwait: true);
        Until(() => saving.IsCompleted);
        foreach (var slot in File.ReadAllLines(Path.Combine(folder.FullName, "asn.fdat")))
            Directory.CreateDirectory($"{folder.FullName}{slot}.new");

        test.World.Application.Quit();
        var message = manager.ModalDialogsManager!.ShowMessageNotifyDialog;
        Until(() => message.IsShow);
        test.Run(6);
        Assert.False(test.World.Application.HasQuit);
        Assert.False(manager.Engine.InPause);
        Quit();
    }

    [Fact]
    public void PanicPausesGameAndBlocksSaving()
    {
        Launch();
        Until(() => manager.LoadCompleted);
        manager.Player!.SetPlayerName("Ada");
        var saving = manager.CryptoManager.StartSaveAsync(forceAwait: true);
        Until(() => saving.IsCompleted);
        manager.Panic();
        manager.Player.SetPlayerName("nonsense");
        Assert.Equal((true, true), (manager.Engine.InPause, manager.ModalDialogsManager!.NotifyAndQuitDialog.IsShow));
        Quit();

        Launch();
        Until(() => manager.LoadCompleted);
        Assert.Equal("Ada", manager.Player!.Name);
    }

    [Fact]
    public void ThrowingPurchaseRecoveryStopsTheStartAndSavesNothing()
    {
        Launch(loader =>
        {
            loader.StepDone += (step, _) =>
            {
                if (step == "payments_manager_init")
                    manager.TransactionManager.Transactions.UnusedTransaction.AddItem(new(null!, "order", 0));
            };
            loader.BootFailed += (step, _) => events.Add(step);
        });
        Until(() => events.Count > 0);

        Assert.Equal(["use_unused_transactions"], events);
        Assert.Equal(
            (true, true, false),
            (manager.CryptoManager.IsHardPrevented, manager.ModalDialogsManager!.NotifyAndQuitDialog.IsShow, IsPlaying)
        );
    }

    [Fact]
    public void LowMemoryWarnsOnceAndForcesLowestQuality()
    {
        var small = new GameSystemInfo(SystemMemorySize: 899, ProcessorCount: 2);
        Launch(system: small);
        var warning = manager.ModalDialogsManager!.SystemRequirementsDialogController;
        Until(() => warning.IsShow);
        test.Run(0.6);
        warning.CheckBox.Value = true;
        warning.ConfirmButton!.Click();
        Until(() => manager.LoadCompleted);
        Assert.Equal(
            (GraphicsQuality.UltraLow, 1, 30),
            (manager.CurrentQuality.Item, test.World.Graphics.MsaaSamples, test.World.Application.TargetFrameRate)
        );
        manager.SetUse60Fps(true);
        Quit();

        Launch(system: small);
        Until(() => manager.LoadCompleted);
        Assert.Equal(60, test.World.Application.TargetFrameRate);
    }

    [Fact]
    public void SystemLanguageIsUsedUntilOverridden()
    {
        var german = Machine with { Language = "German" };
        Launch(system: german);
        Until(() => manager.LoadCompleted);
        Assert.Equal("Beenden", test.World.Texts.Translate("ui_button_quit"));
        test.World.Texts.Language = "English";
        Quit();

        Launch(system: german);
        Assert.Equal("Quit", test.World.Texts.Translate("ui_button_quit"));
        Until(() => manager.LoadCompleted);
    }

    /// <param name="dialog">The error code shown, or the dialog that opens.</param>
    [Theory]
    [InlineData("no server", "load_config no_configuration", "#02")]
    [InlineData("nonsense for a configuration", "load_config no_configuration", "#02")]
    [InlineData("a newer game is wanted", "load_config no_configuration", "update")]
    [InlineData("no gateway", "host_connection no_host", "#04")]
    [InlineData("no static data", "load_references no_references", "#05")]
    [InlineData("damaged static data", "load_references no_references", "#05")]
    [InlineData("no save is given", "", "#14")]
    [InlineData("the save is from a newer game", "load_player no_player", "update")]
    [InlineData("the server dies before the login", "", "connection lost")]
    [InlineData("the server dies after the login", "", "connection lost")]
    [InlineData("a save that nothing can be built from", "engine_init no_player", "#16")]
    [InlineData("no scene", "", "#17")]
    public void BootFailureShowsMatchingDialog(string failure, string expected, string dialog)
    {
        switch (failure)
        {
            case "no server":
                server.Dispose();
                break;
            case "nonsense for a configuration":
                server.Files["config"] = "<html>"u8.ToArray();
                break;
            case "a newer game is wanted":
                server.Files["config"] = """{"versions": {"2": {"platform": ["android"]}}}"""u8.ToArray();
                break;
            case "no gateway":
                server.Files["config"] = """{"versions": {"1": {"platform": ["android"]}}}"""u8.ToArray();
                break;
            case "no static data":
                server.Files.Remove("references");
                break;
            case "damaged static data":
                server.Files["references"] = new byte[100];
                break;
            case "no save is given":
                server.Load = ("fail", new StringValue("busy"));
                break;
            case "the server dies before the login":
                server.Die();
                break;
            case "the server dies after the login":
                server.Load = ("dies", new NullValue());
                break;
            case "the save is from a newer game":
                server.Load = Save("""{"player": {"raw_data_version": 1000000}}""");
                break;
            case "a save that nothing can be built from":
                server.Load = Save("""{"player": {"trader": 5}}""");
                break;
        }
        Launch(loader => loader.BootFailed += (step, reason) => events.Add($"{step} {reason}"), failure != "no scene");
        var message = manager.ModalDialogsManager!.ShowMessageNotifyDialog;
        Until(() => Dialog() != "" || message.IsShow);
        test.Run(1);
        if (message.IsShow)
        {
            Assert.Contains("None of your saves", message.Body.Text);
            message.ConfirmButton!.Click();
            Until(() => Dialog() != "");
        }
        Assert.Equal((expected, dialog, false), (string.Join(' ', events), Dialog(), IsPlaying));
    }

    [Fact]
    public void LogsEachStaticDataDownloadError()
    {
        Configure("\"reference_urls\": [\"http://127.0.0.1:1/\"]");
        Log.Written += OnLog;
        Launch();
        Until(() => Dialog() == "#05");
        Log.Written -= OnLog;
        Assert.Equal(Enumerable.Repeat("load reference error: 'Cannot connect to host'", 5), events);

        void OnLog(LogLevel level, string text)
        {
            if (text.StartsWith("load reference"))
                events.Add(text);
        }
    }

    [Fact]
    public void CorruptSaveMessagePrecedesBootError()
    {
        server.Load = ("ack", new DictionaryValue(new() { ["data"] = new StringValue("damaged") }));
        Launch();
        var message = manager.ModalDialogsManager!.ShowMessageNotifyDialog;
        Until(() => message.IsShow);
        test.Run(0.6);
        Assert.Equal("", Dialog());
        message.ConfirmButton!.Click();
        Until(() => Dialog() == "#14");
    }

    [Fact]
    public void BootResumesAfterReconnect()
    {
        server.Load = ("dies", new NullValue());
        Launch();
        Until(() => Dialog() != "");
        server.Load = ("ack", new NullValue());
        server.Session.Transport.IsUnreachable = false;
        test.Run(0.6);
        manager.ModalDialogsManager!.ConnectionLostDialog.ConfirmButton!.Click();
        Until(() => manager.LoadCompleted);
        Assert.Equal("", Dialog());
    }

    [Fact]
    public void ReloadProgressReplacesPlayer()
    {
        Launch();
        Until(() => manager.LoadCompleted);
        var first = manager.Player;
        manager.ReloadProgress(
            new DataNode { ["data"] = Save("""{"player": {"name": "Bea"}}""").Value["data"].AsString() }
        );
        Assert.False(manager.LoadCompleted);
        Until(() => manager.LoadCompleted);
        Assert.NotSame(first, manager.Player);
        Assert.Equal(("Bea", "me"), (manager.Player!.Name, manager.Player.Uid));
    }

    [Fact]
    public void ReloadReferencesKeepsPlayerState()
    {
        Launch();
        Until(() => IsPlaying);
        var (references, player) = (manager.References, manager.Player!);
        player.SetPlayerName("Ada");
        manager.ReloadReferences();
        Until(() => IsPlaying);
        Assert.NotSame(references, manager.References);
        Assert.NotSame(player, manager.Player);
        Assert.Equal(("Ada", "me", 2), (manager.Player!.Name, manager.Player.Uid, startedScenes));
        Assert.Equal(["battle controller stops"], events);
    }

    [Theory]
    [InlineData("""{"player": {"socket_uid": "me", "save_marker": 999999, "last_save_ts": 1e12, "name": "Eve"}}""")]
    [InlineData("""{"player": {"socket_uid": "me", "save_marker": 999999, "last_save_ts": 1e12, "trader": 5}}""")]
    [InlineData("garbage")]
    public void JoinedServerLeavesSinglePlayerDataAlone(string save)
    {
        const string Orders = "store.orders.me";
        Launch();
        Until(() => manager.LoadCompleted);
        manager.Player!.SetPlayerName("Ada");
        Quit();
        preferences.SetText(Orders, """{"local.1": "amber_pouch"}""");
        var before = ReadFiles();
        Assert.Contains("/Data/authorizations_1", before.Keys);

        // It claims the same account, and that the open order has been delivered.
        var purchases = Node("transactions", Node("amber_pouch", Node("local.1", new LongValue(5))));
        server.Load = ("ack", save == "garbage" ? new StringValue(save) : Save(save).Value.Merge(purchases));
        var (remote, joined) = (server, UserFolder.OfServer(new Uri(server.StartUrl)));
        Launch(serverFolder: joined);
        Until(() => IsPlaying || Dialog() != "" || manager.ModalDialogsManager!.ShowMessageNotifyDialog.IsShow);
        Quit();
        Assert.Multiple(
            () => Assert.Equal("generate", remote.Calls[0]),
            () => Assert.Equal(before, ReadFiles()),
            () => Assert.Equal("""{"local.1": "amber_pouch"}""", preferences.GetText(Orders))
        );

        static DictionaryValue Node(string key, IValue value) => new(new() { [key] = value });
    }

    /// <summary>Hashes the files of the single-player game.</summary>
    SortedDictionary<string, string> ReadFiles() =>
        new(
            Directory
                .GetFiles(folder.FullName, "*", SearchOption.AllDirectories)
                .Where(file => !file.Contains("/joined/"))
                .ToDictionary(
                    file => file[folder.FullName.Length..],
                    file => Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(file)))
                )
        );

    /// <param name="asked">Whether the player existed when the dialog opened; null if it never did.</param>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    [InlineData(2, null)]
    public void CustomizationDialogFollowsConfiguredArm(int configured, bool? asked)
    {
        Configure($"\"ftue_dialog\": {configured}");
        var dialog = new FakeCustomizationDialog();
        Launch(_ => manager.DialogsManager.DialogsController.Dialogs.Add(dialog));
        Until(() => manager.LoadCompleted || (dialog.IsShow && manager.Player is not null));
        Assert.Equal((asked, asked is null), (dialog.Asked, manager.LoadCompleted));
        if (asked is null)
            return;
        manager.DialogsManager.DialogsController.HideDialog();
        Until(() => manager.LoadCompleted);
        Assert.Equal(("Eve", 1), (manager.Player!.Name, (int)manager.Player.Character.Gender));
    }

    [Fact]
    public void AccountSwitchDoesNotWaitForTheCustomizationDialog()
    {
        var dialog = LaunchUntilCustomization();

        Assert.True(manager.AuthenticationManager.LoadProgress("me", "g2sABnNlY3JldA=="));
        Until(() => !dialog.IsShow && manager.LoadCompleted);
    }

    [Fact]
    public void EscapeOnTheFirstScreenClosesOnlyTheWindowAboveIt()
    {
        var (dialog, dialogs) = (LaunchUntilCustomization(), manager.ModalDialogsManager!);
        dialogs.RenameDialog.Show();
        foreach (var _ in (int[])[1, 2])
        {
            test.Run(0.6);
            test.World.Input.Press(Key.Escape);
            test.World.Input.Release(Key.Escape);
        }
        test.Run(0.6);
        Assert.Equal((false, true, false), (dialogs.RenameDialog.IsShow, dialog.IsShow, dialogs.CloseAppDialog.IsShow));
    }

    [Fact]
    public void ReconnectBeforeFirstSceneDoesNotRestartIt()
    {
        var dialog = LaunchUntilCustomization();
        server.Die();
        Until(() => Dialog() != "");
        server.Session.Transport.IsUnreachable = false;
        test.Run(0.6);
        manager.ModalDialogsManager!.ConnectionLostDialog.ConfirmButton!.Click();
        Until(() => server.Session.Manager.IsAuthenticated);

        manager.DialogsManager.DialogsController.HideDialog();
        Until(() => IsPlaying);
        test.Run(2);
        Until(() => !manager.GameSceneManager.IsSwitching);
        Assert.Equal(1, startedScenes);
    }

    FakeCustomizationDialog LaunchUntilCustomization()
    {
        Configure("\"ftue_dialog\": 1");
        var dialog = new FakeCustomizationDialog();
        Launch(_ => manager.DialogsManager.DialogsController.Dialogs.Add(dialog));
        Until(() => dialog.IsShow && manager.Player is not null);
        return dialog;
    }

    /// <summary>Fake dialog that fills in the draft as soon as it opens.</summary>
    sealed class FakeCustomizationDialog : DialogController
    {
        public bool? Asked { get; private set; }

        public override string DialogId => "customization";

        protected override void OnInit() { }

        protected override SceneObject? GetRoot() => null;

        protected override void OnShow()
        {
            Asked = Manager.Player is not null;
            var draft = GetParam<CustomizationDraft?>(CustomizationDraft.ParamKey, null)!;
            draft.Name = "Eve";
            draft.SetStat("gender", 1);
        }

        protected override void OnHide() { }

        protected override void OnNativeReturn() { }

        protected override void OnDispose() { }
    }

    /// <param name="slow">Threshold in milliseconds above which later boots are reported too.</param>
    [Theory]
    [InlineData(30_000, 1)]
    [InlineData(0, 2)]
    public void ReportsFirstBootAndLaterSlowBoots(int slow, int reported)
    {
        Log.Written += OnLog;
        for (var start = 0; start < 2; start++)
        {
            Configure($"\"load_complete_slow_ms\": {slow}");
            Launch();
            Until(() => IsPlaying);
            test.Run(1);
            Quit();
        }
        Log.Written -= OnLog;
        Assert.Equal(reported, events.Count);
        Assert.Matches(
            "total_ms=[1-9].* target_scene=battle .*player_ms=.* scene_timed_out=false first_interactive_ms=[1-9]",
            events[0]
        );

        void OnLog(LogLevel level, string text)
        {
            if (text.StartsWith("event init action=load_complete"))
                events.Add(text);
        }
    }

    [Fact]
    public void BootsWithoutReportingServices()
    {
        var services = CloudServicesAdapter.Instance;
        CloudServicesAdapter.Instance = new CloudServicesAdapter(() => Task.FromResult(false));
        preferences.SetText("session_end_v1_hb_process_id", "the run before");
        Launch();
        Until(() => manager.LoadCompleted);
        Assert.Null(CloudServicesAdapter.Instance.AnalyticsService);
        // Kept for a run that can report it.
        Assert.Equal(1, preferences.GetInt("session_end_v1_outbox_count"));
        CloudServicesAdapter.Instance = services;
    }

    [Fact]
    public void DeepLinksWaitForFirstScene()
    {
        Launch(
            loader =>
                loader.StepDone += (step, _) =>
                {
                    if (step != "load_references")
                        return;
                    var links = manager.References.DeepLinks;
                    links["start"] = new TestDeepLink(() => events.Add("start"));
                    links["broken"] = new TestDeepLink(() => throw new InvalidDataException("broken"));
                    links["shop"] = new TestDeepLink(() => events.Add($"shop in scene {startedScenes}"));
                    links["twice"] = new TestDeepLink(() =>
                    {
                        events.Add("twice");
                        if (events.Count < 6)
                            test.World.Application.OpenLink("emberhold://twice");
                    });
                },
            startLink: "emberhold://start"
        );
        foreach (var link in (string[])["broken", "unknown", "shop", "shop"])
            test.World.Application.OpenLink($"emberhold://{link}");
        Until(() => events.Count > 0);
        Assert.Equal(["start", "shop in scene 1"], events);
        test.World.Application.OpenLink("https://shop/shop");
        test.World.Application.OpenLink("emberhold://twice");
        Assert.Equal(["twice", "twice", "twice", "twice"], events.Skip(2));
    }

    sealed class TestDeepLink(Action invoke) : DeepLink("", [])
    {
        public override void Invoke(Player player, IEntity? location) => invoke();
    }

    /// <param name="away">Pause length in seconds.</param>
    /// <param name="pauseTime">Pause length after which the scene restarts; null for the default.</param>
    /// <param name="scenes">Number of scene starts, including the first.</param>
    [Theory]
    [InlineData(59, 60, true, 1, "")]
    [InlineData(61, 60, true, 2, "")]
    [InlineData(61, null, true, 1, "")]
    [InlineData(300_000, null, true, 1, "")]
    [InlineData(17_999, null, false, 1, "")]
    [InlineData(18_001, null, false, 1, "#21")]
    public void LongPauseRestartsScene(int away, int? pauseTime, bool isServerEmbedded, int scenes, string dialog)
    {
        Launch(isServerEmbedded: isServerEmbedded);
        manager.PauseTime = pauseTime ?? manager.PauseTime;
        Until(() => IsPlaying);
        manager.Player!.Character.SwitchConsumable(true);
        var hunger = (ConsumableResource)manager.Player.Character.Stats["hunger"];
        var application = test.World.Application;
        application.SetPaused(true);
        Assert.False(hunger.IsRunning);
        // Restored and minimised again within one frame.
        application.SetPaused(false);
        application.SetPaused(true);
        test.Tick(away);
        Assert.Equal(1, startedScenes);

        application.SetPaused(false);
        test.Run(1);
        Assert.False(hunger.IsRunning);
        Until(() => startedScenes == scenes);
        Assert.Equal(dialog, Dialog());
        server.Session.ReceiveTime(2_000_000);
        Until(() => hunger.IsRunning);
    }

    [Fact]
    public void GameStandsStillWhileMinimisedAndGoesOnAtOnce()
    {
        Launch();
        Until(() => IsPlaying && !manager.GameSceneManager.IsSwitching);
        var start = manager.TsNow.Now;
        var (steps, timers) = (0, 0);
        manager.Engine.Add(new CountingSystem(() => steps++));
        manager.Context.Timers!.StartTimer((long)start + 2, () => timers++);

        test.World.Application.SetPaused(true);
        server.Session.ReceiveTime((long)(start + 100) * 1000);
        for (var i = 0; i < 100; i++)
            test.Tick(0.1);
        Assert.Equal((start, 0, 0), (manager.TsNow.Now, steps, timers));

        test.World.Application.SetPaused(false);
        test.Tick();
        Assert.Equal(1, steps);
        test.Run(3);
        Assert.Equal(1, timers);
        Assert.Equal(1, startedScenes);
    }

    [Fact]
    public void NobodyStarvesWhenTheClockJumpsAhead()
    {
        Launch();
        Until(() => IsPlaying);
        var character = manager.Player!.Character;
        character.SwitchConsumable(true);
        var hunger = (ConsumableResource)character.Stats["hunger"];
        var before = hunger.GetAmount();
        var (start, played) = (manager.TsNow.Now, manager.TsNow.PlayClock.Now);

        server.Session.ReceiveTime((long)(start + 86_400) * 1000);
        test.Run(1);

        Assert.InRange(manager.TsNow.Now, start + 86_400, start + 86_403);
        Assert.InRange(manager.TsNow.PlayClock.Now, played, played + 3);
        Assert.Equal((before, true), (hunger.GetAmount(), hunger.IsRunning));
        test.Run(600);
        Assert.True(hunger.GetAmount() > before);
    }

    [Fact]
    public void QuestionWhetherToQuitPausesTheGame()
    {
        Launch();
        Until(() => IsPlaying && !manager.GameSceneManager.IsSwitching);
        var character = manager.Player!.Character;
        character.SwitchConsumable(true);
        var hunger = (ConsumableResource)character.Stats["hunger"];
        var before = hunger.GetAmount();
        var steps = 0;
        manager.Engine.Add(new CountingSystem(() => steps++));
        var played = manager.TsNow.PlayClock.Now;

        manager.ModalDialogsManager!.CloseAppDialog.Show();
        test.Run(90);
        // The server's time does not end the pause.
        server.Session.ReceiveTime((long)manager.TsNow.Now * 1000);
        test.Run(90);
        Assert.Equal((before, 0, played), (hunger.GetAmount(), steps, manager.TsNow.PlayClock.Now));

        manager.ModalDialogsManager.CloseAppDialog.Hide();
        test.Run(1);
        Assert.Equal((before, true), (hunger.GetAmount(), steps > 0));
        Assert.InRange(manager.TsNow.PlayClock.Now, played + 0.1, played + 1);
        test.Run(90);
        Assert.True(hunger.GetAmount() > before);
    }

    sealed class CountingSystem(Action count) : ISystem
    {
        public string Id => "counter";

        public void Pause(bool pause) { }

        public void Update(double deltaTime) => count();
    }

    bool IsPlaying => manager is { LoadCompleted: true, GameSceneManager.CurrentScene.IsShown: true };

    /// <summary>Identifies the open blocking dialog.</summary>
    string Dialog()
    {
        var dialogs = manager.ModalDialogsManager!;
        return dialogs.NotifyAndQuitDialog.IsShow ? dialogs.NotifyAndQuitDialog.Body.Text[^3..]
            : dialogs.UpdateGameDialogController.IsShow ? "update"
            : dialogs.ConnectionLostDialog.IsShow ? "connection lost"
            : "";
    }

    static (string Answer, IValue Value) Save(string json)
    {
        byte[] packed = [];
        var length = new SavePacker().Pack(Encoding.UTF8.GetBytes(json), ref packed);
        var text = Encoding.ASCII.GetString(packed, 0, length);
        return ("ack", new DictionaryValue(new() { ["data"] = new StringValue(text) }));
    }

    void Launch(
        Action<GameLoader>? subscribe = null,
        bool withScene = true,
        GameSystemInfo? system = null,
        string? serverFolder = null,
        string? startLink = null,
        bool isServerEmbedded = true
    )
    {
        test = new TestWorld();
        test.World.Preferences = preferences;
        test.World.Application.StartLink = startLink;
        if (withScene)
            test.World.Assets.Add("Scenes/battle", () => new SceneTemplate(BuildScene));
        foreach (var child in (string[])["inventory", "shop"])
            test.World.Assets.Add(
                $"Scenes/{child}",
                () =>
                    new SceneTemplate(() => new SceneObject($"{child} controller").AddComponent(new TestScene()).Object)
            );
        var build = new GameBuild([server.StartUrl]) { IsServerEmbedded = isServerEmbedded };
        manager = TestGame.CreateManager(test.World, build, system ?? Machine, serverFolder);
        subscribe?.Invoke(manager.GameLoader);
        manager.StartGame();
        manager.RequestManager.SessionFactory = () => server.Session.Manager;
    }

    /// <param name="setting">JSON member appended to the configuration, overriding earlier ones.</param>
    void Configure(string setting)
    {
        var config = Encoding.UTF8.GetString(server.Files["config"]);
        server.Files["config"] = Encoding.UTF8.GetBytes(config.Replace("} } }", $", {setting} }} }} }}"));
    }

    SceneObject BuildScene()
    {
        startedScenes++;
        var scene = new SceneObject("battle controller");
        scene.AddComponent(new TestScene { OnEvent = RecordStop });
        return scene;
    }

    void RecordStop(string message)
    {
        if (message.EndsWith("stops", StringComparison.Ordinal))
            events.Add(message);
    }

    void Quit()
    {
        test.World.Application.Quit();
        // Closing gives up after five seconds of frame time, which must not outrun the disk.
        Until(() => test.World.Application.HasQuit, millisecondsPerFrame: 30);
        Assert.False(preferences.Has("session_end_v1_hb_process_id"), "The next start would take this for a crash");
        Shutdown();
    }

    void Shutdown()
    {
        // Let a save in progress finish.
        Until(() => !manager.CryptoManager.IsSaveSerializing);
        test.Dispose();
        server.Dispose();
        server = new TestServer();
    }

    void Until(Func<bool> isDone, int millisecondsPerFrame = 1)
    {
        var watch = Stopwatch.StartNew();
        while (!isDone())
        {
            Assert.True(watch.Elapsed < TimeSpan.FromSeconds(90), "Timed out");
            server.Session.Advance(16);
            server.Update(test.World.Time.Now + 1000);
            test.Tick();
            // HTTP and disk I/O run in real time.
            Thread.Sleep(millisecondsPerFrame);
        }
    }
}
