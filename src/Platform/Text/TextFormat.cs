namespace Emberhold.Platform.Text;

/// <summary>Text alignment; combine one horizontal and one vertical flag.</summary>
[Flags]
public enum TextAlignment
{
    Left = 0x1,
    Center = 0x2,
    Right = 0x4,

    /// <summary>Justifies all but the last line of a paragraph.</summary>
    Justified = 0x8,

    Top = 0x100,
    Middle = 0x200,
    Bottom = 0x400,

    TopLeft = Top | Left,
    Centered = Middle | Center,
    MiddleLeft = Middle | Left,
    MiddleRight = Middle | Right,
}

/// <summary>Handling of text that does not fit its box.</summary>
public enum TextOverflow
{
    /// <summary>Draws beyond the box.</summary>
    Show,

    /// <summary>Truncates with an ellipsis.</summary>
    Ellipsis,

    /// <summary>Truncates.</summary>
    Cut,
}

/// <summary>Text layout settings. Spacings are in hundredths of the font size, added to the font's own.</summary>
public record struct TextFormat()
{
    /// <summary>Font size in UI units.</summary>
    public float Size = 24;
    public TextAlignment Alignment = TextAlignment.TopLeft;
    public TextOverflow Overflow;
    public bool Wraps = true;
    public float CharacterSpacing;
    public float WordSpacing;
    public float LineSpacing;
    public float ParagraphSpacing;

    /// <summary>Maximum reduction of spacing by auto-sizing, to allow a larger font size.</summary>
    public float CharacterReserve;
    public float LineReserve;
}
