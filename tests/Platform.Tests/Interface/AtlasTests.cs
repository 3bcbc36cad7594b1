using Emberhold.Platform.Interface;
using SkiaSharp;
using Xunit;

namespace Emberhold.Platform.Tests.Interface;

public class AtlasTests
{
    /// <summary>Resizing the window clears the atlas every frame, which must not reallocate it.</summary>
    [Fact]
    public void ClearedItGoesOnWithAnEmptyPage()
    {
        using var atlas = new Atlas();
        var first = FillPage(atlas);
        Assert.NotSame(first.Page, FillPage(atlas).Page);

        atlas.Clear();
        var spot = atlas.Add(8, 8, static _ => { });
        Assert.Equal((1, first.Page), (atlas.PageCount, spot.Page));
        Assert.Equal(0, AlphaAt(spot.Page, spot.X, spot.Y));
        Assert.Equal(255, AlphaAt(spot.Page, (int)(AtlasPage.WhiteUv.X * AtlasPage.Size), 3));
    }

    [Fact]
    public void EqualPanelsShareAPlace()
    {
        using var pictures = new Pictures();
        Assert.Equal(pictures.Get(Shapes.Panel(8), 1), pictures.Get(Shapes.Panel(8), 1));
        Assert.Equal(pictures.Get(Shapes.Frame(8, 2), 1), pictures.Get(Shapes.Frame(8, 2), 1));
        Assert.NotEqual(pictures.Get(Shapes.Panel(8), 1), pictures.Get(Shapes.Panel(4), 1));
    }

    static AtlasSpot FillPage(Atlas atlas) =>
        atlas.Add(AtlasPage.LargestPicture, AtlasPage.LargestPicture, static canvas => canvas.Clear(SKColors.Red));

    static byte AlphaAt(AtlasPage page, int x, int y) => page.Pixels[(y * AtlasPage.Size + x) * 4 + 3];
}
