using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Play;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Fights to try out in the real play scene.</summary>
public static class FightStages
{
    const float Distance = 6;

    public static IEnumerable<Stage> List =>
        [
            Parse("fight:spear:wolf:3")!,
            Parse("fight:club:raider_archer")!,
            Parse("fight:arbalest:mother_stump")!,
            new PlayStage("fight_under_spruce", FightUnderSpruce),
        ];

    /// <summary>Parses "fight:ITEM[,ITEM...]:AVATAR[:COUNT]". The items are a weapon and clothes, or "fist".</summary>
    public static Stage? Parse(string name) =>
        name.Split(':') is ["fight", var items, var avatar, .. var rest]
            ? new PlayStage(
                name,
                battle =>
                {
                    battle.Character.Equip.ClearCells();
                    Equip(battle, items == "fist" ? [] : items.Split(','));
                    var count = rest is [var text] ? int.Parse(text) : 1;
                    for (var i = 0; i < count; i++)
                        Spawn(
                            battle,
                            avatar,
                            battle.Character.Position + Angles.Direction(135 + 360f * i / Math.Max(count, 9)) * Distance
                        );
                }
            )
            : null;

    /// <summary>Puts new items in the player's first free slots that take them.</summary>
    public static void Equip(BattleController battle, params string[] items)
    {
        foreach (var item in items)
        {
            var stack = battle.Manager.References.InventoryStacks[item].CreateStack();
            battle.Character.Equip.Cells.First(cell => cell.IsEmpty && cell.Check(stack)).Add(stack);
        }
    }

    /// <summary>Two wolves attack on the far side of the nearest spruce, where its crown covers them.</summary>
    static void FightUnderSpruce(BattleController battle)
    {
        var spruce = battle
            .Location.ResourceObjects.Where(static resource => resource.Description.Id == "spruce")
            .MinBy(static resource => resource.Position.Length())!;
        var position = spruce.Position + Angles.Direction(CameraSystemController.Yaw) * 2;
        battle.Character.SetPosition(position, sendEvent: true, strictConfirm: true);
        foreach (var yaw in (ReadOnlySpan<float>)[0, 130])
            Spawn(battle, "wolf", position + Angles.Direction(yaw) * 2);
    }

    /// <summary>Spawns a creature on the navmesh near the position, facing the player.</summary>
    public static CharacterModel Spawn(BattleController battle, string avatar, Vector3 position)
    {
        if (NavMeshHelper.TrySnapToNavMesh(position, NavMeshHelper.SpawnSnapRadius, out var snapped))
            position = snapped;
        var yaw = Angles.YawOf(battle.Character.Position - position);
        var creature =
            battle.Location.SpawnNpcModel(avatar, position, yaw, battle.Manager.Player!, initPosition: true)
            ?? throw new ArgumentException($"There is no avatar \"{avatar}\".");
        creature.SetPosition(position, sendEvent: true, strictConfirm: true);
        return creature;
    }

    /// <summary>Builds a closed square of walls (log by default), two cells wide, and returns its centre.</summary>
    /// <param name="wall">The kind of all its walls, such as "window".</param>
    public static Vector3 BuildPen(BattleController battle, int cellX, int cellY, int grade = 1, string wall = "simple")
    {
        var (model, references, player) = (battle.Location.Builder, battle.Manager.References, battle.Manager.Player!);
        for (var i = 0; i < 4; i++)
            model.BuildGradeFoundament(
                player,
                cellX + i % 2,
                cellY + i / 2,
                references.BuilderFoundaments["default"],
                1,
                true
            );
        foreach (var along in (int[])[1, 3])
        foreach (var across in (int[])[0, 4])
        foreach (var (x, y) in ((int, int)[])[(along, across), (across, along)])
            model.BuildGradeWall(
                player,
                2 * cellX + x,
                2 * cellY + y,
                references.BuilderWalls[wall],
                grade,
                sendEvent: true
            );
        return (
                battle.Location.Description.GridPointToReal(cellX, cellY)
                + battle.Location.Description.GridPointToReal(cellX + 1, cellY + 1)
            ) / 2;
    }
}
