/*
 * Setup puts the survivors into one world and keeps their animators, so that one benchmark ticks
 * the whole world and the other calls the animators directly, which shows their share of a frame.
 */
using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Animation;

/// <summary>Fifty running survivors, each blending two clips, without a window.</summary>
[MemoryDiagnoser]
public class CrowdBenchmarks
{
    /// <summary>
    /// Build only adds to this list, so calling it twice on one instance would keep animators of
    /// the earlier world.
    /// </summary>
    readonly List<Animator> animators = [];
    World world = null!;

    [GlobalSetup]
    public void Build()
    {
        world = new World();
        AllAssets.Register(world.Assets);
        var survivor = world.Assets.Find<Template>("Characters/survivor")!;
        for (var i = 0; i < 50; i++)
        {
            var animator = survivor.Create<Animator>();
            animator.SetFloat(TextHash.Of("MoveSpeed"), 0.7f);
            animators.Add(animator);
        }
    }

    [GlobalCleanup]
    public void End() => world.Dispose();

    [Benchmark(Baseline = true)]
    public void Frame() => world.Tick();

    [Benchmark]
    public void AnimatorsAlone()
    {
        foreach (var animator in animators)
            animator.Animate();
    }
}
