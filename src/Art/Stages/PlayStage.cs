/*
 * Runs the play scene offline in a chosen state. CreateGame wires up the managers and adds
 * OfflineLoop to tick them, prepare then changes the game or player, Enter loads the scene for the
 * player's current location, and arrange acts on the running battle. MapStage shares CreateGame
 * but enters the map instead. Whatever the scene reads while starting must be set in prepare;
 * whatever needs a character, camera or dialog must wait for arrange.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.App.Notifications;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Ui.Settings;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Shop;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>The real play scene with a new player, without a server or saves.</summary>
/// <param name="prepare">Changes the player or the game before the scene starts.</param>
/// <param name="arrange">Sets up what the stage shows, once the scene is running.</param>
/// <param name="data">Changes to the content; see <see cref="StageGame.Begin"/>.</param>
public sealed class PlayStage(
    string name,
    Action<BattleController>? arrange = null,
    Action<GameManager>? prepare = null,
    string? data = null
) : Stage
{
    /// <summary>
    /// In play_death the hunger is set before the scene starts, but health drops to zero only once
    /// it is running, so the death happens in front of the camera.
    /// </summary>
    public static IReadOnlyList<Stage> List { get; } =
    [
        new PlayStage("play"),
        new PlayStage("play_night", prepare: static game => game.DayNightTimeManager.SetDeviceTime(false, 23)),
        new PlayStage(
            "play_freezing",
            static battle => FightStages.Spawn(battle, "wolf", battle.Character.Position + new Vector3(6, 0, 0)),
            static game =>
            {
                game.DayNightTimeManager.SetDeviceTime(false, 23);
                game.Player!.Character.Stats["cold"].SetAmount(99.5);
            }
        ),
        new PlayStage("play_touch", prepare: static game => game.InputController.SetKeyboardEnable(false)),
        new PlayStage("play_markers", ShowMarkers),
        new PlayStage("play_villagers", ShowVillagers),
        new ScreenStage("settings", static screens => screens.Open(SettingsDialog.Id)),
        new ScreenStage("dialog_notifications", static screens => screens.Overlays.NotificationsDialog!.Show()),
        new PlayStage(
            "play_death",
            static battle => battle.Character.Stats["health"].SetAmount(0),
            static game => game.Player!.Character.Stats["hunger"].SetAmount(100)
        ),
    ];

    public override string Name => name;

    /// <summary>Creates a game that ticks like the real one. Call <see cref="Enter"/> to load the player's location.</summary>
    public static GameManager CreateGame(World world, string? data = null)
    {
        // Comes first because the steps below use the player, clock and references that it sets
        // up.
        var game = StageGame.Begin(world, data);
        game.BaseRawData = JsonReader.ReadNode(Content.ReadText("base", ".json")!);
        game.Context.ConnectionInfo = ConnectionInfo.CreateMock();
        // Two sets of timers, one on the main clock and one on its play clock. OfflineLoop updates
        // both.
        game.Context.Timers = new Timers(game.TsNow);
        game.Context.PlayTimers = new Timers(game.TsNow.PlayClock);
        game.LocationsManager.Init(game.Player!, EmptyRaw.Default);
        game.DayNightTimeManager.Init(game);
        // A fixed default hour, set before prepare runs so that a stage can replace it, as
        // play_night does with 23.
        game.DayNightTimeManager.SetDeviceTime(useDeviceTime: false, hours: 10);
        game.ModelView.Init(game.References);
        game.AdsManager = new AdsManager(game, game.AnalyticsManager, new NoRewardedVideos());
        game.CacheManager.Init(game);
        game.SoundManager!.Init(game);
        game.ModalDialogsManager!.Init(game);
        game.DialogsManager.Init(game);
        game.LoadManager.Init(game);
        // Hidden after Init, which has to set up the screen first. Scenes load synchronously here,
        // so there is no progress to show.
        game.LoadManager.DefaultScreen.Root.Active = false;
        game.GameSceneManager.Init(game);
        game.NotificationsManager = new NotificationsManager(
            world.Preferences,
            game.References.Notifications,
            new LoggedNotifications(world.Time.Provider)
        );
        // Not awaited, because this method is synchronous; callers can't count on notifications
        // being ready when it returns.
        game.NotificationsManager.Init().Forget();
        // Added last, since its Update relies on the timers and managers assigned above.
        game.Object.AddComponent(new OfflineLoop(game));
        return game;
    }

    /// <summary>Loads the play scene and its child scenes synchronously. The scene is running when this returns.</summary>
    public static BattleController Enter(GameManager game)
    {
        var scenes = game.GameSceneManager;
        // The scene follows the player's location on the map, so a prepare step that calls
        // SetLocation changes what opens here.
        scenes.ShowNow(game.References.LocationsView[game.Player!.GlobalMapMovement.GetLocation().Id].Scene);
        var battle = (BattleController)scenes.CurrentScene!.SceneController!;
        // A failed start is kept by the controller, so it is rethrown with its cause before
        // arrange can touch the scene.
        return battle.InitException is { } exception
            ? throw new InvalidOperationException("The play scene failed to start", exception)
            : battle;
    }

    public override void Build(World world)
    {
        var game = CreateGame(world, data);
        prepare?.Invoke(game);
        var battle = Enter(game);
        arrange?.Invoke(battle);
    }

    /// <summary>Name labels, and the unread marker on the settings button after six seconds.</summary>
    static void ShowVillagers(BattleController battle)
    {
        // Spreads the three around the character at a distance of 5.5, at 135, 205 and 275
        // degrees.
        foreach (var (index, id) in ((string[])["pedlar", "tinker", "herbwife"]).Index())
            FightStages.Spawn(battle, id, battle.Character.Position + Angles.Direction(135 + index * 70) * 5.5f);
        battle.Manager.AnalyticsManager.SetUnreadMessagesCount(1);
    }

    static void ShowMarkers(BattleController battle)
    {
        var (pools, origin) = (battle.Manager.CacheManager, battle.Character.Position);
        var bar = pools.Take<LootChestProgressBarController>(CacheType.Object, LootChestProgressBarController.PoolKey);
        bar.Init(battle.Manager.TsNow, battle.LocationCamera);
        // Keeps the bar from being released by itself while the stage is on view.
        bar.IsAutoDispose = false;
        bar.Show(battle.PlayerView.Transform, 2, 1, new Vector3(0, 130, 0));
        // The markers sit 160 to either side of the player at a Y offset of 60, clear of the bar
        // in the middle at 130.
        foreach (
            var (key, side) in ((string, float)[])
                [(NotifyMarkerController.RadioKey, -1), (NotifyMarkerController.ChestHackedKey, 1)]
        )
        {
            var marker = pools.Take<NotifyMarkerController>(CacheType.Object, key);
            marker.Init(battle.LocationCamera);
            marker.Show(battle.PlayerView.Transform, 1, new Vector3(side * 160, 60, 0));
        }
        battle.EnemyTargetController.Show(origin + new Vector3(2, 0, 2), Vector3.One);
    }

    /// <summary>Replaces the game loop, which only runs while connected.</summary>
    sealed class OfflineLoop(GameManager game) : Component, IUpdate
    {
        readonly InputKeyListener backKey = new(game);

        /// <summary>
        /// Takes the game's own order, so that other components update before or after this loop
        /// just as they would with the game.
        /// </summary>
        public int UpdateOrder => game.UpdateOrder;

        /// <summary>
        /// The clock moves before the engine and the timers, so that these work with the current
        /// frame's time. Pause is passed to the clock as a flag; the other calls are made whether
        /// or not the game is paused.
        /// </summary>
        public void Update()
        {
            game.PlayersManager.OnUpdate();
            game.Context.TsNow!.Update(World.Time.Delta, game.Engine.InPause);
            game.Engine.Update(World.Time.Delta);
            game.Context.Timers!.Update();
            game.Context.PlayTimers!.Update();
            backKey.Update();
        }
    }
}
