using Emberhold.Framework.Diagnostics;

namespace Emberhold.Platform.Sound;

/// <summary>
/// A procedural sound. Samples are generated on a worker thread on first use and kept until uploaded to the device.
/// </summary>
/// <param name="seconds">Duration.</param>
/// <param name="channels">1 for positional sound, 2 for stereo.</param>
/// <param name="fill">Writes interleaved samples in -1..1.</param>
public sealed class AudioClip(double seconds, int channels, Action<float[]> fill)
{
    /// <summary>Sample rate in Hz.</summary>
    public const int Rate = 44100;

    readonly int frames = Math.Max(1, (int)(seconds * Rate));
    readonly Lock gate = new();
    Task<short[]>? samples;

    public double Length => (double)frames / Rate;

    public int Channels => channels;

    /// <summary>The 16-bit PCM samples, generated lazily.</summary>
    public Task<short[]> Samples
    {
        get
        {
            lock (gate)
                return samples ??= Task.Run(Compute);
        }
    }

    /// <summary>Drops the cached samples; they are regenerated on demand.</summary>
    internal void ReleaseSamples()
    {
        lock (gate)
            samples = null;
    }

    short[] Compute()
    {
        var wave = new float[frames * channels];
        try
        {
            fill(wave);
        }
        catch (Exception exception)
        {
            Log.Error("Sound generation failed; using silence", exception);
            Array.Clear(wave);
        }
        return Array.ConvertAll(wave, static value => (short)(Math.Clamp(value, -1, 1) * short.MaxValue));
    }
}
