using Emberhold.Framework.Numbers;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>
/// Offline additive synthesiser: layers voices into a buffer, then applies reverb and soft clipping. Times are in
/// seconds, pitches in Hz, and <c>pan</c> runs from -1 (left) to 1. In a loop, tails wrap around to the start so that
/// the seam is inaudible.
/// </summary>
sealed class SoundSketch
{
    const float Rate = AudioClip.Rate;

    readonly float[][] channelBuffers;
    readonly int frames;
    readonly bool loops;

    SoundSketch(int frames, int channels, bool loops, int seed)
    {
        this.frames = frames;
        this.loops = loops;
        Seconds = frames / Rate;
        Random = new RandomSource(seed);
        channelBuffers = new float[channels][];
        for (var i = 0; i < channels; i++)
            channelBuffers[i] = new float[frames];
    }

    /// <summary>Creates a mono clip for positional playback.</summary>
    public static AudioClip Clip(double seconds, int seed, Action<SoundSketch> draw, bool loops = false) =>
        Clip(seconds, 1, seed, draw, loops);

    /// <summary>Creates a stereo clip for music and ambience.</summary>
    public static AudioClip Stereo(double seconds, int seed, Action<SoundSketch> draw, bool loops = true) =>
        Clip(seconds, 2, seed, draw, loops);

    public float Seconds { get; }

    public RandomSource Random { get; }

    /// <summary>Output level after soft clipping.</summary>
    public float Level { get; set; } = 1;

    /// <summary>Adds an exponentially decaying sine. A positive bend starts higher and falls to the pitch.</summary>
    public void Strike(float at, float pitch, float ring, float gain, float pan = 0, float bend = 0)
    {
        var (left, right) = PanGains(gain, pan);
        var first = (int)(at * Rate);
        var count = (int)(ring * Rate);
        var fade = MathF.Exp(-6.9f / count);
        var phase = 0f;
        var strength = 1f;
        for (var i = 0; i < count; i++)
        {
            var attack = Math.Min(1, i / 40f);
            Add(first + i, MathF.Sin(phase) * strength * attack, left, right);
            var pitchNow = bend == 0 ? pitch : pitch * (1 + bend * strength * strength);
            phase += MathF.Tau * pitchNow / Rate;
            strength *= fade;
        }
    }

    /// <summary>Adds a burst of band-passed noise with an attack and a decay.</summary>
    public void Rustle(float at, float swell, float fade, float low, float high, float gain, float pan = 0)
    {
        var (left, right) = PanGains(gain, pan);
        var first = (int)(at * Rate);
        var rising = Math.Max(1, swell * Rate);
        var count = (int)(rising + fade * Rate);
        var band = new BandPass(low, high);
        for (var i = 0; i < count; i++)
        {
            var strength = i < rising ? i / rising : MathF.Exp(-5 * (i - rising) / (count - rising));
            Add(first + i, band.Next(Noise()) * strength * Math.Min(1, (count - i) / 200f), left, right);
        }
    }

    /// <summary>Adds band-passed noise over the whole clip, with a gain envelope given as a function of time.</summary>
    public void Blow(float low, float high, float gain, Func<float, float> strength, float pan = 0)
    {
        var (left, right) = PanGains(gain, pan);
        var noise = new float[frames];
        for (var i = 0; i < frames; i++)
            noise[i] = Noise();
        var band = new BandPass(low, high);
        // A warm-up pass makes the filter state continuous across the loop seam.
        for (var i = loops ? 0 : frames; i < frames; i++)
            band.Next(noise[i]);
        var now = 0f;
        for (var i = 0; i < frames; i++)
        {
            if (i % 64 == 0)
                now = strength(i / Rate);
            Add(i, band.Next(noise[i]) * now, left, right);
        }
    }

    /// <summary>Adds a plucked string (Karplus-Strong).</summary>
    public void Pluck(float at, float pitch, float ring, float gain, float brightness = 0.5f, float pan = 0)
    {
        var (left, right) = PanGains(gain, pan);
        var first = (int)(at * Rate);
        var count = (int)(ring * Rate);
        var length = Rate / pitch - 0.5f;
        var whole = (int)length;
        var rest = length - whole;
        var line = new float[whole + 1];
        var soft = 0f;
        for (var i = 0; i < line.Length; i++)
        {
            soft += (Noise() - soft) * (0.1f + 0.8f * brightness);
            line[i] = soft;
        }
        // Remove the DC offset.
        var mean = line.Average();
        for (var i = 0; i < line.Length; i++)
            line[i] -= mean;
        var feedback = MathF.Pow(0.001f, 1 / (ring * pitch));
        var at0 = 0;
        var before = 0f;
        for (var i = 0; i < count; i++)
        {
            var next = at0 + 1 == line.Length ? 0 : at0 + 1;
            var value = line[at0] + (line[next] - line[at0]) * (1 - rest);
            line[at0] = (value + before) * 0.5f * feedback;
            before = value;
            at0 = next;
            Add(first + i, value * Math.Min(Math.Min(1, i / 40f), (count - i) / 2000f), left, right);
        }
    }

    /// <summary>Adds a sustained pad of detuned harmonics with a slow attack and release.</summary>
    public void Hold(float at, float seconds, float pitch, float gain, float rise, float fall, float pan = 0)
    {
        ReadOnlySpan<float> partials = [1, 0.45f, 0.22f, 0.1f, 0.05f];
        for (var n = 0; n < partials.Length; n++)
        for (var twin = -1; twin <= 1; twin += 2)
        {
            var (left, right) = PanGains(gain * partials[n] * 0.5f, pan + twin * 0.35f);
            Wave(at, seconds, pitch * (n + 1) * (1 + twin * 0.0013f), left, right, rise, fall);
        }
    }

    /// <summary>Adds a sine that glides between two pitches, for birds and pipes.</summary>
    public void Whistle(float at, float seconds, float from, float to, float gain, float pan = 0, float flutter = 0)
    {
        var (left, right) = PanGains(gain, pan);
        var first = (int)(at * Rate);
        var count = (int)(seconds * Rate);
        var phase = 0f;
        for (var i = 0; i < count; i++)
        {
            var progress = (float)i / count;
            var strength = MathF.Sin(MathF.PI * MathF.Sqrt(progress));
            Add(first + i, (MathF.Sin(phase) + 0.12f * MathF.Sin(2 * phase)) * strength, left, right);
            var pitch = from + (to - from) * progress;
            phase += MathF.Tau * pitch * (1 + flutter * MathF.Sin(i * MathF.Tau * 28 / Rate)) / Rate;
        }
    }

    /// <summary>Applies reverb; <paramref name="amount"/> is the wet level.</summary>
    public void Reverb(float amount, float seconds)
    {
        var echo = new FeedbackDelayNetwork(seconds);
        var (left, right) = (channelBuffers[0], channelBuffers[^1]);
        // A loop pre-rolls its own tail into the reverb.
        for (var i = loops ? Math.Max(0, frames - (int)(seconds * Rate)) : frames; i < frames; i++)
            echo.Next(left[i], right[i]);
        for (var i = 0; i < frames; i++)
        {
            var (a, b) = echo.Next(left[i], right[i]);
            left[i] += a * amount;
            if (right != left)
                right[i] += b * amount;
        }
    }

    static AudioClip Clip(double seconds, int channels, int seed, Action<SoundSketch> draw, bool loops) =>
        new(
            seconds,
            channels,
            wave =>
            {
                var sketch = new SoundSketch(wave.Length / channels, channels, loops, seed);
                draw(sketch);
                sketch.Write(wave);
            }
        );

    /// <summary>Interleaves the channels and soft-clips with tanh. There is no normalisation.</summary>
    void Write(float[] wave)
    {
        for (var side = 0; side < channelBuffers.Length; side++)
        {
            // A loop with a constant offset would click when it starts and stops.
            var offset = loops ? channelBuffers[side].Average() : 0;
            for (var i = 0; i < frames; i++)
                wave[i * channelBuffers.Length + side] = Level * MathF.Tanh(channelBuffers[side][i] - offset);
        }
    }

    void Wave(float at, float seconds, float pitch, float left, float right, float rise, float fall)
    {
        var first = (int)(at * Rate);
        var count = (int)(seconds * Rate);
        // Rotating phasor: avoids a sine call per sample.
        var (stepY, stepX) = MathF.SinCos(MathF.Tau * pitch / Rate);
        var (y, x) = MathF.SinCos(Random.Range(0, MathF.Tau));
        for (var i = 0; i < count; i++)
        {
            (x, y) = (x * stepX - y * stepY, x * stepY + y * stepX);
            var strength = Math.Min(1, Math.Min(i / (rise * Rate), (count - i) / (fall * Rate)));
            Add(first + i, y * strength * strength * (3 - 2 * strength), left, right);
        }
    }

    float Noise() => Random.Value * 2 - 1;

    (float Left, float Right) PanGains(float gain, float pan)
    {
        if (channelBuffers.Length == 1)
            return (gain, 0);
        var angle = (Math.Clamp(pan, -1, 1) + 1) * MathF.PI / 4;
        return (gain * MathF.Cos(angle), gain * MathF.Sin(angle));
    }

    void Add(int frame, float value, float left, float right)
    {
        if (frame >= frames)
        {
            if (!loops)
                return;
            frame %= frames;
        }
        channelBuffers[0][frame] += value * left;
        if (channelBuffers.Length == 2)
            channelBuffers[1][frame] += value * right;
    }

    /// <summary>Band-pass filter made of one-pole stages.</summary>
    struct BandPass(float low, float high)
    {
        readonly float lowStep = 1 - MathF.Exp(-MathF.Tau * low / Rate);
        readonly float highStep = 1 - MathF.Exp(-MathF.Tau * high / Rate);
        float a;
        float b;
        float c;
        float d;

        public float Next(float value)
        {
            a += (value - a) * highStep;
            b += (a - b) * highStep;
            c += (b - c) * lowStep;
            d += (b - c - d) * lowStep;
            return b - c - d;
        }
    }

    /// <summary>Feedback delay network with eight lines.</summary>
    sealed class FeedbackDelayNetwork
    {
        static readonly int[] Lengths = [1433, 1601, 1867, 2053, 2251, 2399, 2617, 2797];

        readonly float[][] lines = Array.ConvertAll(Lengths, static length => new float[length]);
        readonly int[] positions = new int[Lengths.Length];
        readonly float[] soft = new float[Lengths.Length];
        readonly float[] feedback;

        public FeedbackDelayNetwork(float seconds) =>
            feedback = Array.ConvertAll(Lengths, length => MathF.Pow(0.001f, length / (seconds * Rate)));

        public (float Left, float Right) Next(float left, float right)
        {
            var sum = 0f;
            for (var i = 0; i < lines.Length; i++)
            {
                soft[i] += (lines[i][positions[i]] - soft[i]) * 0.45f;
                sum += soft[i];
            }
            sum *= 2f / lines.Length;
            var (a, b) = (0f, 0f);
            for (var i = 0; i < lines.Length; i++)
            {
                var heard = soft[i];
                lines[i][positions[i]] = (heard - sum) * feedback[i] + (i % 2 == 0 ? left : right);
                if (++positions[i] == lines[i].Length)
                    positions[i] = 0;
                if (i % 2 == 0)
                    a += heard;
                else
                    b += heard;
            }
            return (a * 0.5f, b * 0.5f);
        }
    }
}
