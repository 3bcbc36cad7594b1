using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Client.Unused;

/// <summary>Settings of a frame rate overlay. It measures and draws nothing.</summary>
public sealed class HUDFPS : Component
{
    /// <summary>Pixels.</summary>
    public System.Drawing.RectangleF StartRect { get; init; } = new(10, 10, 75, 50);

    public bool UpdateColor { get; init; } = true;

    public bool AllowDrag { get; init; } = true;

    /// <summary>Seconds between refreshes.</summary>
    public float Frequency { get; init; } = 0.5f;

    /// <summary>Decimal places.</summary>
    public int NbDecimal { get; init; } = 1;

    public Color Color { get; set; } = Color.White;

    /// <summary>Sum of the frame rates since the last refresh.</summary>
    public float Accum { get; set; }

    public int Frames { get; set; }

    public string FpsText { get; set; } = "";

    public FontStyle Style { get; set; }
}
