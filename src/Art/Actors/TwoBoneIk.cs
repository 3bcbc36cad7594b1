using System.Numerics;

namespace Emberhold.Art.Actors;

/// <summary>Two-bone IK for authoring clips. Holds the bind positions of the three joints.</summary>
readonly record struct TwoBoneIk(Vector3 Root, Vector3 Joint, Vector3 End)
{
    /// <summary>
    /// Returns the model-space rotations that bring the end as close to the goal as possible. <paramref name="side"/>
    /// is the pole vector.
    /// </summary>
    public (Quaternion Upper, Quaternion Lower) Solve(Vector3 root, Vector3 goal, Vector3 side)
    {
        var (upper, lower) = (Vector3.Distance(Root, Joint), Vector3.Distance(Joint, End));
        var direction = goal - root;
        var distance = Math.Min(direction.Length(), (upper + lower) * 0.998f);
        direction = Vector3.Normalize(direction);
        side = Vector3.Normalize(side - direction * Vector3.Dot(side, direction));
        var along = (upper * upper + distance * distance - lower * lower) / (2 * distance);
        var aside = MathF.Sqrt(Math.Max(0, upper * upper - along * along));
        var joint = root + direction * along + side * aside;
        return (
            BoneRotation(Joint - Root, joint - root, side),
            BoneRotation(End - Joint, root + direction * distance - joint, side)
        );
    }

    /// <summary>
    /// Rotation from a bone's bind direction to its solved direction, with its front facing the pole.
    /// </summary>
    static Quaternion BoneRotation(Vector3 bindDirection, Vector3 solvedDirection, Vector3 side)
    {
        var front = new Vector3(0, 0, MathF.Sign(side.Z));
        return Basis(solvedDirection, side) * Quaternion.Inverse(Basis(bindDirection, front));
    }

    static Quaternion Basis(Vector3 direction, Vector3 front)
    {
        var up = -Vector3.Normalize(direction);
        var right = Vector3.Normalize(Vector3.Cross(up, front));
        var ahead = Vector3.Cross(right, up);
        return Quaternion.CreateFromRotationMatrix(
            Matrix4x4.Create(new Vector4(right, 0), new Vector4(up, 0), new Vector4(ahead, 0), Vector4.UnitW)
        );
    }
}
