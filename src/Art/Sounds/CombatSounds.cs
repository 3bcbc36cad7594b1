using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>Weapons, and the voices of those who fight.</summary>
static class CombatSounds
{
    public const int Variants = 3;

    public static AudioClip BowDraw { get; } = Ratchet(900, clicks: 16, seconds: 0.5f, from: 260, to: 520);

    public static AudioClip Crank { get; } = Ratchet(901, clicks: 12, seconds: 0.8f, from: 900, to: 1500);

    public static AudioClip DryFire { get; } = Ratchet(902, clicks: 2, seconds: 0.08f, from: 1800, to: 1300);

    public static AudioClip BowRelease { get; } =
        SoundSketch.Clip(
            0.5,
            903,
            static bow =>
            {
                bow.Pluck(0, 118, 0.3f, 0.7f, brightness: 0.4f);
                bow.Strike(0, 190, 0.06f, 0.4f, bend: 1);
                bow.Rustle(0.01f, 0.03f, 0.22f, 1800, 6000, 0.4f);
            }
        );

    public static AudioClip Shot { get; } = Report(904, pitch: 62, seconds: 0.5f);

    public static AudioClip LightShot { get; } = Report(905, pitch: 120, seconds: 0.16f);

    public static AudioClip Spores { get; } =
        SoundSketch.Clip(
            0.9,
            906,
            static puff =>
            {
                puff.Strike(0, 90, 0.15f, 0.6f, bend: 2.5f);
                puff.Rustle(0, 0.01f, 0.7f, 300, 2600, 0.9f);
            }
        );

    public static AudioClip Hiss { get; } =
        SoundSketch.Clip(1.2, 907, static hiss => hiss.Rustle(0, 0.5f, 0.6f, 2500, 8000, 0.4f));

    /// <summary>Swells for about as long as a wind-up takes.</summary>
    public static AudioClip Swing(int variant) =>
        SoundSketch.Clip(
            0.6,
            910 + variant,
            swing =>
            {
                swing.Rustle(0.15f, 0.17f, 0.14f, 350 + 90 * variant, 1300 + 250 * variant, 0.7f);
                swing.Rustle(0.24f, 0.08f, 0.08f, 1500, 4200, 0.2f);
            }
        );

    public static AudioClip Growl(int variant) => Voice(920 + variant, 0.8f, 78 + 9 * variant, fall: 0.85f, rasp: 0.5f);

    public static AudioClip Yelp(int variant) =>
        Voice(930 + variant, 0.22f, 620 + 70 * variant, fall: 0.6f, rasp: 0.1f);

    public static AudioClip Snort(int variant) =>
        Voice(940 + variant, 0.3f, 105 + 14 * variant, fall: 0.6f, rasp: 0.8f);

    public static AudioClip ManHurt(int variant) =>
        Voice(950 + variant, 0.2f, 135 + 12 * variant, fall: 0.72f, rasp: 0.2f);

    public static AudioClip WomanHurt(int variant) =>
        Voice(960 + variant, 0.2f, 260 + 20 * variant, fall: 0.78f, rasp: 0.15f);

    /// <summary>A train of throat pulses, each ringing at two formants, over breath noise.</summary>
    static AudioClip Voice(int seed, float seconds, float pitch, float fall, float rasp) =>
        SoundSketch.Clip(
            seconds + 0.1,
            seed,
            voice =>
            {
                var formant = 380 + pitch * 1.3f;
                for (var at = 0f; at < seconds; )
                {
                    var progress = at / seconds;
                    var gain = 0.4f * MathF.Sin(MathF.PI * MathF.Sqrt(progress));
                    voice.Strike(at, formant, 0.014f, gain);
                    voice.Strike(at, formant * 2.1f, 0.009f, gain * 0.5f);
                    at +=
                        voice.Random.Range(1 - rasp * 0.4f, 1 + rasp * 0.4f) / (pitch * float.Lerp(1, fall, progress));
                }
                voice.Rustle(0, seconds * 0.25f, seconds * 0.75f, 250, 1800, rasp * 0.5f);
            }
        );

    static AudioClip Ratchet(int seed, int clicks, float seconds, float from, float to) =>
        SoundSketch.Clip(
            seconds + 0.1,
            seed,
            ratchet =>
            {
                for (var i = 0f; i < clicks; i++)
                {
                    var at = seconds * MathF.Pow(i / clicks, 0.8f);
                    ratchet.Strike(at, float.Lerp(from, to, i / clicks), 0.03f, 0.2f);
                    ratchet.Rustle(at, 0.001f, 0.012f, 1200, 5000, 0.2f);
                }
            }
        );

    static AudioClip Report(int seed, float pitch, float seconds) =>
        SoundSketch.Clip(
            seconds * 2,
            seed,
            shot =>
            {
                shot.Rustle(0, 0.001f, 0.04f, 800, 9000, 0.9f);
                shot.Rustle(0, 0.002f, seconds, 80, 1200, 1);
                shot.Strike(0, pitch, seconds * 0.6f, 0.5f, bend: 2);
                shot.Reverb(0.15f, seconds * 1.5f);
            }
        );
}
