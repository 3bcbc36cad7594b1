using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Sound;

/// <summary>
/// Plays one clip from where its object is. Whether it still plays goes by the clock, so that the game runs the same on a
/// machine without sound. Switched off, it stops.
/// </summary>
public sealed class AudioSource : Component
{
    static readonly Curve FallingOff = Curve.Smooth([(0, 1), (0.3f, 0.5f), (1, 0)]);

    double started;

    /// <summary>What the next <see cref="Play"/> starts.</summary>
    public AudioClip? Clip { get; set; }

    public bool Loops { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>Goes on silently.</summary>
    public bool IsMuted { get; set; }

    /// <summary>0 is heard the same everywhere, 1 only from its place.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>In metres.</summary>
    public float MaxDistance { get; set; } = 20;

    /// <summary>The share of the volume that is left, over shares of the longest distance.</summary>
    public Curve DistanceCurve { get; set; } = FallingOff;

    /// <summary>Starts by itself whenever it is switched on.</summary>
    public bool PlaysWhenOn { get; init; }

    public bool IsPlaying => Playing is not null && (Loops || World.Time.RealNow - started < Playing.Length);

    internal AudioClip? Playing { get; private set; }

    /// <summary>What the device plays for it, while there is one.</summary>
    internal int Voice { get; set; } = SoundDevice.NoVoice;

    /// <summary>From the beginning. Without a clip, or switched off, it does nothing.</summary>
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

    protected override void OnEnabled()
    {
        if (PlaysWhenOn)
            Play();
    }

    protected override void OnDisabled() => Stop();

    /// <summary>How loud it is for this listener, and from where: right, up and ahead of him, without length when it is
    /// all around.</summary>
    internal (float Gain, Vector3 Way) HeardBy(AudioListener? listener)
    {
        if (IsMuted)
            return (0, Vector3.Zero);
        if (listener is null || SpatialBlend <= 0)
            return (Volume, Vector3.Zero);
        var way = listener.Transform.DirectionToLocal(Transform.Position - listener.Transform.Position);
        var distance = way.Length();
        var left = Math.Clamp(DistanceCurve.Evaluate(distance / MaxDistance), 0, 1);
        // Close by it would leap from one ear to the other.
        return (Volume * (1 + (left - 1) * SpatialBlend), way * (SpatialBlend / Math.Max(distance, 2)));
    }
}
