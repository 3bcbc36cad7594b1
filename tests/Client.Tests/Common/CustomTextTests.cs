/*
 * Checks how CustomText borrows display labels from the shared TextPool, gives them back, and
 * passes text, colour and size through to them. A text holds its label in Linked while its object
 * is active. A label given up by deactivating stays pending until the next tick, so the tests call
 * test.Tick before they expect it to be borrowed again.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public sealed class CustomTextTests : IDisposable
{
    const string Long = "A text with many more letters than any small label has room for";

    readonly TestWorld test = new();
    readonly SceneObject canvas = SceneObject.Rectangle("canvas");

    public CustomTextTests()
    {
        canvas.AddComponent<Canvas>();
        canvas.MoveTo(test.World.Scene);
    }

    public void Dispose() => test.Dispose();

    CustomText Add(string text) => SceneObject.Rectangle("text", canvas).AddComponent(new CustomText { Text = text });

    [Fact]
    public void TextBorrowsALabelOfItsPreviousCapacity()
    {
        var (first, second) = (Add(Long), Add("Ok"));
        test.Tick();
        // The long text is laid out before its label goes back, so first.InfoSize covers its
        // length while the short text stays at DefaultInfoSize.
        _ = first.Linked!.Layout;
        var label = first.Linked;
        first.Object.Active = second.Object.Active = false;
        Assert.True(first.InfoSize >= Long.Length);
        Assert.Equal(TextPool.DefaultInfoSize, second.InfoSize);
        // A label whose return is pending cannot be borrowed yet.
        Assert.NotSame(label, Add(Long).Linked);
        test.Tick();
        // second wakes first and could grab the long label; first still gets it, which shows the
        // choice goes by capacity and not by order.
        second.Object.Active = first.Object.Active = true;
        Assert.Same(label, first.Linked);
        Assert.Equal(Long, label.Text);
    }

    [Fact]
    public void SceneUnloadMovesLabelsToTheDefaultBucket()
    {
        var old = Add(Long);
        _ = old.Linked!.Layout;
        var label = old.Linked;
        old.Object.Active = false;
        test.Tick();
        // Without this call the label would stay filed under the long capacity, and the short text
        // below would not be expected to find it.
        TextPool.Instance.SceneUnload();
        Assert.Same(label, Add("Ok").Linked);
    }

    [Fact]
    public void ReleasedTextBorrowsNoLabelUntilPrepared()
    {
        var text = Add("Wood");
        var label = text.Linked;
        text.Release();
        // A repeated Release must change nothing: Prepare below still finds the one label, with no
        // tick in between.
        text.Release();
        text.Object.Active = false;
        text.Object.Active = true;
        Assert.Null(text.Linked);
        text.Prepare();
        Assert.Same(label, text.Linked);
    }

    [Fact]
    public void DestroyedLabelIsNotReused()
    {
        var text = Add("Wood");
        text.Object.Destroy();
        test.Tick();
        test.Tick();
        Assert.True(Add("Stone").Linked.Exists());
    }

    [Fact]
    public void TemporaryAlphaResetsOnReenable()
    {
        var text = Add("Wood");
        text.Color = Color.White.WithAlpha(0.8f);
        // SetAlpha touches only the linked label: Color keeps 0.8, the new text leaves the label
        // at 0.1, and re-enabling copies 0.8 back.
        text.SetAlpha(0.1f);
        text.Text = "More wood";
        Assert.Equal((0.1f, 0.8f), (text.Linked!.Color.A, text.Color.A));
        text.Object.Active = false;
        text.Object.Active = true;
        Assert.Equal(0.8f, text.Linked!.Color.A);
    }

    [Fact]
    public void TextStartingWithNulIsEmpty() => Assert.Equal("", Add("\0\0").Text);

    [Fact]
    public void LayoutMeasuresTheCurrentText()
    {
        var column = SceneObject.Rectangle("column", canvas);
        column.AddComponent(new Column { StretchesWidth = true });
        var text = SceneObject.Rectangle("text", column).AddComponent(new CustomText { Text = "One", FontSize = 20 });
        test.Tick();
        var one = text.Rect.Size.Y;
        text.Text = "One\nTwo";
        // The column resizes the text during a tick, so the height is read only after one. Two
        // lines must be twice as high as one.
        test.Tick();
        Assert.Equal(2 * one, text.Rect.Size.Y, 0.5);
    }
}
