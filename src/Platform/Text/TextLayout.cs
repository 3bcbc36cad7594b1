using System.Numerics;
using System.Runtime.InteropServices;

namespace Emberhold.Platform.Text;

/// <summary>
/// A positioned glyph. The position is its baseline origin relative to the box's top left corner, so y is usually
/// negative.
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

/// <summary>A laid-out line; <paramref name="Width"/> excludes trailing spaces.</summary>
public readonly record struct TextLine(
    Range Characters,
    Range Glyphs,
    float Left,
    float Width,
    float Baseline,
    float Top
);

/// <summary>
/// Text layout: line breaking, bidi reordering and glyph positioning. Runs headless. Text is shaped once and can then
/// be laid out at any size; buffers are reused.
/// </summary>
public sealed class TextLayout
{
    readonly ShapedText source = new();
    readonly List<Fragment> fragments = [];
    readonly List<PlacedGlyph> glyphs = [];
    readonly List<TextLine> lines = [];
    readonly List<Row> rows = [];
    readonly List<(Fragment Fragment, Piece Piece)> visual = [];

    /// <summary>The part of a run that lies on one line.</summary>
    readonly record struct Fragment(int Piece, int FirstGlyph, int GlyphCount, float Width);

    record struct Row(int First, int Count, float Width, int Start, int End, bool EndsParagraph, bool EndsInEllipsis);

    public ReadOnlySpan<TextSpan> Spans => source.Spans;

    public ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(glyphs);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(lines);

    /// <summary>The plain text, without tags.</summary>
    public ReadOnlySpan<char> Text => source.Text;

    /// <summary>Width of the widest line and total height.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Number of glyphs it can lay out without allocating.</summary>
    public int Capacity => glyphs.Capacity;

    /// <summary>Bounds of all lines, relative to the box's top left corner.</summary>
    public (Vector2 Min, Vector2 Max) Bounds { get; private set; }

    /// <summary>True if the text fits the box without overflow or breaking inside a word.</summary>
    public bool Fits { get; private set; }

    /// <summary>Shapes a text, parsing it as markup if <paramref name="hasMarkup"/> is set.</summary>
    public void Read(
        ReadOnlySpan<char> text,
        Font font,
        FontStyle style = 0,
        bool hasMarkup = false,
        bool rightToLeft = false
    ) => source.Read(text, font, style, hasMarkup, rightToLeft);

    /// <summary>Returns the width without wrapping.</summary>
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

    /// <summary>Lays out the text in a box.</summary>
    public void Arrange(in TextFormat format, Vector2 box)
    {
        Fits = Break(format, format.Wraps ? box.X : float.PositiveInfinity);
        if (
            Fits
            && format.Wraps
            && rows.Count > 1
            && ((format.Alignment & TextAlignment.Center) != 0 || HasOrphan(OrphanShare * box.X))
        )
            Balance(format, box.X);
        var height = 0f;
        var width = 0f;
        var visible = rows.Count;
        for (var i = 0; i < rows.Count; i++)
        {
            var next = height + HeightOf(rows[i], format) + (i > 0 ? GapBefore(i, format) : 0);
            if (next > box.Y + Tolerance && visible == rows.Count && i > 0)
                visible = i;
            if (format.Overflow != TextOverflow.Show && i >= visible)
                break;
            height = next;
            width = Math.Max(width, rows[i].Width);
        }
        Fits &= visible == rows.Count && width <= box.X + Tolerance && height <= box.Y + Tolerance;
        if (format.Overflow != TextOverflow.Show)
        {
            Truncate(format, box.X, visible);
            width = Math.Min(width, box.X);
        }
        Size = new Vector2(width, height);
        Place(format, box);
    }

    /// <summary>Checks for a paragraph of several lines whose last one is shorter than the width.</summary>
    bool HasOrphan(float width)
    {
        for (var i = 1; i < rows.Count; i++)
            if (rows[i].EndsParagraph && !rows[i - 1].EndsParagraph && rows[i].Width < width)
                return true;
        return false;
    }

    /// <summary>Balances lines by binary search for the narrowest width with the same line count.</summary>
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

    /// <summary>Lays out the text at the largest size that fits, by binary search in half units.</summary>
    public float ArrangeToFit(TextFormat format, Vector2 box, float minSize, float maxSize)
    {
        var tight = format;
        tight.CharacterSpacing -= format.CharacterReserve;
        tight.LineSpacing -= format.LineReserve;
        var (low, high) = ((int)MathF.Ceiling(minSize * 2), (int)(maxSize * 2));
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            tight.Size = middle / 2f;
            Arrange(tight, box);
            if (Fits)
                low = middle;
            else
                high = middle - 1;
        }
        format.Size = tight.Size = low / 2f;
        Arrange(format, box);
        if (!Fits && tight != format)
            Arrange(tight, box);
        return format.Size;
    }

    /// <summary>Returns the baseline position of the caret before a character.</summary>
    public Vector2 CaretAt(int character)
    {
        foreach (var line in lines)
        {
            var (start, end) = (line.Characters.Start.Value, line.Characters.End.Value);
            if (character > end || character == end && line != lines[^1] && end < Text.Length && Text[end] != '\n')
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

    /// <summary>Returns the caret index nearest to a point in the box.</summary>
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
            if (at < Text.Length && char.IsLowSurrogate(Text[at]))
                continue;
            var gap = MathF.Abs(CaretAt(at).X - point.X);
            if (gap < distance)
                (nearest, distance) = (at, gap);
        }
        return nearest;
    }

    /// <summary>Lines are balanced if the last one of a paragraph is shorter than this fraction of the width.</summary>
    const float OrphanShare = 0.13f;

    /// <summary>Tolerance for rounding errors when a box was sized from the text's own measurements.</summary>
    const float Tolerance = 0.01f;

    /// <summary>Greedy line breaking. Returns false if a word had to be split.</summary>
    bool Break(in TextFormat format, float limit)
    {
        rows.Clear();
        fragments.Clear();
        limit += Tolerance;
        var whole = true;
        var row = new Row();
        var pending = 0f;
        for (var i = 0; i < source.Pieces.Length; )
        {
            var piece = source.Pieces[i];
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
            row.End = source.Pieces[end - 1].End;
        }
        EndRow(ref row, Text.Length, true);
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
        while (piece < source.Pieces.Length && source.Pieces[piece].Kind is PieceKind.Word or PieceKind.WordEnd)
        {
            width += WidthOf(source.Pieces[piece], format);
            if (source.Pieces[piece++].Kind == PieceKind.WordEnd)
                break;
        }
        return (piece, width);
    }

    float AddWhole(int index, in TextFormat format)
    {
        var piece = source.Pieces[index];
        var width = WidthOf(piece, format);
        fragments.Add(new Fragment(index, piece.FirstGlyph, piece.GlyphCount, width));
        return width;
    }

    /// <summary>Splits a run across rows at character boundaries.</summary>
    void AddBroken(int index, in TextFormat format, float limit, ref Row row)
    {
        var piece = source.Pieces[index];
        for (var taken = 0; taken < piece.GlyphCount; )
        {
            var count = CountFitting(piece, taken, format, limit - row.Width, out var width);
            // Every row takes at least one character.
            if (count == 0 && row.Width == 0)
                count = CountCluster(piece, taken, format, out width);
            if (count > 0)
            {
                var first = piece.IsRightToLeft ? piece.GlyphCount - taken - count : taken;
                fragments.Add(new Fragment(index, piece.FirstGlyph + first, count, width));
                row.Width += width;
                taken += count;
            }
            if (taken < piece.GlyphCount)
                EndRow(ref row, source.Glyphs[GlyphAt(piece, taken)].Character, false);
        }
    }

    /// <summary>Counts the glyphs that fit a width, in logical order from the given one.</summary>
    int CountFitting(in Piece piece, int from, in TextFormat format, float limit, out float width)
    {
        width = 0;
        var count = 0;
        while (from + count < piece.GlyphCount)
        {
            var letter = CountCluster(piece, from + count, format, out var letterWidth);
            if (width + letterWidth > limit)
                break;
            width += letterWidth;
            count += letter;
        }
        return count;
    }

    /// <summary>Counts the glyphs of one cluster.</summary>
    int CountCluster(in Piece piece, int at, in TextFormat format, out float width)
    {
        var character = source.Glyphs[GlyphAt(piece, at)].Character;
        var count = 0;
        width = 0;
        while (at + count < piece.GlyphCount && source.Glyphs[GlyphAt(piece, at + count)].Character == character)
            width += source.Glyphs[GlyphAt(piece, at + count++)].Advance * format.Size * source.Spans[piece.Span].Size;
        width += format.CharacterSpacing / 100 * format.Size * count;
        return count;
    }

    static int GlyphAt(in Piece piece, int at) =>
        piece.FirstGlyph + (piece.IsRightToLeft ? piece.GlyphCount - 1 - at : at);

    static float WidthOf(in Piece piece, in TextFormat format)
    {
        var spacing = format.CharacterSpacing + (piece.Kind == PieceKind.Space ? format.WordSpacing : 0);
        return format.Size * (piece.Width + spacing / 100 * piece.GlyphCount);
    }

    /// <summary>The largest span on a row determines its height.</summary>
    float ScaleOf(in Row row)
    {
        var scale = 0f;
        for (var i = 0; i < row.Count; i++)
            scale = Math.Max(scale, source.Spans[source.Pieces[fragments[row.First + i].Piece].Span].Size);
        return scale > 0 ? scale : 1;
    }

    float HeightOf(in Row row, in TextFormat format)
    {
        var face = source.Face;
        return (face.Ascent + face.Descent) * format.Size * ScaleOf(row);
    }

    float GapBefore(int row, in TextFormat format) =>
        (format.LineSpacing + (rows[row - 1].EndsParagraph ? format.ParagraphSpacing : 0)) / 100 * format.Size;

    /// <summary>Truncates overflowing rows, adding an ellipsis if requested.</summary>
    void Truncate(in TextFormat format, float limit, int visible)
    {
        var cut = visible < rows.Count;
        rows.RemoveRange(visible, rows.Count - visible);
        for (var i = 0; i < rows.Count; i++)
        {
            if (rows[i].Width <= limit + Tolerance && !(cut && i == rows.Count - 1))
                continue;
            var row = rows[i];
            row.EndsInEllipsis = format.Overflow == TextOverflow.Ellipsis;
            var ending = row.EndsInEllipsis ? WidthOf(source.GetEllipsis(), format) : 0;
            Trim(ref row, format, limit - ending);
            row.Width += ending;
            rows[i] = row;
        }
    }

    /// <summary>Removes characters, and the spaces before them, from the end of a row until it fits.</summary>
    void Trim(ref Row row, in TextFormat format, float limit)
    {
        var (width, kept) = (0f, 0);
        var (keptWidth, keptCount) = (0f, 0);
        for (; kept < row.Count; kept++)
        {
            var fragment = fragments[row.First + kept];
            if (width + fragment.Width > limit + Tolerance)
            {
                var piece = source.Pieces[fragment.Piece] with
                {
                    FirstGlyph = fragment.FirstGlyph,
                    GlyphCount = fragment.GlyphCount,
                };
                var part = CountFitting(piece, 0, format, limit - width, out var partWidth);
                if (part > 0 && piece.Kind != PieceKind.Space)
                {
                    var first = fragment.FirstGlyph + (piece.IsRightToLeft ? fragment.GlyphCount - part : 0);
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
            if (source.Pieces[fragment.Piece].Kind != PieceKind.Space)
                (keptWidth, keptCount) = (width, kept + 1);
        }
        (row.Width, row.Count) = (keptWidth, keptCount);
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
            var baseline = y - source.Face.Ascent * format.Size * ScaleOf(rows[i]);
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
            visual.Add((fragment, source.Pieces[fragment.Piece]));
            spaces += source.Pieces[fragment.Piece].Kind == PieceKind.Space ? 1 : 0;
        }
        var trailing = 0f;
        for (var i = row.Count - 1; i >= 0 && visual[i].Piece.Kind == PieceKind.Space; i--, spaces--)
            trailing += visual[i].Fragment.Width;
        if (row.EndsInEllipsis)
        {
            var ending = source.GetEllipsis();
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
        // Trailing spaces hang outside the line, on the left for right-to-left text.
        var x = source.IsRightToLeft ? left - trailing : left;
        var first = glyphs.Count;
        foreach (var (fragment, piece) in visual)
        {
            var size = format.Size * source.Spans[piece.Span].Size;
            var spacing = format.CharacterSpacing / 100 * format.Size;
            if (piece.Kind == PieceKind.Space)
                spacing += format.WordSpacing / 100 * format.Size + (stretched ? free / spaces : 0);
            for (var i = fragment.FirstGlyph; i < fragment.FirstGlyph + fragment.GlyphCount; i++)
            {
                var glyph = source.Glyphs[i];
                var advance = glyph.Advance * size + spacing;
                var position = new Vector2(x + glyph.X * size, baseline + glyph.Y * size);
                var character = fragment.Piece < 0 ? Text.Length : glyph.Character;
                glyphs.Add(
                    new PlacedGlyph(
                        piece.Face,
                        glyph.Id,
                        position,
                        size,
                        advance,
                        character,
                        piece.Span,
                        piece.IsRightToLeft
                    )
                );
                x += advance;
            }
        }
        lines.Add(new TextLine(row.Start..row.End, first..glyphs.Count, left, row.Width, baseline, top));
    }
}
