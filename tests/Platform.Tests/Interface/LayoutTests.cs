using System.Numerics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Interface;

public sealed class LayoutTests : IDisposable
{
    readonly TestScreen test = new();

    public void Dispose() => test.Dispose();

    SceneObject Add(SceneObject parent, Vector2 size)
    {
        var created = SceneObject.Rectangle("part", parent);
        created.Rect.Pin(new Vector2(0, 1), Vector2.Zero, size);
        return created;
    }

    /// <summary>Formats each child's left offset, top offset, width and height.</summary>
    static string DescribeRects(SceneObject parent)
    {
        var (rect, rects) = (parent.Rect, new List<string>());
        foreach (var child in parent.Children)
        {
            var (low, high) = (child.Rect.LocalPosition, child.Rect.LocalPosition);
            var left = low.X + child.Rect.Min.X - rect.Min.X;
            var top = rect.Max.Y - high.Y - child.Rect.Max.Y;
            rects.Add($"{left:0.##} {top:0.##} {child.Rect.Size.X:0.##}×{child.Rect.Size.Y:0.##}");
        }
        return string.Join(", ", rects);
    }

    [Theory]
    [InlineData(300, "10 10 60×40, 80 10 100×40, 190 10 100×40")]
    [InlineData(230, "10 10 60×40, 80 10 65×40, 155 10 65×40")]
    [InlineData(170, "10 10 50×40, 70 10 40×40, 120 10 40×40")]
    [InlineData(100, "10 10 40×40, 60 10 20×40, 90 10 20×40")]
    public void RowDistributesWidth(float width, string expected)
    {
        var row = Add(test.Canvas, new Vector2(width, 60));
        row.AddComponent(new Row { Spacing = 10, Padding = new Edges(10) });
        Add(row, default)
            .AddComponent(
                new LayoutElement
                {
                    MinWidth = 40,
                    PreferredWidth = 60,
                    PreferredHeight = 100,
                }
            );
        for (var i = 0; i < 2; i++)
            Add(row, default)
                .AddComponent(
                    new LayoutElement
                    {
                        MinWidth = 20,
                        PreferredWidth = 60,
                        FlexibleWidth = 1,
                        FlexibleHeight = 1,
                    }
                );
        test.Frame();
        Assert.Equal(expected, DescribeRects(row));
    }

    /// <summary>When space is short, there is none left to centre with.</summary>
    [Theory]
    [InlineData(300, "80 10 60×40, 150 10 70×40")]
    [InlineData(150, "10 10 56.67×40, 76.67 10 63.33×40")]
    [InlineData(100, "10 10 40×40, 60 10 30×40")]
    public void CentredRowStaysWithinPadding(float width, string expected)
    {
        var row = Add(test.Canvas, new Vector2(width, 60));
        row.AddComponent(
            new Row
            {
                Spacing = 10,
                Padding = new Edges(10),
                Alignment = new Vector2(0.5f),
            }
        );
        Add(row, default)
            .AddComponent(
                new LayoutElement
                {
                    MinWidth = 40,
                    PreferredWidth = 60,
                    PreferredHeight = 40,
                }
            );
        Add(row, default)
            .AddComponent(
                new LayoutElement
                {
                    MinWidth = 30,
                    PreferredWidth = 70,
                    PreferredHeight = 40,
                }
            );
        test.Frame();
        Assert.Equal(expected, DescribeRects(row));
    }

    /// <summary>The element sets only the height; the width still comes from the label.</summary>
    [Fact]
    public void UnsetElementSizesDeferToOtherComponents()
    {
        var row = Add(test.Canvas, new Vector2(400, 60));
        row.AddComponent(new Row());
        var text = Add(row, default).AddComponent(new Label { Text = "Stay near the fire", FontSize = 20 });
        text.Object.AddComponent(new LayoutElement { PreferredHeight = 40 });
        test.Frame();
        Assert.InRange(text.Rect.Size.X, 100, 250);
        Assert.Equal(40, text.Rect.Size.Y);
    }

    [Fact]
    public void ColumnGrowsWithTextAndMovesLaterChildren()
    {
        var list = Add(test.Canvas, new Vector2(200, 0));
        list.AddComponent(new Column { StretchesWidth = true });
        list.AddComponent(new ContentFitter());
        var text = Add(list, default).AddComponent(new Label { Text = "short", FontSize = 20 });
        var after = Add(list, default).AddComponent(new LayoutElement { PreferredHeight = 50 }).Object;
        test.Frame();
        var line = text.Rect.Size.Y;
        Assert.InRange(line, 20, 30);
        Assert.Equal(line + 50, list.Rect.Size.Y, 0.01);

        text.Text = "long enough to need at least three lines here";
        test.World.Interface.ArrangeNow(list.Rect);
        Assert.Equal(3 * line + 50, list.Rect.Size.Y, 0.01);
        Assert.Equal(-3 * line, after.Rect.AnchoredPosition.Y, 0.01);

        text.Object.Active = false;
        test.Frame();
        Assert.Equal(50, list.Rect.Size.Y, 0.01);
        Assert.Equal(0, after.Rect.AnchoredPosition.Y, 0.01);
    }

    [Fact]
    public void GridReflowsWhenParentResizes()
    {
        var panel = Add(test.Canvas, new Vector2(320, 300));
        var grid = SceneObject.Rectangle("grid", panel);
        grid.Rect.Stretch();
        var layout = grid.AddComponent(new GridLayout { CellSize = new Vector2(100), Spacing = new Vector2(10) });
        for (var i = 0; i < 4; i++)
            Add(grid, default);
        test.Frame();
        Assert.Equal("0 0 100×100, 110 0 100×100, 220 0 100×100, 0 110 100×100", DescribeRects(grid));

        panel.Rect.Size = new Vector2(210, 300);
        test.Frame();
        Assert.Equal("0 0 100×100, 110 0 100×100, 0 110 100×100, 110 110 100×100", DescribeRects(grid));

        // A disabled layout leaves its children in position.
        layout.Enabled = false;
        panel.Rect.Size = new Vector2(320, 300);
        test.Frame();
        Assert.Equal("0 0 100×100, 110 0 100×100, 0 110 100×100, 110 110 100×100", DescribeRects(grid));
    }

    [Theory]
    [InlineData(1920, 1080, 1, 1920, 1080)]
    [InlineData(1280, 720, 1, 1920, 1080)]
    [InlineData(1024, 768, 1, 1440, 1080)]
    [InlineData(1024, 768, 0, 1920, 1440)]
    [InlineData(3840, 1080, 0.5f, 2715.29f, 763.68f)]
    public void CanvasScalesToScreen(float width, float height, float match, float units, float unitsHigh)
    {
        test.World.Screen.Resize(new Vector2(width, height));
        var measured = test.Canvas.GetComponent<Canvas>()!;
        measured.MatchHeight = match;
        Assert.Equal(units, measured.Rect.Size.X, 0.1);
        Assert.Equal(unitsHigh, measured.Rect.Size.Y, 0.1);
        // The canvas corners match the screen corners at any scale.
        Span<Vector3> corners = stackalloc Vector3[4];
        measured.Rect.GetWorldCorners(corners);
        Assert.Equal(0, test.World.Interface.WorldToScreen(corners[0]).Length(), 0.1);
        Assert.Equal(0, (test.World.Interface.WorldToScreen(corners[2]) - new Vector2(width, height)).Length(), 0.1);
        test.World.Screen.Resize(Vector2.Zero);
        test.Frame();
    }
}
