using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Text;

namespace Emberhold.Platform.Interface;

/// <summary>Per-glyph gradient colours.</summary>
public readonly record struct CornerColors(Color TopLeft, Color TopRight, Color BottomLeft, Color BottomRight)
{
    public static CornerColors Vertical(Color top, Color bottom) => new(top, top, bottom, bottom);
}

/// <summary>Glyph outline for legibility on any background. The width is in UI units.</summary>
public readonly record struct TextOutline(Color Color, float Width);

/// <summary>
/// Draws text in its object's rectangle. The text is literal unless <see cref="HasMarkup"/> is set; pass untrusted text
/// through <see cref="Markup.Escape"/> before embedding it in markup.
/// </summary>
public class Label : Graphic, ILayoutSize, IText
{
    readonly TextLayout layout = new();
    TextFormat format = new();
    string text = "";
    Font font = Font.Body;
    FontStyle style;
    bool hasMarkup;
    bool isRightToLeft;
    bool fitsBox;
    float minFontSize = 10;
    float maxFontSize = 72;
    Edges margin;
    CornerColors? gradient;
    TextOutline? outline;
    bool isShaped;
    Vector2 arrangedFor = new(float.NaN);
    Vector2 measured = new(float.NaN);
    float measuredFor = float.NaN;

    public string Text
    {
        get => text;
        set => SetContent(ref text, value ?? "");
    }

    /// <summary>Enables inline colour, size and weight tags; see <see cref="Markup"/>.</summary>
    public bool HasMarkup
    {
        get => hasMarkup;
        set => SetContent(ref hasMarkup, value);
    }

    public Font Font
    {
        get => font;
        set => SetContent(ref font, value);
    }

    public FontStyle Style
    {
        get => style;
        set => SetContent(ref style, value);
    }

    /// <summary>Sets a right-to-left paragraph direction, for Arabic or Hebrew.</summary>
    public bool IsRightToLeft
    {
        get => isRightToLeft;
        set => SetContent(ref isRightToLeft, value);
    }

    /// <summary>In UI units. With <see cref="FitsBox"/>, returns the fitted size.</summary>
    public float FontSize
    {
        get
        {
            if (fitsBox)
                Arrange();
            return format.Size;
        }
        set => SetFormat(ref format.Size, Math.Max(value, 0.5f));
    }

    public TextAlignment Alignment
    {
        get => format.Alignment;
        set => SetFormat(ref format.Alignment, value);
    }

    public TextOverflow Overflow
    {
        get => format.Overflow;
        set => SetFormat(ref format.Overflow, value);
    }

    public bool Wraps
    {
        get => format.Wraps;
        set => SetFormat(ref format.Wraps, value);
    }

    /// <summary>Maximum reduction of character spacing that lets <see cref="FitsBox"/> choose a larger size.</summary>
    public float CharacterReserve
    {
        get => format.CharacterReserve;
        set => SetFormat(ref format.CharacterReserve, value);
    }

    /// <summary>Maximum reduction of line spacing that lets <see cref="FitsBox"/> choose a larger size.</summary>
    public float LineReserve
    {
        get => format.LineReserve;
        set => SetFormat(ref format.LineReserve, value);
    }

    /// <summary>All spacings are in hundredths of the font size, added to the font's own.</summary>
    public float CharacterSpacing
    {
        get => format.CharacterSpacing;
        set => SetFormat(ref format.CharacterSpacing, value);
    }

    public float WordSpacing
    {
        get => format.WordSpacing;
        set => SetFormat(ref format.WordSpacing, value);
    }

    public float LineSpacing
    {
        get => format.LineSpacing;
        set => SetFormat(ref format.LineSpacing, value);
    }

    public float ParagraphSpacing
    {
        get => format.ParagraphSpacing;
        set => SetFormat(ref format.ParagraphSpacing, value);
    }

    /// <summary>
    /// Auto-size: picks the largest size between <see cref="MinFontSize"/> and <see cref="MaxFontSize"/> that fits.
    /// </summary>
    public bool FitsBox
    {
        get => fitsBox;
        set => SetFormat(ref fitsBox, value);
    }

    public float MinFontSize
    {
        get => minFontSize;
        set => SetFormat(ref minFontSize, value);
    }

    public float MaxFontSize
    {
        get => maxFontSize;
        set => SetFormat(ref maxFontSize, value);
    }

    /// <summary>Padding inside the rectangle.</summary>
    public Edges Margin
    {
        get => margin;
        set => SetFormat(ref margin, value);
    }

    /// <summary>Multiplies the label's colour.</summary>
    public CornerColors? Gradient
    {
        get => gradient;
        set => Set(ref gradient, value);
    }

    public TextOutline? Outline
    {
        get => outline;
        set => Set(ref outline, value);
    }

    /// <summary>The laid-out lines and glyphs, relative to the top left corner inside the margin.</summary>
    public TextLayout Layout
    {
        get
        {
            Arrange();
            return layout;
        }
    }

    /// <summary>Number of glyphs it can show without allocating.</summary>
    public int Capacity => layout.Capacity;

    /// <summary>Origin of <see cref="Layout"/> in local units.</summary>
    public Vector2 Corner => new(Rect.Min.X + margin.Left, Rect.Max.Y - margin.Top);

    LayoutSize ILayoutSize.GetSize(Axis axis)
    {
        if (text.Length == 0)
            return new LayoutSize(0, 0);
        EnsureShaped();
        if (axis == Axis.Horizontal)
        {
            if (float.IsNaN(measured.X))
                measured.X = layout.MeasureWidth(format);
            return new LayoutSize(0, measured.X + margin.Sum.X);
        }
        var width = Rect.Size.X - margin.Sum.X;
        if (measuredFor != width)
            (measuredFor, measured.Y) = (width, layout.MeasureHeight(format, width));
        return new LayoutSize(0, measured.Y + margin.Sum.Y);
    }

    protected override void Paint(WidgetPainter painter)
    {
        Arrange();
        var (corner, bounds) = (Corner, layout.Bounds);
        if (painter.IsHidden(corner + bounds.Min, corner + bounds.Max))
            return;
        Span<Color> colors = stackalloc Color[4];
        if (outline is { } edge)
        {
            colors.Fill(edge.Color with { A = edge.Color.A * Color.A });
            foreach (var glyph in layout.Glyphs)
                painter.Draw(glyph, corner, colors, edge.Width);
        }
        var spans = layout.Spans;
        var span = -1;
        foreach (var glyph in layout.Glyphs)
        {
            if (span != glyph.Span)
            {
                span = glyph.Span;
                GetSpanColors(spans[span], colors);
            }
            painter.Draw(glyph, corner, colors);
        }
    }

    void GetSpanColors(in TextSpan span, Span<Color> colors)
    {
        var own = (span.Color is { } marked ? marked with { A = marked.A * Color.A } : Color);
        own = own with { A = own.A * span.Alpha };
        colors.Fill(own);
        if (gradient is not { } corners || span.Color is not null)
            return;
        colors[0] *= corners.TopLeft;
        colors[1] *= corners.TopRight;
        colors[2] *= corners.BottomLeft;
        colors[3] *= corners.BottomRight;
    }

    void EnsureShaped()
    {
        if (isShaped)
            return;
        isShaped = true;
        layout.Read(text, font, style, hasMarkup, isRightToLeft);
    }

    void Arrange()
    {
        var box = Vector2.Max(Rect.Size - margin.Sum, Vector2.Zero);
        if (arrangedFor == box)
            return;
        EnsureShaped();
        arrangedFor = box;
        if (fitsBox)
            format.Size = layout.ArrangeToFit(format, box, minFontSize, maxFontSize);
        else
            layout.Arrange(format, box);
    }

    void SetContent<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        isShaped = false;
        SetFormat(ref field, value);
    }

    void SetFormat<T>(ref T field, T value)
    {
        if (!Set(ref field, value))
            return;
        arrangedFor = measured = new Vector2(float.NaN);
        measuredFor = float.NaN;
        if (IsOn)
            World.Interface.MarkLayout(Rect);
    }
}
