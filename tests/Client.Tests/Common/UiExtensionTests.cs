/*
 * Checks two UI helpers: one that adjusts a colour's channels by parity, and one that resizes a
 * rectangle and maps its position into another's anchored space.
 */
using System.Numerics;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public class UiExtensionTests
{
    /// <summary>
    /// All inputs are even. Channel 1 leaves green at 20 and raises the others by one; 5 matches no
    /// channel, so all three become odd.
    /// </summary>
    [Theory]
    [InlineData(1, 11, 20, 31)]
    [InlineData(5, 11, 21, 31)]
    public void OnlyTheMarkedChannelIsEven(int channel, byte r, byte g, byte b) =>
        Assert.Equal(new Color32(r, g, b), (Color32)((Color)new Color32(10, 20, 30)).GetPreparedColor(channel));

    [Fact]
    public void StretchedRectangleResizesAroundItsPivotAndMapsOntoAnother()
    {
        using var game = new TestGame();
        var (from, to) = (SceneObject.Rectangle("from"), SceneObject.Rectangle("to"));
        from.SetParent(game.Canvas);
        to.SetParent(game.Canvas);
        from.Rect.Stretch(left: 100, top: 40);
        to.Rect.Pin(Vector2.One, new Vector2(-20, -20), new Vector2(50, 50));
        game.Run(0.1);
        // Taken before resizing, since the width must change around this point.
        var pivot = from.Rect.Position;

        from.Rect.SetWidth(300);
        to.Rect.AnchoredPosition = from.Rect.PositionFromRectTransformToRectTransform(to.Rect);

        Assert.Equal(300, from.Rect.Size.X, 0.01f);
        Assert.Equal(0, Vector3.Distance(pivot, to.Rect.Position), 0.01f);
    }
}
