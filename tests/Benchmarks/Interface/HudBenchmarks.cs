using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Benchmarks.Drawing;
using Emberhold.Client.App;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Interface;

/// <summary>One frame of the play scene with an idle player, using no-op GL functions. The HUD must add no garbage.</summary>
[MemoryDiagnoser]
public class HudBenchmarks
{
    World world = null!;
    SteppedTime time = null!;
    BattleController battle = null!;

    [GlobalSetup]
    public void Build()
    {
        world = new World(time = new SteppedTime());
        world.Graphics.Open(EmptyFunctions.Get);
        AllAssets.Register(world.Assets);
        battle = PlayStage.Enter(PlayStage.CreateGame(world));
        // Over the hours of game time that a run takes, needs would change the HUD and then kill the player.
        battle.Character.SwitchConsumable(false);
        battle.Manager.DayNightTimeManager.DayNightCycleSpeed = 0;
    }

    [GlobalCleanup]
    public void End()
    {
        battle.Manager.GameSceneManager.Dispose();
        world.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void WithoutHud() => Frame(showsHud: false);

    [Benchmark]
    public void UnchangedHud() => Frame(showsHud: true);

    void Frame(bool showsHud)
    {
        battle.BattleUiController.Object.Active = showsHud;
        time.Advance(FrameTime.Step);
        world.Tick();
    }
}
