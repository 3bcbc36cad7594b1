using SkiaSharp;

namespace Emberhold.Platform.Drawing;

/// <summary>RGBA8 texture, readable on the CPU. Rows run bottom up.</summary>
public class Texture
{
    byte[] pixels = [];

    public Texture(string name, int width, int height, ReadOnlySpan<byte> pixels = default)
    {
        Name = name;
        SetPixels(width, height, pixels);
    }

    /// <summary>Uses the array as its storage, without copying or filling it.</summary>
    private protected Texture(string name, byte[] storage, int width, int height) =>
        (Name, pixels, Width, Height) = (name, storage, width, height);

    public string Name { get; set; }

    public int Width { get; private protected set; }

    public int Height { get; private protected set; }

    public ReadOnlySpan<byte> Pixels => pixels;

    /// <summary>Bilinear filtering when true, nearest when false.</summary>
    public bool Smooth { get; set; } = true;

    /// <summary>Repeat wrapping when true, clamping when false.</summary>
    public bool Repeats { get; set; } = true;

    public bool Mipmaps { get; set; } = true;

    internal int Version { get; private set; }

    /// <summary>Rows modified in place since the last upload; empty after a full replacement.</summary>
    internal Range ChangedRows { get; set; }

    /// <summary>Pixel storage for in-place edits, which must update <see cref="ChangedRows"/>.</summary>
    private protected byte[] Memory => pixels;

    internal TextureBuffer? Buffer { get; set; }

    /// <summary>Decodes PNG, JPEG or WebP. Throws on invalid data.</summary>
    public static Texture Decode(string name, ReadOnlySpan<byte> file)
    {
        var info = SKBitmap.DecodeBounds(file).WithColorType(SKColorType.Rgba8888).WithAlphaType(SKAlphaType.Premul);
        if (info.IsEmpty || SKBitmap.Decode(file, info) is not { } decoded)
            throw new InvalidDataException($"{name} is not a valid image");
        using var bitmap = decoded;
        var source = bitmap.GetPixelSpan();
        var stride = info.Width * 4;
        var pixels = GC.AllocateUninitializedArray<byte>(stride * info.Height);
        for (var y = 0; y < info.Height; y++)
            source.Slice(y * bitmap.RowBytes, stride).CopyTo(pixels.AsSpan((info.Height - 1 - y) * stride));
        return new Texture(name, pixels, info.Width, info.Height);
    }

    /// <summary>Copies the pixels. An empty span fills the texture with white.</summary>
    public void SetPixels(int width, int height, ReadOnlySpan<byte> values)
    {
        if (width < 1 || height < 1 || values.Length != 0 && values.Length != width * height * 4)
            throw new ArgumentException($"{values.Length} bytes do not match a texture of {width}×{height}");
        (Width, Height) = (width, height);
        if (pixels.Length != width * height * 4)
            pixels = GC.AllocateUninitializedArray<byte>(width * height * 4);
        if (values.Length == 0)
            Array.Fill(pixels, (byte)255);
        else
            values.CopyTo(pixels);
        Version++;
    }
}
