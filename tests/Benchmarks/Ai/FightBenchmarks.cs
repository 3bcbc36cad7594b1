using System.Diagnostics;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Benchmarks.Drawing;
using Emberhold.Client.App;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Ai;

/// <summary>One frame of the play scene, averaged over an AI step, using no-op GL functions.</summary>
[MemoryDiagnoser]
public class FightBenchmarks
{
    const int FramesPerStep = 6;
    const int FramesPerCycle = 180;

    /// <summary>The longest frame between two moves of the player, in milliseconds.</summary>
    readonly List<double> worstFrames = [];

    World world = null!;
    SteppedTime time = null!;
    BattleController battle = null!;
    int frame;
    double worstOfCycle;

    public enum Crowd
    {
        /// <summary>50 wolves without a behaviour: the cost of their views alone.</summary>
        Idle,

        /// <summary>50 wolves that chase a player who keeps moving.</summary>
        Fighting,

        /// <summary>20 wolves in a pen, repeatedly retargeted at the player.</summary>
        ShutIn,
    }

    [ParamsAllValues]
    public Crowd Wolves { get; set; }

    [GlobalSetup]
    public void Build()
    {
        world = new World(time = new SteppedTime());
        world.Graphics.Open(EmptyFunctions.Get);
        AllAssets.Register(world.Assets);
        battle = PlayStage.Enter(PlayStage.CreateGame(world));
        battle.Character.SwitchConsumable(false);
        battle.Character.States.Activate("block_hits");
        battle.Manager.DayNightTimeManager.DayNightCycleSpeed = 0;
        var (center, radius, count) =
            Wolves == Crowd.ShutIn ? (FightStages.BuildPen(battle, 18, 13), 1, 20) : (battle.Character.Position, 9, 50);
        for (var i = 0; i < count; i++)
        {
            var wolf = FightStages.Spawn(battle, "wolf", center + Angles.Direction(360f * i / count) * radius);
            if (Wolves == Crowd.Idle)
                wolf.SetBehaviour(battle.Character.Behaviour.Description);
        }
    }

    [GlobalCleanup]
    public void End()
    {
        // The first half includes JIT compilation.
        var worst = worstFrames.Skip(worstFrames.Count / 2).Order().ToList();
        if (worst.Count > 0)
            Console.WriteLine(
                $"// Worst frame of a cycle: median {worst[worst.Count / 2]:F2} ms, maximum {worst[^1]:F2} ms"
            );
        battle.Manager.GameSceneManager.Dispose();
        world.Dispose();
    }

    [Benchmark(OperationsPerInvoke = FramesPerStep)]
    public void Frame()
    {
        if (frame % FramesPerCycle == 0)
        {
            worstFrames.Add(worstOfCycle);
            worstOfCycle = 0;
            battle.Character.SetPosition(new Vector3(frame % (2 * FramesPerCycle) == 0 ? -6 : 6, 0, -4), true, true);
            foreach (var wolf in battle.Location.Characters)
                wolf.SetPlayerTarget();
        }
        for (var i = 0; i < FramesPerStep; i++, frame++)
        {
            time.Advance(FrameTime.Step);
            var start = Stopwatch.GetTimestamp();
            world.Tick();
            worstOfCycle = Math.Max(worstOfCycle, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
    }
}
