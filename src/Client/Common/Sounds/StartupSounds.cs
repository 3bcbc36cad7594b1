using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Client.Common.Sounds;

/// <summary>Sounds that play directly, because the sound manager is not ready before the first login.</summary>
public sealed class StartupSounds : Component, IUpdate
{
    public required AudioSource Click { get; init; }

    /// <summary>Loops from the licence dialog on, and fades out as the first music fades in.</summary>
    public required AudioSource Fire { get; init; }

    /// <summary>Plays the click and no other sound.</summary>
    public void Play(string name)
    {
        if (name != UiSounds.Click)
            return;
        Click.IsMuted = World.Preferences.GetInt(SoundManager.SoundMutePreference) > 0;
        Click.Play();
    }

    public void Update()
    {
        if (!Fire.IsPlaying)
            return;
        Fire.Volume = 1 - (GameManager.Instance?.SoundManager?.MusicVolume ?? 0);
        if (Fire.Volume <= 0)
            Fire.Stop();
    }
}
