/*
 * Synthesises the sounds of gathering, fighting and handling items. Methods that take a variant
 * build a new clip per call and pass the variant on in the seed; the properties are rendered into
 * clips created once, at class initialisation, and shared. Each callback layers noise for contact
 * and sines for resonance, and applies reverb, if any, last. Noise bursts and explicit draws share
 * one random source, so adding or reordering a layer changes the random values that later ones
 * receive.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>Gathering and melee sounds.</summary>
static class WorkSounds
{
    public const int Variants = 3;

    /// <summary>An axe hitting a trunk: impact, low resonance and splinters.</summary>
    public static AudioClip Chop(int variant) =>
        SoundSketch.Clip(
            0.7,
            500 + variant,
            static chop =>
            {
                // A single draw scales the four resonances below, so the trunk sounds larger or
                // smaller while the ratios between its partials stay the same.
                var trunk = chop.Random.Range(0.93f, 1.07f);
                chop.Rustle(0, 0.001f, 0.035f, 1000, 7000, 1.3f);
                chop.Strike(0, 96 * trunk, 0.22f, 0.5f, bend: 0.6f);
                chop.Strike(0, 238 * trunk, 0.16f, 0.34f);
                chop.Strike(0, 517 * trunk, 0.08f, 0.2f);
                chop.Strike(0, 1130 * trunk, 0.04f, 0.1f);
                for (var i = 0; i < 7; i++)
                {
                    // One time serves both the tick and its noise, so that they are heard as a
                    // single splinter.
                    var at = chop.Random.Range(0.06f, 0.32f);
                    chop.Strike(at, chop.Random.Range(1100, 2600), 0.02f, 0.07f);
                    chop.Rustle(at, 0.001f, 0.015f, 2000, 8000, 0.12f);
                }
                chop.Reverb(0.1f, 0.5f);
            }
        );

    /// <summary>A pickaxe hitting rock: a short ring and crumbling stone.</summary>
    public static AudioClip Pick(int variant) =>
        SoundSketch.Clip(
            0.8,
            600 + variant,
            static pick =>
            {
                var steel = pick.Random.Range(0.95f, 1.05f);
                pick.Rustle(0, 0.001f, 0.03f, 1500, 9000, 1.1f);
                pick.Strike(0, 130, 0.08f, 0.4f, bend: 0.8f);
                pick.Strike(0, 1740 * steel, 0.3f, 0.12f);
                pick.Strike(0, 2870 * steel, 0.22f, 0.09f);
                pick.Strike(0, 4630 * steel, 0.12f, 0.06f);
                for (var i = 0; i < 14; i++)
                {
                    // Multiplying two draws crowds the debris towards the impact: times run from
                    // 0.05 up to 0.45 seconds but average about 0.15.
                    var at = 0.05f + 0.4f * pick.Random.Value * pick.Random.Value;
                    pick.Strike(at, pick.Random.Range(700, 2200), 0.012f, 0.09f);
                    pick.Rustle(at, 0.001f, 0.02f, 1200, 5000, 0.14f);
                }
                pick.Reverb(0.12f, 0.6f);
            }
        );

    /// <summary>A blow landing on a body.</summary>
    public static AudioClip Hit(int variant) =>
        SoundSketch.Clip(
            0.35,
            700 + variant,
            hit =>
            {
                // A dull, a flat and a cracking blow; the slap carries it on small speakers.
                var (body, slap, crack) = variant switch
                {
                    0 => (72f, 260f, 0.7f),
                    1 => (84f, 360f, 0.9f),
                    _ => (98f, 480f, 1.1f),
                };
                hit.Strike(0, body, 0.16f, 0.52f, bend: 1.2f);
                hit.Strike(0, slap, 0.05f, 0.36f, bend: 0.4f);
                hit.Rustle(0, 0.002f, 0.07f, 150, 1400, 0.9f);
                // The crack trails the thud by 4, 8 or 12 ms for variants 0, 1 and 2, and grows
                // louder with them.
                hit.Rustle(0.004f * (1 + variant), 0.001f, 0.025f, 1500, 5000, crack);
                // Applied after soft clipping, so it limits the peak to 0.85 and leaves the
                // balance of the layers alone.
                hit.Level = 0.85f;
            }
        );

    /// <summary>An item going into the bag: a cloth rustle and two wooden notes.</summary>
    public static AudioClip PickUp { get; } =
        SoundSketch.Clip(
            0.55,
            800,
            static pickUp =>
            {
                pickUp.Rustle(0, 0.03f, 0.12f, 1200, 5500, 0.3f);
                Wooden(pickUp, 0.05f, 587, 0.2f);
                Wooden(pickUp, 0.13f, 880, 0.22f);
                pickUp.Reverb(0.1f, 0.5f);
            }
        );

    /// <summary>Stems and leaves torn off by hand.</summary>
    public static AudioClip Pluck(int variant) =>
        SoundSketch.Clip(
            0.35,
            810 + variant,
            static pluck =>
            {
                // Shifts the noise bands together, so a variant sounds like a thicker or thinner
                // stem; only the upper edge of the second burst stays fixed at 6000 Hz.
                var stem = pluck.Random.Range(0.85f, 1.2f);
                pluck.Rustle(0, 0.05f, 0.12f, 700 * stem, 3200 * stem, 0.55f);
                pluck.Rustle(pluck.Random.Range(0.1f, 0.14f), 0.002f, 0.05f, 1800 * stem, 6000, 0.45f);
            }
        );

    /// <summary>Searching a container: cloth and small things knocking together.</summary>
    public static AudioClip Rummage { get; } =
        SoundSketch.Clip(
            1.8,
            801,
            static rummage =>
            {
                // The step is drawn after each pass, so the number of knocks depends on the seed,
                // between 7 and 15. A knock starting just before 1.7 seconds can outlast the
                // 1.8-second clip; its tail then wraps to the start of the loop.
                for (var at = 0f; at < 1.7f; at += rummage.Random.Range(0.12f, 0.26f))
                {
                    rummage.Rustle(at, 0.05f, 0.14f, 600, 4000, rummage.Random.Range(0.12f, 0.3f));
                    rummage.Strike(at + 0.04f, rummage.Random.Range(220, 700), 0.05f, 0.1f);
                }
            },
            loops: true
        );

    /// <summary>Prying timber apart: a creak, then a board dropped on the pile.</summary>
    public static AudioClip Dismantle { get; } =
        SoundSketch.Clip(
            1.1,
            802,
            static pry =>
            {
                // Each tick rings for 25 ms but the next follows after 22, so the sixteen merge
                // into one creak rising from 300 to 510 Hz. It dies out at 0.355 seconds, just
                // before the snap at 0.36.
                for (var i = 0; i < 16; i++)
                    pry.Strike(i * 0.022f, 300 + i * 14, 0.025f, 0.14f);
                pry.Rustle(0.36f, 0.001f, 0.05f, 900, 5000, 0.5f);
                Wooden(pry, 0.62f, 150, 0.3f);
                Wooden(pry, 0.74f, 190, 0.16f);
            },
            loops: true
        );

    /// <summary>Scraping and falling soil.</summary>
    public static AudioClip Dig { get; } =
        SoundSketch.Clip(
            0.8,
            803,
            static dig =>
            {
                // The last stroke is over by 0.58 seconds, and the silence after it separates one
                // round of digging from the next when the clip loops.
                foreach (var at in (ReadOnlySpan<float>)[0, 0.2f, 0.42f])
                {
                    dig.Rustle(at, 0.02f, 0.12f, 300, 2400, 0.5f);
                    dig.Strike(at + 0.1f, dig.Random.Range(80, 110), 0.06f, 0.15f);
                }
            },
            loops: true
        );

    /// <summary>
    /// Imitates a struck wooden bar with two sines: the fundamental, and an overtone at 3.93 times
    /// its pitch that has a quarter of the gain and a fifth of the ring.
    /// </summary>
    static void Wooden(SoundSketch sketch, float at, float pitch, float gain)
    {
        sketch.Strike(at, pitch, 0.3f, gain);
        sketch.Strike(at, pitch * 3.93f, 0.06f, gain * 0.25f);
    }
}
