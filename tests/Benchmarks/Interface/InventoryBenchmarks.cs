/*
 * Measures opening a dialog, drawing one frame with it and hiding it again. Build enters the play
 * scene, fills the character's inventory and draws a frame, so the scene itself is already built
 * when the first opening is timed.
 */
using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Benchmarks.Drawing;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Interface;

/// <summary>Opening a screen with a full backpack, up to its first drawn frame, using no-op GL functions. The budget is 50 ms.</summary>
[MemoryDiagnoser]
public class InventoryBenchmarks
{
    World world = null!;
    SteppedTime time = null!;
    PlayScreens screens = null!;

    [Params("stats", "craft")]
    public string Dialog { get; set; } = "";

    [GlobalSetup]
    public void Build()
    {
        world = new World(time = new SteppedTime());
        world.Graphics.Open(EmptyFunctions.Get);
        AllAssets.Register(world.Assets);
        screens = new PlayScreens(PlayStage.Enter(PlayStage.CreateGame(world)));
        var character = screens.Battle.Character;
        // Keeps hunger and thirst from changing the character while the benchmark runs.
        character.SwitchConsumable(false);
        // The satchel is given before the cells are counted, so any cells it adds are filled too.
        // The loop then gives one each of as many different items as there are cells.
        character.Equip.Give("satchel", 1);
        foreach (var id in screens.Game.References.InventoryStackViews.Keys.Take(character.Inventories.CellsCount()))
            character.Inventories.Give(id, 1);
        Frame();

        // Only the first case that a process runs is really cold.
        var (start, jit) = (Stopwatch.GetTimestamp(), System.Runtime.JitInfo.GetCompilationTime(currentThread: true));
        OpenAndClose();
        // Holds the starting reading until here, then the difference. It covers this thread alone,
        // so background compilation is not included.
        jit = System.Runtime.JitInfo.GetCompilationTime(currentThread: true) - jit;
        Console.WriteLine(
            $"// First opening of {Dialog}: {Stopwatch.GetElapsedTime(start).TotalMilliseconds:F0} ms, {jit.TotalMilliseconds:F0} of them JIT"
        );
    }

    [GlobalCleanup]
    public void End()
    {
        screens.Game.GameSceneManager.Dispose();
        world.Dispose();
    }

    [Benchmark]
    public void OpenAndClose()
    {
        screens.Open(Dialog);
        Frame();
        screens.Dialogs.HideDialog();
    }

    void Frame()
    {
        time.Advance(FrameTime.Step);
        world.Tick();
    }
}
