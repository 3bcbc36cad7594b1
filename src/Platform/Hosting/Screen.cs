using System.Numerics;

namespace Emberhold.Platform.Hosting;

/// <summary>The output surface: a window, or just a size when headless.</summary>
public sealed class Screen
{
    /// <summary>In pixels; (0, 0) while the window is minimised or too small.</summary>
    public Vector2 Size { get; private set; } = new(1920, 1080);

    /// <summary>Pixels per window point: 2 on many HiDPI displays.</summary>
    public float Density { get; set; } = 1;

    /// <summary>DPI reported by the system; 96 if unknown.</summary>
    public float PixelsPerInch { get; set; } = 96;

    /// <summary>Refresh rate as a fraction: 59.94 Hz is 60000 / 1001. (0, 0) if unknown.</summary>
    public (int Numerator, int Denominator) RefreshRate { get; set; }

    public bool IsVisible => Size.X > 0 && Size.Y > 0;

    public event Action? Resized;

    /// <summary>Presents the rendered frame. Set by the window.</summary>
    public Action? Present { get; set; }

    public void Resize(Vector2 size)
    {
        if (Size == size)
            return;
        Size = size;
        Resized?.Invoke();
    }
}
