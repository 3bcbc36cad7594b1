using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Platform.Drawing;
using SkiaSharp;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Small pictures side by side on large ones, so that a whole panel is drawn in one go. Each is drawn once, when it is
/// first needed.
/// </summary>
sealed class Atlas : IDisposable
{
    readonly List<AtlasPage> pages = [new()];

    public int PageCount => pages.Count;

    public AtlasPage AnyPage => pages[^1];

    /// <summary>Finds a place on any page and draws there; the canvas counts from the upper left corner of that place.</summary>
    public AtlasSpot Add(int width, int height, Action<SKCanvas> draw)
    {
        if (Math.Max(width, height) > AtlasPage.LargestPicture)
            throw new ArgumentException($"{width}×{height} pixels are too many for one picture of the interface");
        foreach (var page in pages)
            if (page.TryAdd(width, height, draw) is { } spot)
                return spot;
        pages.Add(new AtlasPage());
        return pages[^1].TryAdd(width, height, draw)!.Value;
    }

    /// <summary>Leaves one empty page.</summary>
    public void Clear()
    {
        for (; pages.Count > 1; pages.RemoveAt(pages.Count - 1))
            pages[^1].Dispose();
        pages[0].Clear();
    }

    public void Dispose()
    {
        foreach (var page in pages)
            page.Dispose();
    }
}

/// <summary>A place on a page, in pixels from its upper left corner.</summary>
readonly record struct AtlasSpot(AtlasPage Page, int X, int Y, int Width, int Height)
{
    /// <summary>As shares of the page, which counts them from its top.</summary>
    public Vector2 LowerLeft => new Vector2(X, Y + Height) / AtlasPage.Size;

    public Vector2 UpperRight => new Vector2(X + Width, Y) / AtlasPage.Size;
}

/// <summary>One large picture, its rows from the top down; a corner of it is white, for all that has only a colour.</summary>
sealed class AtlasPage : Texture, IDisposable
{
    public const int Size = 2048;

    /// <summary>Keeps the soft edge of a picture from showing in its neighbour.</summary>
    const int Gap = 2;

    const int White = 4;

    /// <summary>What an empty page has room for, each way.</summary>
    public const int LargestPicture = Size - White - 3 * Gap;

    readonly GCHandle memory;
    readonly SKSurface surface;
    readonly List<Shelf> shelves = [];
    int used;

    record struct Shelf(int Y, int Height, int Used);

    public AtlasPage()
        : base("widgets", Size, Size)
    {
        Mipmaps = false;
        Repeats = false;
        memory = GCHandle.Alloc(Memory, GCHandleType.Pinned);
        var form = new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul);
        surface = SKSurface.Create(form, memory.AddrOfPinnedObject(), Size * 4);
        Clear();
    }

    public static Vector2 WhiteUv { get; } = new Vector2(Gap + White / 2f) / Size;

    public void Clear()
    {
        shelves.Clear();
        used = Gap;
        surface.Canvas.Clear();
        TryAdd(White, White, static canvas => canvas.Clear(SKColors.White));
        ChangedRows = ..Size;
    }

    public AtlasSpot? TryAdd(int width, int height, Action<SKCanvas> draw)
    {
        if (FindPlace(width, height) is not var (x, y))
            return null;
        var canvas = surface.Canvas;
        canvas.Save();
        canvas.Translate(x, y);
        canvas.ClipRect(new SKRect(0, 0, width, height));
        draw(canvas);
        canvas.Restore();
        var (first, last) = (ChangedRows.Start.Value, ChangedRows.End.Value);
        ChangedRows = last == 0 ? y..(y + height) : Math.Min(first, y)..Math.Max(last, y + height);
        return new AtlasSpot(this, x, y, width, height);
    }

    public void Dispose()
    {
        surface.Dispose();
        memory.Free();
    }

    /// <summary>On the lowest shelf that is high enough and wastes little, else on a new one.</summary>
    (int X, int Y)? FindPlace(int width, int height)
    {
        var best = -1;
        for (var i = 0; i < shelves.Count; i++)
            if (
                shelves[i].Height >= height
                && shelves[i].Height <= height * 1.5f + 4
                && shelves[i].Used + width + Gap <= Size
                && (best < 0 || shelves[i].Height < shelves[best].Height)
            )
                best = i;
        if (best < 0)
        {
            if (used + height + Gap > Size || width + 2 * Gap > Size)
                return null;
            best = shelves.Count;
            shelves.Add(new Shelf(used, height, Gap));
            used += height + Gap;
        }
        var shelf = shelves[best];
        shelves[best] = shelf with { Used = shelf.Used + width + Gap };
        return (shelf.Used, shelf.Y);
    }
}
