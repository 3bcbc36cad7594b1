/*
 * Builds the ambience beds for fire, wind, water and forest, along with the one-shot sounds of a
 * falling tree and breaking ice. A bed layers blown noise, whose loudness follows a function of
 * time, under scattered strikes and whistles such as crackles, frogs and birds. Gust and Waves
 * shape that loudness and return to their starting value at the loop point, so clip lengths and
 * the periods passed to them must agree. The call helpers write into the sketch they receive and
 * draw their variations from its Random.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>Ambient loops: fire, wind, and the forest by day and night.</summary>
static class NatureSounds
{
    public static AudioClip Fire { get; } =
        SoundSketch.Clip(
            20,
            1000,
            static fire =>
            {
                // The second argument of Waves repeats the clip's 20 s, and the last three are
                // whole cycles within it, so the level matches where the loop restarts. Here it
                // moves between 0.35 and 0.85.
                fire.Blow(50, 260, 1.1f, time => 0.6f + 0.25f * Waves(time, 20, 9, 16, 24));
                fire.Blow(700, 3500, 0.045f, time => 0.7f + 0.3f * Waves(time, 20, 11, 29, 38));
                for (var i = 0; i < 333; i++)
                {
                    // Many quiet crackles and a few loud ones.
                    var strength = MathF.Pow(fire.Random.Value, 5);
                    var at = fire.Random.Range(0, fire.Seconds);
                    var pitch = fire.Random.Range(900, 4200);
                    // Strength is a fifth power, so a draw of 0.5 gives 0.03 and one of 0.9 gives
                    // 0.59. It lengthens and amplifies the crackle, and only draws above about
                    // 0.83 pass the test below and add a low knock.
                    fire.Rustle(at, 0.0005f, 0.006f + 0.03f * strength, pitch, pitch * 2.5f, 0.12f + 0.9f * strength);
                    if (strength > 0.4f)
                        fire.Strike(at, fire.Random.Range(160, 420), 0.05f, 0.2f * strength);
                }
            },
            loops: true
        );

    public static AudioClip Wind { get; } =
        SoundSketch.Stereo(
            24,
            1100,
            static wind =>
            {
                Gusts(wind, 0.8f);
                // Shifting the time by 2 s keeps the 8 s period, so the layer still loops but
                // swells at other moments than those in Gusts.
                wind.Blow(900, 2200, 0.08f, time => Gust(time + 2), 0.3f);
            }
        );

    public static AudioClip River { get; } =
        SoundSketch.Stereo(
            24,
            1400,
            static river =>
            {
                river.Blow(180, 700, 0.66f, time => 0.7f + 0.3f * Waves(time, 24, 5, 9, 14), -0.3f);
                // Faster cycles than the low layer, on the opposite side, so the two do not swell
                // together. The 24 must follow the clip length.
                river.Blow(900, 3200, 0.2f, time => 0.6f + 0.4f * Waves(time, 24, 17, 29, 43), 0.3f);
                Bubbles(river, 90, 500, 1300, 0.04f);
                river.Reverb(0.25f, 1);
            }
        );

    public static AudioClip Mire { get; } =
        SoundSketch.Stereo(
            32,
            1500,
            static mire =>
            {
                Gusts(mire, 0.3f);
                Bubbles(mire, 26, 130, 320, 0.15f);
                // Frogs: short bursts of low pulses.
                for (var at = 0.5f; at < mire.Seconds - 1; at += mire.Random.Range(0.7f, 2.6f))
                {
                    var (pitch, pan) = (mire.Random.Range(240f, 480f), mire.Random.Range(-0.9f, 0.9f));
                    for (var pulse = 0; pulse < 8; pulse++)
                        mire.Strike(at + pulse * 0.034f, pitch + pulse * 6, 0.02f, 0.1f, pan);
                }
                mire.Reverb(0.5f, 2.4f);
            }
        );

    /// <summary>Strong wind with distant howls.</summary>
    public static AudioClip Fell { get; } =
        SoundSketch.Stereo(
            32,
            1600,
            static fell =>
            {
                Gusts(fell, 0.65f);
                foreach (
                    var (at, pitch, pan) in (ReadOnlySpan<(float, float, float)>)
                        [(5, 440, -0.6f), (7.5f, 370, 0.2f), (21, 410, 0.7f)]
                )
                {
                    // A howl is two whistles: a rise to the pitch, then a longer fall that begins
                    // 0.4 s before the rise ends. For 440 that is 308 to 440, then down to 370.
                    // The second howl starts at 7.5 s, while the first is fading until 8.1 s, and
                    // so seems to answer it.
                    fell.Whistle(at, 0.9f, pitch * 0.7f, pitch, 0.04f, pan);
                    fell.Whistle(at + 0.5f, 2.6f, pitch, pitch * 0.84f, 0.05f, pan, 0.008f);
                }
                fell.Reverb(0.5f, 2.8f);
            }
        );

    /// <summary>A creak, rushing branches and a thud.</summary>
    public static AudioClip TreeFall { get; } =
        SoundSketch.Clip(
            1.9f,
            1700,
            static tree =>
            {
                // Creaks come faster and higher as the trunk gives way. The old gap is added
                // before it shrinks, so they start at 0, 0.07, 0.13 and 0.19 s. The floor of 0.022
                // s keeps the last ones apart as separate ticks.
                for (var (at, gap) = (0f, 0.07f); at < 0.5f; at += gap, gap = Math.Max(gap * 0.88f, 0.022f))
                    tree.Strike(at, 210 + at * 160, 0.03f, 0.3f);
                tree.Rustle(0.25f, 0.5f, 0.3f, 900, 5000, 0.25f);
                // The thud and the rustle below share the same start, so they are heard as one
                // impact.
                tree.Strike(0.8f, 62, 0.3f, 0.9f);
                tree.Rustle(0.8f, 0.005f, 0.4f, 300, 3000, 0.5f);
            }
        );

    public static AudioClip IceBreak { get; } =
        SoundSketch.Clip(
            0.9f,
            1800,
            static ice =>
            {
                ice.Rustle(0, 0.001f, 0.09f, 1200, 7000, 0.7f);
                for (var i = 0; i < 9; i++)
                    ice.Strike(ice.Random.Range(0, 0.35f), ice.Random.Range(1500f, 4200f), 0.05f, 0.2f);
                ice.Rustle(0.12f, 0.04f, 0.3f, 300, 1400, 0.3f);
            }
        );

    public static AudioClip ForestDay { get; } =
        SoundSketch.Stereo(
            32,
            1200,
            static forest =>
            {
                Gusts(forest, 0.26f);
                // Rustling leaves.
                forest.Blow(2500, 7000, 0.04f, time => 0.4f + 0.6f * Waves(time, 32, 3, 5, 8), -0.5f);
                // Other cycle counts than on the left, so the leaves move independently on each
                // side; all of them are whole numbers within 32 s.
                forest.Blow(2500, 7000, 0.04f, time => 0.4f + 0.6f * Waves(time, 32, 2, 7, 9), 0.5f);
                // Gaps of 2.2 to 5.5 s give between 6 and 14 bird calls in the clip, each with its
                // own place, loudness and species.
                for (var at = 1.5f; at < forest.Seconds; at += forest.Random.Range(2.2f, 5.5f))
                {
                    var pan = forest.Random.Range(-0.9f, 0.9f);
                    var gain = forest.Random.Range(0.02f, 0.06f);
                    switch (forest.Random.Range(0, 3))
                    {
                        case 0:
                            Tit(forest, at, pan, gain);
                            break;
                        case 1:
                            Finch(forest, at, pan, gain);
                            break;
                        default:
                            Thrush(forest, at, pan, gain);
                            break;
                    }
                }
                forest.Reverb(0.35f, 1.4f);
            }
        );

    public static AudioClip ForestNight { get; } =
        SoundSketch.Stereo(
            32,
            1300,
            static forest =>
            {
                Gusts(forest, 0.2f);
                // The two crickets differ in pitch, side and pause, so their chirps drift against
                // each other instead of falling in step.
                Crickets(forest, 3850, -0.7f, 0.011f, 0.62f);
                Crickets(forest, 4320, 0.6f, 0.008f, 0.71f);
                Owl(forest, 6.5f, -0.4f, 0.03f);
                Owl(forest, 19, 0.55f, 0.02f);
                // A distant branch snapping.
                forest.Strike(26.5f, 730, 0.03f, 0.05f, -0.6f);
                forest.Rustle(26.5f, 0.001f, 0.05f, 900, 4000, 0.07f, -0.6f);
                forest.Reverb(0.5f, 2.2f);
            }
        );

    /// <summary>
    /// The right layer runs 5 s ahead of the left, so gusts seem to move across. Both keep at least
    /// 0.4 of their level, while the higher middle layer follows Gust directly and can fade to
    /// nothing.
    /// </summary>
    static void Gusts(SoundSketch sketch, float gain)
    {
        sketch.Blow(90, 330, gain, time => 0.4f + 0.6f * Gust(time), -0.4f);
        sketch.Blow(120, 420, gain, time => 0.4f + 0.6f * Gust(time + 5), 0.4f);
        sketch.Blow(350, 900, gain * 0.35f, Gust);
    }

    /// <summary>
    /// Gust strength from 0 to 1 with a period of 8 seconds; every ambience loop lasts a multiple of that.
    /// </summary>
    static float Gust(float time) => 0.5f + 0.5f * Waves(time, 8, 1, 2, 3);

    /// <summary>Sum of three slow sines whose periods divide the loop length; -1 to 1.</summary>
    static float Waves(float time, float loop, int a, int b, int c)
    {
        // The phase makes one turn per loop, so a, b and c count cycles and must be whole numbers,
        // or the loop would jump. The weights add up to 1, which bounds the sum. The offsets 1 and
        // 2 keep the sines from crossing zero together: at time 0 the result is about 0.43.
        var phase = time * MathF.Tau / loop;
        return 0.5f * MathF.Sin(phase * a) + 0.3f * MathF.Sin(phase * b + 1) + 0.2f * MathF.Sin(phase * c + 2);
    }

    static void Tit(SoundSketch sketch, float at, float pan, float gain)
    {
        for (var i = 0; i < 3; i++)
        {
            sketch.Whistle(at + i * 0.34f, 0.12f, 5100, 4900, gain, pan);
            sketch.Whistle(at + i * 0.34f + 0.15f, 0.13f, 3900, 3750, gain * 1.1f, pan);
        }
    }

    /// <summary>
    /// Nine falling chirps that slow down and grow louder, then one rising flourish. The at
    /// parameter serves as a running cursor, so the flourish starts about 0.91 s after the call
    /// began.
    /// </summary>
    static void Finch(SoundSketch sketch, float at, float pan, float gain)
    {
        var pitch = 5200f;
        for (var i = 0; i < 9; i++)
        {
            sketch.Whistle(at, 0.07f, pitch * 1.12f, pitch * 0.9f, gain * (0.5f + i * 0.06f), pan);
            at += 0.085f + i * 0.004f;
            pitch *= 0.955f;
        }
        sketch.Whistle(at, 0.16f, 2700, 3900, gain * 1.1f, pan);
    }

    static void Thrush(SoundSketch sketch, float at, float pan, float gain)
    {
        ReadOnlySpan<float> notes = [2400, 2850, 2150, 3200, 2560];
        var first = sketch.Random.Range(0, notes.Length);
        for (var i = 0; i < 4; i++)
        {
            // Stepping by 2 through five notes gives four different ones from any start: first = 3
            // plays 3200, 2400, 2150, 2560. With an even number of notes the phrase could repeat
            // itself.
            var pitch = notes[(first + i * 2) % notes.Length];
            sketch.Whistle(at, 0.17f, pitch, pitch * sketch.Random.Range(0.94f, 1.1f), gain, pan, 0.012f);
            at += 0.23f;
        }
    }

    static void Crickets(SoundSketch sketch, float pitch, float pan, float gain, float pause)
    {
        // Rounding down and then spreading the rounds over the whole clip makes the spacing even
        // across the loop point. A pause of 0.62 s in 32 s gives 51 rounds, 0.627 s apart, so the
        // pause is a lower limit.
        var rounds = (int)(sketch.Seconds / pause);
        for (var i = 0; i < rounds; i++)
        for (var chirp = 0; chirp < 3; chirp++)
            sketch.Whistle(
                i * sketch.Seconds / rounds + chirp * 0.055f,
                0.04f,
                pitch,
                pitch * 1.01f,
                gain * sketch.Random.Range(0.7f, 1),
                pan
            );
    }

    static void Owl(SoundSketch sketch, float at, float pan, float gain)
    {
        sketch.Whistle(at, 0.7f, 395, 380, gain, pan, 0.004f);
        sketch.Whistle(at + 1.9f, 0.22f, 390, 385, gain * 0.7f, pan);
        sketch.Whistle(at + 2.25f, 1.1f, 400, 372, gain, pan, 0.012f);
    }

    static void Bubbles(SoundSketch sketch, int count, float minPitch, float maxPitch, float gain)
    {
        for (var i = 0; i < count; i++)
        {
            // The margin of 0.1 s lets a 0.06 s bubble finish before the clip ends, so the sketch
            // must be longer than that.
            var (at, pitch) = (sketch.Random.Range(0, sketch.Seconds - 0.1f), sketch.Random.Range(minPitch, maxPitch));
            sketch.Whistle(at, 0.06f, pitch, pitch * 1.7f, gain, sketch.Random.Range(-0.8f, 0.8f));
        }
    }
}
