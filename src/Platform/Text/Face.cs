using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Emberhold.Platform.Text;

/// <summary>A shaped glyph, with its advance and offset in ems.</summary>
readonly record struct ShapedGlyph(ushort Id, int Character, float Advance, float X, float Y);

/// <summary>One font file: character coverage, HarfBuzz shaping and glyph outlines.</summary>
public sealed class Face
{
    [ThreadStatic]
    static Buffer? buffer;

    /// <summary>Pinned font data. HarfBuzz reads it without copying, so it must outlive the shaper.</summary>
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

    /// <summary>Distance from the baseline to the top of the line, in ems.</summary>
    public float Ascent { get; }

    public float Descent { get; }

    public bool Has(int character) => shaper.TryGetNominalGlyph(character, out _);

    /// <summary>
    /// Shapes one run and appends its glyphs in visual order. The surrounding text provides the joining context.
    /// </summary>
    internal void Shape(ReadOnlySpan<char> text, Range run, bool rightToLeft, List<ShapedGlyph> glyphs)
    {
        var (start, length) = run.GetOffsetAndLength(text.Length);
        var shaping = buffer ??= new Buffer();
        shaping.ClearContents();
        shaping.AddUtf16(text, start, length);
        shaping.GuessSegmentProperties();
        shaping.Direction = rightToLeft ? Direction.RightToLeft : Direction.LeftToRight;
        shaper.Shape(shaping);
        var infos = shaping.GetGlyphInfoSpan();
        var positions = shaping.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
        {
            var position = positions[i];
            glyphs.Add(
                new ShapedGlyph(
                    (ushort)infos[i].Codepoint,
                    (int)infos[i].Cluster,
                    position.XAdvance * unit,
                    position.XOffset * unit,
                    position.YOffset * unit
                )
            );
        }
    }
}
