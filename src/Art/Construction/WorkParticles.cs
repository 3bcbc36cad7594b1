/*
 * Derives three particle looks from the shared smoke and sparks by overriding some of their
 * values. Pollen copies Sawdust, so it must stay below it, as static initializers run in textual
 * order.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Construction;

/// <summary>Particles that show a station at work.</summary>
static class WorkParticles
{
    /// <summary>
    /// Fades in from nothing to 0.45 alpha over the first fifth of its life, then out again, so
    /// puffs neither pop up nor vanish abruptly.
    /// </summary>
    public static ParticleLook Steam { get; } =
        ParticleLooks.Smoke with
        {
            Life = (1.2f, 2),
            Speed = (0.4f, 0.7f),
            Colors = new Gradient(
                (0, Palette.Snow.WithAlpha(0)),
                (0.2f, Palette.Snow.WithAlpha(0.45f)),
                (1, Palette.Snow.WithAlpha(0))
            ),
        };

    public static ParticleLook Sawdust { get; } =
        ParticleLooks.Sparks with
        {
            Material = new Material("unlit", "sawdust"),
            Rate = 22,
            Life = (0.4f, 0.6f),
            Size = (0.04f, 0.07f),
            Speed = (0.3f, 0.7f),
            Spread = 120,
            Stretch = 0,
            Acceleration = new Vector3(0, -5, 0),
            Colors = new Gradient((0, Timber.Cut), (1, Timber.Cut)),
        };

    /// <summary>
    /// Keeps the material, size, spread and stretch of Sawdust, so changes to those show here too.
    /// Zero acceleration cancels its fall.
    /// </summary>
    public static ParticleLook Pollen { get; } =
        Sawdust with
        {
            Rate = 4,
            Life = (1.5f, 2.5f),
            Speed = (0.05f, 0.2f),
            Area = new Vector3(0.6f, 0.1f, 0.6f),
            Acceleration = default,
            Colors = new Gradient((0, Palette.Bone), (1, Carpentry.Straw)),
        };
}
