using System.Globalization;
using System.Runtime.InteropServices;

namespace Emberhold.Platform.Text;

enum PieceKind : byte
{
    /// <summary>No line break is allowed after it.</summary>
    Word,

    /// <summary>A line break is allowed after it.</summary>
    WordEnd,
    Space,
    NewLine,
}

/// <summary>A run with one face, style and direction. Its width is in ems.</summary>
readonly record struct Piece(
    PieceKind Kind,
    int Start,
    int End,
    int FirstGlyph,
    int GlyphCount,
    float Width,
    Face Face,
    int Span,
    byte Level
)
{
    public bool IsRightToLeft => (Level & 1) == 1;
}

/// <summary>Text after font fallback, bidi resolution and shaping, split into runs but not yet positioned.</summary>
sealed class ShapedText
{
    const string Ellipsis = "…";

    readonly List<char> text = [];
    readonly List<TextSpan> spans = [];
    readonly List<ShapedGlyph> glyphs = [];
    readonly List<Piece> pieces = [];
    Font font = Font.Body;
    FontStyle style;
    Piece? ellipsis;

    /// <summary>The plain text, without tags.</summary>
    public ReadOnlySpan<char> Text => CollectionsMarshal.AsSpan(text);

    public ReadOnlySpan<TextSpan> Spans => CollectionsMarshal.AsSpan(spans);

    /// <summary>Glyphs of all runs.</summary>
    public ReadOnlySpan<ShapedGlyph> Glyphs => CollectionsMarshal.AsSpan(glyphs);

    public ReadOnlySpan<Piece> Pieces => CollectionsMarshal.AsSpan(pieces);

    public bool IsRightToLeft { get; private set; }

    /// <summary>The primary face, which determines the line height.</summary>
    public Face Face => font.GetFace(style);

    /// <summary>Shapes a text, parsing it as markup if <paramref name="hasMarkup"/> is set.</summary>
    public void Read(ReadOnlySpan<char> source, Font font, FontStyle style, bool hasMarkup, bool rightToLeft)
    {
        (this.font, this.style, IsRightToLeft) = (font, style, rightToLeft);
        text.Clear();
        spans.Clear();
        glyphs.Clear();
        pieces.Clear();
        ellipsis = null;
        spans.Add(new TextSpan(0, FontStyle.Normal, 1, null, 1));
        if (hasMarkup)
            Markup.Parse(source, text, spans);
        else
            text.AddRange(source);
        RemoveControls(CollectionsMarshal.AsSpan(text));

        Span<byte> levels = text.Count <= 1024 ? stackalloc byte[text.Count] : new byte[text.Count];
        var start = 0;
        while (start < text.Count)
        {
            var length = Text[start..].IndexOf('\n');
            var end = length < 0 ? text.Count : start + length;
            Bidi.Resolve(Text[start..end], rightToLeft, levels[start..end]);
            Split(start, end, levels);
            if (end < text.Count)
                pieces.Add(new Piece(PieceKind.NewLine, end, end + 1, 0, 0, 0, font.GetFace(style), 0, 0));
            start = end + 1;
        }
    }

    /// <summary>Returns the shaped ellipsis.</summary>
    public Piece GetEllipsis()
    {
        if (ellipsis is { } known)
            return known;
        var first = glyphs.Count;
        var face = font.GetFace(style, Ellipsis[0]);
        face.Shape(Ellipsis, .., false, glyphs);
        var level = (byte)(IsRightToLeft ? 1 : 0);
        var piece = new Piece(
            PieceKind.WordEnd,
            text.Count,
            text.Count,
            first,
            1,
            glyphs[first].Advance,
            face,
            0,
            level
        );
        ellipsis = piece;
        return piece;
    }

    /// <summary>
    /// Replaces control characters, which fonts draw as boxes, with invisible ones so that indices stay valid.
    /// </summary>
    static void RemoveControls(Span<char> text)
    {
        const char nothing = '\u2060';
        foreach (ref var character in text)
            if (character is < ' ' and not '\n')
                character = character == '\t' ? ' ' : nothing;
    }

    void Split(int start, int end, ReadOnlySpan<byte> levels)
    {
        var span = SpanAt(start);
        var face = font.GetFace(style);
        var from = start;
        for (var i = start; i < end; i++)
        {
            var character = CodeAt(i, out var length);
            var next = i + length;
            var nextSpan = span + 1 < spans.Count && spans[span + 1].Start <= next ? SpanAt(next) : span;
            if (i == from)
                face = font.GetFace(style | spans[span].Style, character);
            var kind = char.IsWhiteSpace(text[i]) && text[i] != '\u00A0' ? PieceKind.Space : PieceKind.Word;
            i = next - 1;
            if (next < end)
            {
                var follower = CodeAt(next, out _);
                var nextIsSpace = char.IsWhiteSpace(text[next]) && text[next] != '\u00A0';
                if (kind == PieceKind.Word && !nextIsSpace && MayBreakBetween(character, follower))
                    kind = PieceKind.WordEnd;
                else if (
                    nextSpan == span
                    && levels[next] == levels[i]
                    && (kind == PieceKind.Space) == nextIsSpace
                    && (IsCombining(follower) || font.GetFace(style | spans[span].Style, follower) == face)
                )
                    continue;
            }
            Add(kind, from, next, face, span, levels[from]);
            from = next;
            span = nextSpan;
        }
    }

    void Add(PieceKind kind, int start, int end, Face face, int span, byte level)
    {
        var first = glyphs.Count;
        face.Shape(Text, start..end, (level & 1) == 1, glyphs);
        var width = 0f;
        for (var i = first; i < glyphs.Count; i++)
            width += glyphs[i].Advance;
        pieces.Add(
            new Piece(kind, start, end, first, glyphs.Count - first, width * spans[span].Size, face, span, level)
        );
    }

    int SpanAt(int character)
    {
        var span = spans.Count - 1;
        while (span > 0 && spans[span].Start > character)
            span--;
        return span;
    }

    int CodeAt(int at, out int length)
    {
        length = char.IsHighSurrogate(text[at]) && at + 1 < text.Count && char.IsLowSurrogate(text[at + 1]) ? 2 : 1;
        return length == 2 ? char.ConvertToUtf32(text[at], text[at + 1]) : text[at];
    }

    /// <summary>Combining marks and joiners stay in the run of the preceding character, whatever its font.</summary>
    static bool IsCombining(int character) =>
        CharUnicodeInfo.GetUnicodeCategory(character)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.EnclosingMark
                or UnicodeCategory.Format
                or UnicodeCategory.Control;

    /// <summary>Break opportunities other than spaces: after hyphens and around CJK characters.</summary>
    static bool MayBreakBetween(int before, int after)
    {
        if (before is '-' or '–' or '—' or '\u200B')
            return CharUnicodeInfo.GetUnicodeCategory(after) <= UnicodeCategory.OtherLetter;
        if (!IsIdeograph(before) && !IsIdeograph(after))
            return false;
        return !"、。，．！？：；）」』】〉》ー々".Contains((char)after) && !"（「『【〈《".Contains((char)before);
    }

    static bool IsIdeograph(int character) =>
        character
            is >= 0x2E80
                and <= 0x9FFF
                or >= 0xF900
                and <= 0xFAFF
                or >= 0xFF00
                and <= 0xFFEF
                or >= 0x20000
                and <= 0x3FFFF;
}
