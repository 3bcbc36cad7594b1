using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Animation;

/// <summary>Receives the animation events and the IK pass of the animator on the same object.</summary>
public sealed class CharacterAnimatorListener : Component, IAimsBody
{
    /// <summary>Null on a preview figure.</summary>
    public CharacterController? CharacterController { get; set; }

    public CharacterAnimatorController CharacterAnimatorController { get; set; } = null!;

    public void ShakeCamera(float shakePower) => CharacterController?.ShakeCamera(shakePower);

    public void PlaySoundStep(int moveMode) => CharacterController?.PlaySoundStep(moveMode);

    public void WeaponTrailsOn() => CharacterAnimatorController.Hands.WeaponTrailsOn();

    public void WeaponTrailsOff(float fadeTime) => CharacterAnimatorController.Hands.WeaponTrailsOff(fadeTime);

    public void AimBody(BodyAim aim) => CharacterAnimatorController.Aim.Apply(aim);
}
