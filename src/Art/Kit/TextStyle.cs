using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Kit;

/// <summary>Font, size and colour of a text. Derive variants with <c>with</c>.</summary>
sealed record TextStyle(float Size, Color Color, bool IsHeading = false, bool Wraps = false)
{
    public static readonly TextStyle Title = new(40, Palette.Bone, IsHeading: true);
    public static readonly TextStyle Heading = new(28, Palette.Bone, IsHeading: true);
    public static readonly TextStyle Number = new(26, Palette.Bone, IsHeading: true);
    public static readonly TextStyle Label = new(22, Palette.Bone);
    public static readonly TextStyle Paragraph = new(20, Palette.Bone.WithAlpha(0.8f), Wraps: true);
    public static readonly TextStyle Caption = new(18, Palette.Bone.WithAlpha(0.68f));

    /// <summary>A paragraph in a dialog.</summary>
    public static readonly TextStyle Message = new(22, Palette.Bone.WithAlpha(0.86f), Wraps: true)
    {
        Alignment = TextAlignment.Top | TextAlignment.Center,
        LineSpacing = 12,
    };

    public TextAlignment Alignment { get; init; } = Wraps ? TextAlignment.TopLeft : TextAlignment.MiddleLeft;

    /// <summary>In hundredths of the font size.</summary>
    public float LineSpacing { get; init; } = Wraps ? 8 : 0;

    public TextOutline? Outline { get; init; }

    public TextStyle Centered =>
        this with
        {
            Alignment = Wraps ? TextAlignment.Top | TextAlignment.Center : TextAlignment.Centered,
        };

    /// <summary>With a dark edge, for text that is drawn straight over the scene.</summary>
    public TextStyle Outlined =>
        this with
        {
            Outline = new TextOutline(Color.FromHex("#101418").WithAlpha(0.9f), 2.4f),
        };

    /// <summary>One line in the heading font, as on the HUD.</summary>
    public static TextStyle Hud(float size, TextAlignment alignment = TextAlignment.Centered) =>
        new(size, Palette.Bone, IsHeading: true) { Alignment = alignment };
}
