using SkiaSharp;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// A picture that materials show. Its pixels stay readable here: rows from the bottom up, four bytes each, red first.
/// </summary>
public class Texture
{
    byte[] pixels = [];

    public Texture(string name, int width, int height, ReadOnlySpan<byte> pixels = default)
    {
        Name = name;
        SetPixels(width, height, pixels);
    }

    public string Name { get; set; }

    public int Width { get; private protected set; }

    public int Height { get; private protected set; }

    public ReadOnlySpan<byte> Pixels => pixels;

    /// <summary>Soft between its pixels, or each of them sharp.</summary>
    public bool Smooth { get; set; } = true;

    /// <summary>Goes on from the other side beyond its edges, or keeps the colour of the edge.</summary>
    public bool Repeats { get; set; } = true;

    /// <summary>Has smaller copies of itself for things far away.</summary>
    public bool Mipmaps { get; set; } = true;

    internal int Version { get; private set; }

    /// <summary>Rows that were drawn on in place since the card last got them; none when all of it is new.</summary>
    internal Range ChangedRows { get; set; }

    /// <summary>For whoever draws on the picture in place, and tells by <see cref="ChangedRows"/>.</summary>
    private protected byte[] Memory => pixels;

    internal TextureBuffer? Buffer { get; set; }

    /// <summary>A png, jpeg or webp file; what is no picture is a fault.</summary>
    public static Texture Decode(string name, ReadOnlySpan<byte> file)
    {
        var form = SKBitmap.DecodeBounds(file).WithColorType(SKColorType.Rgba8888).WithAlphaType(SKAlphaType.Premul);
        if (form.IsEmpty || SKBitmap.Decode(file, form) is not { } decoded)
            throw new InvalidDataException($"{name} is no picture");
        using var bitmap = decoded;
        var texture = new Texture(name, form.Width, form.Height);
        var source = bitmap.GetPixelSpan();
        var stride = form.Width * 4;
        for (var y = 0; y < form.Height; y++)
            source.Slice(y * bitmap.RowBytes, stride).CopyTo(texture.pixels.AsSpan((form.Height - 1 - y) * stride));
        return texture;
    }

    /// <summary>Copies the pixels; none at all leave the picture white.</summary>
    public void SetPixels(int width, int height, ReadOnlySpan<byte> values)
    {
        if (width < 1 || height < 1 || values.Length != 0 && values.Length != width * height * 4)
            throw new ArgumentException($"{values.Length} bytes are no picture of {width}×{height}");
        (Width, Height) = (width, height);
        if (pixels.Length != width * height * 4)
            pixels = new byte[width * height * 4];
        if (values.Length == 0)
            Array.Fill(pixels, (byte)255);
        else
            values.CopyTo(pixels);
        Version++;
    }
}
