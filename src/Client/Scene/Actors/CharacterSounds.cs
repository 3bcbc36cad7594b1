using System.Collections;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors;

/// <summary>A character's footsteps, cries of pain and idle calls.</summary>
public sealed class CharacterSounds(CharacterController view)
{
    const float MinStepSpeed = 0.1f;

    /// <summary>Seconds between two cries, because spores and fire hurt several times a second.</summary>
    const double CryPause = 1;

    string lastSound = "";
    double nextCry;

    /// <summary>Plays a random entry at the character, but not the last one again; an empty list plays nothing.</summary>
    public void PlayRandom(IReadOnlyList<string> sounds)
    {
        if (sounds.Count == 0)
            return;
        var index = RandomSource.Cosmetic.Range(0, sounds.Count);
        if (sounds[index] == lastSound)
            index = (index + 1) % sounds.Count;
        view.PlaySound(lastSound = sounds[index]);
    }

    /// <param name="moveMode">1 from a walk clip, 2 from a run clip.</param>
    public void PlayStep(int moveMode)
    {
        if (moveMode is 1 or 2 && view.CurrentSpeed >= MinStepSpeed && GetSteps() is { } steps)
            PlayRandom(view.CheckStealth() ? steps.Step : steps.Run);
    }

    /// <summary>Returns the steps for the floor underfoot, else for the location.</summary>
    StepSoundView? GetSteps()
    {
        var floors = view.BattleController.BuilderController.BuilderGridFoundation;
        var sounds = view.AvatarView.StepSounds;
        return
            floors.Grid.TryGetValue(floors.GetGridCellCoords(view.Transform.Position), out var floor)
            && sounds.TryGetValue(floor.StructureView.Ground, out var onFloor)
            ? onFloor
            : sounds.GetValueOrDefault(view.LocationController.ViewDescription.TypeLocation)
                ?? sounds.GetValueOrDefault("default");
    }

    public void PlayHurt()
    {
        if (view.World.Time.Now < nextCry)
            return;
        nextCry = view.World.Time.Now + CryPause;
        var cries = view.AvatarView.GetDamage;
        PlayRandom(view.Model.Gender == CharacterGender.Male ? cries.Man : cries.Woman);
    }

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
