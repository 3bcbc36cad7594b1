/*
 * Synthesises the vault's clips on first read and keeps each in its property's backing field, so
 * later reads return the same object. Blow lays down steady noise, while Strike and Whistle add
 * separate events. The alarm plays once; the others loop.
 */
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>The machines and air of the Seed Vault.</summary>
static class VaultSounds
{
    /// <summary>A low draught with dripping water.</summary>
    public static AudioClip Depths =>
        field ??= SoundSketch.Stereo(
            12,
            2400,
            static air =>
            {
                air.Blow(35, 190, 1, static _ => 1);
                // The negative bend starts each drop at 0.6 of its pitch and lets it rise.
                for (var i = 0; i < 11; i++)
                    air.Strike(
                        air.Random.Value * 11,
                        air.Random.Range(700f, 1500f),
                        0.09f,
                        0.1f,
                        air.Random.Range(-0.8f, 0.8f),
                        bend: -0.4f
                    );
                air.Reverb(0.5f, 2.8f);
            }
        );

    public static AudioClip Generator =>
        field ??= SoundSketch.Clip(
            1,
            2401,
            static engine =>
            {
                engine.Blow(60, 420, 0.4f, static _ => 1);
                // Six beats a sixth of a second apart, alternating 56 and 63 Hz, keep both spacing
                // and alternation intact across the one-second seam.
                for (var i = 0; i < 6; i++)
                    engine.Strike(i / 6f, 56 + i % 2 * 7, 0.12f, 0.45f, bend: 0.5f);
            },
            loops: true
        );

    public static AudioClip Steam =>
        field ??= SoundSketch.Clip(6, 2402, static steam => steam.Blow(800, 3500, 0.3f, static _ => 1), loops: true);

    public static AudioClip Alarm =>
        field ??= SoundSketch.Clip(
            3.4,
            2403,
            static siren =>
            {
                // The last sweep ends at 2.5 seconds, leaving 0.9 for the reverb tail.
                for (var i = 0; i < 3; i++)
                    siren.Whistle(i * 0.9f, 0.7f, 330, 620, 0.25f);
                siren.Reverb(0.4f, 1.6f);
            }
        );
}
