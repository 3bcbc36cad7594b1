using Emberhold.Framework.Diagnostics;

namespace Emberhold.Platform.Sound;

/// <summary>Sends a world's audio sources to the device, if there is one.</summary>
public sealed class SoundOutput : IDisposable
{
    readonly List<AudioSource> playing = [];
    SoundDevice? device;

    internal List<AudioListener> Listeners { get; } = [];

    /// <summary>Opens the default device. Without one, logs a warning and stays silent.</summary>
    public void Open()
    {
        device = SoundDevice.Open();
        if (device is null)
            Log.Warning("There is no sound device: the game is silent");
    }

    /// <summary>Frees the device buffers of clips that are not playing.</summary>
    public void ReleaseUnused() => device?.ReleaseUnused();

    public void Dispose()
    {
        device?.Dispose();
        device = null;
    }

    internal void Use(SoundDevice device) => this.device = device;

    internal void Start(AudioSource source) => playing.Add(source);

    internal void Stop(AudioSource source)
    {
        playing.Remove(source);
        device?.Stop(source.Voice);
        source.Voice = SoundDevice.NoVoice;
    }

    /// <summary>Called once per frame, after transforms are final.</summary>
    /// <param name="isAudible">False while minimised: playback continues muted.</param>
    internal void Update(bool isAudible)
    {
        var listener = Listeners.Count > 0 ? Listeners[^1] : null;
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            var source = playing[i];
            if (device is not null)
                Play(device, source, listener, isAudible);
            if (source.IsPlaying)
                continue;
            // The device may still be playing the tail.
            device?.ReleaseWhenDone(source.Voice);
            source.Voice = SoundDevice.NoVoice;
            playing.RemoveAt(i);
        }
        device?.Collect();
    }

    static void Play(SoundDevice device, AudioSource source, AudioListener? listener, bool isAudible)
    {
        if (source.Voice == SoundDevice.NoVoice)
            source.Voice = device.Start(source.Playing!, source.Loops);
        var (gain, direction) = source.Spatialize(listener);
        device.SetGainAndPan(source.Voice, isAudible ? gain : 0, direction);
    }
}
