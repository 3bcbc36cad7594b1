using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Emberhold.Platform.Text;

/// <summary>
/// One glyph at its place: x from the left edge of the box, y from its top and so mostly negative, where the letter
/// stands on its line.
/// </summary>
public readonly record struct PlacedGlyph(
    Face Face,
    ushort Id,
    Vector2 Position,
    float Size,
    float Advance,
    int Character,
    int Span,
    bool RightToLeft
);

/// <summary>One line as it was broken; <paramref name="Width"/> leaves out the spaces at its end.</summary>
public readonly record struct TextLine(
    Range Characters,
    Range Glyphs,
    float Left,
    float Width,
    float Baseline,
    float Top
);

/// <summary>
/// Turns a text into glyphs at their places: picks fonts, joins letters, orders mixed directions, breaks lines. Needs no
/// screen. The text is read once; it can then be set into boxes of any size. Its memory is used again and again.
/// </summary>
public sealed class TextLayout
{
    const string Dots = "…";

    readonly List<char> text = [];
    readonly List<TextSpan> spans = [];
    readonly List<ShapedGlyph> shaped = [];
    readonly List<Piece> pieces = [];
    readonly List<Fragment> fragments = [];
    readonly List<PlacedGlyph> glyphs = [];
    readonly List<TextLine> lines = [];
    readonly List<Row> rows = [];
    readonly List<(Fragment Fragment, Piece Piece)> visual = [];
    Font font = Font.Body;
    FontStyle style;
    bool rightToLeft;
    Piece? dots;

    enum PieceKind : byte
    {
        /// <summary>Stays together with the word that follows it.</summary>
        Word,

        /// <summary>A line may be broken after it.</summary>
        WordEnd,
        Space,
        NewLine,
    }

    /// <summary>A stretch of one face, look and direction. Its width is in font sizes.</summary>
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
        public bool IsBackwards => (Level & 1) == 1;
    }

    /// <summary>The part of a piece that stands on one line.</summary>
    readonly record struct Fragment(int Piece, int FirstGlyph, int GlyphCount, float Width);

    record struct Row(int First, int Count, float Width, int Start, int End, bool EndsParagraph, bool EndsInDots);

    public IReadOnlyList<TextSpan> Spans => spans;

    public ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(glyphs);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(lines);

    /// <summary>What is read, without marks.</summary>
    public ReadOnlySpan<char> Text => CollectionsMarshal.AsSpan(text);

    /// <summary>Of the widest line, and of all lines together.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>How many letters it can set without asking for memory.</summary>
    public int Capacity => glyphs.Capacity;

    /// <summary>Around all lines, as seen from the upper left corner of the box.</summary>
    public (Vector2 Min, Vector2 Max) Bounds { get; private set; }

    /// <summary>Everything has its place: no line too wide, none below the box, no word broken.</summary>
    public bool Fits { get; private set; }

    /// <summary>Reads a text. <paramref name="marked"/> says whether it may hold marks or is literal.</summary>
    public void Read(
        ReadOnlySpan<char> source,
        Font font,
        FontStyle style = 0,
        bool marked = false,
        bool rightToLeft = false
    )
    {
        (this.font, this.style, this.rightToLeft) = (font, style, rightToLeft);
        text.Clear();
        spans.Clear();
        shaped.Clear();
        pieces.Clear();
        dots = null;
        spans.Add(new TextSpan(0, FontStyle.Normal, 1, null, 1));
        if (marked && source.Contains('<'))
            Markup.Read(source, text, spans);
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

    /// <summary>Width of the text when no line is broken.</summary>
    public float MeasureWidth(in TextFormat format)
    {
        Break(format, float.PositiveInfinity);
        var width = 0f;
        foreach (var row in rows)
            width = Math.Max(width, row.Width);
        return width;
    }

    public float MeasureHeight(in TextFormat format, float width)
    {
        Break(format, format.Wraps ? width : float.PositiveInfinity);
        var height = 0f;
        for (var i = 0; i < rows.Count; i++)
            height += HeightOf(rows[i], format) + (i > 0 ? GapBefore(i, format) : 0);
        return height;
    }

    /// <summary>Sets the text into a box.</summary>
    public void Arrange(in TextFormat format, Vector2 box)
    {
        Fits = Break(format, format.Wraps ? box.X : float.PositiveInfinity);
        if (Fits && rows.Count > 1 && format.Wraps && (format.Alignment & TextAlignment.Center) != 0)
            Balance(format, box.X);
        var height = 0f;
        var width = 0f;
        var visible = rows.Count;
        for (var i = 0; i < rows.Count; i++)
        {
            var next = height + HeightOf(rows[i], format) + (i > 0 ? GapBefore(i, format) : 0);
            if (next > box.Y + Slack && visible == rows.Count && i > 0)
                visible = i;
            if (format.Overflow != TextOverflow.Show && i >= visible)
                break;
            height = next;
            width = Math.Max(width, rows[i].Width);
        }
        Fits &= visible == rows.Count && width <= box.X + Slack && height <= box.Y + Slack;
        if (format.Overflow != TextOverflow.Show)
        {
            Shorten(format, box.X, visible);
            width = Math.Min(width, box.X);
        }
        Size = new Vector2(width, height);
        Place(format, box);
    }

    /// <summary>In the middle of something, no word stands alone on the last line: all lines are about as long as each other.</summary>
    void Balance(in TextFormat format, float width)
    {
        var (count, tooNarrow) = (rows.Count, 0f);
        while (width - tooNarrow > 4)
        {
            var middle = (tooNarrow + width) / 2;
            if (Break(format, middle) && rows.Count <= count)
                width = middle;
            else
                tooNarrow = middle;
        }
        Break(format, width);
    }

    /// <summary>Sets the text into a box as large as it fits, by halves of a unit.</summary>
    public float ArrangeToFit(TextFormat format, Vector2 box, float smallest, float largest)
    {
        var close = format;
        close.CharacterSpacing -= format.CharacterReserve;
        close.LineSpacing -= format.LineReserve;
        var (low, high) = ((int)MathF.Ceiling(smallest * 2), (int)(largest * 2));
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            close.Size = middle / 2f;
            Arrange(close, box);
            if (Fits)
                low = middle;
            else
                high = middle - 1;
        }
        format.Size = close.Size = low / 2f;
        Arrange(format, box);
        if (!Fits && close != format)
            Arrange(close, box);
        return format.Size;
    }

    /// <summary>Where the caret stands before a character: its foot, on the line that letters stand on.</summary>
    public Vector2 CaretAt(int character)
    {
        foreach (var line in lines)
        {
            var (start, end) = (line.Characters.Start.Value, line.Characters.End.Value);
            if (character > end || character == end && line != lines[^1] && end < text.Count && text[end] != '\n')
                continue;
            var before = -1;
            for (var i = line.Glyphs.Start.Value; i < line.Glyphs.End.Value; i++)
            {
                var glyph = glyphs[i];
                if (glyph.Character == character)
                    return new Vector2(glyph.Position.X + (glyph.RightToLeft ? glyph.Advance : 0), line.Baseline);
                if (glyph.Character < character && (before < 0 || glyph.Character >= glyphs[before].Character))
                    before = i;
            }
            if (before < 0)
                return new Vector2(line.Left, line.Baseline);
            var last = glyphs[before];
            return new Vector2(last.Position.X + (last.RightToLeft ? 0 : last.Advance), line.Baseline);
        }
        return default;
    }

    /// <summary>The character that the caret goes before when this point of the box is pressed.</summary>
    public int CharacterAt(Vector2 point)
    {
        if (lines.Count == 0)
            return 0;
        var line = lines[^1];
        foreach (var candidate in lines)
            if (point.Y > candidate.Top - (candidate.Top - candidate.Baseline) * 1.25f)
            {
                line = candidate;
                break;
            }
        var (nearest, distance) = (line.Characters.Start.Value, float.PositiveInfinity);
        for (var at = line.Characters.Start.Value; at <= line.Characters.End.Value; at++)
        {
            if (at < text.Count && char.IsLowSurrogate(text[at]))
                continue;
            var way = MathF.Abs(CaretAt(at).X - point.X);
            if (way < distance)
                (nearest, distance) = (at, way);
        }
        return nearest;
    }

    /// <summary>Sums of floats may miss a box that was measured for the text by this much.</summary>
    const float Slack = 0.01f;

    /// <summary>Fonts have boxes for them; they keep their place but show nothing.</summary>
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
                    && (JoinsAnything(follower) || font.GetFace(style | spans[span].Style, follower) == face)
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
        var first = shaped.Count;
        face.Shape(Text, start..end, (level & 1) == 1, shaped);
        var width = 0f;
        for (var i = first; i < shaped.Count; i++)
            width += shaped[i].Advance;
        pieces.Add(
            new Piece(kind, start, end, first, shaped.Count - first, width * spans[span].Size, face, span, level)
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

    /// <summary>Marks and joiners are drawn with the letter before them, whatever font that is in.</summary>
    static bool JoinsAnything(int character) =>
        CharUnicodeInfo.GetUnicodeCategory(character)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.EnclosingMark
                or UnicodeCategory.Format
                or UnicodeCategory.Control;

    /// <summary>Where no space stands: after a hyphen, and around the signs of East Asia.</summary>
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

    /// <summary>Fills rows up to a width. False when a word had to be broken.</summary>
    bool Break(in TextFormat format, float limit)
    {
        rows.Clear();
        fragments.Clear();
        limit += Slack;
        var whole = true;
        var row = new Row();
        var pending = 0f;
        for (var i = 0; i < pieces.Count; )
        {
            var piece = pieces[i];
            if (piece.Kind == PieceKind.NewLine)
            {
                EndRow(ref row, piece.Start, true);
                row.Start = row.End = piece.End;
                pending = 0;
                i++;
                continue;
            }
            if (piece.Kind == PieceKind.Space)
            {
                pending += AddWhole(i++, format);
                row.End = piece.End;
                continue;
            }

            var (end, width) = MeasureWord(i, format);
            if (row.Width > 0 && row.Width + pending + width > limit)
            {
                EndRow(ref row, piece.Start, false);
                pending = 0;
            }
            row.Width += pending;
            pending = 0;
            var breaks = row.Width + width > limit;
            whole &= !breaks;
            for (; i < end; i++)
                if (breaks)
                    AddBroken(i, format, limit, ref row);
                else
                    row.Width += AddWhole(i, format);
            row.End = pieces[end - 1].End;
        }
        EndRow(ref row, text.Count, true);
        return whole;
    }

    void EndRow(ref Row row, int end, bool endsParagraph)
    {
        row.Count = fragments.Count - row.First;
        row.End = end;
        row.EndsParagraph = endsParagraph;
        rows.Add(row);
        row = new Row
        {
            First = fragments.Count,
            Start = end,
            End = end,
        };
    }

    (int End, float Width) MeasureWord(int piece, in TextFormat format)
    {
        var width = 0f;
        while (piece < pieces.Count && pieces[piece].Kind is PieceKind.Word or PieceKind.WordEnd)
        {
            width += WidthOf(pieces[piece], format);
            if (pieces[piece++].Kind == PieceKind.WordEnd)
                break;
        }
        return (piece, width);
    }

    float AddWhole(int index, in TextFormat format)
    {
        var piece = pieces[index];
        var width = WidthOf(piece, format);
        fragments.Add(new Fragment(index, piece.FirstGlyph, piece.GlyphCount, width));
        return width;
    }

    /// <summary>Sets as many letters on each row as it can hold.</summary>
    void AddBroken(int index, in TextFormat format, float limit, ref Row row)
    {
        var piece = pieces[index];
        for (var taken = 0; taken < piece.GlyphCount; )
        {
            var count = TakeLetters(piece, taken, format, limit - row.Width, out var width);
            // A row takes one letter at least, however narrow it is.
            if (count == 0 && row.Width == 0)
                count = CountLetter(piece, taken, format, out width);
            if (count > 0)
            {
                var first = piece.IsBackwards ? piece.GlyphCount - taken - count : taken;
                fragments.Add(new Fragment(index, piece.FirstGlyph + first, count, width));
                row.Width += width;
                taken += count;
            }
            if (taken < piece.GlyphCount)
                EndRow(ref row, shaped[GlyphAt(piece, taken)].Character, false);
        }
    }

    /// <summary>How many glyphs, in reading order from one on, fit into a width.</summary>
    int TakeLetters(in Piece piece, int from, in TextFormat format, float limit, out float width)
    {
        width = 0;
        var count = 0;
        while (from + count < piece.GlyphCount)
        {
            var letter = CountLetter(piece, from + count, format, out var letterWidth);
            if (width + letterWidth > limit)
                break;
            width += letterWidth;
            count += letter;
        }
        return count;
    }

    /// <summary>The glyphs of one letter with its marks.</summary>
    int CountLetter(in Piece piece, int at, in TextFormat format, out float width)
    {
        var character = shaped[GlyphAt(piece, at)].Character;
        var count = 0;
        width = 0;
        while (at + count < piece.GlyphCount && shaped[GlyphAt(piece, at + count)].Character == character)
            width += shaped[GlyphAt(piece, at + count++)].Advance * format.Size * spans[piece.Span].Size;
        width += format.CharacterSpacing / 100 * format.Size * count;
        return count;
    }

    static int GlyphAt(in Piece piece, int at) =>
        piece.FirstGlyph + (piece.IsBackwards ? piece.GlyphCount - 1 - at : at);

    static float WidthOf(in Piece piece, in TextFormat format)
    {
        var spacing = format.CharacterSpacing + (piece.Kind == PieceKind.Space ? format.WordSpacing : 0);
        return format.Size * (piece.Width + spacing / 100 * piece.GlyphCount);
    }

    /// <summary>The largest look on a row decides how high it is.</summary>
    float ScaleOf(in Row row)
    {
        var scale = 0f;
        for (var i = 0; i < row.Count; i++)
            scale = Math.Max(scale, spans[pieces[fragments[row.First + i].Piece].Span].Size);
        return scale > 0 ? scale : 1;
    }

    float HeightOf(in Row row, in TextFormat format)
    {
        var face = font.GetFace(style);
        return (face.Ascent + face.Descent) * format.Size * ScaleOf(row);
    }

    float GapBefore(int row, in TextFormat format) =>
        (format.LineSpacing + (rows[row - 1].EndsParagraph ? format.ParagraphSpacing : 0)) / 100 * format.Size;

    /// <summary>Takes away what the box does not show, and ends in dots where that is wanted.</summary>
    void Shorten(in TextFormat format, float limit, int visible)
    {
        var cut = visible < rows.Count;
        rows.RemoveRange(visible, rows.Count - visible);
        for (var i = 0; i < rows.Count; i++)
        {
            if (rows[i].Width <= limit + Slack && !(cut && i == rows.Count - 1))
                continue;
            var row = rows[i];
            row.EndsInDots = format.Overflow == TextOverflow.Dots;
            var ending = row.EndsInDots ? WidthOf(GetDots(), format) : 0;
            Trim(ref row, format, limit - ending);
            row.Width += ending;
            rows[i] = row;
        }
    }

    /// <summary>Leaves out letters, and spaces before them, from the end of a row until it is short enough.</summary>
    void Trim(ref Row row, in TextFormat format, float limit)
    {
        var (width, kept) = (0f, 0);
        var (keptWidth, keptCount) = (0f, 0);
        for (; kept < row.Count; kept++)
        {
            var fragment = fragments[row.First + kept];
            if (width + fragment.Width > limit + Slack)
            {
                var piece = pieces[fragment.Piece] with
                {
                    FirstGlyph = fragment.FirstGlyph,
                    GlyphCount = fragment.GlyphCount,
                };
                var part = TakeLetters(piece, 0, format, limit - width, out var partWidth);
                if (part > 0 && piece.Kind != PieceKind.Space)
                {
                    var first = fragment.FirstGlyph + (piece.IsBackwards ? fragment.GlyphCount - part : 0);
                    fragments[row.First + kept] = fragment with
                    {
                        FirstGlyph = first,
                        GlyphCount = part,
                        Width = partWidth,
                    };
                    (keptWidth, keptCount) = (width + partWidth, kept + 1);
                }
                break;
            }
            width += fragment.Width;
            if (pieces[fragment.Piece].Kind != PieceKind.Space)
                (keptWidth, keptCount) = (width, kept + 1);
        }
        (row.Width, row.Count) = (keptWidth, keptCount);
    }

    Piece GetDots()
    {
        if (dots is { } known)
            return known;
        var first = shaped.Count;
        var face = font.GetFace(style, Dots[0]);
        face.Shape(Dots, .., false, shaped);
        var level = (byte)(rightToLeft ? 1 : 0);
        var made = new Piece(
            PieceKind.WordEnd,
            text.Count,
            text.Count,
            first,
            1,
            shaped[first].Advance,
            face,
            0,
            level
        );
        dots = made;
        return made;
    }

    void Place(in TextFormat format, Vector2 box)
    {
        glyphs.Clear();
        lines.Clear();
        var free = box.Y - Size.Y;
        var y =
            (format.Alignment & TextAlignment.Bottom) != 0 ? -free
            : (format.Alignment & TextAlignment.Middle) != 0 ? -free / 2
            : 0;
        var (left, right, top) = (float.PositiveInfinity, float.NegativeInfinity, y);
        for (var i = 0; i < rows.Count; i++)
        {
            if (i > 0)
                y -= GapBefore(i, format);
            var height = HeightOf(rows[i], format);
            var baseline = y - font.GetFace(style).Ascent * format.Size * ScaleOf(rows[i]);
            PlaceRow(rows[i], format, box.X, baseline, y);
            y -= height;
            (left, right) = (Math.Min(left, lines[i].Left), Math.Max(right, lines[i].Left + lines[i].Width));
        }
        Bounds = (new Vector2(left, y), new Vector2(right, top));
    }

    void PlaceRow(in Row row, in TextFormat format, float width, float baseline, float top)
    {
        visual.Clear();
        var spaces = 0;
        for (var i = 0; i < row.Count; i++)
        {
            var fragment = fragments[row.First + i];
            visual.Add((fragment, pieces[fragment.Piece]));
            spaces += pieces[fragment.Piece].Kind == PieceKind.Space ? 1 : 0;
        }
        var trailing = 0f;
        for (var i = row.Count - 1; i >= 0 && visual[i].Piece.Kind == PieceKind.Space; i--, spaces--)
            trailing += visual[i].Fragment.Width;
        if (row.EndsInDots)
        {
            var ending = GetDots();
            visual.Add((new Fragment(-1, ending.FirstGlyph, 1, WidthOf(ending, format)), ending));
        }
        Bidi.Reorder(CollectionsMarshal.AsSpan(visual), static part => part.Piece.Level);

        var free = width - row.Width;
        var stretched =
            (format.Alignment & TextAlignment.Justified) != 0 && !row.EndsParagraph && spaces > 0 && free > 0;
        var left =
            (format.Alignment & TextAlignment.Right) != 0 ? free
            : (format.Alignment & TextAlignment.Center) != 0 ? free / 2
            : 0;
        // Spaces at the end of a line hang over its edge: on the left for a text that reads from right to left.
        var x = rightToLeft ? left - trailing : left;
        var first = glyphs.Count;
        foreach (var (fragment, piece) in visual)
        {
            var size = format.Size * spans[piece.Span].Size;
            var spacing = format.CharacterSpacing / 100 * format.Size;
            if (piece.Kind == PieceKind.Space)
                spacing += format.WordSpacing / 100 * format.Size + (stretched ? free / spaces : 0);
            for (var i = fragment.FirstGlyph; i < fragment.FirstGlyph + fragment.GlyphCount; i++)
            {
                var glyph = shaped[i];
                var advance = glyph.Advance * size + spacing;
                var position = new Vector2(x + glyph.X * size, baseline + glyph.Y * size);
                var character = fragment.Piece < 0 ? text.Count : glyph.Character;
                glyphs.Add(
                    new PlacedGlyph(
                        piece.Face,
                        glyph.Id,
                        position,
                        size,
                        advance,
                        character,
                        piece.Span,
                        piece.IsBackwards
                    )
                );
                x += advance;
            }
        }
        lines.Add(new TextLine(row.Start..row.End, first..glyphs.Count, left, row.Width, baseline, top));
    }
}
