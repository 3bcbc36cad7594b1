using Emberhold.Framework.Diagnostics;

namespace Emberhold.Platform.Sound;

/// <summary>
/// A sound made by code. Its length is known at once; the samples are computed beside the game when somebody is to hear
/// them, and stay until the sound device has a copy.
/// </summary>
/// <param name="seconds">How long it sounds.</param>
/// <param name="channels">1, which can be heard from a place, or 2, which is heard the same everywhere.</param>
/// <param name="fill">Writes the samples, from -1 to 1, those of both channels side by side.</param>
public sealed class AudioClip(double seconds, int channels, Action<float[]> fill)
{
    /// <summary>Samples a second.</summary>
    public const int Rate = 44100;

    readonly int frames = Math.Max(1, (int)(seconds * Rate));
    readonly Lock gate = new();
    Task<short[]>? samples;

    public double Length => (double)frames / Rate;

    public int Channels => channels;

    /// <summary>The samples as they are played.</summary>
    public Task<short[]> Samples
    {
        get
        {
            lock (gate)
                return samples ??= Task.Run(Compute);
        }
    }

    /// <summary>Whoever wants to hear it again has the samples computed again.</summary>
    internal void ForgetSamples()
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
        catch (Exception fault)
        {
            Log.Error("A sound could not be made and stays silent", fault);
            Array.Clear(wave);
        }
        return Array.ConvertAll(wave, static value => (short)(Math.Clamp(value, -1, 1) * short.MaxValue));
    }
}
