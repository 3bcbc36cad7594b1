using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Benchmarks.Drawing;
using Emberhold.Platform.Frames;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Art;

/// <summary>
/// One frame of the busy camp: 2,000 things, 50 people on their ways, widgets, drawn with functions that do nothing. Its
/// budget is 4 ms, and no garbage.
/// </summary>
[MemoryDiagnoser]
public class BusyHomeBenchmarks
{
    readonly SteppedTime time = new();
    World world = null!;

    [GlobalSetup]
    public void Settle()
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
        time.Pass(FrameTime.Step);
        world.Tick();
    }
}
