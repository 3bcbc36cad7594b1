/*
 * Holds one part's offset from its rest pose and mixes two such offsets component by component.
 */
using System.Numerics;

namespace Emberhold.Platform.Animation;

/// <summary>Rotation, position and scale relative to a part's rest pose.</summary>
public readonly record struct PartPose(Quaternion Rotation, Vector3 Position, Vector3 Scale)
{
    /// <summary>
    /// Needed because a default PartPose has zero scale and a zero quaternion.
    /// </summary>
    public static readonly PartPose Rest = new(Quaternion.Identity, Vector3.Zero, Vector3.One);

    /// <summary>
    /// Quaternion.Lerp takes the shorter arc and normalises.
    /// </summary>
    public static PartPose Blend(in PartPose from, in PartPose to, float weight) =>
        new(
            Quaternion.Lerp(from.Rotation, to.Rotation, weight),
            Vector3.Lerp(from.Position, to.Position, weight),
            Vector3.Lerp(from.Scale, to.Scale, weight)
        );
}
