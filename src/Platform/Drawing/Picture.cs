using Emberhold.Framework.Numbers;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Emberhold.Platform.Drawing;

/// <summary>Pixels read back from the screen or a texture. The origin is bottom left.</summary>
public sealed class Picture(int width, int height, byte[] pixels)
{
    public int Width { get; } = width;

    public int Height { get; } = height;

    public Color this[int x, int y] =>
        new Color32(
            pixels[(y * Width + x) * 4],
            pixels[(y * Width + x) * 4 + 1],
            pixels[(y * Width + x) * 4 + 2],
            pixels[(y * Width + x) * 4 + 3]
        );

    /// <summary>Saves as JPEG for a .jpg path, otherwise as PNG.</summary>
    public void Save(string path)
    {
        using var bitmap = new SKBitmap(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        for (var y = 0; y < Height; y++)
            pixels
                .AsSpan(y * Width * 4, Width * 4)
                .CopyTo(bitmap.GetPixelSpan()[((Height - 1 - y) * bitmap.RowBytes)..]);
        using var file = File.Create(path);
        if (path.EndsWith(".jpg", StringComparison.OrdinalIgnoreCase))
            bitmap.Encode(file, SKEncodedImageFormat.Jpeg, 88);
        else
            bitmap.Encode(file, SKEncodedImageFormat.Png, 100);
    }

    /// <summary>Converts to a Skia image with premultiplied alpha.</summary>
    public SKImage ToImage()
    {
        var info = new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        var rows = new byte[pixels.Length];
        for (var y = 0; y < Height; y++)
            pixels.AsSpan(y * Width * 4, Width * 4).CopyTo(rows.AsSpan((Height - 1 - y) * Width * 4));
        return SKImage.FromPixelCopy(info, rows);
    }

    /// <summary>Reads the currently bound read framebuffer.</summary>
    internal static unsafe Picture Read(GL gl, int width, int height)
    {
        var pixels = new byte[width * height * 4];
        fixed (byte* start = pixels)
            gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, start);
        return new Picture(width, height, pixels);
    }
}
