using Emberhold.Client.Common.Sounds;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>A zone that mutes a sound while the player is inside. Needs a trigger collider on its object.</summary>
public sealed class SoundPlayerTriggerController : Component, ITriggerReceiver
{
    const string PlayerTag = "character_player";

    SoundPlayerMuteModificator? modificator;

    public void Attach(SoundPlayerMuteModificator modificator) => this.modificator = modificator;

    public void Detach() => modificator = null;

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (other.Object.Tag == PlayerTag)
            modificator?.Apply();
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (other.Object.Tag == PlayerTag)
            modificator?.Cancel();
    }
}

/// <summary>Reference-counted mute: restores the volume when the last request is cancelled.</summary>
public sealed class SoundPlayerMuteModificator(ISoundUnit sound, float fadeTime)
{
    float savedVolume;
    int count;

    public void Apply()
    {
        if (count++ > 0)
            return;
        savedVolume = sound.Volume;
        sound.SetVolumeFading(0, fadeTime);
    }

    public void Cancel()
    {
        // The player may have been inside before the sound started.
        if (count > 0 && --count == 0)
            sound.SetVolumeFading(savedVolume, fadeTime);
    }
}
