using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Benchmarks.Drawing;
using Emberhold.Client.App;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Art;

/// <summary>The play scene with a floor on every cell, rooms of three by three cells and 100 pieces of furniture, using no-op GL functions.</summary>
[MemoryDiagnoser]
public class FullBaseBenchmarks
{
    World world = null!;
    SteppedTime time = null!;
    BattleController battle = null!;

    /// <summary>Boars that batter the walls around the player. They face stone, so that the walls outlast the run.</summary>
    [Params(0, 14)]
    public int Horde { get; set; }

    [GlobalSetup]
    public void Build()
    {
        world = new World(time = new SteppedTime());
        world.Graphics.Open(EmptyFunctions.Get);
        AllAssets.Register(world.Assets);
        // Without its events, home lets the horde attack for as long as the run takes.
        var game = PlayStage.CreateGame(world, """{"locations": {"home": {"events": {}}}}""");
        battle = PlayStage.Enter(game);
        battle.Character.SwitchConsumable(false);
        game.DayNightTimeManager.DayNightCycleSpeed = 0;

        var (model, references) = (battle.Location.Builder, game.References);
        model.GetBuildings().ForEach(model.Demolish);
        var size = model.FoundamentGrid.SizeX;
        for (var x = 0; x < size; x++)
        for (var y = 0; y < size; y++)
        {
            model.BuildGradeFoundament(game.Player!, x, y, references.BuilderFoundaments["default"], (x + y) % 3, true);
            if (x % 3 == 0)
                AddWall(2 * x, 2 * y + 1, y % 3 == 1 ? "door" : "simple");
            if (y % 3 == 0)
                AddWall(2 * x + 1, 2 * y, x % 3 == 1 ? "window" : "simple");
        }
        var kinds = references.BuilderFurnitures.Values.ToList();
        for (var i = 0; i < 100; i++)
            model.BuildFurniture(
                game.Player!,
                battle.Location,
                9 + i % 10 * 2,
                9 + i / 10 * 2,
                0,
                kinds[i % kinds.Count],
                true
            );
        if (Horde > 0)
            StartStampede();
    }

    [GlobalCleanup]
    public void End()
    {
        battle.Manager.GameSceneManager.Dispose();
        world.Dispose();
    }

    [Benchmark]
    public void Frame()
    {
        time.Advance(FrameTime.Step);
        world.Tick();
    }

    /// <summary>Includes the frame that shows the wall, and taking it away again.</summary>
    [Benchmark]
    public void PlaceWall()
    {
        AddWall(38, 39, "simple");
        Frame();
        battle.Location.Builder.RemoveWall(38, 39, sendEvent: true, useFx: false);
    }

    void StartStampede()
    {
        var (player, location) = (battle.Manager.Player!, battle.Location);
        Frame();
        battle.Character.States.Activate("block_hits");
        location.SetTrigger("stampede", true);
        for (var i = 0; i < Horde; i++)
            FightStages
                .Spawn(battle, "boar", battle.Character.Position + Angles.Direction(360f * i / Horde) * 9)
                .SetBehaviour(player.References.Behaviours["stampede_boar"]);
    }

    void AddWall(int x, int y, string kind) =>
        battle.Location.Builder.BuildGradeWall(
            battle.Manager.Player!,
            x,
            y,
            battle.Manager.References.BuilderWalls[kind],
            Horde > 0 ? 2 : 1,
            sendEvent: true
        );
}
