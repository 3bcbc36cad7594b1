namespace Emberhold.Platform.Text;

/// <summary>Where a text stands in its box: one of each group together.</summary>
[Flags]
public enum TextAlignment
{
    Left = 0x1,
    Center = 0x2,
    Right = 0x4,

    /// <summary>Both edges straight, but for the last line of a paragraph.</summary>
    Justified = 0x8,

    Top = 0x100,
    Middle = 0x200,
    Bottom = 0x400,

    TopLeft = Top | Left,
    Centered = Middle | Center,
    MiddleLeft = Middle | Left,
    MiddleRight = Middle | Right,
}

/// <summary>What happens to text that its box cannot hold.</summary>
public enum TextOverflow
{
    /// <summary>It is drawn beyond the edge.</summary>
    Show,

    /// <summary>The last that fits ends in three dots.</summary>
    Dots,

    /// <summary>It is left out.</summary>
    Cut,
}

/// <summary>How a text is set into its box. Spacings are hundredths of the font size, added to the font's own.</summary>
public record struct TextFormat()
{
    /// <summary>In units of the interface.</summary>
    public float Size = 24;
    public TextAlignment Alignment = TextAlignment.TopLeft;
    public TextOverflow Overflow;
    public bool Wraps = true;
    public float CharacterSpacing;
    public float WordSpacing;
    public float LineSpacing;
    public float ParagraphSpacing;

    /// <summary>Taken off the spacings where a text is fitted into its box and would be smaller without.</summary>
    public float CharacterReserve;
    public float LineReserve;
}
