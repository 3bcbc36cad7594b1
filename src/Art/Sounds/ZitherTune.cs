/*
 * Renders a 24-beat tune on plucked strings, playing an accompaniment note on each beat and a
 * melody note where there is no rest, then adding reverb; each read of Clip builds it anew.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>A slow waltz in A minor for the zither.</summary>
static class ZitherTune
{
    const float Beat = 0.42f;
    /// <summary>
    /// Lies far outside the note range, because 0 is a real note, A4.
    /// </summary>
    const int Rest = int.MinValue;

    // Semitones from A4: three melody notes and one bass note per bar.
    static readonly int[] Melody =
    [
        0,
        3,
        7,
        5,
        Rest,
        3,
        2,
        -2,
        2,
        3,
        Rest,
        Rest,
        0,
        3,
        7,
        10,
        8,
        7,
        5,
        3,
        2,
        0,
        Rest,
        Rest,
    ];

    /// <summary>
    /// Needs one entry for every three in Melody, or Play would index past the end.
    /// </summary>
    static readonly int[] Bass = [-24, -19, -26, -21, -24, -26, -17, -24];

    public static AudioClip Clip => SoundSketch.Clip(Melody.Length * Beat + 1.5, 7, Play);

    static void Play(SoundSketch sound)
    {
        for (var beat = 0; beat < Melody.Length; beat++)
        {
            // Integer division turns the three beats into offsets 0, 7 and 12: root, fifth,
            // octave. The first bar plays -24, -17 and -12.
            var accompaniment = Bass[beat / 3] + (beat % 3 == 0 ? 0 : 7 + beat % 3 / 2 * 5);
            sound.Pluck(beat * Beat, Pitch(accompaniment), 1.6f, 0.3f, 0.35f);
            if (Melody[beat] != Rest)
                sound.Pluck(beat * Beat + 0.015f, Pitch(Melody[beat]), 1.8f, 0.45f, 0.7f);
        }
        sound.Reverb(0.2f, 1.2f);
    }

    static float Pitch(int semitones) => 440 * MathF.Pow(2, semitones / 12f);
}
