using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Platform.Drawing;
using SkiaSharp;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Texture atlas for sprites and glyphs, so that a whole panel batches into one draw call. Entries are rasterised on
/// first use.
/// </summary>
sealed class Atlas : IDisposable
{
    readonly List<AtlasPage> pages = [new()];

    public int PageCount => pages.Count;

    public AtlasPage AnyPage => pages[^1];

    /// <summary>
    /// Allocates a region on any page and draws into it; the canvas origin is the region's top left corner.
    /// </summary>
    public AtlasRegion Add(int width, int height, Action<SKCanvas> draw)
    {
        if (Math.Max(width, height) > AtlasPage.MaxEntrySize)
            throw new ArgumentException($"{width}×{height} pixels exceed the UI atlas page size");
        foreach (var page in pages)
            if (page.TryAdd(width, height, draw) is { } region)
                return region;
        pages.Add(new AtlasPage());
        return pages[^1].TryAdd(width, height, draw)!.Value;
    }

    /// <summary>Resets the atlas to one empty page.</summary>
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

/// <summary>A region of an atlas page, in pixels from the top left corner.</summary>
readonly record struct AtlasRegion(AtlasPage Page, int X, int Y, int Width, int Height)
{
    /// <summary>UV of the lower left corner; V runs from the top of the page.</summary>
    public Vector2 LowerLeft => new Vector2(X, Y + Height) / AtlasPage.Size;

    public Vector2 UpperRight => new Vector2(X + Width, Y) / AtlasPage.Size;
}

/// <summary>
/// One shelf-packed atlas texture, stored top row first. A white block in its corner serves solid fills.
/// </summary>
sealed class AtlasPage : Texture, IDisposable
{
    public const int Size = 2048;

    /// <summary>Padding that keeps filtering from bleeding into neighbouring entries.</summary>
    const int Padding = 2;

    const int WhiteBlockSize = 4;

    /// <summary>Largest width or height that fits on an empty page.</summary>
    public const int MaxEntrySize = Size - WhiteBlockSize - 3 * Padding;

    readonly GCHandle memory;
    readonly SKSurface surface;
    readonly List<Shelf> shelves = [];
    int used;

    record struct Shelf(int Y, int Height, int Used);

    public AtlasPage()
        : base("widgets", new byte[Size * Size * 4], Size, Size)
    {
        Mipmaps = false;
        Repeats = false;
        memory = GCHandle.Alloc(Memory, GCHandleType.Pinned);
        var info = new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul);
        surface = SKSurface.Create(info, memory.AddrOfPinnedObject(), Size * 4);
        Clear();
    }

    public static Vector2 WhiteUv { get; } = new Vector2(Padding + WhiteBlockSize / 2f) / Size;

    public void Clear()
    {
        // Unused rows are left alone: writing to all 16 MB of a new page stalls a frame with page faults.
        Array.Clear(Memory, 0, used * Size * 4);
        shelves.Clear();
        used = Padding;
        TryAdd(WhiteBlockSize, WhiteBlockSize, static canvas => canvas.Clear(SKColors.White));
        ChangedRows = ..Size;
    }

    public AtlasRegion? TryAdd(int width, int height, Action<SKCanvas> draw)
    {
        if (Allocate(width, height) is not var (x, y))
            return null;
        var canvas = surface.Canvas;
        canvas.Save();
        canvas.Translate(x, y);
        canvas.ClipRect(new SKRect(0, 0, width, height));
        draw(canvas);
        canvas.Restore();
        var (first, last) = (ChangedRows.Start.Value, ChangedRows.End.Value);
        ChangedRows = last == 0 ? y..(y + height) : Math.Min(first, y)..Math.Max(last, y + height);
        return new AtlasRegion(this, x, y, width, height);
    }

    public void Dispose()
    {
        surface.Dispose();
        memory.Free();
    }

    /// <summary>Shelf packing: takes the shortest shelf that fits with little waste, else opens a new one.</summary>
    (int X, int Y)? Allocate(int width, int height)
    {
        var best = -1;
        for (var i = 0; i < shelves.Count; i++)
            if (
                shelves[i].Height >= height
                && shelves[i].Height <= height * 1.5f + 4
                && shelves[i].Used + width + Padding <= Size
                && (best < 0 || shelves[i].Height < shelves[best].Height)
            )
                best = i;
        if (best < 0)
        {
            if (used + height + Padding > Size || width + 2 * Padding > Size)
                return null;
            best = shelves.Count;
            shelves.Add(new Shelf(used, height, Padding));
            used += height + Padding;
        }
        var shelf = shelves[best];
        shelves[best] = shelf with { Used = shelf.Used + width + Padding };
        return (shelf.Used, shelf.Y);
    }
}
