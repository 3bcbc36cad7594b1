using Emberhold.Client.App.Sounds;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Sounds;

/// <summary>A space in which the player does not hear a sound. It needs a trigger on its object.</summary>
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

/// <summary>Silences a sound and brings it back as it was, when the last of those is gone who wanted silence.</summary>
public sealed class SoundPlayerMuteModificator(ISoundUnit sound, float fadeTime)
{
    float volumeBefore;
    int applied;

    public void Apply()
    {
        if (applied++ > 0)
            return;
        volumeBefore = sound.Volume;
        sound.SetVolumeFading(0, fadeTime);
    }

    public void Cancel()
    {
        // He may have been inside when the sound began.
        if (applied > 0 && --applied == 0)
            sound.SetVolumeFading(volumeBefore, fadeTime);
    }
}
