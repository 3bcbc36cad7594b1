using System.Numerics;
using Emberhold.Game.Core.Managers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Sounds;

/// <summary>
/// Plays sounds and music by the names that the static data gives them. It gives none for what is not to be heard: before
/// the game has begun, too soon after the last time, or when nobody knows the name.
/// </summary>
public interface ISoundManager : IManager
{
    /// <summary>Before that, nothing sounds.</summary>
    bool IsInited { get; }

    /// <summary>Of the sounds.</summary>
    bool IsMute { get; }

    /// <summary>Of the music.</summary>
    bool IsMuteBattle { get; }

    /// <param name="follow">It is heard from there, wherever that goes.</param>
    /// <param name="fadeTime">Seconds until it is as loud as it gets.</param>
    ISoundUnit? PlaySound(string name, Transform? follow = null, float fadeTime = 0);

    ISoundUnit? PlaySound(string name, Vector3 position, float fadeTime = 0);

    ISoundUnit? PlayMusic(string name, Transform? follow = null, float fadeTime = 0);

    void StopAllSound(float fadeTime);

    void StopAllMusic(float fadeTime);

    void SetSoundMute(bool mute);

    void SetMusicMute(bool mute);
}

/// <summary>Something that sounds. Once it has ended, all this does nothing.</summary>
public interface ISoundUnit
{
    /// <summary>0 to 1.</summary>
    float Volume { get; }

    void SetVolumeImmediate(float volume);

    void SetVolumeFading(float volume, float fadeTime);

    void Stop(float fadeTime = 0);
}
