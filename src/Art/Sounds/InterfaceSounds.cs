/*
 * Builds the short clips of the interface, from clicks and dice to lyre phrases and a horn. Each
 * property gives SoundSketch.Clip a length in seconds, a seed and a recipe that places strikes,
 * rustles or held notes at offsets from the clip's start. The initialisers run once, when the
 * class is initialised, so callers share one clip per property, and an exception in one
 * initialiser makes the whole class unusable. The two lyre phrases go through Lyre, which sizes
 * the clip to the number of notes.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>UI sounds, voiced as wood and bone rather than metal or beeps.</summary>
static class InterfaceSounds
{
    public static AudioClip Click { get; } =
        SoundSketch.Clip(
            0.12,
            900,
            static click =>
            {
                click.Strike(0, 640, 0.06f, 0.3f, bend: 0.3f);
                click.Strike(0, 1510, 0.03f, 0.14f);
                click.Rustle(0, 0.001f, 0.012f, 1500, 7000, 0.3f);
            }
        );

    public static AudioClip Hover { get; } =
        SoundSketch.Clip(
            0.08,
            901,
            static hover =>
            {
                hover.Strike(0, 980, 0.035f, 0.39f);
                hover.Rustle(0, 0.002f, 0.012f, 2500, 8000, 0.34f);
            }
        );

    /// <summary>A panel opening or closing.</summary>
    public static AudioClip Panel { get; } =
        SoundSketch.Clip(
            0.35,
            902,
            static panel =>
            {
                panel.Rustle(0, 0.09f, 0.16f, 500, 3200, 0.34f);
                panel.Strike(0.11f, 196, 0.12f, 0.16f, bend: 0.2f);
            }
        );

    /// <summary>An action was rejected.</summary>
    public static AudioClip Refused { get; } =
        SoundSketch.Clip(
            0.3,
            903,
            static refused =>
            {
                // The second knock comes 0.09 s later and lower, 185 after 220, so the pair falls;
                // swapped pitches would make it rise.
                refused.Strike(0, 220, 0.12f, 0.3f);
                refused.Strike(0.09f, 185, 0.18f, 0.32f);
                refused.Rustle(0, 0.001f, 0.02f, 400, 2000, 0.2f);
            }
        );

    /// <summary>An item is picked up from its cell.</summary>
    public static AudioClip Drag { get; } =
        SoundSketch.Clip(
            0.16,
            904,
            static drag =>
            {
                drag.Rustle(0, 0.02f, 0.08f, 1400, 6000, 0.48f);
                drag.Strike(0.01f, 520, 0.04f, 0.24f, bend: -0.3f);
            }
        );

    /// <summary>An item is dropped on a cell.</summary>
    public static AudioClip Drop { get; } =
        SoundSketch.Clip(
            0.2,
            905,
            static drop =>
            {
                drop.Strike(0, 300, 0.07f, 0.3f, bend: 0.5f);
                drop.Rustle(0, 0.001f, 0.05f, 500, 3000, 0.4f);
            }
        );

    /// <summary>Paper unrolling.</summary>
    public static AudioClip Plan { get; } =
        SoundSketch.Clip(
            0.6,
            906,
            static plan =>
            {
                // The random delay of up to 0.02 s is shorter than the 0.045 s step, so the
                // rustles keep their order. The ninth starts by 0.38 s, before the closing rustle
                // at 0.42 s.
                for (var i = 0; i < 9; i++)
                    plan.Rustle(i * 0.045f + plan.Random.Range(0, 0.02f), 0.01f, 0.05f, 1800, 7500, 0.26f);
                plan.Rustle(0.42f, 0.001f, 0.06f, 600, 4000, 0.3f);
            }
        );

    /// <summary>Dice rattling across a board.</summary>
    public static AudioClip Dice { get; } =
        SoundSketch.Clip(
            0.8,
            931,
            static dice =>
            {
                // The square root crowds the hits towards the end: they start at 0, 0.22, 0.31 and
                // so on to 0.61 s, while the gain drops from 0.28 to 0.12. Dividing by 9f avoids
                // integer division, which would put them all at 0.
                for (var i = 0; i < 9; i++)
                    dice.Strike(0.65f * MathF.Sqrt(i / 9f), dice.Random.Range(700f, 1500), 0.035f, 0.28f - i * 0.02f);
            }
        );

    public static AudioClip Coins { get; } =
        SoundSketch.Clip(
            0.8,
            907,
            static coins =>
            {
                for (var i = 0; i < 6; i++)
                {
                    // Both strikes of a coin share this start and the pitch below, so they fuse
                    // into one ring; separate draws would split them.
                    var at = i * 0.055f + coins.Random.Range(0, 0.02f);
                    var pitch = coins.Random.Range(2300f, 3400);
                    coins.Strike(at, pitch, 0.16f, 0.07f);
                    coins.Strike(at, pitch * 1.53f, 0.1f, 0.045f);
                }
                coins.Reverb(0.12f, 0.5f);
            }
        );

    /// <summary>A short lyre phrase for a purchase or reward.</summary>
    public static AudioClip Gained { get; } = Lyre(908, 0.09f, 440, 554, 659);

    /// <summary>A level-up or a learned recipe.</summary>
    public static AudioClip LevelUp { get; } = Lyre(909, 0.13f, 294, 440, 587, 740, 880);

    /// <summary>A distant horn that announces an event.</summary>
    public static AudioClip Horn { get; } =
        SoundSketch.Clip(
            2.6,
            910,
            static horn =>
            {
                horn.Hold(0, 0.8f, 196, 0.08f, 0.12f, 0.3f);
                // Enters 0.25 s before the first note ends and sounds a fifth higher, 294 against
                // 196, so the call rises without a gap.
                horn.Hold(0.55f, 1.8f, 294, 0.1f, 0.15f, 1.1f);
                horn.Reverb(0.4f, 2);
            }
        );

    /// <summary>
    /// The last note starts at step * (count - 1), so the clip leaves it 1.4 s plus one step to
    /// ring. Three notes at 0.09 s give 1.67 s, with the last one starting at 0.18 s.
    /// </summary>
    static AudioClip Lyre(int seed, float step, params float[] pitches) =>
        SoundSketch.Clip(
            1.4 + step * pitches.Length,
            seed,
            lyre =>
            {
                for (var i = 0; i < pitches.Length; i++)
                    lyre.Pluck(i * step, pitches[i], 1.3f, 0.42f, 0.45f);
                lyre.Reverb(0.28f, 1.2f);
            }
        );
}
