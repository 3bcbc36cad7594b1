using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>
/// Supplies IK goals. Called every frame on the animator's object, after the clips have posed the bones.
/// </summary>
public interface IAimsBody
{
    void AimBody(BodyAim aim);
}

/// <summary>Runtime two-bone IK for an arm. The elbow keeps the bend direction of the animated pose.</summary>
public sealed class Arm(Transform upper, Transform lower, Transform hand)
{
    Vector3 position;
    Quaternion rotation = Quaternion.Identity;
    float weight;

    /// <summary>
    /// Sets the hand's goal for this frame. Weight 0 keeps the animated pose; 1 reaches as far as possible.
    /// </summary>
    public void Reach(Vector3 position, Quaternion rotation, float weight)
    {
        this.position = position;
        this.rotation = rotation;
        this.weight = Math.Clamp(weight, 0, 1);
    }

    internal void Apply()
    {
        if (weight <= 0)
            return;
        var shoulder = upper.Position;
        var elbow = lower.Position;
        var wrist = hand.Position;
        var handRotation = Quaternion.Slerp(hand.Rotation, rotation, weight);
        var goal = Vector3.Lerp(wrist, position, weight);
        weight = 0;

        var upperLength = Vector3.Distance(shoulder, elbow);
        var lowerLength = Vector3.Distance(elbow, wrist);
        var direction = goal - shoulder;
        var distance = direction.Length();
        if (distance < 1e-4f || upperLength < 1e-4f || lowerLength < 1e-4f)
            return;
        direction /= distance;
        // Avoid the fully stretched and fully folded poses, where the bend direction is undefined.
        distance = Math.Clamp(
            distance,
            MathF.Abs(upperLength - lowerLength) + 1e-3f,
            (upperLength + lowerLength) * 0.999f
        );
        var side = elbow - shoulder;
        side -= direction * Vector3.Dot(side, direction);
        side = side.LengthSquared() > 1e-8f ? Vector3.Normalize(side) : Vector3.Normalize(AnyPerpendicular(direction));
        var along = (upperLength * upperLength + distance * distance - lowerLength * lowerLength) / (2 * distance);
        var aside = MathF.Sqrt(Math.Max(0, upperLength * upperLength - along * along));

        upper.Rotation = FromToRotation(elbow - shoulder, direction * along + side * aside) * upper.Rotation;
        elbow = lower.Position;
        lower.Rotation =
            FromToRotation(hand.Position - elbow, shoulder + direction * distance - elbow) * lower.Rotation;
        hand.Rotation = handRotation;
    }

    static Vector3 AnyPerpendicular(Vector3 direction) =>
        Vector3.Cross(direction, MathF.Abs(direction.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX);

    /// <summary>Shortest-arc rotation between two directions.</summary>
    static Quaternion FromToRotation(Vector3 from, Vector3 to)
    {
        from = Vector3.Normalize(from);
        to = Vector3.Normalize(to);
        var arc = new Quaternion(Vector3.Cross(from, to), 1 + Vector3.Dot(from, to));
        return arc.LengthSquared() > 1e-8f
            ? Quaternion.Normalize(arc)
            : Quaternion.CreateFromAxisAngle(Vector3.Normalize(AnyPerpendicular(from)), MathF.PI);
    }
}

/// <summary>IK applied after animation: both arms, and look-at for neck and head.</summary>
public sealed class BodyAim(Arm left, Arm right, Transform neck, Transform head)
{
    const float MaxYaw = 70;
    const float MaxPitch = 45;

    /// <summary>Fraction of the look rotation applied to the neck; the head takes the rest.</summary>
    const float NeckWeight = 0.35f;

    Vector3 point;
    float weight;

    public Arm Left => left;

    public Arm Right => right;

    /// <summary>Sets a world-space look target for this frame, within the neck's limits.</summary>
    public void Look(Vector3 point, float weight)
    {
        this.point = point;
        this.weight = Math.Clamp(weight, 0, 1);
    }

    internal void Apply(Animator animator)
    {
        var components = animator.Object.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is IAimsBody aiming)
                aiming.AimBody(this);
        ApplyLook(animator.Transform.Rotation);
        left.Apply();
        right.Apply();
    }

    void ApplyLook(Quaternion body)
    {
        if (weight <= 0)
            return;
        var direction = Vector3.Transform(point - head.Position, Quaternion.Inverse(body));
        if (direction.LengthSquared() < 1e-6f)
            return;
        var yaw = Math.Clamp(Angles.Difference(0, Angles.YawOf(direction)), -MaxYaw, MaxYaw) * weight;
        var across = MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z);
        var pitch = Math.Clamp(-MathF.Atan2(direction.Y, across) * 180 / MathF.PI, -MaxPitch, MaxPitch) * weight;
        weight = 0;
        Rotate(neck, NeckWeight);
        Rotate(head, 1 - NeckWeight);

        void Rotate(Transform part, float fraction) =>
            part.Rotation =
                body
                * Angles.ToRotation(pitch * fraction, yaw * fraction, 0)
                * Quaternion.Inverse(body)
                * part.Rotation;
    }
}
