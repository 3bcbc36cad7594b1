/*
 * Measures switching between the home and map scenes by ticking the world until the scene manager
 * reports that it has finished. Setup enters the game and makes the first switch to the map, so
 * each run starts and ends on the map.
 */
using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Art;

/// <summary>Leaving home for the map and going back in, on a stepped clock that skips the fades. Budget: 1.5 s each way.</summary>
public class SceneChangeBenchmarks
{
    readonly SteppedTime time = new();
    World world = null!;
    GameManager game = null!;

    [GlobalSetup]
    public void Setup()
    {
        world = new World(time);
        AllAssets.Register(world.Assets);
        game = PlayStage.CreateGame(world);
        PlayStage.Enter(game);
        var first = Stopwatch.StartNew();
        SwitchTo(GameSceneManager.MapScene);
        Console.WriteLine($"// First visit to the map, which also builds its meshes: {first.ElapsedMilliseconds} ms");
    }

    [GlobalCleanup]
    public void End()
    {
        game.GameSceneManager.Dispose();
        world.Dispose();
    }

    /// <summary>
    /// A run makes two switches, so the reported time is the average of one.
    /// </summary>
    [Benchmark(OperationsPerInvoke = 2)]
    public void HomeAndBack()
    {
        SwitchTo(BattleController.SceneName);
        SwitchTo(GameSceneManager.MapScene);
    }

    void SwitchTo(string sceneId)
    {
        // SwitchLevel runs once, as the loop's initializer. Each pass then moves the clock 0.1 s
        // before ticking.
        for (game.GameSceneManager.SwitchLevel(sceneId); game.GameSceneManager.IsSwitching; world.Tick())
            time.Advance(0.1);
    }
}
