/*
 * Remembers in currentMusic what the location should be playing and passes names to the sound
 * manager through Play. Init must come first, because it picks the sound description and
 * subscribes to the triggers, whose on and off actions are then applied to this controller. A shot
 * is a routine that plays over the current music and gives way to whatever currentMusic holds when
 * it ends.
 */
using System.Collections;
using Emberhold.Client.App;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Sounds;

/// <summary>Plays a location's music and switches it when the location's triggers change.</summary>
public sealed class LocationSoundsController : ILocationMusic, IDisposable
{
    const float FadeTime = 2;
    const float DeathFadeTime = 0.5f;

    GameManager manager = null!;
    LocationModel? location;
    LocationSoundDescription description = null!;
    string defaultMusic = "";
    string currentMusic = "";
    Routine? shot;
    Routine? worldFade;

    public bool ShotMusicPlaying => shot is { HasEnded: false };

    public void Init(GameManager gameManager, LocationModel locationModel)
    {
        manager = gameManager;
        location = locationModel;
        var descriptions = location.Context.References.LocationSoundDescriptions;
        // A location without its own entry falls back to the default one, which must exist, as the
        // indexer throws on a missing key.
        description = descriptions.GetValueOrDefault(location.Id) ?? descriptions[LocationSoundDescription.DefaultId];
        location.TriggerChanged += OnTriggerChanged;
    }

    public void Dispose()
    {
        location?.TriggerChanged -= OnTriggerChanged;
        shot?.Stop();
        worldFade?.Stop();
        manager.World.Sound.WorldVolume = 1;
    }

    /// <summary>An empty name means silence.</summary>
    public void SetDefaultMusic(string name)
    {
        defaultMusic = currentMusic = name;
        StartCurrentMusic();
    }

    public void StartCurrentMusic() => Play(currentMusic);

    public void StartMusic(string name)
    {
        if (name == currentMusic)
            return;
        currentMusic = name;
        // During a shot only the name is stored; the shot starts it when it ends.
        if (!ShotMusicPlaying)
            StartCurrentMusic();
    }

    public void ResetMusic() => StartMusic(defaultMusic);

    /// <summary>Ignored while a trigger's own music plays, such as a boss's theme.</summary>
    public void StartMusicShot(string name, float duration, IRequirement? prolongs = null)
    {
        if (!ShotMusicPlaying && currentMusic == defaultMusic)
            shot = manager.StartRoutine(PlayShot(name, duration, prolongs));
    }

    public void StopMusicShot()
    {
        if (!ShotMusicPlaying)
            return;
        shot!.Stop();
        // The stopped routine never reaches its own last line, so the music is restored here.
        StartCurrentMusic();
    }

    /// <summary>
    /// Silences the music and the world for the rest of the visit, because the player's death has its own phrase.
    /// </summary>
    public void EndMusic()
    {
        // Must come first: it unsubscribes from the triggers and stops a shot, either of which
        // could start music again, and sets the world volume to 1, where the fade begins.
        Dispose();
        manager.SoundManager?.StopAllMusic(DeathFadeTime);
        worldFade = manager.StartRoutine(FadeWorld());
    }

    IEnumerator FadeWorld()
    {
        while (manager.World.Sound.WorldVolume > 0)
        {
            yield return null;
            // A frame of 0.1 seconds takes off 0.1 / 0.5 = 0.2. The last step can pass below zero,
            // hence the assignment after the loop.
            manager.World.Sound.WorldVolume -= manager.World.Time.Delta / DeathFadeTime;
        }
        manager.World.Sound.WorldVolume = 0;
    }

    /// <summary>The requirement does not prolong it while a trigger's own music waits for its end.</summary>
    IEnumerator PlayShot(string name, float duration, IRequirement? prolongs)
    {
        Play(name);
        for (var rest = duration; rest > 0; rest -= manager.World.Time.Delta)
        {
            yield return null;
            // Each frame in which the requirement holds restarts the countdown, so the shot lasts
            // a full duration beyond the last such frame.
            if (currentMusic == defaultMusic && prolongs?.Check(location!) == true)
                rest = duration;
        }
        StartCurrentMusic();
    }

    void Play(string name) => manager.SoundManager?.ChangeMusic(name, FadeTime);

    void OnTriggerChanged(string id, bool value)
    {
        if (description.Triggers.TryGetValue(id, out var trigger))
            (value ? trigger.OnAction : trigger.OffAction).Use(this);
    }
}
