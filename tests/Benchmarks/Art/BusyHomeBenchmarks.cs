using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Benchmarks.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Art;

/// <summary>
/// One frame with 2,000 objects and 50 walking characters, using no-op GL functions. Budget: 4 ms and no allocations.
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
        // The stage's table of frame times allocates its texts.
        world.Scene.Find("screen")!.Active = false;
        world.Graphics.Open(EmptyFunctions.Get);
        // Until the characters' buffers have reached their size.
        for (var i = 0; i < 10_000; i++)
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
