using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>
/// Calm modal music for a lyre over sustained pads. Phrases are short and sparse so that the loops bear repeating.
/// </summary>
static class Music
{
    /// <summary>Home theme: warm and calm.</summary>
    public static AudioClip Home { get; } =
        Piece(
            1400,
            beat: 0.8f,
            key: 146.83f,
            // D minor, C, G minor and A, two bars each.
            chords:
            [
                [0, 7, 12, 15],
                [-2, 5, 10, 14],
                [-7, 0, 8, 12],
                [-5, 2, 7, 14],
            ],
            // Beat, semitones above the tonic, velocity.
            melody:
            [
                (0, 12, 1),
                (1.5f, 14, 0.7f),
                (2, 15, 0.9f),
                (4, 19, 1),
                (6, 17, 0.8f),
                (8, 14, 1),
                (9.5f, 15, 0.6f),
                (10, 14, 0.8f),
                (12, 10, 0.9f),
                (16, 12, 1),
                (17.5f, 15, 0.7f),
                (18, 20, 1),
                (20, 19, 0.8f),
                (22, 15, 0.7f),
                (24, 14, 1),
                (26, 12, 0.7f),
                (27, 10, 0.6f),
                (28, 14, 0.8f),
            ]
        );

    /// <summary>Map theme: open and slightly restless.</summary>
    public static AudioClip Map { get; } =
        Piece(
            1500,
            beat: 0.62f,
            key: 164.81f,
            chords:
            [
                [0, 7, 12, 19],
                [3, 10, 15, 19],
                [-2, 5, 14, 17],
                [-4, 3, 12, 15],
            ],
            melody:
            [
                (0, 19, 0.9f),
                (3, 17, 0.6f),
                (3.5f, 15, 0.6f),
                (4, 17, 0.9f),
                (8, 22, 1),
                (11, 19, 0.7f),
                (12, 15, 0.8f),
                (16, 17, 0.9f),
                (18, 14, 0.7f),
                (19, 12, 0.6f),
                (20, 14, 0.9f),
                (24, 12, 0.9f),
                (26, 15, 0.7f),
                (28, 12, 0.8f),
                (30, 10, 0.6f),
            ]
        );

    /// <summary>Wilderness theme: very sparse.</summary>
    public static AudioClip Wild { get; } =
        Piece(
            1600,
            beat: 1.05f,
            key: 130.81f,
            chords:
            [
                [0, 7, 14],
                [-4, 3, 12],
                [-2, 5, 12],
                [-5, 2, 10],
            ],
            melody: [(2, 15, 0.6f), (3, 14, 0.8f), (10, 12, 0.7f), (18, 19, 0.6f), (19.5f, 17, 0.8f), (27, 14, 0.6f)]
        );

    /// <summary>Renders four chords of eight beats: sustained pads, a lyre arpeggio and the melody.</summary>
    static AudioClip Piece(
        int seed,
        float beat,
        float key,
        int[][] chords,
        (float Beat, int Step, float Strength)[] melody
    ) =>
        SoundSketch.Stereo(
            chords.Length * 8 * beat,
            seed,
            piece =>
            {
                float Pitch(int step) => key * MathF.Pow(2, step / 12f);

                for (var i = 0; i < chords.Length; i++)
                {
                    var chord = chords[i];
                    var at = i * 8 * beat;
                    piece.Hold(at, 9.5f * beat, Pitch(chord[0]) / 2, 0.1f, 2 * beat, 3 * beat);
                    for (var n = 1; n < chord.Length; n++)
                        piece.Hold(at, 9.5f * beat, Pitch(chord[n]), 0.03f, 3 * beat, 3.5f * beat, 0.3f * (n - 2));

                    ReadOnlySpan<int> arpeggio = [0, 1, 2, 1, -1, 2, 1, -1];
                    for (var n = 0; n < arpeggio.Length; n++)
                        if (arpeggio[n] >= 0)
                            Lyre(piece, at + n * beat, Pitch(chord[arpeggio[n]]), 0.2f, -0.25f);
                }
                foreach (var (when, step, strength) in melody)
                    Lyre(piece, when * beat, Pitch(step), 0.38f * strength, 0.2f);
                piece.Reverb(0.32f, 2.8f);
            }
        );

    static void Lyre(SoundSketch piece, float at, float pitch, float gain, float pan)
    {
        // Humanises timing and velocity.
        at += piece.Random.Range(0, 0.018f);
        piece.Pluck(at, pitch, 3.2f, gain * piece.Random.Range(0.85f, 1.1f), 0.35f, pan);
    }
}
