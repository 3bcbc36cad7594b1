using System.Collections;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Platform.Routines;

namespace Emberhold.Client.Scene.Actors;

/// <summary>A character's footsteps, cries of pain and idle calls.</summary>
public sealed class CharacterSounds(CharacterController view)
{
    const float MinStepSpeed = 0.1f;

    readonly StepSoundView? steps =
        view.AvatarView.StepSounds.GetValueOrDefault(view.LocationController.ViewDescription.TypeLocation)
        ?? view.AvatarView.StepSounds.GetValueOrDefault("default");

    /// <summary>Plays a random entry at the character; an empty list plays nothing.</summary>
    public void PlayRandom(IReadOnlyList<string> sounds)
    {
        if (sounds.Count > 0)
            view.PlaySound(sounds.Random(RandomSource.Cosmetic));
    }

    /// <param name="moveMode">1 from a walk clip, 2 from a run clip.</param>
    public void PlayStep(int moveMode)
    {
        if (steps is not null && moveMode is 1 or 2 && view.CurrentSpeed >= MinStepSpeed)
            PlayRandom(view.CheckStealth() ? steps.Step : steps.Run);
    }

    public void PlayHurt() =>
        PlayRandom(
            view.Model.Gender == CharacterGender.Male ? view.AvatarView.GetDamage.Man : view.AvatarView.GetDamage.Woman
        );

    public void StartIdleSounds()
    {
        if (view.AvatarView is { AgressionSound.Count: > 0, AgressionSoundTime: [var shortest, var longest, ..] })
            view.StartRoutine(PlayIdleSounds(shortest, longest));
    }

    IEnumerator PlayIdleSounds(float shortest, float longest)
    {
        while (true)
        {
            yield return Wait.Seconds(RandomSource.Cosmetic.Range(shortest, longest));
            if (view.IsDead)
                yield break;
            PlayRandom(view.AvatarView.AgressionSound);
        }
    }
}
