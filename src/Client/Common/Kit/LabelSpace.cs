using System.Numerics;

namespace Emberhold.Client.Common.Kit;

/// <summary>The areas that floating labels must not cover, and the search for room between them.</summary>
public sealed class LabelSpace
{
    /// <summary>Cheap as long as the label stays above or below its point.</summary>
    const float SidewaysCost = 0.25f;

    /// <summary>Keeps a label from changing between two places that are about equally near.</summary>
    const float ChangeCost = 1;

    public List<WidgetBox> Taken { get; } = [];

    public bool IsFree(WidgetBox area)
    {
        foreach (var other in Taken)
            if (other.Overlaps(area))
                return false;
        return true;
    }

    /// <summary>
    /// Returns the nearest free area of the same size, or the wanted one if there is none. The nearest one always stands beside
    /// something that is in the way.
    /// </summary>
    /// <param name="room">The area has to be inside.</param>
    /// <param name="upwardCost">Weight of an upward displacement against one to the side.</param>
    /// <param name="gap">Space between the area and what is in the way.</param>
    /// <param name="last">Displacement from the wanted area in the last frame; null if it had none or may change.</param>
    public WidgetBox FindNearest(
        WidgetBox wanted,
        WidgetBox room,
        float upwardCost,
        float downwardCost,
        float gap = 0,
        Vector2? last = null
    )
    {
        var (best, lowestCost) = (wanted, float.PositiveInfinity);
        TryRow(0);
        foreach (var other in Taken)
        {
            TryRow(other.Min.Y - gap - wanted.Max.Y);
            TryRow(other.Max.Y + gap - wanted.Min.Y);
        }
        return best;

        void TryRow(float y)
        {
            var cost = Math.Max(y * upwardCost, -y * downwardCost);
            if (cost >= lowestCost)
                return;
            Try(new Vector2(0, y), cost);
            foreach (var other in Taken)
            {
                Try(new Vector2(other.Min.X - gap - wanted.Max.X, y), cost);
                Try(new Vector2(other.Max.X + gap - wanted.Min.X, y), cost);
            }
        }

        void Try(Vector2 displacement, float cost)
        {
            var sideways = MathF.Abs(displacement.X);
            cost += sideways * SidewaysCost + Math.Max(sideways - wanted.Size.X / 2, 0);
            if (last is { } before)
                cost += Vector2.Distance(displacement, before) * ChangeCost;
            if (cost < lowestCost && wanted.Moved(displacement) is var area && room.Contains(area) && IsFree(area))
                (best, lowestCost) = (area, cost);
        }
    }
}
