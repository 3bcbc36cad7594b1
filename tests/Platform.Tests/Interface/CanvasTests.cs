using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Interface;

public sealed class CanvasTests : IDisposable
{
    readonly TestScreen screen = new();
    readonly RasterCache cache = new();

    public void Dispose()
    {
        cache.Dispose();
        screen.Dispose();
    }

    Canvas Canvas => screen.Canvas.GetComponent<Canvas>()!;

    /// <summary>Counts the canvas rebuilds caused by a change.</summary>
    int CountRefreshes(Canvas canvas, Action change)
    {
        screen.Frame();
        Canvas.Refresh(cache);
        var before = canvas.Version;
        change();
        for (var i = 0; i < 3; i++)
        {
            screen.Frame();
            Canvas.Refresh(cache);
        }
        return canvas.Version - before;
    }

    [Fact]
    public void CanvasRebuildsOnlyWhenDirty()
    {
        var still = SceneObject.Rectangle("still", screen.Canvas);
        var image = still.AddComponent<Image>();
        var busy = SceneObject.Rectangle("busy", still);
        var inner = busy.AddComponent<Canvas>();
        var text = Widgets.Text(busy, "1");
        var hidden = SceneObject.Rectangle("hidden", still);
        hidden.AddComponent(new Group { Alpha = 0 });
        var below = SceneObject.Rectangle("below", hidden).AddComponent<Image>();

        var seen = new List<string>();
        void Do(string what, Action change)
        {
            var before = inner.Version;
            seen.Add($"{what} {CountRefreshes(Canvas, change)} {inner.Version - before}");
        }

        Do("start", () => { });
        Do("nothing", () => { });
        Do("colour", () => image.Color = Color.Black);
        Do("same colour", () => image.Color = Color.Black);
        Do("inner text", () => text.Text = "2");
        Do("order", () => still.SiblingIndex = 0);
        Do("fade", () => still.AddComponent(new Group { Alpha = 0.5f }));
        Do("move", () => still.Rect.AnchoredPosition = new Vector2(5, 0));
        Do("move hidden", () => below.Rect.AnchoredPosition = new Vector2(5, 0));
        Do("show", () => hidden.GetComponent<Group>()!.Alpha = 1);
        Do("move shown", () => below.Rect.AnchoredPosition = new Vector2(9, 0));
        Do("switch off", () => busy.Active = false);
        Assert.Equal(
            "start 0 1, nothing 0 0, colour 1 0, same colour 0 0, inner text 0 1, order 1 0, fade 1 1, move 1 1, "
                + "move hidden 0 0, show 1 0, move shown 1 0, switch off 1 0",
            string.Join(", ", seen)
        );
    }

    sealed class Broken : Graphic
    {
        protected override void Paint(WidgetPainter painter) => throw new InvalidOperationException("on purpose");
    }

    [Fact]
    public void ThrowingWidgetIsReportedAndOthersAreDrawn()
    {
        SceneObject.Rectangle("broken", screen.Canvas).AddComponent<Broken>();
        SceneObject.Rectangle("whole", screen.Canvas).AddComponent<Image>();
        Canvas.Refresh(cache);
        Assert.Equal("on purpose", Assert.Single(screen.TakeExceptions()).Message);
        Assert.Equal(4, Canvas.Geometry!.Vertices.Length);
    }

    [Fact]
    public void ButtonStopsRebuildingAfterFade()
    {
        var button = Widgets.Button(screen.Canvas, "Fire");
        Assert.Equal(0, CountRefreshes(Canvas, () => button.Interactable = true));
        Assert.Equal(3, CountRefreshes(Canvas, () => button.Interactable = false));
        screen.Run(0.2);
        Assert.Equal(0, CountRefreshes(Canvas, () => { }));
    }

    [Fact]
    public void MovingPanelDoesNotAllocate()
    {
        var panel = Widgets.Panel(screen.Canvas, "panel");
        panel.Rect.Size = new Vector2(800, 900);
        var list = Widgets.List(panel);
        list.Object.Rect.Stretch();
        for (var i = 0; i < 100; i++)
            Widgets.Button(list.Content.Object, $"Row {i}");
        var x = 0f;
        void Frame()
        {
            panel.Rect.AnchoredPosition = new Vector2(x += 0.25f, 0);
            list.Velocity = new Vector2(0, 300);
            screen.Frame();
            Canvas.Refresh(cache);
        }
        // Warm up until every row has been rasterised.
        for (var i = 0; i < 1500; i++)
            Frame();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Frame();
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 500);
    }

    [Fact]
    public void IdlePointerDoesNotAllocate()
    {
        foreach (var kind in new[] { CanvasKind.Overlay, CanvasKind.Screen, CanvasKind.Overlay })
        {
            var canvas = SceneObject.Rectangle("canvas");
            canvas.AddComponent(new Canvas { Kind = kind });
            canvas.MoveTo(screen.World.Scene);
        }
        screen.Frame(static input => input.Move(new Vector2(400)));
        screen.Run(1);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            screen.Frame();
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 500);
    }
}
