using Emberhold.Framework.Diagnostics;

namespace Emberhold.Platform.Sound;

/// <summary>Sends a world's audio sources to the device, if there is one.</summary>
public sealed class SoundOutput : IDisposable
{
    /// <summary>Seconds between two checks of the device.</summary>
    const double CheckInterval = 2;

    readonly List<AudioSource> playing = [];
    Func<SoundDevice?>? openDevice;
    SoundDevice? device;
    double nextCheck;
    bool isSilent;

    internal List<AudioListener> Listeners { get; } = [];

    /// <summary>Plays on the default device from the next frame on, or as soon as there is one.</summary>
    public void Open() => Open(SoundDevice.Open);

    /// <summary>Frees the device buffers of clips that are not playing.</summary>
    public void ReleaseUnused() => device?.ReleaseUnused();

    public void Dispose()
    {
        openDevice = null;
        device?.Dispose();
        device = null;
    }

    /// <param name="openDevice">Called every two seconds until it returns a device.</param>
    internal void Open(Func<SoundDevice?> openDevice) => this.openDevice = openDevice;

    internal void Start(AudioSource source) => playing.Add(source);

    internal void Stop(AudioSource source)
    {
        playing.Remove(source);
        device?.Stop(source.Voice);
        source.Voice = SoundDevice.NoVoice;
    }

    /// <summary>Called once per frame, after transforms are final.</summary>
    /// <param name="now">Seconds of real time.</param>
    /// <param name="isAudible">False while minimised: playback continues muted.</param>
    internal void Update(double now, bool isAudible)
    {
        CheckDevice(now);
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

    void CheckDevice(double now)
    {
        if (openDevice is null || now < nextCheck)
            return;
        nextCheck = now + CheckInterval;
        var wasSilent = isSilent;
        isSilent = !TryConnect(openDevice);
        if (isSilent != wasSilent)
            Log.Warning(isSilent ? "There is no sound device: the game is silent" : "The sound device is back");
    }

    bool TryConnect(Func<SoundDevice?> openDevice)
    {
        device ??= openDevice();
        if (device is null or { IsConnected: true })
            return device is not null;
        if (!device.TryReopen())
            return false;
        // The lost device stopped all voices. Loops start again with the next update; short sounds are over.
        foreach (var source in playing)
            if (source.Loops)
            {
                device.Stop(source.Voice);
                source.Voice = SoundDevice.NoVoice;
            }
        return true;
    }

    static void Play(SoundDevice device, AudioSource source, AudioListener? listener, bool isAudible)
    {
        if (source.Voice == SoundDevice.NoVoice)
            source.Voice = device.Start(source.Playing!, source.Loops);
        var (gain, direction) = source.Spatialize(listener);
        device.SetGainAndPan(source.Voice, isAudible ? gain : 0, direction);
    }
}
