using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Sound;

/// <summary>
/// Plays a clip at its object's position. Playback state follows the clock, so the game behaves the same without an
/// audio device. Disabling it stops playback.
/// </summary>
public sealed class AudioSource : Component
{
    /// <summary>Leaves 9 dB between the ears.</summary>
    const float MaxPan = 0.3f;
    const float FullPanDistance = 6;

    static readonly Curve DefaultRolloff = Curve.Smooth([(0, 1), (0.3f, 0.5f), (1, 0)]);

    double started;

    /// <summary>The clip for the next <see cref="Play"/>.</summary>
    public AudioClip? Clip { get; set; }

    public bool Loops { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>Playback continues while muted.</summary>
    public bool IsMuted { get; set; }

    /// <summary>Waits during a pause and then goes on where it was.</summary>
    public bool IsPausable { get; set; }

    /// <summary>0 is non-positional, 1 fully positional.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>In metres.</summary>
    public float MaxDistance { get; set; } = 20;

    /// <summary>Attenuation over distance divided by <see cref="MaxDistance"/>.</summary>
    public Curve DistanceCurve { get; set; } = DefaultRolloff;

    /// <summary>Plays automatically when enabled.</summary>
    public bool PlayOnEnable { get; init; }

    public bool IsPlaying => Playing is not null && (Loops || World.Time.RealNow - started < Playing.Length);

    /// <summary>The device cannot play the clip yet, because its samples are being generated.</summary>
    public bool IsLoading => Playing is not null && Voice == SoundDevice.NoVoice && World.Sound.HasDevice;

    /// <summary>True while it waits for the end of a pause.</summary>
    public bool IsWaiting { get; internal set; }

    internal AudioClip? Playing { get; private set; }

    /// <summary>The device voice, or <see cref="SoundDevice.NoVoice"/>.</summary>
    internal int Voice { get; set; } = SoundDevice.NoVoice;

    /// <summary>Plays from the start. Does nothing without a clip or while disabled.</summary>
    public void Play()
    {
        Stop();
        if (Clip is null || !IsOn)
            return;
        Playing = Clip;
        started = World.Time.RealNow;
        World.Sound.Start(this);
    }

    public void Stop()
    {
        if (Playing is null)
            return;
        Playing = null;
        World.Sound.Stop(this);
    }

    internal void Postpone(double seconds) => started += seconds;

    protected override void OnEnabled()
    {
        if (PlayOnEnable)
            Play();
    }

    protected override void OnDisabled() => Stop();

    /// <summary>Returns the gain and the listener-space direction, which is zero for non-positional sound.</summary>
    internal (float Gain, Vector3 Way) Spatialize(AudioListener? listener)
    {
        if (IsMuted)
            return (0, Vector3.Zero);
        if (listener is null || SpatialBlend <= 0)
            return (Volume, Vector3.Zero);
        var offset = listener.Transform.DirectionToLocal(Transform.Position - listener.Transform.Position);
        var distance = offset.Length();
        var attenuation = Math.Clamp(DistanceCurve.Evaluate(distance / MaxDistance), 0, 1);
        // Both ears hear every sound, and panning grows over the first metres so that it does not jump between them.
        return (
            Volume * World.Sound.WorldVolume * (1 + (attenuation - 1) * SpatialBlend),
            offset * (MaxPan * SpatialBlend / Math.Max(distance, FullPanDistance))
        );
    }
}
