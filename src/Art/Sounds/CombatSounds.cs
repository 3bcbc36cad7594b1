/*
 * Synthesises weapon noises and the cries of people and animals. Single sounds are properties
 * built once at class initialisation, while sounds with variants are methods that build a new clip
 * per call. Shared recipes do much of the work: Ratchet for drawing and cranking, Report for
 * gunshots, Voice for animals and Cry for people. A variant shifts the seed as well as pitch or
 * band, and the seed blocks lie ten apart, so they stay distinct for up to ten variants.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>Sounds of weapons, and the voices of fighting characters.</summary>
static class CombatSounds
{
    /// <summary>
    /// Callers pass 0 to 2. Cry has two explicit vowels and a default, so a fourth variant would
    /// repeat the third vowel at a higher pitch.
    /// </summary>
    public const int Variants = 3;

    public static AudioClip BowDraw { get; } = Ratchet(900, clicks: 16, seconds: 0.5f, from: 260, to: 520);

    public static AudioClip Crank { get; } = Ratchet(901, clicks: 12, seconds: 0.8f, from: 900, to: 1500);

    /// <summary>A hammer falling on an empty chamber: steel, unlike the wooden clicks of the interface.</summary>
    public static AudioClip DryFire { get; } =
        SoundSketch.Clip(
            0.4,
            902,
            static hammer =>
            {
                // Two contacts, the first at half strength and the full one 70 ms later.
                foreach (var (at, gain) in (ReadOnlySpan<(float, float)>)[(0, 0.5f), (0.07f, 1)])
                {
                    hammer.Rustle(at, 0.0005f, 0.01f, 2000, 9000, 0.7f * gain);
                    // This pitch and the 3740 below stand in no simple ratio, which is what makes
                    // the ring metallic.
                    hammer.Strike(at, 2310, 0.18f, 0.16f * gain);
                    hammer.Strike(at, 3740, 0.1f, 0.1f * gain);
                }
            }
        );

    public static AudioClip BowRelease { get; } =
        SoundSketch.Clip(
            0.5,
            903,
            static bow =>
            {
                // String, knock and rushing air are layered almost on top of each other; the air
                // starts 10 ms late so that the attack stays clear.
                bow.Pluck(0, 118, 0.3f, 0.7f, brightness: 0.4f);
                bow.Strike(0, 190, 0.06f, 0.4f, bend: 1);
                bow.Rustle(0.01f, 0.03f, 0.22f, 1800, 6000, 0.4f);
            }
        );

    /// <summary>
    /// Low and long, against the higher LightShot that lasts a third as long; both come from the
    /// same recipe.
    /// </summary>
    public static AudioClip Shot { get; } = Report(904, pitch: 62, seconds: 0.5f, gain: 1.25f);

    public static AudioClip LightShot { get; } = Report(905, pitch: 120, seconds: 0.16f, gain: 1.6f);

    public static AudioClip Spores { get; } =
        SoundSketch.Clip(
            0.9,
            906,
            static puff =>
            {
                puff.Strike(0, 90, 0.15f, 0.36f, bend: 2.5f);
                puff.Rustle(0, 0.01f, 0.7f, 300, 2600, 0.5f);
            }
        );

    public static AudioClip Hiss { get; } =
        SoundSketch.Clip(1.2, 907, static hiss => hiss.Rustle(0, 0.5f, 0.6f, 800, 3500, 0.2f));

    /// <summary>Swells for about as long as a wind-up takes.</summary>
    public static AudioClip Swing(int variant) =>
        SoundSketch.Clip(
            0.6,
            910 + variant,
            swing =>
            {
                // The main band moves up with the variant: 350 to 1300, 440 to 1550, then 530 to
                // 1800. The brighter layer below is the same for all variants.
                swing.Rustle(0.15f, 0.17f, 0.14f, 350 + 90 * variant, 1300 + 250 * variant, 0.7f);
                swing.Rustle(0.24f, 0.08f, 0.08f, 1500, 4200, 0.2f);
            }
        );

    /// <summary>
    /// Base pitches are 78, 87 and 96, and each falls to 85% of its start by the end.
    /// </summary>
    public static AudioClip Growl(int variant) =>
        Voice(920 + variant, 0.8f, 78 + 9 * variant, fall: 0.85f, rasp: 0.5f, gain: 0.34f);

    /// <summary>A wolf's growl: higher and rougher than a bear's.</summary>
    public static AudioClip Snarl(int variant) =>
        Voice(970 + variant, 0.6f, 122 + 13 * variant, fall: 0.9f, rasp: 0.7f, gain: 0.3f);

    /// <summary>
    /// Little rasp keeps the pulses nearly regular, so this is heard as a tone; it falls from 620
    /// to 372 for variant 0.
    /// </summary>
    public static AudioClip Yelp(int variant) =>
        Voice(930 + variant, 0.22f, 620 + 70 * variant, fall: 0.6f, rasp: 0.1f, gain: 0.22f);

    public static AudioClip Snort(int variant) =>
        Voice(940 + variant, 0.3f, 105 + 14 * variant, fall: 0.6f, rasp: 0.8f, gain: 0.35f);

    public static AudioClip ManHurt(int variant) => Cry(950 + variant, variant, pitch: 150, size: 1, gain: 0.3f);

    /// <summary>
    /// The size of 1.17 lifts the formants along with the higher pitch: the first one of "ah" moves
    /// from 730 to about 854.
    /// </summary>
    public static AudioClip WomanHurt(int variant) => Cry(960 + variant, variant, pitch: 265, size: 1.17f, gain: 0.21f);

    /// <summary>A short human cry: a breathy start, then glottal pulses that ring at the three formants of a vowel.</summary>
    /// <param name="size">Scales the formants; above 1 for a shorter vocal tract.</param>
    static AudioClip Cry(int seed, int variant, float pitch, float size, float gain) =>
        SoundSketch.Clip(
            0.5,
            seed,
            cry =>
            {
                // "Ah", "oh" and "uh", each with a length and a fall of its own.
                var (first, second, third, seconds, fall) = variant switch
                {
                    0 => (730f, 1090f, 2440f, 0.3f, 0.62f),
                    1 => (500f, 860f, 2400f, 0.22f, 0.8f),
                    _ => (620f, 1250f, 2500f, 0.38f, 0.7f),
                };
                cry.Rustle(0, 0.02f, 0.09f, 700 * size, 4200, 0.3f);
                // The step depends on the pitch at that moment, so it is added in the body.
                // Starting at 0.015 s lets the breath lead and avoids the silent zero point of the
                // envelope.
                for (var at = 0.015f; at < seconds; )
                {
                    var progress = at / seconds;
                    // The exponent 0.4 pulls the peak of the sine forward to about 18% of the cry,
                    // for a sharp onset and a long decay.
                    var strength = gain * MathF.Sin(MathF.PI * MathF.Pow(progress, 0.4f));
                    cry.Strike(at, first * size, 0.024f, strength);
                    cry.Strike(at, second * size, 0.018f, strength * 0.6f);
                    cry.Strike(at, third * size, 0.011f, strength * 0.3f);
                    cry.Rustle(at, 0.0005f, 0.004f, 2500, 6500, strength * 0.12f);
                    // Advances by one glottal period with 3% jitter. For a man's variant 0 the
                    // rate glides from about 172 to 93 pulses per second. Pitch and fall must be
                    // positive, or the loop would not move forward.
                    at +=
                        cry.Random.Range(0.97f, 1.03f)
                        / (pitch * (1 + 0.1f * variant) * float.Lerp(1.15f, fall, progress));
                }
                cry.Reverb(0.06f, 0.3f);
            }
        );

    /// <summary>A train of throat pulses, each ringing at two formants, over breath noise.</summary>
    static AudioClip Voice(int seed, float seconds, float pitch, float fall, float rasp, float gain) =>
        SoundSketch.Clip(
            seconds + 0.1,
            seed,
            voice =>
            {
                // Higher voices also ring higher: a growl at 78 gets a formant near 481, a yelp at
                // 620 one near 1186.
                var formant = 380 + pitch * 1.3f;
                for (var at = 0f; at < seconds; )
                {
                    var progress = at / seconds;
                    // The square root puts the loudest point a quarter of the way in. The first
                    // pulse, at progress 0, has no strength.
                    var strength = gain * MathF.Sin(MathF.PI * MathF.Sqrt(progress));
                    voice.Strike(at, formant, 0.014f, strength);
                    voice.Strike(at, formant * 2.1f, 0.009f, strength * 0.5f);
                    // Rasp widens the jitter of the pulse spacing: 0.5 gives factors from 0.8 to
                    // 1.2, 0.1 just 0.96 to 1.04. It has to stay below 2.5 to keep the step
                    // positive.
                    at +=
                        voice.Random.Range(1 - rasp * 0.4f, 1 + rasp * 0.4f) / (pitch * float.Lerp(1, fall, progress));
                }
                // The two durations add up to the length of the voice, and rougher voices get more
                // breath.
                voice.Rustle(0, seconds * 0.25f, seconds * 0.75f, 250, 1800, rasp * gain * 1.25f);
            }
        );

    /// <summary>
    /// Clicks that quicken and rise in pitch, as under growing tension. The clip runs 0.1 s longer
    /// than the clicks so the last one can ring out.
    /// </summary>
    static AudioClip Ratchet(int seed, int clicks, float seconds, float from, float to) =>
        SoundSketch.Clip(
            seconds + 0.1,
            seed,
            ratchet =>
            {
                // The counter is a float so that i / clicks is a fraction; with an int, every
                // click would land at time 0.
                for (var i = 0f; i < clicks; i++)
                {
                    // The exponent below 1 shrinks the gaps: for BowDraw they go from about 54 ms
                    // to 26 ms. The last click comes before the end and just short of the final
                    // pitch.
                    var at = seconds * MathF.Pow(i / clicks, 0.8f);
                    ratchet.Strike(at, float.Lerp(from, to, i / clicks), 0.03f, 0.2f);
                    ratchet.Rustle(at, 0.001f, 0.012f, 1200, 5000, 0.2f);
                }
            }
        );

    /// <summary>
    /// A gunshot from three layers that start together: a bright crack, a low noise body lasting
    /// for the given seconds, and a thump at the given pitch. The clip is twice that long to hold
    /// the reverb.
    /// </summary>
    static AudioClip Report(int seed, float pitch, float seconds, float gain) =>
        SoundSketch.Clip(
            seconds * 2,
            seed,
            shot =>
            {
                shot.Rustle(0, 0.001f, 0.04f, 800, 9000, 0.9f * gain);
                shot.Rustle(0, 0.002f, seconds, 80, 1200, gain);
                shot.Strike(0, pitch, seconds * 0.6f, 0.4f * gain, bend: 2);
                shot.Reverb(0.15f, seconds * 1.5f);
                shot.Level = 0.65f;
            }
        );
}
