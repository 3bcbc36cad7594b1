using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Emberhold.Platform.Text;

/// <summary>One glyph as it stands beside its neighbours, in font sizes: 1 is the whole size of the font.</summary>
readonly record struct ShapedGlyph(ushort Id, int Character, float Advance, float X, float Y);

/// <summary>One font file: knows its characters, sets them side by side, and hands its outlines to whoever draws.</summary>
public sealed class Face
{
    [ThreadStatic]
    static Buffer? buffer;

    /// <summary>The shaper reads from it for as long as it lives, and does not keep it.</summary>
    readonly byte[] file;

    readonly HarfBuzzSharp.Font shaper;
    readonly float unit;

    internal Face(SKTypeface typeface)
    {
        Typeface = typeface;
        using var stream = typeface.OpenStream(out var index);
        file = GC.AllocateUninitializedArray<byte>(stream.Length, pinned: true);
        stream.Read(file, file.Length);
        var blob = new Blob(Marshal.UnsafeAddrOfPinnedArrayElement(file, 0), file.Length, MemoryMode.ReadOnly);
        var face = new HarfBuzzSharp.Face(blob, (uint)index);
        unit = 1f / face.UnitsPerEm;
        shaper = new HarfBuzzSharp.Font(face);
        shaper.SetFunctionsOpenType();
        using var font = new SKFont(typeface, 1000) { Hinting = SKFontHinting.None };
        Ascent = -font.Metrics.Ascent / 1000;
        Descent = font.Metrics.Descent / 1000;
    }

    public SKTypeface Typeface { get; }

    /// <summary>From the line that letters stand on up to the top of the line, in font sizes.</summary>
    public float Ascent { get; }

    public float Descent { get; }

    public bool Has(int character) => shaper.TryGetNominalGlyph(character, out _);

    /// <summary>
    /// Appends the glyphs of one stretch of a text, from left to right as they are seen. The letters around the stretch
    /// decide how its ends are joined.
    /// </summary>
    internal void Shape(ReadOnlySpan<char> text, Range stretch, bool rightToLeft, List<ShapedGlyph> glyphs)
    {
        var (start, length) = stretch.GetOffsetAndLength(text.Length);
        var shaping = buffer ??= new Buffer();
        shaping.ClearContents();
        shaping.AddUtf16(text, start, length);
        shaping.GuessSegmentProperties();
        shaping.Direction = rightToLeft ? Direction.RightToLeft : Direction.LeftToRight;
        shaper.Shape(shaping);
        var infos = shaping.GetGlyphInfoSpan();
        var places = shaping.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
        {
            var place = places[i];
            glyphs.Add(
                new ShapedGlyph(
                    (ushort)infos[i].Codepoint,
                    (int)infos[i].Cluster,
                    place.XAdvance * unit,
                    place.XOffset * unit,
                    place.YOffset * unit
                )
            );
        }
    }
}
