using System.Numerics;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using Xunit;

namespace Emberhold.Platform.Tests.Interface;

public sealed class WidgetTests : IDisposable
{
    readonly TestScreen screen = new();

    public void Dispose() => screen.Dispose();

    /// <summary>Sizes a widget in the centre of the screen.</summary>
    T Put<T>(T widget, float width = 400, float height = 56)
        where T : Component
    {
        widget.Object.Rect.Size = new Vector2(width, height);
        screen.Run(0.05);
        return widget;
    }

    [Fact]
    public void ChangedIsRaisedOncePerActualChange()
    {
        var changes = new List<object>();
        var toggle = Put(Widgets.Toggle(screen.Canvas, "Music"));
        toggle.Changed += value => changes.Add(value);
        toggle.Value = false;
        screen.Click(toggle.Object);
        toggle.Value = true;
        toggle.Object.Destroy();

        var slider = Put(Widgets.Slider(screen.Canvas));
        slider.Changed += value => changes.Add(value);
        (slider.MaxValue, slider.IsWhole) = (10, true);
        screen.Drag(screen.CenterOf(slider.Object), screen.CenterOf(slider.Object) + new Vector2(900, 0), 2);
        slider.Value = float.PositiveInfinity;
        slider.Value = float.NaN;
        slider.Object.Destroy();

        var dropdown = Put(Widgets.Dropdown(screen.Canvas));
        dropdown.Changed += value => changes.Add(value);
        dropdown.Options = ["one", "two", "three"];
        Assert.Equal("one", dropdown.Caption.Text);
        dropdown.Value = 2;
        dropdown.Value = 7;
        Assert.Equal([true, 5f, 10f, 0f, 2], changes);
        Assert.Equal("three", dropdown.Caption.Text);
        dropdown.Options = [];
        Assert.Equal("", dropdown.Caption.Text);
    }

    [Fact]
    public void DropdownSelectsOptionAndClosesOnOutsideClick()
    {
        var dropdown = Put(Widgets.Dropdown(screen.Canvas));
        dropdown.Options = ["one", "two", "three"];
        screen.Click(dropdown.Object);
        Assert.True(dropdown.IsOpen);
        screen.Click(new Vector2(10, 10));
        Assert.False(dropdown.IsOpen);

        screen.Click(dropdown.Object);
        screen.Frame();
        screen.Click(screen.Canvas.Find("choices")!.Find("choices")!.Children[1]);
        Assert.Equal((1, "two", false), (dropdown.Value, dropdown.Caption.Text, dropdown.IsOpen));
    }

    [Fact]
    public void TextFieldSupportsStandardEditing()
    {
        var field = Put(Widgets.Field(screen.Canvas, "Name"));
        string? submitted = null;
        field.Submitted += text => submitted = text;
        screen.Frame(static input => input.Type("ignored"));
        Assert.Equal("", field.Text);

        screen.Click(field.Object);
        Assert.Equal(field.Object, screen.World.Interface.Selected);
        screen.Frame(static input => input.Type("old dog"));
        screen.Press(Key.Home);
        screen.Press(Key.Right, Key.LeftControl, Key.LeftShift);
        Assert.Equal("old ", field.Text[field.Selection]);
        screen.Press(Key.X, Key.LeftControl);
        screen.Press(Key.End);
        screen.Frame(static input => input.Type(" 🐕!"));
        screen.Press(Key.Left);
        screen.Press(Key.Backspace);
        Assert.Equal("dog !", field.Text);
        screen.Press(Key.V, Key.LeftControl);
        Assert.Equal("dog old !", field.Text);
        screen.Press(Key.A, Key.LeftControl);
        screen.Press(Key.Delete);
        Assert.Equal("", field.Text);

        // Unsupported glyphs, control characters and excess length are dropped per character.
        field.Accepts = static rune => Font.Body.Has(rune.Value);
        field.MaxLength = 5;
        screen.World.Application.Clipboard = "a\nb\U000E0001cdefg";
        screen.Press(Key.V, Key.LeftControl);
        screen.Press(Key.Enter);
        Assert.Equal("abcde", submitted);

        screen.Click(new Vector2(10, 10));
        Assert.Null(screen.World.Interface.Selected);
        screen.Frame(static input => input.Type("x"));
        Assert.Equal("abcde", field.Text);
    }

    [Fact]
    public void TextFieldScrollsToCaret()
    {
        var field = Put(Widgets.Field(screen.Canvas, ""), 200);
        field.Text = "much longer than the field is wide";
        screen.Click(field.Object);
        screen.Press(Key.End);
        Assert.InRange(CaretInWindow(), 100, 176);
        screen.Press(Key.Home);
        Assert.InRange(CaretInWindow(), 0, 1);

        float CaretInWindow()
        {
            var (label, window) = (field.Label, field.Label.Object.Parent!.Rect);
            var caret = label.Corner + label.Layout.CaretAt(field.Selection.End.Value);
            return window.PointToLocal(label.Rect.PointToWorld(new Vector3(caret, 0))).X - window.Min.X;
        }
    }

    ScrollView PutList(int rows)
    {
        var list = Widgets.List(screen.Canvas);
        for (var i = 0; i < rows; i++)
            Widgets.Button(list.Content.Object, $"{i}");
        return Put(list, 300, 400);
    }

    [Fact]
    public void ScrollViewCoastsAndSpringsBack()
    {
        // 100 rows of 56 with gaps of 8 make 6392 units.
        var list = PutList(100);
        var (middle, moves) = (screen.CenterOf(list.Object), 0);
        list.Moved += _ => moves++;
        Assert.Equal(1, list.Position.Y);

        screen.Drag(middle, middle + new Vector2(0, 150));
        Assert.True(list.Velocity.Y > 500);
        var dragged = list.Content.AnchoredPosition.Y;
        screen.Run(6);
        Assert.Equal(Vector2.Zero, list.Velocity);
        Assert.InRange(list.Content.AnchoredPosition.Y, dragged + 200, 3000);

        var rested = moves;
        screen.Run(1);
        Assert.Equal(rested, moves);

        list.Position = new Vector2(0, 1);
        screen.Drag(middle, middle - new Vector2(0, 150));
        Assert.True(list.Content.AnchoredPosition.Y < -50);
        screen.Run(1);
        Assert.Equal(0, list.Content.AnchoredPosition.Y, 0.01);
        Assert.Equal(Vector2.Zero, list.Velocity);
    }

    [Fact]
    public void ScrollViewIgnoresSecondFinger()
    {
        var list = PutList(100);
        var middle = screen.CenterOf(list.Object);
        var other = middle + new Vector2(40, 0);
        Touch(0, PointerPhase.Pressed, middle);
        Touch(0, PointerPhase.Moved, middle + new Vector2(0, 60));
        Touch(1, PointerPhase.Pressed, other);
        Touch(1, PointerPhase.Moved, other - new Vector2(0, 50));
        Assert.Equal(60, list.Content.AnchoredPosition.Y, 0.01);
        Touch(1, PointerPhase.Released, other);
        Touch(0, PointerPhase.Moved, middle + new Vector2(0, 100));
        Assert.Equal(100, list.Content.AnchoredPosition.Y, 0.01);

        void Touch(int finger, PointerPhase phase, Vector2 at) => screen.Frame(input => input.Touch(finger, phase, at));
    }

    [Fact]
    public void WheelAndScrollBarStayWithinLimits()
    {
        var list = PutList(100);
        var middle = screen.CenterOf(list.Object);
        screen.Frame(input => input.Move(middle));
        screen.Frame(static input => input.Scroll(new Vector2(0, -2)));
        screen.Run(1);
        Assert.Equal(192, list.Content.AnchoredPosition.Y, 0.5);
        screen.Frame(static input => input.Scroll(new Vector2(0, 50)));
        screen.Run(1);
        Assert.Equal(0, list.Content.AnchoredPosition.Y, 0.01);

        var bar = screen.CenterOf(list.VerticalBar!.Object);
        screen.Drag(bar, bar - new Vector2(0, 1000));
        screen.Run(0.1);
        Assert.Equal(0, list.Position.Y, 0.001);
        Assert.Equal(6392 - 400, list.Content.AnchoredPosition.Y, 0.5);
    }

    [Fact]
    public void WheelTurnedDownScrollsAHorizontalListForward()
    {
        var list = PutList(100);
        (list.IsHorizontal, list.IsVertical) = (true, false);
        list.Content.Size = new Vector2(3000, 400);
        var middle = screen.CenterOf(list.Object);
        screen.Frame(input => input.Move(middle));
        var start = list.Content.AnchoredPosition.X;
        screen.Frame(static input => input.Scroll(new Vector2(0, -2)));
        screen.Run(1);
        Assert.Equal(start - 192, list.Content.AnchoredPosition.X, 0.5);
    }

    /// <summary>Keeps horizontal drags and forwards vertical ones, like an inventory cell.</summary>
    sealed class Cell(ScrollView list) : Component, IBeginDrag, IDrag, IEndDrag
    {
        bool scrolls;

        public void BeginDrag(PointerEvent e)
        {
            scrolls = MathF.Abs(e.Delta.Y) > MathF.Abs(e.Delta.X);
            if (scrolls)
                list.BeginDrag(e);
        }

        public void Drag(PointerEvent e)
        {
            if (scrolls)
                list.Drag(e);
        }

        public void EndDrag(PointerEvent e) => list.EndDrag(e);
    }

    [Theory]
    [InlineData(0, 60, true, true)]
    [InlineData(60, 0, true, false)]
    [InlineData(0, 60, false, false)]
    public void ScrollViewAcceptsForwardedDrags(float right, float up, bool isOn, bool moves)
    {
        var list = PutList(20);
        foreach (var row in list.Content.Object.Children)
            row.AddComponent(new Cell(list));
        screen.Frame();
        list.Enabled = isOn;
        var from = screen.CenterOf(list.Object);
        screen.Drag(from, from + new Vector2(right, up));
        Assert.Equal(moves, list.Content.AnchoredPosition.Y > 50);
    }

    [Fact]
    public void ShortContentRestsAtTop()
    {
        var list = PutList(2);
        var middle = screen.CenterOf(list.Object);
        screen.Drag(middle, middle + new Vector2(0, 100));
        screen.Run(1);
        Assert.Equal(0, list.Content.AnchoredPosition.Y, 0.01);
        Assert.Equal(new Vector2(0, 1), list.Position);
    }

    [Fact]
    public void TermTextUpdatesOnLanguageChange()
    {
        var label = Widgets.Text(screen.Canvas, "");
        label.Object.AddComponent<TermText>().Term = "ui_notify_required_tool";
        Assert.Equal("You need: {0}", label.Text);
        label.Object.Active = false;
        screen.World.Texts.Language = "German";
        Assert.Equal("You need: {0}", label.Text);
        label.Object.Active = true;
        Assert.Equal("Du brauchst: {0}", label.Text);
        screen.World.Texts.Language = "English";
        Assert.Equal("You need: {0}", label.Text);
    }
}
