using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Benchmarks.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Art;

/// <summary>
/// One frame with 2,000 objects, 50 walking characters and widgets, using no-op GL functions. Budget: 4 ms and no
/// allocations.
/// </summary>
[MemoryDiagnoser]
public class BusyHomeBenchmarks
{
    readonly SteppedTime time = new();
    World world = null!;

    [GlobalSetup]
    public void Setup()
    {
        world = new World(time);
        AllAssets.Register(world.Assets);
        new CrowdStage().Build(world);
        world.Graphics.Open(EmptyFunctions.Get);
        for (var i = 0; i < 600; i++)
            Frame();
    }

    [GlobalCleanup]
    public void End() => world.Dispose();

    [Benchmark]
    public void Frame()
    {
        time.Advance(FrameTime.Step);
        world.Tick();
    }
}
