/*
 * Synthesises the sounds a character makes with body and hands. The clips are built once, when the
 * class is initialised, by sketches that take a length in seconds, a seed and a drawing function.
 * Random draws come from the sketch, so adding or reordering one changes the draws after it in
 * that clip.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>Eating, drinking, dressing wounds and gestures.</summary>
static class BodySounds
{
    /// <summary>A crunchy bite and two softer chews.</summary>
    public static AudioClip Eat { get; } =
        SoundSketch.Clip(
            0.9,
            1400,
            static eat =>
            {
                // Chews start at 0, 0.25 and 0.5 s with gains of 0.5, 0.31 and 0.23.
                for (var chew = 0; chew < 3; chew++)
                {
                    var (at, gain) = (chew * 0.25f, 0.5f / (1 + chew * 0.6f));
                    eat.Strike(at, 140, 0.07f, gain * 0.5f, bend: 0.5f);
                    // Six grains scattered over 0.09 s make the crunch. The upper band edge drops
                    // from 4500 to 3300 and 2100, so later chews sound duller.
                    for (var i = 0; i < 6; i++)
                        eat.Rustle(at + eat.Random.Range(0, 0.09f), 0.001f, 0.03f, 700, 4500 - chew * 1200, gain);
                }
            }
        );

    /// <summary>Three gulps, each a bubble that rises in pitch.</summary>
    public static AudioClip Drink { get; } =
        SoundSketch.Clip(
            1,
            1401,
            static drink =>
            {
                for (var gulp = 0; gulp < 3; gulp++)
                {
                    // Gulps fall at 0, 0.28 and 0.56 s; the glide climbs from 190 to 420 in the
                    // first and from 230 to 500 in the last.
                    var at = gulp * 0.28f;
                    drink.Strike(at, 110, 0.08f, 0.25f);
                    drink.Whistle(at + 0.02f, 0.09f, 190 + gulp * 20, 420 + gulp * 40, 0.3f);
                    drink.Rustle(at, 0.02f, 0.08f, 400, 1600, 0.15f);
                }
            }
        );

    /// <summary>Cloth torn and wound twice.</summary>
    public static AudioClip Bandage { get; } =
        SoundSketch.Clip(
            1,
            1402,
            static bandage =>
            {
                // Eighteen grains 13 ms apart run together into one tear lasting about 0.22 s. The
                // lower band edge climbs from 1400 to 2930, which makes the tear brighten.
                for (var i = 0; i < 18; i++)
                    bandage.Rustle(i * 0.013f, 0.001f, 0.015f, 1400 + i * 90, 7000, 0.4f);
                bandage.Rustle(0.35f, 0.12f, 0.14f, 700, 3500, 0.35f);
                bandage.Rustle(0.62f, 0.12f, 0.14f, 800, 4000, 0.35f);
            }
        );

    /// <summary>A two-note call.</summary>
    public static AudioClip Whistle { get; } =
        SoundSketch.Clip(
            0.7,
            1403,
            static call =>
            {
                call.Whistle(0, 0.16f, 1300, 1900, 0.15f);
                call.Whistle(0.22f, 0.3f, 1400, 2300, 0.15f);
                call.Reverb(0.12f, 0.4f);
            }
        );

    public static AudioClip Clap { get; } =
        SoundSketch.Clip(
            1.3,
            1404,
            static clap =>
            {
                // The claps start 0.27 s apart, the last at 0.81 s, which leaves nearly half a
                // second for the reverb to die away.
                for (var i = 0; i < 4; i++)
                {
                    clap.Rustle(i * 0.27f, 0.001f, 0.06f, 700, 3200, 0.9f);
                    clap.Strike(i * 0.27f, clap.Random.Range(380, 440), 0.03f, 0.2f);
                }
                clap.Reverb(0.1f, 0.4f);
            }
        );
}
