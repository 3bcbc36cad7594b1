using System.Numerics;

namespace Emberhold.Platform.Hosting;

/// <summary>What is drawn on: a window, or only its size where there is none.</summary>
public sealed class Screen
{
    /// <summary>In pixels; (0, 0) while the window is minimised or has been made too small to show anything.</summary>
    public Vector2 Size { get; private set; } = new(1920, 1080);

    /// <summary>Pixels for each dot that the system counts: 2 on many laptops.</summary>
    public float Density { get; set; } = 1;

    /// <summary>Pixels on an inch, as far as the system knows: 96 where it does not.</summary>
    public float PixelsPerInch { get; set; } = 96;

    /// <summary>Pictures a second as a fraction: 59.94 is 60000 / 1001. (0, 0) where the system says nothing about it.</summary>
    public (int Numerator, int Denominator) RefreshRate { get; set; }

    public bool IsVisible => Size.X > 0 && Size.Y > 0;

    public event Action? Resized;

    /// <summary>Shows the finished picture; set by the window.</summary>
    public Action? Show { get; set; }

    public void Resize(Vector2 size)
    {
        if (Size == size)
            return;
        Size = size;
        Resized?.Invoke();
    }
}
