/*
 * Composes the game's music as note lists and renders each piece through SoundSketch.Stereo. Home,
 * Map and Wild are data for Piece, which lays pads, an arpeggio and a melody over a repeated chord
 * cycle; Danger, Boss and Death have recipes of their own. Times are written in beats and
 * multiplied by the beat length in seconds, and pitches are semitone steps that Ratio turns into
 * factors on a base frequency. Plucked notes and drum hits pass through Lyre and Drum, which add
 * small random delays, and each recipe calls Reverb last.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>
/// Modal music for a lyre over sustained pads. A piece strings passes over the same chords together, each with another
/// melody or none, and ends in a long rest for the ambience.
/// </summary>
static class Music
{
    /// <summary>
    /// Piece gives each chord 8 beats, so exactly four chords fill a pass; a fifth would sound over
    /// the next pass. Melody beats must stay below 32 for the same reason. Home has four passes at
    /// 0.8 s a beat, so it lasts 102.4 s plus its 28 s rest.
    /// </summary>
    const int PassBeats = 32;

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
            passes:
            [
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
                ],
                [(2, 12, 0.8f), (6, 15, 0.7f), (10, 17, 0.8f), (14, 14, 0.6f), (20, 12, 0.7f), (26, 14, 0.8f)],
                [
                    (0, 19, 0.9f),
                    (1, 17, 0.6f),
                    (2, 15, 0.8f),
                    (4, 12, 0.9f),
                    (7, 7, 0.6f),
                    (8, 10, 0.9f),
                    (10, 14, 0.7f),
                    (12, 17, 0.9f),
                    (14, 14, 0.6f),
                    (16, 15, 0.9f),
                    (18, 19, 0.9f),
                    (20, 20, 1),
                    (22, 15, 0.7f),
                    (24, 19, 0.9f),
                    (26, 14, 0.7f),
                    (29.5f, 7, 0.5f),
                ],
                [],
            ],
            rest: 28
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
            passes:
            [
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
                ],
                [
                    (0, 12, 0.8f),
                    (2, 15, 0.7f),
                    (4, 19, 0.9f),
                    (8, 15, 0.9f),
                    (11, 19, 0.7f),
                    (12, 22, 1),
                    (16, 17, 0.9f),
                    (18, 14, 0.7f),
                    (23, 17, 0.5f),
                    (24, 15, 0.9f),
                    (28, 19, 0.7f),
                ],
                [],
                [(0, 24, 0.7f), (4, 19, 0.8f), (10, 22, 0.7f), (14, 19, 0.6f), (18, 17, 0.8f), (26, 15, 0.8f)],
                [
                    (2, 15, 0.7f),
                    (5, 12, 0.6f),
                    (8, 19, 0.9f),
                    (13, 15, 0.6f),
                    (16, 14, 0.8f),
                    (21, 17, 0.6f),
                    (24, 12, 0.8f),
                    (29, 15, 0.6f),
                ],
            ],
            rest: 24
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
            passes:
            [
                [(2, 15, 0.6f), (3, 14, 0.8f), (10, 12, 0.7f), (18, 19, 0.6f), (19.5f, 17, 0.8f), (27, 14, 0.6f)],
                [],
                [(4, 7, 0.7f), (5, 12, 0.6f), (12, 15, 0.7f), (20, 14, 0.6f), (21, 12, 0.7f), (28, 10, 0.6f)],
            ],
            rest: 30
        );

    /// <summary>Raids and wolves: drums and a low ostinato that never settles.</summary>
    public static AudioClip Danger { get; } =
        SoundSketch.Stereo(
            4 * PassBeats * DangerBeat,
            1700,
            static piece =>
            {
                // The clip's 128 beats make 16 bars of 8 beats, 3.2 s each. The loop bound and the
                // clip length both come from 4 * PassBeats, so change them together or the end is
                // left silent or cut.
                for (var bar = 0; bar < 4 * PassBeats / 8; bar++)
                {
                    var at = bar * 8 * DangerBeat;
                    // The second half of each pass rises by a semitone.
                    var root = 73.42f * (bar % 4 < 2 ? 1 : 1.0595f);
                    // Held for 9 beats in a bar of 8, so each drone overlaps the next by a beat
                    // and no gap opens between bars.
                    piece.Hold(at, 9 * DangerBeat, root, 0.12f, DangerBeat, 2 * DangerBeat);
                    // Only the last bar of every four gets this extra voice, an octave and a fifth
                    // above the root, to build tension before the root drops back.
                    if (bar % 4 == 3)
                        piece.Hold(at, 8 * DangerBeat, root * 3, 0.05f, 4 * DangerBeat, 2 * DangerBeat, 0.3f);
                    foreach (
                        var (beat, gain) in (ReadOnlySpan<(float, float)>)[(0, 1), (3, 0.7f), (4, 0.9f), (6.5f, 0.6f)]
                    )
                        Drum(piece, at + beat * DangerBeat, 62, 0.32f * gain, -0.2f);
                    // Taps on beats 1, 3, 5 and 7, between the main drum hits and panned to the
                    // opposite side.
                    for (var tap = 1; tap < 8; tap += 2)
                        Drum(piece, at + tap * DangerBeat, 190, 0.12f, 0.35f);
                    // One semitone step per beat, so it needs eight entries to fill the bar. The
                    // notes sit an octave above the root: step 0 in the first bar is about 147,
                    // and step -2 about 131.
                    ReadOnlySpan<int> ostinato = [0, 0, 3, 0, 1, 0, -2, 0];
                    for (var beat = 0; beat < ostinato.Length; beat++)
                        Lyre(piece, at + beat * DangerBeat, root * 2 * Ratio(ostinato[beat]), 0.3f, -0.1f);
                }
                piece.Reverb(0.2f, 1.4f);
            }
        );

    /// <summary>Mother Stump: a slow march of low drums under a theme that climbs and is pulled back down.</summary>
    public static AudioClip Boss { get; } =
        SoundSketch.Stereo(
            2 * PassBeats * BossBeat,
            1710,
            static piece =>
            {
                ReadOnlySpan<int> roots = [0, 0, 1, -2, 0, 3, 1, -4];
                (float Beat, int Step, float Strength)[] theme =
                [
                    (0, 12, 1),
                    (3, 13, 0.7f),
                    (4, 15, 1),
                    (7, 13, 0.6f),
                    (8, 19, 1),
                    (11, 18, 0.8f),
                    (12, 15, 0.9f),
                    (14, 13, 0.7f),
                    (16, 12, 1),
                    (19, 15, 0.7f),
                    (20, 20, 1),
                    (22, 19, 0.8f),
                    (24, 13, 1),
                    (27, 10, 0.7f),
                    (28, 8, 0.9f),
                ];
                // Sixteen bars of 4 beats make the clip's 64 beats. The eight roots are therefore
                // played twice, once under each pass of the theme; another number of roots would
                // change the bar count and break that fit.
                for (var bar = 0; bar < roots.Length * 2; bar++)
                {
                    var at = bar * 4 * BossBeat;
                    var root = 61.74f * Ratio(roots[bar % roots.Length]);
                    piece.Hold(at, 5 * BossBeat, root, 0.14f, BossBeat / 2, 2 * BossBeat);
                    // A fifth above the root, since Ratio(7) is about 1.5, at half the gain and
                    // off to one side so that the root stays dominant.
                    piece.Hold(at, 5 * BossBeat, root * Ratio(7), 0.07f, BossBeat, 2 * BossBeat, -0.3f);
                    foreach (
                        var (beat, gain) in (ReadOnlySpan<(float, float)>)
                            [(0, 1), (1.5f, 0.5f), (2, 0.8f), (3.5f, 0.6f)]
                    )
                        Drum(piece, at + beat * BossBeat, 52, 0.55f * gain, 0);
                    // Starting at 0.5 places four taps on the half beats. The pan expression gives
                    // -0.3 in even bars and 0.3 in odd ones, so the taps change sides with every
                    // bar.
                    for (var tap = 0.5f; tap < 4; tap++)
                        Drum(piece, at + tap * BossBeat, 210, 0.1f, bar % 2 * 0.6f - 0.3f);
                    // Eight half-beat plucks two octaves above the root. Pulses 3 and 7 are a
                    // semitone sharper, which gives each half bar an uneasy end: over a root of
                    // 61.74 the notes are 247, 247, 247, 262. Dividing by 2f keeps the half beats.
                    for (var pulse = 0; pulse < 8; pulse++)
                        Lyre(
                            piece,
                            at + pulse / 2f * BossBeat,
                            root * (pulse % 4 == 3 ? 4 * Ratio(1) : 4),
                            0.2f,
                            -0.2f
                        );
                }
                for (var pass = 0; pass < 2; pass++)
                    foreach (var (when, step, strength) in theme)
                    {
                        // Theme beats count from the start of a pass, so the second pass is
                        // shifted by 32 beats and its first note falls at 17.92 s.
                        var at = (pass * PassBeats + when) * BossBeat;
                        // Lyre delays each note by up to 0.018 s on its own. The octave copy below
                        // starts 0.02 s later, so it still sounds after this note whatever the two
                        // draws are.
                        Lyre(piece, at, 123.47f * Ratio(step), 0.4f * strength, 0.2f);
                        // The second pass is doubled an octave above.
                        if (pass == 1)
                            Lyre(piece, at + 0.02f, 246.94f * Ratio(step), 0.24f * strength, 0.35f);
                    }
                piece.Reverb(0.28f, 2);
            }
        );

    /// <summary>A falling phrase over a fading chord, played once when the player dies.</summary>
    public static AudioClip Death { get; } =
        SoundSketch.Stereo(
            8,
            1800,
            static piece =>
            {
                // A minor chord with its root doubled an octave lower. Only the low note has a
                // negative step, and the test on it gives that note more than twice the gain of
                // the others.
                foreach (var step in (ReadOnlySpan<int>)[-12, 0, 3, 7])
                    piece.Hold(0.2f, 7, 146.83f * Ratio(step), step < 0 ? 0.12f : 0.05f, 0.6f, 5);
                // The steps only fall, from 15 to 0, and the gaps widen from 0.8 to 1.4 s, so the
                // phrase slows as it sinks.
                foreach (
                    var (at, step) in (ReadOnlySpan<(float, int)>)[(0.3f, 15), (1.1f, 12), (1.9f, 8), (3, 7), (4.4f, 0)]
                )
                    Lyre(piece, at, 146.83f * Ratio(step), 0.4f, 0.1f);
                piece.Reverb(0.35f, 2.6f);
            },
            loops: false
        );

    /// <summary>
    /// Seconds per beat. These must be constants: the clip initialisers above run in textual order,
    /// so a static readonly field declared here would still be 0 when Danger and Boss read it.
    /// </summary>
    const float DangerBeat = 0.4f;
    const float BossBeat = 0.56f;

    /// <summary>Renders a pass of four chords for each melody, then the rest in seconds.</summary>
    static AudioClip Piece(
        int seed,
        float beat,
        float key,
        int[][] chords,
        (float Beat, int Step, float Strength)[][] passes,
        float rest
    ) =>
        SoundSketch.Stereo(
            passes.Length * PassBeats * beat + rest,
            seed,
            piece =>
            {
                // The length given above covers the passes plus the rest, and nothing new starts
                // after the last pass, so the rest holds only what is still fading.
                for (var pass = 0; pass < passes.Length; pass++)
                {
                    var start = pass * PassBeats * beat;
                    for (var i = 0; i < chords.Length; i++)
                    {
                        var chord = chords[i];
                        var at = start + i * 8 * beat;
                        // The first step of a chord is its bass, halved to sound an octave lower
                        // and played louder than the rest, so no chord may be empty. Held for 9.5
                        // beats in a slot of 8, it blends into the next chord; the last one runs
                        // 1.5 beats into the rest, which should be longer than that.
                        piece.Hold(at, 9.5f * beat, key * Ratio(chord[0]) / 2, 0.12f, 2 * beat, 3 * beat);
                        // The upper notes are spread by index: pan -0.3, 0, then 0.3 for a fourth
                        // chord note.
                        for (var n = 1; n < chord.Length; n++)
                            piece.Hold(
                                at,
                                9.5f * beat,
                                key * Ratio(chord[n]),
                                0.035f,
                                3 * beat,
                                3.5f * beat,
                                0.3f * (n - 2)
                            );

                        // Indexes into the chord, one per beat, with -1 for a silent beat. Index 2
                        // means that a chord needs at least three notes, which is all that Wild
                        // provides. A pass with an empty melody also drops the arpeggio and leaves
                        // only the pads.
                        ReadOnlySpan<int> arpeggio = [0, 1, 2, 1, -1, 2, 1, -1];
                        for (var n = 0; n < arpeggio.Length; n++)
                            if (arpeggio[n] >= 0 && passes[pass].Length > 0)
                                Lyre(piece, at + n * beat, key * Ratio(chord[arpeggio[n]]), 0.23f, -0.25f);
                    }
                    // Beats count from the start of the pass and steps from the key, not from the
                    // current chord, so a melody has to be written to suit the chords under it.
                    foreach (var (when, step, strength) in passes[pass])
                        Lyre(piece, start + when * beat, key * Ratio(step), 0.43f * strength, 0.2f);
                }
                piece.Reverb(0.32f, 2.8f);
            }
        );

    /// <summary>The frequency ratio of an interval in semitones.</summary>
    static float Ratio(int step) => MathF.Pow(2, step / 12f);

    /// <summary>
    /// The random offset only delays, so a note at 0 never starts before the clip. Every call draws
    /// its own offset and gain, so notes written on the same beat land up to 0.018 s apart, like
    /// fingers on strings.
    /// </summary>
    static void Lyre(SoundSketch piece, float at, float pitch, float gain, float pan)
    {
        // Humanises timing and velocity.
        at += piece.Random.Range(0, 0.018f);
        piece.Pluck(at, pitch, 3.2f, gain * piece.Random.Range(0.85f, 1.1f), 0.35f, pan);
    }

    /// <summary>
    /// Layers a bending body, a quieter strike at 2.3 times its pitch and a burst of noise. The
    /// delay is drawn once and shared, so the layers hit together as one drum. Gains scale with the
    /// body's, while the noise band stays the same for low drums and high taps.
    /// </summary>
    static void Drum(SoundSketch piece, float at, float pitch, float gain, float pan)
    {
        at += piece.Random.Range(0, 0.012f);
        piece.Strike(at, pitch, 0.35f, gain, pan, bend: 0.6f);
        piece.Strike(at, pitch * 2.3f, 0.12f, gain * 0.4f, pan);
        piece.Rustle(at, 0.001f, 0.05f, 250, 2200, gain * 0.5f, pan);
    }
}
