using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Animation;

/// <summary>
/// Displaces the whole body from the character's position, in world space: it steps into its own blows, jerks back from those
/// of others, and keeps its distance from a wall. The model does not move.
/// </summary>
public sealed class BodyShift(CharacterAnimatorController owner)
{
    const float RecoilDistance = 0.32f;
    const float RecoilRecovery = 1.6f;
    const float SmoothRate = 22;

    /// <summary>Fraction of the time until the strike that the step takes, at its end.</summary>
    const float StepShare = 0.45f;

    /// <summary>Time at the target after the strike.</summary>
    const float HoldSeconds = 0.1f;
    const float ReturnSeconds = 0.3f;

    Vector3 recoil;
    Vector3 lunge;
    float untilStrike;
    float strikeSeconds = 1;
    Vector3 smoothed;

    /// <summary>The displacement that lasts until it is changed.</summary>
    public Vector3 Stance { get; set; }

    /// <summary>Jerks the body along the direction of a hit.</summary>
    public void Recoil(Vector3 direction) => recoil = direction.OnGround().Normalized() * RecoilDistance;

    /// <summary>Steps by the displacement, arriving when the blow lands, and returns.</summary>
    public void Lunge(Vector3 displacement, float secondsToStrike) =>
        (lunge, strikeSeconds, untilStrike) = (displacement, Math.Max(secondsToStrike, 0.05f), secondsToStrike);

    /// <summary>Moves the body. Call after the clips have posed it.</summary>
    public void Apply(float seconds)
    {
        recoil = recoil.MoveTowards(Vector3.Zero, seconds * RecoilRecovery);
        untilStrike -= seconds;
        if (untilStrike < -HoldSeconds - ReturnSeconds)
            lunge = Vector3.Zero;
        smoothed = Vector3.Lerp(smoothed, recoil + Stance, Math.Min(seconds * SmoothRate, 1));
        var shift = smoothed + lunge * LungeProgress();
        if (shift.LengthSquared() > 1e-5f)
            owner.CharacterContainer.DeathTransfrom.Position += shift;
    }

    float LungeProgress()
    {
        var progress =
            untilStrike > 0
                ? 1 - untilStrike / (strikeSeconds * StepShare)
                : 1 - (-untilStrike - HoldSeconds) / ReturnSeconds;
        progress = Math.Clamp(progress, 0, 1);
        return progress * progress * (3 - 2 * progress);
    }
}
