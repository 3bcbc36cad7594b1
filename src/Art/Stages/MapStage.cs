/*
 * Shows the world map, or a place reached from it, in a chosen state. Build takes its game from
 * PlayStage.CreateGame, sets the clock, hour and tutorial counters, runs prepare on the player,
 * loads the map through Enter and finally runs arrange on the live controller. Player changes that
 * the map reads while starting therefore belong in prepare, and clicks and camera moves in
 * arrange. The Visit entries are play stages instead: they move the player on the map first, so
 * that the play scene opens at that place.
 */
using System.Numerics;
using Emberhold.Art.WorldMap;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>The real map scene with a new player who has just left home, without a server or saves.</summary>
/// <param name="arrange">Sets up what the stage shows, once the scene is running.</param>
/// <param name="prepare">Changes the player before the scene starts.</param>
/// <param name="hour">The time of day.</param>
public sealed class MapStage(
    string name,
    Action<GlobalMapController>? arrange = null,
    Action<Player>? prepare = null,
    float hour = 15
) : Stage
{
    /// <summary>
    /// Holds play stages beside the map stages, because the visits and the healer's offer begin
    /// from map or player state but are seen in the play scene.
    /// </summary>
    public static IReadOnlyList<Stage> List { get; } =
    [
        new MapStage("map", static map => SpawnEvents(map.Movement)),
        new MapStage(
            "map_trip",
            static map => map.Movement.MoveToPoint(map.Movement.GlobalMapDescription.Locations["ferry_landing"])
        ),
        // The first page of the map tutorial.
        new MapStage("painting_map", static map => map.Container.GlobalMapCanvasController.MapUiCanvas.Active = false),
        new MapStage("map_night", static map => SpawnEvents(map.Movement), hour: 23),
        new MapStage("map_dusk", static map => SpawnEvents(map.Movement), hour: 19),
        new MapStage("map_north", static map => map.CameraDrag.Focus(new Vector3(-8, 0, 20))),
        new MapStage("map_mire", static map => map.CameraDrag.Focus(new Vector3(-10, 0, -12))),
        new MapStage(
            "map_far_shore",
            static map => map.CameraDrag.Focus(new Vector3(24, 0, 12)),
            static player => player.Resources["tier"].SetAmount(1)
        ),
        new MapStage(
            "map_threats",
            static map => MapThreats.Add(map),
            static player => player.Resources["tier"].SetAmount(1)
        ),
        new MapStage("map_clouds", static map => map.Manager.CurrentQuality.Item = GraphicsQuality.High),
        new MapStage("map_go_to", static map => map.Container.LocationPoints.Get("black_mire").Button.Click()),
        new MapStage(
            "map_home",
            static map => map.Container.LocationPoints.Get("home").Button.Click(),
            static player =>
                player.GlobalMapMovement.SetLocation(
                    player.GlobalMapMovement.GlobalMapDescription.Locations["ferry_landing"],
                    0,
                    ""
                )
        ),
        new MapStage(
            "map_lost_bag",
            static map => map.Container.LocationPoints.Get("black_mire").Button.Click(),
            LoseBag
        ),
        new MapStage("map_tutorial", prepare: static player => player.Resources["map_visits"].SetAmount(1)),
        new MapStage("map_event", prepare: static player => SpawnEvents(player.GlobalMapMovement)),
        Visit("ferry_landing", new Vector3(-2.5f, 0, 3)),
        Visit("herbwife_tent", new Vector3(-1, 0, -0.5f)),
        Visit("wolf_fell", new Vector3(3, 0, 3), walks: true),
        new PlayStage(
            "healer_offer",
            static battle => battle.BattleUiController.Container.OverlayDialogsController.HealerDialog!.Show(),
            static game => game.Player!.Healer.Generate()
        ),
    ];

    public override string Name => name;

    /// <summary>Loads the map and its child scenes synchronously. The scene is running when this returns.</summary>
    public static GlobalMapController Enter(GameManager game)
    {
        // No location is current while the map is open, so it is cleared before the scene is
        // shown.
        game.LocationsManager.SetAsCurrent(null);
        game.GameSceneManager.ShowNow(GameSceneManager.MapScene);
        var map = (GlobalMapController)game.GameSceneManager.CurrentScene!.SceneController!;
        // The controller records a failed start instead of throwing it, so it is rethrown here
        // with the cause kept; otherwise arrange would run on a half-built map.
        return map.InitException is { } exception
            ? throw new InvalidOperationException("The map failed to start", exception)
            : map;
    }

    public override void Build(World world)
    {
        var game = PlayStage.CreateGame(world);
        // Moves the clock forward before prepare and Enter, so that events spawned by either start
        // from the later time.
        game.Context.TsNow!.Update(100_000);
        // Replaces the hour of 10 that CreateGame sets.
        game.DayNightTimeManager.SetDeviceTime(useDeviceTime: false, hour);
        // Set before prepare so that a stage can override it: map_tutorial puts the count back to
        // 1.
        game.Player!.Resources["map_visits"].SetAmount(2);
        // Its notice would cover the map.
        game.Player.Resources["almanac_seen"].SetAmount(1);
        prepare?.Invoke(game.Player);
        var map = Enter(game);
        arrange?.Invoke(map);
    }

    /// <summary>
    /// The first lambda is arrange and the second prepare, so the second one runs first.
    /// </summary>
    static PlayStage Visit(string mapLocationId, Vector3 position, bool walks = false) =>
        new(
            $"visit_{mapLocationId}",
            battle =>
            {
                // The character exists only once the scene is running, so the position is set here
                // and not in the prepare step below.
                battle.Character.SetPosition(position, sendEvent: true, strictConfirm: true);
                if (!walks)
                    return;
                // Tracks in the snow need the top quality.
                battle.Manager.CurrentQuality.Item = GraphicsQuality.Ultra;
                // The key is pressed but not released here, so the character sets off from the
                // given position.
                battle.World.Input.Press(Key.A);
            },
            game =>
            {
                var movement = game.Player!.GlobalMapMovement;
                game.Context.TsNow!.Update(100_000);
                // Spawned before the lookup below, because herbwife_tent is both one of these
                // events and a place that is visited.
                SpawnEvents(movement);
                // PlayStage.Enter picks its scene from the player's map location, so this decides
                // which place opens.
                movement.SetLocation(movement.GlobalMapDescription.Locations[mapLocationId], 0, "");
            }
        );

    /// <summary>
    /// Leaves a player avatar holding one stone in each of two places. It runs as a prepare step,
    /// so the bags are already there when the map starts; it reads the map from GameRoot.Current
    /// and so needs a created game.
    /// </summary>
    static void LoseBag(Player player)
    {
        var map = GameRoot.Current.GlobalMap!;
        foreach (var place in (string[])["black_mire", "Trees_01_1"])
        {
            var bag = map.GetLocation(player, place, 0).Characters.CreateAvatar("player", default, player)!;
            bag.Inventories.Give("stone", 1);
        }
    }

    /// <summary>
    /// Takes the movement and not the map controller so that it works on both sides of Enter:
    /// map_event and the visits spawn before their scene loads, while map, map_night and map_dusk
    /// spawn on the running map.
    /// </summary>
    static void SpawnEvents(GlobalMapMovement movement)
    {
        movement.TrySpawnEvent("lost_sledge");
        movement.TrySpawnEvent("herbwife_tent");
    }
}
