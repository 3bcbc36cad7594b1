using System.Collections;
using Emberhold.Client.App;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Presentation;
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

    public bool ShotMusicPlaying => shot is { HasEnded: false };

    public void Init(GameManager gameManager, LocationModel locationModel)
    {
        manager = gameManager;
        location = locationModel;
        var descriptions = location.Context.References.LocationSoundDescriptions;
        description = descriptions.GetValueOrDefault(location.Id) ?? descriptions[LocationSoundDescription.DefaultId];
        location.TriggerChanged += OnTriggerChanged;
    }

    public void Dispose()
    {
        location?.TriggerChanged -= OnTriggerChanged;
        shot?.Stop();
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
        if (!ShotMusicPlaying)
            StartCurrentMusic();
    }

    public void ResetMusic() => StartMusic(defaultMusic);

    /// <summary>Ignored while a trigger's own music plays, such as a boss's theme.</summary>
    public void StartMusicShot(string name, float duration)
    {
        if (!ShotMusicPlaying && currentMusic == defaultMusic)
            shot = manager.StartRoutine(PlayShot(name, duration));
    }

    public void StopMusicShot()
    {
        if (!ShotMusicPlaying)
            return;
        shot!.Stop();
        StartCurrentMusic();
    }

    /// <summary>Stops the music for the rest of the visit, because the player's death has its own phrase.</summary>
    public void EndMusic()
    {
        Dispose();
        manager.SoundManager?.StopAllMusic(DeathFadeTime);
    }

    IEnumerator PlayShot(string name, float duration)
    {
        Play(name);
        yield return Wait.Seconds(duration);
        StartCurrentMusic();
    }

    void Play(string name)
    {
        manager.SoundManager?.StopAllMusic(FadeTime);
        if (name != "")
            manager.SoundManager?.PlayMusic(name, null, FadeTime);
    }

    void OnTriggerChanged(string id, bool value)
    {
        if (description.Triggers.TryGetValue(id, out var trigger))
            (value ? trigger.OnAction : trigger.OffAction).Use(this);
    }
}
