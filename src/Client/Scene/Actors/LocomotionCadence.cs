namespace Emberhold.Client.Scene.Actors;

/// <summary>Matches the step animation's playback rate to the speed at which the body moves.</summary>
public static class LocomotionCadence
{
    public const float LocomotionSpeedEpsilon = 0.01f;

    public static float ResolveRatio(float effectiveMoveSpeed, float animationMoveSpeed) =>
        animationMoveSpeed <= 0 ? 1 : effectiveMoveSpeed / animationMoveSpeed;

    public static bool IsVisualLocomotion(float targetSpeed, float currentSpeed) =>
        Math.Max(targetSpeed, currentSpeed) > LocomotionSpeedEpsilon;

    public static float ResolveBootsSpeed(float speedModifier, float cadenceRatio, bool isVisualLocomotion) =>
        speedModifier * (isVisualLocomotion ? cadenceRatio : 1);
}
