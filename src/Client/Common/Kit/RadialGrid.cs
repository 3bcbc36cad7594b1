using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>Spreads its active children on an arc. The owner calls <see cref="Reposition"/> after changing them.</summary>
public sealed class RadialGrid : Component
{
    /// <summary>Middle of the arc, in degrees counter-clockwise from +x.</summary>
    public float StartAngle { get; set; }

    /// <summary>Degrees between neighbours.</summary>
    public float SplitAngle { get; set; }

    /// <summary>Radius of the arc.</summary>
    public float Offset { get; set; }

    /// <summary>Keeps the children in order. Otherwise the first is in the middle and the rest alternate sides.</summary>
    public bool IsLinar { get; set; }

    public bool Clockwise { get; set; }

    public void Reposition()
    {
        var children = Object.Children.Where(static child => child.Active).ToList();
        var middle = (children.Count - 1) / 2f;
        foreach (var (i, child) in children.Index())
        {
            var steps = IsLinar
                ? (Clockwise ? middle - i : i - middle)
                : middle % 1 + (i % 2 == 0 ? i / 2 : -(i + 1) / 2);
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(StartAngle + SplitAngle * steps));
            child.Transform.LocalPosition = new Vector3(cos, sin, 0) * Offset;
        }
    }
}
