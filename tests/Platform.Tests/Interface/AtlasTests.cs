using Emberhold.Platform.Interface;
using SkiaSharp;
using Xunit;

namespace Emberhold.Platform.Tests.Interface;

public class AtlasTests
{
    /// <summary>Resizing the window clears the atlas every frame, which must not reallocate it.</summary>
    [Fact]
    public void ClearReusesFirstPage()
    {
        using var atlas = new Atlas();
        var first = FillPage(atlas);
        Assert.NotSame(first.Page, FillPage(atlas).Page);

        atlas.Clear();
        var region = atlas.Add(8, 8, static _ => { });
        Assert.Equal((1, first.Page), (atlas.PageCount, region.Page));
        Assert.Equal(0, AlphaAt(region.Page, region.X, region.Y));
        Assert.Equal(255, AlphaAt(region.Page, (int)(AtlasPage.WhiteUv.X * AtlasPage.Size), 3));
    }

    [Fact]
    public void EqualPanelsShareAtlasRegion()
    {
        using var cache = new RasterCache();
        Assert.Equal(cache.Get(Shapes.Panel(8), 1), cache.Get(Shapes.Panel(8), 1));
        Assert.Equal(cache.Get(Shapes.Frame(8, 2), 1), cache.Get(Shapes.Frame(8, 2), 1));
        Assert.NotEqual(cache.Get(Shapes.Panel(8), 1), cache.Get(Shapes.Panel(4), 1));
    }

    static AtlasRegion FillPage(Atlas atlas) =>
        atlas.Add(AtlasPage.MaxEntrySize, AtlasPage.MaxEntrySize, static canvas => canvas.Clear(SKColors.Red));

    static byte AlphaAt(AtlasPage page, int x, int y) => page.Pixels[(y * AtlasPage.Size + x) * 4 + 3];
}
