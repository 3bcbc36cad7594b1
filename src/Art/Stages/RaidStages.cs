/*
 * Each entry in List pairs a stage name with callbacks that bring the game to one raid moment. In
 * a PlayStage, the callback that takes a GameManager picks the map location, and the one that
 * takes a BattleController then arranges the running battle by moving the player, setting triggers
 * or adding an action. The MapStage entries instead call up map events and aim the map's camera or
 * dialog. Move, CreateStack and Breach hold the steps the callbacks share, while StartStampede is
 * a routine because it has to wait for the game between steps.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Client.App;
using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Throwing, sieges and waves in the real play scene.</summary>
public static class RaidStages
{
    public static IReadOnlyList<Stage> List { get; } =
    [
        new PlayStage("play_throw", Aim),
        new PlayStage("play_stampede", static battle => battle.StartRoutine(StartStampede(battle, distance: 7))),
        new PlayStage(
            "play_quarry",
            static battle => Move(battle, new Vector3(4, 0, 13.5f)),
            static game => GoTo(game, "old_quarry")
        ),
        new PlayStage(
            "play_quarry_yard",
            static battle => Move(battle, new Vector3(-18, 0, -14)),
            static game => GoTo(game, "old_quarry")
        ),
        new PlayStage("play_quarry_rooms", OpenQuarryRooms, static game => GoTo(game, "old_quarry")),
        new PlayStage("play_stockade", PlantCharge, static game => GoTo(game, "reaver_stockade")),
        new PlayStage(
            "play_stockade_yard",
            static battle =>
            {
                // The trigger is set before the move, so the gate is already switched when the
                // player is put in the yard.
                battle.Location.SetTrigger("inner_gate_open", true);
                Move(battle, new Vector3(-1.5f, 0, -10.5f));
            },
            static game => GoTo(game, "reaver_stockade")
        ),
        new PlayStage(
            "play_miller",
            static battle => Move(battle, new Vector3(0, 0, -3)),
            static game => GoTo(game, "stranded_miller")
        ),
        new MapStage("map_raids", static map => map.CameraDrag.Focus(new Vector3(12, 0, -7)), SpawnEvents),
        new MapStage(
            "map_stampede",
            static map =>
            {
                map.Overlays.GoToDialog!.SetValues(map.Movement.GlobalMapDescription.Locations["horde"]);
                map.Overlays.GoToDialog.Show();
            },
            SpawnEvents
        ),
    ];

    /// <summary>Puts the player at a map location, calling up its event if it has one. Call it before the scene starts.</summary>
    public static void GoTo(GameManager game, string mapLocation, int level = 0)
    {
        var map = game.Player!.GlobalMapMovement;
        // Only ids listed in Events are spawned; the result of the attempt is not used, and
        // SetLocation runs either way. The id must still be a key of
        // GlobalMapDescription.Locations.
        if (map.Events.ContainsKey(mapLocation))
            map.TrySpawnEvent(mapLocation);
        map.SetLocation(map.GlobalMapDescription.Locations[mapLocation], level, "");
    }

    public static IInventoryStack CreateStack(BattleController battle, string item, int amount = 1) =>
        battle.Manager.References.InventoryStacks[item].CreateStack(new DataNode { ["amount"] = amount });

    static void SpawnEvents(Player player)
    {
        // The tier is set first, so each event is tried with tier 1 already in place.
        player.Resources["tier"].SetAmount(1);
        foreach (var id in (string[])["horde", "stranded_miller", "reaver_stockade"])
            player.GlobalMapMovement.TrySpawnEvent(id);
    }

    static void OpenQuarryRooms(BattleController battle)
    {
        // All four triggers are set before the move, because the target position lies beyond the
        // yard where the player would otherwise start.
        foreach (var trigger in (string[])["yard_open", "bunkhouse_open", "pay_office_open", "magazine_open"])
            battle.Location.SetTrigger(trigger, true);
        Move(battle, new Vector3(-13, 0, -9));
    }

    /// <summary>
    /// Shared by the stages here so that a jump is sent as an event and strictly confirmed, the
    /// same way the boars are placed.
    /// </summary>
    static void Move(BattleController battle, Vector3 position) =>
        battle.Character.SetPosition(position, sendEvent: true, strictConfirm: true);

    static void Aim(BattleController battle)
    {
        // The stack must be in the quick slot before the throw action is added. The pointer goes
        // to a fraction of the screen, not a fixed pixel: at 1600 by 900 it lands on (1200, 405).
        battle.Character.TaggedEquip["quick"].Add(CreateStack(battle, "pitch_pot", 5));
        battle.World.Input.Move(battle.World.Screen.Size * new Vector2(0.75f, 0.45f));
        battle.BattleContext.AddAction("prepare_to_throw_item", battle.Character);
    }

    /// <summary>Sends boars at a log pen with the player in it.</summary>
    /// <param name="distance">Where the boars start, in metres from the player.</param>
    public static IEnumerator StartStampede(BattleController battle, float distance)
    {
        // A stampede found on arrival counts as interrupted.
        yield return Wait.Seconds(0.1f);
        var (player, location) = (battle.Manager.Player!, battle.Location);
        var center = FightStages.BuildPen(battle, 18, 14);
        Move(battle, center);
        // The pen and its defences are finished before the horde event is touched below, so
        // nothing is still being built when the boars come.
        foreach (
            var (kind, x, y) in ((string, int, int)[])
                [("stakes", 16, 14), ("stakes", 16, 13), ("stakes", 19, 12), ("wiretrap", 18, 12)]
        )
            location.AddFurniture(player, $"furniture_{kind}", x, y);
        player.GlobalMapMovement.Events["horde"].SetTs(0);
        // Checks once per frame and gives up only when the trigger is set; the boars are looked up
        // after that, not before.
        while (!location.CheckTrigger("stampede"))
            yield return null;
        // Index numbers the boars after the filter, so they spread along an arc around the pen's
        // centre in steps of 35 degrees: 120, 155, 190 and so on, each at the given distance.
        foreach (
            var (index, boar) in location.Characters.Where(static npc => npc.AvatarDescription.Id == "boar").Index()
        )
            boar.SetPosition(
                center + Angles.Direction(120 + index * 35) * distance,
                sendEvent: true,
                strictConfirm: true
            );
    }

    /// <summary>Sets the player to chop at the Stockade's gate.</summary>
    public static void ChopGate(BattleController battle) => Breach(battle, gradeIndex: 1, "iron_axe", "siege");

    /// <summary>Lights a charge at the keep's stone door.</summary>
    static void PlantCharge(BattleController battle) => Breach(battle, gradeIndex: 2, "c4_explosive", "start_siege_c4");

    static void Breach(BattleController battle, int gradeIndex, string tool, string action)
    {
        // Of the doors with the wanted grade, the one with the smallest Y is taken. At least one
        // such door must exist, since the result is used without a null check.
        var door = battle
            .Location.Builder.Walls.Where(wall => wall.Id == GradeableBuilding.DoorId && wall.GradeIndex == gradeIndex)
            .MinBy(static wall => wall.Y)!;
        // The player stands 1.2 from the door on its negative Z side and holds the tool before the
        // action that uses it is added.
        Move(battle, battle.Location.GetWorldPosition(door) - Vector3.UnitZ * 1.2f);
        battle.Character.Inventories.Add(CreateStack(battle, tool));
        battle.BattleContext.AddAction(action, battle.Character, door);
    }
}
