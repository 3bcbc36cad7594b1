using Emberhold.Framework.Diagnostics;

namespace Emberhold.Platform.Sound;

/// <summary>Brings what the sources of a world play to the ear of its listener, or to nobody when there is no device.</summary>
public sealed class SoundOutput : IDisposable
{
    readonly List<AudioSource> playing = [];
    SoundDevice? device;

    internal List<AudioListener> Listeners { get; } = [];

    /// <summary>Looks for a device. None found is no fault: the game is silent, and says so once.</summary>
    public void Open()
    {
        device = SoundDevice.Open();
        if (device is null)
            Log.Warning("There is no sound device: the game is silent");
    }

    /// <summary>Forgets what the device keeps of sounds that nobody hears.</summary>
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

    /// <summary>Once a frame, when everything stands where it will be seen.</summary>
    /// <param name="isHeard">Off while the game is minimised: all goes on silently.</param>
    internal void Update(bool isHeard)
    {
        var listener = Listeners.Count > 0 ? Listeners[^1] : null;
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            var source = playing[i];
            if (device is not null)
                Play(device, source, listener, isHeard);
            if (source.IsPlaying)
                continue;
            // The last moments of it may still be on their way out.
            device?.LetEnd(source.Voice);
            source.Voice = SoundDevice.NoVoice;
            playing.RemoveAt(i);
        }
        device?.Collect();
    }

    static void Play(SoundDevice device, AudioSource source, AudioListener? listener, bool isHeard)
    {
        if (source.Voice == SoundDevice.NoVoice)
            source.Voice = device.Start(source.Playing!, source.Loops);
        var (gain, way) = source.HeardBy(listener);
        device.Place(source.Voice, isHeard ? gain : 0, way);
    }
}
