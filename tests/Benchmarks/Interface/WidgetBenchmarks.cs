/*
 * Measures interface frames under four conditions: nothing changes, a number changes, a panel
 * moves, or a dialog appears. Build creates a screen canvas with the large panel and a counter,
 * and the benchmarks tick that same world. Still is the baseline that shows what each kind of
 * change adds.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Emberhold.Benchmarks.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Interface;

/// <summary>One frame with a panel of 300 labelled buttons, using no-op GL functions.</summary>
[MemoryDiagnoser]
public class WidgetBenchmarks
{
    World world = null!;
    SceneObject screen = null!;
    SceneObject panel = null!;
    Label counter = null!;
    int count;

    [GlobalSetup]
    public void Build()
    {
        world = new World();
        world.Graphics.Open(EmptyFunctions.Get);
        screen = SceneObject.Rectangle("screen");
        screen.AddComponent<Canvas>();
        screen.MoveTo(world.Scene);
        panel = AddPanel(300);
        counter = Widgets.Text(SceneObject.Rectangle("counter", screen), "");
        // The counter has its own canvas, apart from the one that holds the 300 buttons.
        counter.Object.AddComponent<Canvas>();
    }

    [GlobalCleanup]
    public void End() => world.Dispose();

    [Benchmark(Baseline = true)]
    public void Still() => world.Tick();

    [Benchmark]
    public void NumberChanges()
    {
        // Cycles through 0 to 99, so the text differs from the previous run's even when 99 wraps
        // to 0.
        counter.Text = (count = (count + 1) % 100).ToString();
        world.Tick();
    }

    [Benchmark]
    public void PanelMoves()
    {
        panel.Rect.AnchoredPosition = new Vector2(count = (count + 1) % 100, 0);
        world.Tick();
    }

    /// <summary>Builds, lays out, draws and destroys a dialog.</summary>
    [Benchmark]
    public void DialogOpens()
    {
        // The dialog is added beside the large panel, and is destroyed after its frame so that
        // dialogs do not pile up.
        var dialog = AddPanel(50);
        world.Tick();
        dialog.Destroy();
    }

    SceneObject AddPanel(int buttons)
    {
        var made = Widgets.Panel(screen, "panel");
        made.Rect.Size = new Vector2(1600, 1000);
        made.AddComponent(new GridLayout { CellSize = new Vector2(120, 40) });
        for (var i = 0; i < buttons; i++)
            Widgets.Button(made, $"Item {i}");
        return made;
    }
}
