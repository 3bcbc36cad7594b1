/*
 * Runs two independent channels, music and effects, each an AudioCollection with its own mute
 * switch. Init creates them; before it and after Dispose both fields are null, so play calls
 * return null and the other calls do nothing. OnUpdate has to run each frame, because it advances
 * the fades and hands finished sources back for reuse.
 */
using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Client.Common.Sounds;

public sealed class SoundManager : ComponentManagerBase, ISoundManager
{
    public const string MusicMutePreference = "music_mute";
    public const string SoundMutePreference = "mute";

    AudioCollection? music;
    AudioCollection? sounds;

    public bool IsInited => sounds is not null;

    public bool IsMute => sounds is { IsMute: true };

    public bool IsMuteBattle => music is { IsMute: true };

    public float MusicVolume => music?.Volume ?? 0;

    public override void Init(IGameRoot game)
    {
        // Both channels share one context, and with it the free sources and the cooldown times.
        var context = new AudioContext(Object, game);
        music = new AudioCollection(context, isPausable: false)
        {
            IsMute = World.Preferences.GetInt(MusicMutePreference) > 0,
        };
        sounds = new AudioCollection(context, isPausable: true)
        {
            IsMute = World.Preferences.GetInt(SoundMutePreference) > 0,
        };
    }

    public override void Dispose()
    {
        music?.Dispose();
        sounds?.Dispose();
        music = sounds = null;
    }

    /// <summary>
    /// Without a transform to follow, the sound is placed at the world origin.
    /// </summary>
    public ISoundUnit? PlaySound(string name, Transform? follow = null, float fadeTime = 0) =>
        sounds?.PlayAudio(name, follow, follow?.Position ?? default, fadeTime);

    public ISoundUnit? PlaySound(string name, Vector3 position, float fadeTime = 0) =>
        sounds?.PlayAudio(name, null, position, fadeTime);

    public ISoundUnit? PlayMusic(string name, Transform? follow = null, float fadeTime = 0) =>
        music?.PlayAudio(name, follow, follow?.Position ?? default, fadeTime);

    public void ChangeMusic(string name, float fadeTime)
    {
        // A piece that is fading out does not count as playing, so asking for it again starts a
        // second copy that fades in over the first. An empty name matches no playing piece: the
        // current music stops and PlayMusic starts nothing.
        if (music is null || music.IsPlaying(name))
            return;
        music.StopAll(fadeTime);
        PlayMusic(name, null, fadeTime);
    }

    public void StopAllSound(float fadeTime) => sounds?.StopAll(fadeTime);

    public void StopAllMusic(float fadeTime) => music?.StopAll(fadeTime);

    /// <summary>
    /// Changes the live channel only; the stored preference is read in Init and not written here.
    /// </summary>
    public void SetSoundMute(bool mute)
    {
        if (sounds is not null)
            sounds.IsMute = mute;
    }

    public void SetMusicMute(bool mute)
    {
        if (music is not null)
            music.IsMute = mute;
    }

    public override void OnUpdate()
    {
        music?.Update(World.Time.Delta);
        sounds?.Update(World.Time.Delta);
    }

    /// <summary>Adds the fallback listener, used while no scene has its own.</summary>
    protected override void OnAwake() => Object.AddComponent<AudioListener>();
}
