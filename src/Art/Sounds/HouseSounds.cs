/*
 * Synthesises the noises of doors, machines, craft and breakage. The clips are built once at class
 * initialisation. The door and lock sounds are assembled from Latch, Bolt and Creak, which draw
 * into the sketch they are given at a time offset, so one clip can use them repeatedly. Machine,
 * Drill and Water loop; the first two space their beats to fill the clip exactly, so length and
 * beat count must change together.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>Doors, locks, machines, crafting and breaking.</summary>
static class HouseSounds
{
    public static AudioClip DoorOpen { get; } =
        SoundSketch.Clip(
            0.9,
            2000,
            static door =>
            {
                // The latch's second click comes at 0.05 s, clear of the creak that begins at 0.12
                // s.
                Latch(door, 0);
                Creak(door, 0.12f, 0.5f, 210, 330, 2.2f);
                door.Reverb(0.15f, 0.6f);
            }
        );

    public static AudioClip DoorClose { get; } =
        SoundSketch.Clip(
            0.7,
            2001,
            static door =>
            {
                // The creak falls in pitch and is over around 0.18 s, just before the slam at 0.2
                // s; the latch then catches at 0.27 s.
                Creak(door, 0, 0.18f, 300, 230);
                door.Strike(0.2f, 92, 0.25f, 0.6f, bend: 0.5f);
                door.Strike(0.2f, 236, 0.12f, 0.45f);
                door.Rustle(0.2f, 0.001f, 0.05f, 300, 2600, 0.7f);
                Latch(door, 0.27f);
                door.Reverb(0.15f, 0.5f);
            }
        );

    /// <summary>A motorised steel door or gate.</summary>
    public static AudioClip SteelDoor { get; } =
        SoundSketch.Clip(
            2.4,
            2002,
            static door =>
            {
                Bolt(door, 0, 0.5f);
                door.Rustle(0.15f, 0.2f, 1.1f, 1400, 6500, 0.18f);
                // The rattle of the moving door runs from 0.25 to about 1.23 s, between the bolt
                // that frees it and the one at 1.35 s that stops it.
                for (var i = 0; i < 14; i++)
                    door.Strike(0.25f + i * 0.075f, door.Random.Range(140, 190), 0.07f, 0.08f);
                Bolt(door, 1.35f, 0.5f);
                door.Reverb(0.25f, 1.2f);
            }
        );

    public static AudioClip Unlock { get; } =
        SoundSketch.Clip(
            1.1,
            2003,
            static unlock =>
            {
                // Two turns of the lock, then the heavier bolt after a short wait.
                Latch(unlock, 0);
                Latch(unlock, 0.14f);
                Bolt(unlock, 0.4f);
                unlock.Reverb(0.25f, 1);
            }
        );

    /// <summary>A conveyor belt loop.</summary>
    public static AudioClip Machine { get; } =
        SoundSketch.Clip(
            4,
            2004,
            static machine =>
            {
                // A constant level gives the hum no swell that would reveal the loop.
                machine.Blow(45, 160, 1.1f, static _ => 1);
                // Thirty-two beats at eight per second fill the 4 s, so the beat after the last at
                // 3.875 s is the first of the next round. The lower tone on every fourth beat
                // survives the seam because 32 is a multiple of 4.
                for (var i = 0; i < 32; i++)
                {
                    machine.Strike(i / 8f, i % 4 == 0 ? 118 : 146, 0.09f, 0.14f);
                    machine.Rustle(i / 8f, 0.002f, 0.03f, 700, 2600, 0.1f);
                }
            },
            loops: true
        );

    public static AudioClip Bells { get; } =
        SoundSketch.Clip(
            1.3,
            480,
            static bells =>
            {
                for (var i = 0; i < 6; i++)
                {
                    // The remainder is taken before the multiplication, so the pitches run 1320,
                    // 1580, 1840 and repeat. Gain drops from 0.3 to 0.125 and would turn negative
                    // from the tenth stroke on.
                    var (at, pitch, gain) = (i * 0.11f, 1320 + i % 3 * 260, 0.3f - i * 0.035f);
                    bells.Strike(at, pitch, 0.5f, gain);
                    bells.Strike(at, pitch * 2.76f, 0.2f, gain / 2);
                }
            }
        );

    public static AudioClip Drill { get; } =
        SoundSketch.Clip(
            1.6,
            2005,
            static drill =>
            {
                // Eighty strokes 0.02 s apart make exactly 1.6 s, so the 50 per second buzz
                // carries on across the seam.
                for (var i = 0; i < 80; i++)
                {
                    drill.Strike(i * 0.02f, 200, 0.02f, 0.3f);
                    drill.Rustle(i * 0.02f, 0.001f, 0.016f, 900, 4200, 0.24f);
                }
            },
            loops: true
        );

    /// <summary>A structure collapsing.</summary>
    public static AudioClip Collapse { get; } =
        SoundSketch.Clip(
            1.5,
            2006,
            static fall =>
            {
                fall.Strike(0, 66, 0.5f, 0.7f, bend: 0.8f);
                fall.Rustle(0, 0.004f, 0.5f, 120, 1600, 1.1f);
                for (var i = 0; i < 26; i++)
                {
                    // Multiplying two random values crowds the debris towards the start, so it
                    // thins out as the fall settles.
                    var at = 0.9f * fall.Random.Value * fall.Random.Value;
                    fall.Strike(at, fall.Random.Range(120, 900), 0.09f, 0.16f);
                    fall.Rustle(at, 0.001f, 0.04f, 500, 4500, 0.2f);
                }
                fall.Reverb(0.15f, 0.8f);
            }
        );

    /// <summary>A tool handle snapping.</summary>
    public static AudioClip Break { get; } =
        SoundSketch.Clip(
            0.6,
            2007,
            static snap =>
            {
                snap.Rustle(0, 0.0005f, 0.03f, 900, 8000, 1.2f);
                snap.Strike(0, 410, 0.07f, 0.4f, bend: 0.6f);
                // A second, thinner crackle 45 ms after the snap keeps it from sounding like a
                // single click; two fading knocks follow.
                snap.Rustle(0.045f, 0.001f, 0.05f, 1500, 7000, 0.5f);
                snap.Strike(0.22f, 260, 0.08f, 0.16f);
                snap.Strike(0.31f, 290, 0.06f, 0.1f);
                snap.Reverb(0.1f, 0.5f);
            }
        );

    /// <summary>Three hammer blows and a short chime.</summary>
    public static AudioClip Crafted { get; } =
        SoundSketch.Clip(
            1.5,
            2008,
            static craft =>
            {
                // The blows grow stronger, leading up to the chime.
                foreach (var (at, gain) in (ReadOnlySpan<(float, float)>)[(0, 0.5f), (0.16f, 0.6f), (0.36f, 0.8f)])
                {
                    craft.Strike(at, 205, 0.08f, 0.4f * gain, bend: 0.3f);
                    craft.Strike(at, 1320, 0.16f, 0.16f * gain);
                    craft.Rustle(at, 0.001f, 0.02f, 1500, 7000, 0.7f * gain);
                }
                // The two notes are a fifth apart, and the second enters while the first still
                // rings.
                craft.Pluck(0.55f, 440, 0.9f, 0.3f);
                craft.Pluck(0.62f, 659, 0.9f, 0.3f);
                craft.Reverb(0.2f, 0.9f);
            }
        );

    public static AudioClip Water { get; } =
        SoundSketch.Clip(
            3,
            2009,
            static water =>
            {
                water.Blow(900, 6000, 0.17f, static _ => 1);
                for (var i = 0; i < 90; i++)
                {
                    // Bubbles fall at random times over the 3 s, and each glides up by half its
                    // pitch, for instance from 500 to 750.
                    var pitch = water.Random.Range(500f, 1700);
                    water.Whistle(water.Random.Range(0, 3f), 0.03f, pitch, pitch * 1.5f, 0.04f);
                }
            },
            loops: true
        );

    /// <summary>
    /// Two light clicks 0.05 s apart, the second lower and softer. Callers must leave room for the
    /// second one.
    /// </summary>
    static void Latch(SoundSketch sketch, float at)
    {
        sketch.Rustle(at, 0.0005f, 0.012f, 1800, 8000, 0.6f);
        sketch.Strike(at, 960, 0.04f, 0.14f);
        sketch.Strike(at + 0.05f, 710, 0.04f, 0.1f);
    }

    /// <summary>
    /// A heavy metal blow: a low thump, two ringing tones that are not multiples of it, and a burst
    /// of noise. Gain scales all four layers, so their balance holds; SteelDoor uses half.
    /// </summary>
    static void Bolt(SoundSketch sketch, float at, float gain = 1)
    {
        sketch.Strike(at, 104, 0.2f, 0.5f * gain, bend: 0.5f);
        sketch.Strike(at, 437, 0.35f, 0.14f * gain);
        sketch.Strike(at, 983, 0.25f, 0.09f * gain);
        sketch.Rustle(at, 0.001f, 0.03f, 800, 5000, 0.6f * gain);
    }

    /// <summary>Stick-slip creak whose pitch glides between two values.</summary>
    static void Creak(SoundSketch sketch, float at, float seconds, float from, float to, float gain = 1)
    {
        // Strokes follow each other at 6 / pitch seconds, about 29 ms at 210 and 18 ms at 330, so
        // a rising creak also quickens. Both pitches must be positive, since a negative one would
        // step backwards and the loop would not end.
        for (var passed = 0f; passed < seconds; )
        {
            var progress = passed / seconds;
            var pitch = from + (to - from) * progress;
            // Strongest halfway through; the added 0.02 keeps the first and last strokes audible.
            var strength = gain * (0.1f * MathF.Sin(MathF.PI * progress) + 0.02f);
            sketch.Strike(at + passed, pitch * 2.7f, 0.02f, strength);
            sketch.Strike(at + passed, pitch * 1.1f, 0.03f, strength);
            // Ten per cent of jitter keeps the strokes from merging into a steady tone.
            passed += sketch.Random.Range(0.9f, 1.1f) * 6 / pitch;
        }
    }
}
