/*
 * Keeps one ambient loop playing by routing the constructor, SetSounds and the day change event
 * into Play, which fades out the unit it holds before fading in the next, until Dispose
 * unsubscribes and fades out the last.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common.Sounds;
using Emberhold.Game.Core;

namespace Emberhold.Client.Scene.Sounds;

/// <summary>Plays a location's day or night ambient loop.</summary>
public sealed class AmbientSoundController : IDisposable
{
    const float FadeTime = 1;

    readonly GameManager manager;
    IReadOnlyList<string> sounds;
    ISoundUnit? playing;

    /// <param name="sounds">The day loop, then the night loop. A single one plays at all hours.</param>
    public AmbientSoundController(GameManager manager, IReadOnlyList<string> sounds)
    {
        this.manager = manager;
        this.sounds = sounds;
        manager.DayNightTimeManager.OnChangeDay += Play;
        SetSounds(sounds);
    }

    public void SetSounds(IReadOnlyList<string> dayAndNight)
    {
        sounds = dayAndNight;
        Play(manager.DayNightTimeManager.CurrentState != DayNightState.Night);
    }

    public void Dispose()
    {
        manager.DayNightTimeManager.OnChangeDay -= Play;
        playing?.Stop(FadeTime);
    }

    void Play(bool isDay)
    {
        playing?.Stop(FadeTime);
        // Index 0 serves the day. At night two sounds give Math.Min(1, 1) = 1, while a single one
        // gives Math.Min(1, 0) = 0.
        playing =
            sounds.Count == 0
                ? null
                : manager.SoundManager?.PlaySound(sounds[isDay ? 0 : Math.Min(1, sounds.Count - 1)], null, FadeTime);
    }
}
