using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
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

    public TextAlignment Alignment { get; init; } = Wraps ? TextAlignment.TopLeft : TextAlignment.MiddleLeft;

    public TextStyle Centered =>
        this with
        {
            Alignment = Wraps ? TextAlignment.Top | TextAlignment.Center : TextAlignment.Centered,
        };
}
