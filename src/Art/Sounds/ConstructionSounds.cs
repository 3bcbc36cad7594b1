/*
 * Synthesises building, sawing and ramming noises. The properties keep their clip in a backing
 * field filled on first read, so an unused one costs nothing and later reads return the same clip.
 * The ram methods keep nothing and build a clip per call; their variant changes the seed alone,
 * and the sketch's random draws make the difference. Clacking and Sawing are loops, so their ends
 * have to meet their beginnings.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>Sounds of building and of working stations.</summary>
static class ConstructionSounds
{
    /// <summary>Timber set down, then two mallet blows.</summary>
    public static AudioClip PlaceWood =>
        field ??= SoundSketch.Clip(
            0.8,
            2101,
            static sound =>
            {
                sound.Strike(0, 88, 0.2f, 0.55f, bend: 0.7f);
                sound.Rustle(0, 0.004f, 0.09f, 200, 1800, 0.6f);
                // The second blow is higher than the first, as if the timber were seating. A
                // quieter overtone at 2.7 times the pitch gives the knock its hard edge.
                foreach (var (at, pitch) in (ReadOnlySpan<(float, float)>)[(0.17f, 310), (0.32f, 345)])
                {
                    sound.Strike(at, pitch, 0.1f, 0.36f, bend: 0.25f);
                    sound.Strike(at, pitch * 2.7f, 0.05f, 0.16f);
                    sound.Rustle(at, 0.001f, 0.018f, 1200, 6000, 0.55f);
                }
                sound.Reverb(0.12f, 0.5f);
            }
        );

    /// <summary>A block sliding into place, with falling grit.</summary>
    public static AudioClip PlaceStone =>
        field ??= SoundSketch.Clip(
            0.9,
            2102,
            static sound =>
            {
                sound.Rustle(0, 0.1f, 0.08f, 300, 2600, 0.45f);
                // The slide above leads up to 0.16 s, where thud, knock and noise start together
                // and are heard as one impact.
                sound.Strike(0.16f, 64, 0.24f, 0.65f, bend: 0.9f);
                sound.Strike(0.16f, 820, 0.04f, 0.18f);
                sound.Rustle(0.16f, 0.001f, 0.07f, 250, 1400, 0.7f);
                // Grit falls between 0.2 and 0.5 s, after the impact.
                for (var i = 0; i < 8; i++)
                    sound.Rustle(sound.Random.Range(0.2f, 0.5f), 0.001f, 0.015f, 1500, 6000, 0.14f);
                sound.Reverb(0.12f, 0.6f);
            }
        );

    /// <summary>A heavy body ramming timber: a low thud, and planks that rattle.</summary>
    public static AudioClip RamWood(int variant) =>
        SoundSketch.Clip(
            0.7,
            2110 + variant,
            static sound =>
            {
                // One factor tunes both thuds, so the wall varies from take to take while the
                // interval between its two tones stays put. The lower one lies between about 65
                // and 83.
                var wall = sound.Random.Range(0.88f, 1.12f);
                sound.Strike(0, 74 * wall, 0.24f, 0.6f, bend: 0.9f);
                sound.Strike(0, 196 * wall, 0.13f, 0.4f, bend: 0.3f);
                sound.Rustle(0, 0.002f, 0.07f, 200, 2400, 0.7f);
                // The random delay of up to 0.05 s is smaller than the gaps between the base
                // times, so the rattles keep their order.
                foreach (var at in (ReadOnlySpan<float>)[0.07f, 0.13f, 0.21f])
                    sound.Strike(at + sound.Random.Range(0, 0.05f), sound.Random.Range(350, 470), 0.05f, 0.12f);
                sound.Reverb(0.12f, 0.5f);
                sound.Level = 0.85f;
            }
        );

    /// <summary>A heavy body ramming masonry: a dull thud and trickling grit.</summary>
    public static AudioClip RamStone(int variant) =>
        SoundSketch.Clip(
            0.8,
            2120 + variant,
            static sound =>
            {
                // With no further tones to match, the factor is drawn inline; the thud lies
                // between about 51 and 65.
                sound.Strike(0, 58 * sound.Random.Range(0.88f, 1.12f), 0.2f, 0.7f, bend: 0.9f);
                sound.Rustle(0, 0.002f, 0.06f, 150, 1100, 0.8f);
                for (var i = 0; i < 9; i++)
                    sound.Rustle(sound.Random.Range(0.06f, 0.45f), 0.001f, 0.02f, 1500, 6000, 0.12f);
                sound.Reverb(0.12f, 0.6f);
            }
        );

    /// <summary>A wooden rattle that knocks three times and rests; loops.</summary>
    public static AudioClip Clacking =>
        field ??= SoundSketch.Clip(
            4,
            2190,
            static sound =>
            {
                // The last knock comes at 0.33 s, and the rest of the 4 s clip is the pause
                // between rounds. Changing the length changes that pause.
                foreach (var (at, pitch) in (ReadOnlySpan<(float, float)>)[(0.05f, 620), (0.21f, 710), (0.33f, 560)])
                {
                    sound.Strike(at, pitch, 0.08f, 0.35f, bend: 0.2f);
                    sound.Rustle(at, 0.001f, 0.015f, 1400, 5000, 0.3f);
                }
            },
            loops: true
        );

    /// <summary>One push and one pull of a saw; loops.</summary>
    public static AudioClip Sawing =>
        field ??= SoundSketch.Clip(
            1,
            2103,
            static sound =>
            {
                // The squared sine swells twice per second, at 0.25 and 0.75 s, for push and pull,
                // and is zero at both ends, so the loop joins without a click. The inner sine
                // makes the teeth: 55 whole cycles, swinging the level between 0.4 and 1.
                sound.Blow(
                    700,
                    3800,
                    0.3f,
                    static time =>
                        MathF.Pow(MathF.Sin(time * MathF.Tau), 2) * (0.7f + 0.3f * MathF.Sin(time * MathF.Tau * 55))
                );
                // Lies in the first half alone, so the push sounds heavier than the pull.
                sound.Rustle(0.08f, 0.15f, 0.15f, 250, 900, 0.25f);
            },
            loops: true
        );
}
