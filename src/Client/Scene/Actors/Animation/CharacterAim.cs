/*
 * Adds motion to a pose that the clips have already set: hands reach for targets, the head follows
 * a direction, and the spine leans after a hit. Setters only store targets; Apply and UpdateLean,
 * called separately, ease towards them and write to the body. Hand weights come from animator
 * curves, so the clips decide when a hand leaves its animated place.
 */
using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Animation;

/// <summary>Procedural motion on top of a character's clips: hand IK, head look-at and the lean from hits.</summary>
public sealed class CharacterAim(CharacterAnimatorController owner)
{
    const float LookRate = 5;
    const float MaxLeanDegrees = 30;
    const float LeanRecoveryDegreesPerSecond = 120;
    const float LeanRate = 18;

    /// <summary>
    /// In the character's own space: 1.5 up and 2 ahead. The height also serves as eye level in
    /// SetGlobalLookAngle.
    /// </summary>
    static readonly Vector3 LookAhead = new(0, 1.5f, 2);

    (Transform? First, Transform? Second) leftHand;
    (Transform? First, Transform? Second) rightHand;
    Vector3 lookTarget = LookAhead;
    Vector3 smoothedLookTarget = LookAhead;
    /// <summary>
    /// Euler angles in degrees. A hit sets at most 30, which at 120 degrees per second fades in a
    /// quarter of a second; smoothedLean chases this value so that the spine does not snap.
    /// </summary>
    Vector3 hitLean;
    Vector3 smoothedLean;

    public bool IsLookAtTarget { get; private set; }

    /// <summary>Eases a clip's IK curve so that the hand only leaves the clip near full weight.</summary>
    public static float WeightSinus(float weight)
    {
        // The result is zero up to a weight of about 0.36. For 0.8 the line gives about 0.69, and
        // the square below turns that into 0.47.
        var eased = Math.Clamp((weight - 1) * MathF.PI / 2 + 1, 0, 1);
        return eased * eased;
    }

    /// <summary>
    /// Replaces both targets, so leaving out the second clears it. A null first target switches off
    /// the reach of this hand altogether, even if a second is given.
    /// </summary>
    public void SetLeftHandTransformIK(Transform? hand0, Transform? hand1 = null) => leftHand = (hand0, hand1);

    public void SetRightHandTransformIK(Transform? hand0, Transform? hand1 = null) => rightHand = (hand0, hand1);

    /// <summary>Turns the head along a world direction given as Euler angles.</summary>
    public void SetGlobalLookAngle(Vector3 angles)
    {
        var direction = Vector3.Transform(Vector3.UnitZ * 10, Angles.ToRotation(angles));
        // Kept in local space, so the gaze turns along with the body until the angle is set again.
        lookTarget = owner.Transform.DirectionToLocal(direction) + Vector3.UnitY * LookAhead.Y;
        IsLookAtTarget = true;
    }

    /// <summary>
    /// Apply stops turning the head at once, but goes on easing the smoothed target back to
    /// LookAhead, from where the next look starts.
    /// </summary>
    public void ResetGlobalLoogAngle() => (IsLookAtTarget, lookTarget) = (false, LookAhead);

    /// <summary>Leans the spine along the direction of a hit.</summary>
    public void StartHitReaction(Vector3 direction) =>
        hitLean = Vector3.Zero.MoveTowards(Vector3.Transform(direction, Angles.FromYaw(90)) * 40, MaxLeanDegrees);

    /// <summary>The IK pass.</summary>
    public void Apply(BodyAim aim)
    {
        if (owner.WeaponContainer?.WeaponDualTransform is { } second && owner.LeftHandTransform is { } hand)
            second.SetWorldPose(hand.Position, hand.Rotation);
        Reach(aim.Left, leftHand, CharacterParameters.LeftHand0WeightIK, CharacterParameters.LeftHand1WeightIK);
        Reach(aim.Right, rightHand, CharacterParameters.RightHand0WeightIK, CharacterParameters.RightHand1WeightIK);
        // Runs even while no look is active. At 0.02 seconds a frame it covers a tenth of the
        // remaining way; the cap at 1 prevents overshooting in frames longer than 0.2 seconds.
        smoothedLookTarget = Vector3.Lerp(
            smoothedLookTarget,
            lookTarget,
            Math.Min(owner.World.Time.Delta * LookRate, 1)
        );
        if (IsLookAtTarget)
            aim.Look(owner.Transform.PointToWorld(smoothedLookTarget), 1);
    }

    /// <summary>Call after the clips have posed the spine.</summary>
    public void UpdateLean(float seconds)
    {
        hitLean = hitLean.MoveTowards(Vector3.Zero, seconds * LeanRecoveryDegreesPerSecond);
        smoothedLean = Vector3.Lerp(smoothedLean, hitLean, Math.Min(seconds * LeanRate, 1));
        // Multiplied onto the current rotation, so the clips must pose the spine afresh each frame
        // or the lean would add up. Leans of 0.1 degrees or less are skipped.
        if (owner.SpineTransform is { } spine && smoothedLean.Length() > 0.1f)
            spine.Rotation = Angles.ToRotation(smoothedLean) * spine.Rotation;
    }

    void Reach(Arm arm, (Transform? First, Transform? Second) targets, int firstCurve, int secondCurve)
    {
        if (targets.First is not { } first)
            return;
        var (position, rotation, weight) = (
            first.Position,
            first.Rotation,
            WeightSinus(owner.Animator.GetFloat(firstCurve))
        );
        if (targets.Second is { } second)
        {
            // The second curve both moves the goal towards the second target and adds to the
            // strength. With curves of 0 and 1 the hand goes fully to the second target, although
            // the first has no weight.
            var secondWeight = WeightSinus(owner.Animator.GetFloat(secondCurve));
            position = Vector3.Lerp(position, second.Position, secondWeight);
            rotation = Quaternion.Lerp(rotation, second.Rotation, secondWeight);
            weight += secondWeight;
        }
        arm.Reach(position, rotation, weight);
    }
}
