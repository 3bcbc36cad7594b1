/*
 * Renders short mono footstep clips, one method per surface, by passing SoundSketch a callback
 * that layers thumps, noise bursts and brief sines into one buffer. Grass and Snow differ between
 * variants by random seed alone, while Stone and Wood also derive pitches, delays and gains from
 * the variant number. Nothing is cached here, so each call builds a new clip.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>Footsteps per surface, heel then sole, with four variants each to avoid repetition.</summary>
static class StepSounds
{
    public const int Variants = 4;

    public static AudioClip Grass(int variant) =>
        SoundSketch.Clip(
            0.32,
            100 + variant,
            static step =>
            {
                Weight(step, 0, 0.16f);
                step.Rustle(0, 0.02f, 0.09f, 900, 3800, 0.5f);
                step.Rustle(0.07f + step.Random.Range(0, 0.02f), 0.03f, 0.17f, 1600, 6500, 0.34f);
            }
        );

    public static AudioClip Snow(int variant) =>
        SoundSketch.Clip(
            0.4,
            200 + variant,
            static step =>
            {
                Weight(step, 0, 0.12f);
                step.Rustle(0, 0.04f, 0.2f, 500, 2600, 0.3f);
                // Crunch grains, densest in the middle of the step.
                for (var i = 0; i < 90; i++)
                {
                    // Averaging two draws gives a triangular spread from 0.02 to 0.24 seconds,
                    // with most grains near 0.13.
                    var at = 0.02f + 0.22f * (step.Random.Value + step.Random.Value) / 2;
                    step.Strike(at, step.Random.Range(900, 3600), 0.008f, step.Random.Range(0.02f, 0.16f));
                }
            }
        );

    public static AudioClip Stone(int variant) =>
        SoundSketch.Clip(
            0.25,
            300 + variant,
            step =>
            {
                // Heel and sole trade places in strength from one variant to the next.
                var sole = 0.5f + 0.35f * variant;
                Weight(step, 0, 0.2f, 0.85f + 0.1f * variant);
                step.Rustle(0, 0.001f, 0.03f, 1200 - 200 * variant, 6000, 1.1f - 0.2f * variant);
                step.Strike(0, 400 + 60 * variant, 0.03f, 0.18f);
                // From variant 0 to 3 the sole's gain climbs from 0.12 to about 0.37 and its delay
                // from 45 to 81 ms, while the heel's noise above drops from 1.1 to 0.5.
                step.Rustle(0.045f + 0.012f * variant, 0.008f, 0.06f, 2200, 7500, 0.24f * sole);
                // Reverb works on what the buffer already holds, so a layer added after it would
                // stay dry.
                step.Reverb(0.12f, 0.25f);
            }
        );

    public static AudioClip Wood(int variant) =>
        SoundSketch.Clip(
            0.35,
            400 + variant,
            step =>
            {
                var board = 0.85f + 0.1f * variant;
                Weight(step, 0, 0.22f, board);
                step.Strike(0, 172 * board, 0.16f, 0.34f, bend: 0.15f);
                step.Strike(0, 331 * board, 0.1f, 0.18f);
                step.Strike(0, 610 * board, 0.05f, 0.09f);
                step.Rustle(0, 0.001f, 0.025f, 700, 3500, 0.5f);
                var sole = 0.06f + 0.012f * variant;
                step.Strike(sole, 205 * board, 0.09f, 0.06f + 0.05f * variant);
                step.Rustle(sole, 0.004f, 0.04f, 900, 3000, 0.1f + 0.05f * variant);
            }
        );

    /// <summary>
    /// The bend starts the thump at 1.9 times its pitch, about 118 Hz for a pitch of 1, and lets it
    /// sink towards 62 Hz.
    /// </summary>
    static void Weight(SoundSketch step, float at, float gain, float pitch = 1) =>
        step.Strike(at, 62 * pitch, 0.09f, gain, bend: 0.9f);
}
