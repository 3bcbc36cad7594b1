using System.Numerics;

namespace Emberhold.Client.App.Telemetry;

/// <summary>What a frame may cost. Only frames with the same budget can be compared.</summary>
/// <param name="Size">Of the picture.</param>
public readonly record struct FrameBudget(int FramesPerSecond, GraphicsQuality Quality, Vector2 Size)
{
    /// <summary>The game holds its frames by the clock, whatever the display does.</summary>
    public double DeadlineMs => 1000.0 / Math.Max(FramesPerSecond, 1);
}
