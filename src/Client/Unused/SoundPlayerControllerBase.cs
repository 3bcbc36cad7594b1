using Emberhold.Client.Common.Sounds;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Plays a sound while its object is active. The scene must call <see cref="Init"/> first.</summary>
public abstract class SoundPlayerControllerBase : Component
{
    ISoundUnit? sound;

    public string SoundId { get; set; } = "";

    public Transform? FollowTransform { get; set; }

    public float FadeTime { get; set; }

    /// <summary>Zones that mute the sound, such as the inside of a house.</summary>
    public List<SoundPlayerTriggerController> MuteSoundTriggers { get; init; } = [];

    protected ISoundManager? SoundManager { get; private set; }

    public void Init(ISoundManager soundManager) => SoundManager = soundManager;

    public void StartSound()
    {
        if (SoundManager is null)
            return;
        sound = GetPlaySound();
        if (sound is null)
            return;
        var modificator = new SoundPlayerMuteModificator(sound, FadeTime);
        foreach (var trigger in MuteSoundTriggers)
            trigger.Attach(modificator);
    }

    public void StopSound()
    {
        if (sound is null)
            return;
        sound.Stop(FadeTime);
        sound = null;
        foreach (var trigger in MuteSoundTriggers)
            trigger.Detach();
    }

    public void ReStartSound()
    {
        StopSound();
        StartSound();
    }

    protected abstract ISoundUnit? GetPlaySound();

    protected override void OnEnabled() => ReStartSound();

    protected override void OnDisabled() => StopSound();
}

public sealed class SoundPlayerController : SoundPlayerControllerBase
{
    protected override ISoundUnit? GetPlaySound() => SoundManager!.PlaySound(SoundId, FollowTransform, FadeTime);
}

public sealed class MusicPlayerController : SoundPlayerControllerBase
{
    protected override ISoundUnit? GetPlaySound() => SoundManager!.PlayMusic(SoundId, FollowTransform, FadeTime);
}
