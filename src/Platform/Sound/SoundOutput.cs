using Emberhold.Framework.Diagnostics;

namespace Emberhold.Platform.Sound;

/// <summary>Sends a world's audio sources to the device, if there is one.</summary>
public sealed class SoundOutput : IDisposable
{
    /// <summary>Seconds between two checks of the device.</summary>
    const double CheckInterval = 2;

    readonly List<AudioSource> playing = [];
    Func<Task<SoundDevice?>>? openDevice;
    Task<SoundDevice?>? opening;
    SoundDevice? device;
    double nextCheck;
    double lastUpdate;
    bool isSilent;

    /// <summary>Volume of the positional sounds, 0 to 1. Interface, ambience and music keep theirs.</summary>
    public float WorldVolume { get; set; } = 1;

    internal bool HasDevice => device is not null;

    internal List<AudioListener> Listeners { get; } = [];

    /// <summary>Plays on the default device as soon as there is one.</summary>
    public void Open() => Open(static () => Task.Run(SoundDevice.Open));

    /// <summary>Frees the device buffers of clips that are not playing.</summary>
    public void ReleaseUnused() => device?.ReleaseUnused();

    public void Dispose()
    {
        openDevice = null;
        if (opening is not null)
        {
            Task.WaitAny(opening);
            FinishOpening(opening);
        }
        device?.Dispose();
        device = null;
    }

    /// <param name="openDevice">Called every two seconds until it returns a device.</param>
    internal void Open(Func<Task<SoundDevice?>> openDevice) => this.openDevice = openDevice;

    internal void Start(AudioSource source)
    {
        // Short sounds that wait for the same samples would start at one instant and add up to more than full scale.
        playing.RemoveAll(other =>
            !other.Loops && other.Playing == source.Playing && other.Voice == SoundDevice.NoVoice
        );
        playing.Add(source);
    }

    internal void Stop(AudioSource source)
    {
        playing.Remove(source);
        device?.Stop(source.Voice);
        (source.Voice, source.IsWaiting) = (SoundDevice.NoVoice, false);
    }

    /// <summary>Called once per frame, after transforms are final.</summary>
    /// <param name="now">Seconds of real time.</param>
    /// <param name="isAudible">False while minimised: playback continues muted.</param>
    /// <param name="isPaused">Holds the pausable sounds.</param>
    internal void Update(double now, bool isAudible, bool isPaused = false)
    {
        CheckDevice(now);
        var seconds = now - lastUpdate;
        lastUpdate = now;
        var listener = Listeners.Count > 0 ? Listeners[^1] : null;
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            var source = playing[i];
            if (source.IsWaiting != (isPaused && (source.IsPausable || source.Object.IsPausableInHierarchy)))
            {
                source.IsWaiting = !source.IsWaiting;
                device?.SetPaused(source.Voice, source.IsWaiting);
            }
            if (source.IsWaiting)
            {
                source.Postpone(seconds);
                continue;
            }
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
        if (openDevice is not null && now >= nextCheck)
        {
            nextCheck = now + CheckInterval;
            if (device is null)
                opening ??= openDevice();
            else
                Report(device.IsConnected || TryReopen(device));
        }
        if (opening is { IsCompleted: true })
            FinishOpening(opening);
    }

    void FinishOpening(Task<SoundDevice?> opened)
    {
        opening = null;
        if (opened.IsFaulted)
        {
            Log.Error("The sound library does not work", opened.Exception);
            openDevice = null;
            return;
        }
        device = opened.Result;
        Report(device is not null);
    }

    void Report(bool isConnected)
    {
        if (isConnected == isSilent)
            Log.Warning(isConnected ? "There is a sound device again" : "There is no sound device: the game is silent");
        isSilent = !isConnected;
    }

    bool TryReopen(SoundDevice device)
    {
        if (!device.TryReopen())
            return false;
        // The lost device stopped all voices. Loops start again with this update; short sounds are over.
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
