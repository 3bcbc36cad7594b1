/*
 * Synthesises explosion, fuse, animal and mud clips by layering noise bursts, decaying sines and
 * gliding whistles in SoundSketch. The property clips are created once, when the class is
 * initialised, and then shared; Puppy builds a new clip per call because its sound depends on the
 * mood. Where reverb is used it follows the layers, since it only processes what is already in the
 * buffer.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>Explosives and animals.</summary>
static class WildSounds
{
    public static AudioClip Explosion { get; } =
        SoundSketch.Clip(
            2.6,
            2100,
            static blast =>
            {
                blast.Rustle(0, 0.001f, 0.12f, 300, 6000, 1f);
                blast.Strike(0, 42, 0.9f, 0.6f, bend: 1.6f);
                blast.Rustle(0, 0.02f, 1.5f, 40, 420, 1.6f);
                for (var i = 0; i < 24; i++)
                    blast.Rustle(0.25f + 1.2f * blast.Random.Value, 0.001f, 0.05f, 500, 3500, 0.12f);
                blast.Reverb(0.3f, 1.8f);
                // The layers add up to well over 1 and are squashed by tanh. Level scales the
                // result after that, so it caps the peak at 0.55 without making the saturation
                // milder.
                blast.Level = 0.55f;
            }
        );

    /// <summary>A flare hissing into the sky.</summary>
    public static AudioClip Flare { get; } =
        SoundSketch.Clip(
            1.8,
            2101,
            static flare =>
            {
                flare.Strike(0, 90, 0.15f, 0.6f, bend: 1);
                flare.Rustle(0, 0.001f, 0.06f, 400, 5000, 1.2f);
                flare.Rustle(0.04f, 0.1f, 1.5f, 1800, 8000, 0.7f);
                flare.Whistle(0.05f, 1.3f, 900, 2100, 0.05f, flutter: 0.02f);
                flare.Reverb(0.2f, 1.5f);
            }
        );

    /// <summary>A ticking timer loop.</summary>
    public static AudioClip Fuse { get; } =
        SoundSketch.Clip(
            1,
            2102,
            static fuse =>
            {
                // Ticks half a second apart in a one-second loop stay evenly spaced across the
                // seam.
                foreach (var at in (ReadOnlySpan<float>)[0, 0.5f])
                {
                    fuse.Strike(at, 1420, 0.05f, 0.3f);
                    fuse.Rustle(at, 0.0005f, 0.008f, 2500, 9000, 0.4f);
                }
            },
            loops: true
        );

    /// <summary>A powder keg's fuse: 2.5 seconds of hissing, with ticks that speed up until the blast.</summary>
    public static AudioClip KegFuse { get; } =
        SoundSketch.Clip(
            2.5,
            2103,
            static fuse =>
            {
                fuse.Rustle(0, 2.2f, 0.3f, 900, 4500, 0.3f);
                // Each gap is 0.82 of the one before, so ticks fall at 0, 0.4, 0.728 and so on.
                // The floor of 0.05 also ends the loop: without it the gaps would add up to only
                // about 2.22 seconds, and the time would never reach 2.4.
                for (var (at, gap) = (0f, 0.4f); at < 2.4f; at += gap, gap = Math.Max(gap * 0.82f, 0.05f))
                {
                    fuse.Strike(at, 900, 0.04f, 0.25f);
                    fuse.Rustle(at, 0.001f, 0.02f, 1500, 7000, 0.4f);
                }
            }
        );

    /// <summary>Three variants of a puppy's yelp.</summary>
    public static AudioClip Puppy(int mood) =>
        SoundSketch.Clip(
            0.6,
            2110 + mood,
            puppy =>
            {
                // Mood 0 is one yelp at 780 Hz; mood 2 is three, based on 1040 Hz and quieter at
                // 0.17 each.
                var high = 780f + mood * 130;
                var gain = 0.27f - 0.05f * mood;
                Yelp(puppy, 0, high, gain);
                if (mood > 0)
                    Yelp(puppy, 0.2f, high * 1.12f, gain);
                if (mood > 1)
                    Yelp(puppy, 0.36f, high * 0.95f, gain);
                puppy.Reverb(0.08f, 0.4f);
            }
        );

    /// <summary>The roar of a large beast.</summary>
    public static AudioClip Roar { get; } =
        SoundSketch.Clip(
            2,
            2120,
            static roar =>
            {
                // Six harmonics fall together from 96 to 54 Hz and their multiples. Flutter counts
                // from each whistle's own start, so the 20 ms stagger also puts their wobbles out
                // of step.
                for (var n = 1; n <= 6; n++)
                    roar.Whistle(0.02f * n, 1.6f, 96 * n, 54 * n, 0.16f / n, flutter: 0.14f);
                roar.Rustle(0, 0.3f, 1.3f, 150, 1500, 0.43f);
                roar.Reverb(0.3f, 1.6f);
            }
        );

    /// <summary>
    /// Stacks four harmonics that drop to 62% of their starting pitch, with gains of 1, 1/4, 1/9
    /// and 1/16. The breath noise keeps a fixed gain whatever the yelp's own.
    /// </summary>
    static void Yelp(SoundSketch puppy, float at, float pitch, float gain)
    {
        for (var n = 1; n <= 4; n++)
            puppy.Whistle(at, 0.13f, pitch * n, pitch * n * 0.62f, gain / (n * n));
        puppy.Rustle(at, 0.004f, 0.05f, 900, 4000, 0.12f);
    }

    /// <summary>Sucking mud and bubbles.</summary>
    public static AudioClip Squelch { get; } =
        SoundSketch.Clip(
            0.9,
            1410,
            static mud =>
            {
                mud.Rustle(0, 0.08f, 0.4f, 150, 900, 0.7f);
                for (var i = 0; i < 6; i++)
                {
                    // Drawn once and kept, so that each bubble rises by exactly one octave.
                    var pitch = mud.Random.Range(130, 320);
                    mud.Whistle(0.05f + i * 0.11f, 0.07f, pitch, pitch * 2, 0.16f);
                }
            }
        );
}
