using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Particle presets, all of small faceted meshes. Customise one with a with-expression.
/// </summary>
public static class ParticleLooks
{
    static readonly Curve Swelling = Curve.Smooth([(0, 0.25f), (0.25f, 1), (1, 0)]);
    static readonly Curve Shrinking = Curve.Smooth([(0, 1), (0.6f, 0.8f), (1, 0)]);

    public static ParticleLook Fire { get; } =
        new()
        {
            Mesh = Drop(),
            Material = new Material("unlit", "fire") { Glow = 0.4f },
            IsUpright = true,
            Rate = 30,
            Prewarm = true,
            Life = (0.45f, 0.9f),
            Size = (0.4f, 0.75f),
            Speed = (0.8f, 1.5f),
            Spread = 8,
            Area = new Vector3(0.2f, 0.03f, 0.2f),
            Spin = (-160, 160),
            WindFactor = 0.15f,
            Turbulence = 0.2f,
            Growth = Swelling,
            Colors = new Gradient(
                (0, Color.FromHex("#FFD98A")),
                (0.3f, Palette.Amber),
                (0.65f, Color.FromHex("#D9622B")),
                (1, Palette.Rust)
            ),
        };

    /// <summary>Faceted smoke. Change its colours for steam, dust and spores.</summary>
    public static ParticleLook Smoke { get; } =
        new()
        {
            Mesh = Puff(),
            Material = new Material("lit", "smoke") { Blend = Blend.Transparent },
            Rate = 6,
            Prewarm = true,
            Life = (3, 4.5f),
            Size = (0.7f, 1.3f),
            Speed = (0.8f, 1.2f),
            Spread = 6,
            Area = new Vector3(0.12f, 0, 0.12f),
            Spin = (-40, 40),
            WindFactor = 0.6f,
            Turbulence = 0.2f,
            Growth = Curve.Smooth([(0, 0.15f), (0.25f, 0.5f), (0.7f, 0.75f), (1, 0)]),
            Colors = new Gradient(
                (0, Color.Lerp(Palette.Slate, Palette.Stone, 0.5f).WithAlpha(0.5f)),
                (0.35f, (Palette.Stone * 1.1f).WithAlpha(0.34f)),
                (1, (Palette.Stone * 1.25f).WithAlpha(0.2f))
            ),
        };

    public static ParticleLook Sparks { get; } =
        new()
        {
            Mesh = Mesh.Square,
            Material = new Material("unlit", "sparks") { Glow = 0.8f, VisibleSides = Sides.Both },
            Rate = 7,
            Prewarm = true,
            Life = (0.8f, 2.2f),
            Size = (0.016f, 0.034f),
            Speed = (1.2f, 2.6f),
            Spread = 18,
            Area = new Vector3(0.2f, 0, 0.2f),
            Drag = 0.5f,
            WindFactor = 0.7f,
            Turbulence = 0.7f,
            Stretch = 0.025f,
            Growth = Shrinking,
            Colors = Gradient.Of(Palette.Amber, Palette.Rust),
        };

    /// <summary>Place the emitter 8 m above the player.</summary>
    public static ParticleLook Snow { get; } =
        new()
        {
            Mesh = Flake(),
            Material = new Material("unlit", "snow"),
            Rate = 130,
            Prewarm = true,
            MaxParticles = 1500,
            Life = 8,
            Size = (0.03f, 0.07f),
            Speed = (-1.2f, -0.8f),
            Spread = 4,
            Area = new Vector3(14, 0.5f, 14),
            Spin = (-90, 90),
            WindFactor = 0.5f,
            Turbulence = 0.4f,
            Colors = new Gradient((0, Palette.Snow)),
        };

    /// <summary>Teardrop shape.</summary>
    static Mesh Drop()
    {
        var builder = new MeshBuilder();
        builder.Lathe([new(0, -0.4f), new(0.3f, -0.12f), new(0.17f, 0.25f), new(0, 0.75f)], 5, capped: false);
        return builder.Build("drop");
    }

    static Mesh Flake()
    {
        var builder = new MeshBuilder();
        builder.Ball(default, Vector3.One, detail: 0);
        return builder.Build("flake");
    }

    /// <summary>A lump with 36 facets.</summary>
    static Mesh Puff()
    {
        var builder = new MeshBuilder();
        builder.Lathe([new(0, -0.46f), new(0.38f, -0.27f), new(0.5f, 0.06f), new(0.32f, 0.38f), new(0, 0.5f)], 6);
        builder.Shake(0.07f, 3);
        return builder.Build("puff");
    }
}
