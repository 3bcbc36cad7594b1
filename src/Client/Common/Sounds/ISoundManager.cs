using System.Numerics;
using Emberhold.Game.Core.Managers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Sounds;

/// <summary>
/// Plays sounds and music by their static-data id. Play methods return null before initialization, during a sound's
/// cooldown and for an unknown id.
/// </summary>
public interface ISoundManager : IManager
{
    /// <summary>Nothing plays until this is true.</summary>
    bool IsInited { get; }

    /// <summary>Sound effects are muted.</summary>
    bool IsMute { get; }

    /// <summary>Music is muted.</summary>
    bool IsMuteBattle { get; }

    /// <summary>Volume of the loudest piece of music; 0 while none can be heard yet.</summary>
    float MusicVolume { get; }

    /// <summary>Plays a sound effect.</summary>
    /// <param name="follow">Transform that the sound follows.</param>
    /// <param name="fadeTime">Fade-in time in seconds.</param>
    ISoundUnit? PlaySound(string name, Transform? follow = null, float fadeTime = 0);

    ISoundUnit? PlaySound(string name, Vector3 position, float fadeTime = 0);

    ISoundUnit? PlayMusic(string name, Transform? follow = null, float fadeTime = 0);

    /// <summary>Cross-fades to another piece; one that is playing already goes on. An empty name means silence.</summary>
    void ChangeMusic(string name, float fadeTime);

    void StopAllSound(float fadeTime);

    void StopAllMusic(float fadeTime);

    void SetSoundMute(bool mute);

    void SetMusicMute(bool mute);
}

/// <summary>Handle to a playing sound. Calls do nothing once it has ended.</summary>
public interface ISoundUnit
{
    /// <summary>0 to 1.</summary>
    float Volume { get; }

    /// <summary>The configured length in seconds; 0 plays the whole clip.</summary>
    double Length { get; }

    void SetVolumeImmediate(float volume);

    void SetVolumeFading(float volume, float fadeTime);

    void Stop(float fadeTime = 0);
}
