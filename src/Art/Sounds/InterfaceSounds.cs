using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

/// <summary>Small pieces of wood and bone: never metal, never a beep.</summary>
static class InterfaceSounds
{
    public static AudioClip Click { get; } =
        SoundSketch.Clip(
            0.12,
            900,
            static click =>
            {
                click.Strike(0, 640, 0.06f, 0.3f, bend: 0.3f);
                click.Strike(0, 1510, 0.03f, 0.14f);
                click.Rustle(0, 0.001f, 0.012f, 1500, 7000, 0.3f);
            }
        );

    public static AudioClip Hover { get; } =
        SoundSketch.Clip(
            0.08,
            901,
            static hover =>
            {
                hover.Strike(0, 980, 0.035f, 0.07f);
                hover.Rustle(0, 0.002f, 0.012f, 2500, 8000, 0.06f);
            }
        );

    /// <summary>A panel slides open, or closed.</summary>
    public static AudioClip Panel { get; } =
        SoundSketch.Clip(
            0.35,
            902,
            static panel =>
            {
                panel.Rustle(0, 0.09f, 0.16f, 500, 3200, 0.34f);
                panel.Strike(0.11f, 196, 0.12f, 0.16f, bend: 0.2f);
            }
        );

    /// <summary>It does not work that way.</summary>
    public static AudioClip Refused { get; } =
        SoundSketch.Clip(
            0.3,
            903,
            static refused =>
            {
                refused.Strike(0, 220, 0.12f, 0.3f);
                refused.Strike(0.09f, 185, 0.18f, 0.32f);
                refused.Rustle(0, 0.001f, 0.02f, 400, 2000, 0.2f);
            }
        );
}
