/*
 * Defines the particle looks for hits, breath, dust and similar effects, and registers templates
 * that build their emitters on demand. Looks are derived from one another using "with", so a
 * change to Debris also reaches the blood and the stream, and one to Puff reaches Dust. Static
 * initializers run in textual order, which is why Fading stands above Debris and Puff above Dust.
 * CharacterViews.AddEffect refers to templates by the ids used in Register, so the two must agree.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Effects;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Particle effects on characters and their equipment. Emitters shoot along their local y axis.</summary>
static class CharacterEffects
{
    /// <summary>
    /// Used as growth over a particle's life: solid pieces vanish by shrinking, since their
    /// material does not blend.
    /// </summary>
    static readonly Curve Fading = Curve.Smooth([(0, 1), (0.7f, 0.9f), (1, 0)]);

    /// <summary>A one-shot spray of small solid pieces.</summary>
    public static ParticleLook Debris { get; } =
        new()
        {
            Mesh = Shard(),
            Material = new Material("lit", "debris"),
            Loops = false,
            Duration = 0.1f,
            Bursts = [new Burst(0, 12)],
            Life = (0.45f, 0.8f),
            Size = (0.05f, 0.12f),
            Speed = (1.2f, 3),
            Spread = 70,
            Spin = (-500, 500),
            Acceleration = new Vector3(0, -9, 0),
            Growth = Fading,
            Colors = Gradient.Of(Timber.Wood, Palette.Stone),
        };

    /// <summary>A one-shot cloud.</summary>
    public static ParticleLook Puff { get; } =
        ParticleLooks.Smoke with
        {
            Prewarm = false,
            Loops = false,
            Duration = 0.1f,
            Rate = 0,
            Bursts = [new Burst(0, 8)],
            Life = (0.5f, 0.9f),
            Size = (0.4f, 0.7f),
            Spread = 60,
            Drag = 2,
        };

    /// <summary>Raised by what falls, breaks or is put down.</summary>
    public static ParticleLook Dust { get; } =
        Puff with
        {
            Bursts = [new Burst(0, 10)],
            Life = (0.6f, 1.1f),
            Size = (0.5f, 0.9f),
            Speed = (0.5f, 1.4f),
            Spread = 85,
            Colors = new Gradient(
                (0, Color.FromHex("#B9A98A").WithAlpha(0.7f)),
                (1, Color.FromHex("#A59B84").WithAlpha(0.3f))
            ),
        };

    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(SfxInstanceController.TemplateFolder + "blood", BuildHit);
        // With a rate of 0 the bursts are the sole source: three wisps and, slightly later, two
        // more, then a pause for the rest of the 3 s duration.
        Add(
            "breath",
            Wisp(Palette.Snow, 0.3f) with
            {
                Duration = 3,
                Rate = 0,
                Bursts = [new Burst(0, 3), new Burst(0.2f, 2)],
                Size = (0.12f, 0.22f),
                Speed = (0.2f, 0.4f),
            }
        );
        Add(
            "stink",
            Wisp(Palette.Moss * 1.3f, 0.45f) with
            {
                Rate = 5,
                Size = (0.35f, 0.6f),
                Speed = (0.3f, 0.6f),
                Area = new Vector3(0.25f),
            }
        );
        // Turns the one-shot spray into a steady jet: the burst is emptied, and 50 drops a second
        // living 0.45 s keep about 22 in the air. Debris's downward acceleration of 9 still
        // applies and pulls a drop down by about 0.9 in that time, close to the height of the
        // anchor it is given in CharacterViews.
        Add(
            "stream",
            Debris with
            {
                Loops = true,
                Bursts = [],
                Rate = 50,
                Life = 0.45f,
                Size = 0.028f,
                Speed = (1.5f, 1.7f),
                Spread = 2,
                Colors = new Gradient((0, Palette.Amber)),
            }
        );
        Add(
            "dizzy",
            ParticleLooks.Sparks with
            {
                Prewarm = false,
                Rate = 18,
                Life = 0.5f,
                Size = 0.07f,
                Speed = 0.3f,
                Spread = 90,
                Stretch = 0,
                WindFactor = 0,
            }
        );

        // Emits for one second and then stops, about 130 embers in all, spread over a flat square
        // instead of a point.
        Add(
            "rising_embers",
            ParticleLooks.Sparks with
            {
                Prewarm = false,
                Loops = false,
                Duration = 1,
                Rate = 130,
                Size = (0.05f, 0.09f),
                Speed = (1.4f, 3),
                Area = new Vector3(1.3f, 0, 1.3f),
                WindFactor = 0.2f,
            }
        );

        // The lambda runs when the template is built, so each build gets a new emitter while the
        // look is shared.
        void Add(string id, ParticleLook look) =>
            assets.AddTemplate(SfxInstanceController.TemplateFolder + id, () => Emitter(id, look).Object);
    }

    public static Particles Emitter(string name, ParticleLook look) =>
        new SceneObject(name).AddComponent(new Particles(look) { CastsShadow = false });

    /// <summary>A short star at the point of contact, and blood.</summary>
    static SceneObject BuildHit()
    {
        var blood = Emitter(
            "blood",
            Debris with
            {
                Bursts = [new Burst(0, 16)],
                Size = (0.06f, 0.13f),
                Speed = (1.8f, 4),
                Colors = Gradient.Of(Color.FromHex("#B8362C"), Color.FromHex("#6E211C")),
            }
        );
        // A single particle that lives 0.11 s. Without the depth test it shows even when the point
        // of contact lies inside the body.
        var star = new ParticleLook
        {
            Mesh = TemplateParts.Shared("impact", Star),
            Material = new Material("unlit", "impact") { Blend = Blend.Transparent, TestsDepth = false },
            FacesCamera = true,
            Loops = false,
            Duration = 0.05f,
            Bursts = [new Burst(0, 1)],
            Life = 0.11f,
            Size = 1.5f,
            Speed = 0,
            Growth = Curve.Smooth([(0, 0.4f), (0.4f, 1), (1, 0.3f)]),
            Colors = new Gradient((0, Color.FromHex("#FFF6E0")), (1, Palette.Amber)),
        };
        // Parented to the blood, so one template carries both and they are placed and removed
        // together.
        Emitter("star", star).Object.SetParent(blood.Object);
        return blood.Object;
    }

    /// <summary>Seven uneven spikes around a small core.</summary>
    static void Star(MeshBuilder builder)
    {
        const int spikes = 7;
        // Tip radii cycle through 0.30, 0.39 and 0.48. The base corners lie half a step to either
        // side, so neighbouring spikes share a corner.
        for (var i = 0; i < spikes; i++)
            builder.Triangle(At(i - 0.5f, 0.11f), At(i, i % 3 * 0.09f + 0.3f), At(i + 0.5f, 0.11f));
        // Uses the same corners as the spikes' bases, so no gap shows, and goes round in the same
        // direction, so all faces point the same way.
        builder.Polygon([.. Enumerable.Range(0, spikes).Select(static i => At(i + 0.5f, 0.11f))]);

        static Vector3 At(float spike, float radius)
        {
            // Spike 0 points up and the rest follow clockwise. Fractions are allowed, and -0.5
            // lands on the same point as 6.5.
            var (sin, cos) = MathF.SinCos(spike * MathF.Tau / spikes);
            return new Vector3(sin, cos, 0) * radius;
        }
    }

    /// <summary>
    /// Opacity starts and ends at 0 and peaks a fifth of the way through, so wisps neither pop in
    /// nor cut off. Prewarm is off, so none are in the air when the effect starts.
    /// </summary>
    static ParticleLook Wisp(Color color, float opacity) =>
        ParticleLooks.Smoke with
        {
            Prewarm = false,
            Life = (0.9f, 1.5f),
            Area = default,
            Spread = 20,
            WindFactor = 0.2f,
            Colors = new Gradient((0, color.WithAlpha(0)), (0.2f, color.WithAlpha(opacity)), (1, color.WithAlpha(0))),
        };

    static Mesh Shard()
    {
        var shard = new MeshBuilder();
        // About one unit across, so that a look's Size is roughly the width of the piece.
        shard.Ball(default, new Vector3(1, 0.6f, 0.8f), detail: 0);
        return shard.Build("shard");
    }
}
