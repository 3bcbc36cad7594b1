/*
 * Registers the mire's woods, mist, entrance mark and two alternative centrepieces, a stilt hut
 * and a beast's ribs, and adds a template for gas vents. The registered lambdas lay out a decor
 * and take their shapes from the mesh builders below, while the static particle looks supply mist
 * and gas. Both centrepieces finish with AddWisps, so they have the same drifting lights and lamp.
 * The great ribs keep their colliders apart from their mesh, so a change to one has to be carried
 * over to the other.
 */
using System.Numerics;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations.Places;

/// <summary>A misty swamp with gas vents. One layout has a sunken stilt hut, the other the ribs of a great beast.</summary>
static class BlackMire
{
    static readonly Color Rotten = Color.FromHex("#68645A");
    static readonly Color Wisp = Color.FromHex("#9CF0C8");

    /// <summary>Shaded per vertex: large translucent sprites are what costs a software renderer most.</summary>
    static readonly Material Vapour = new("haze", "vapour") { Blend = Blend.Transparent };

    /// <summary>
    /// Static fields are initialised in the order they are written, so this must stay below Vapour,
    /// or Material would be null. A rate of 0.3 over a life of 14 keeps only about four of these
    /// large sprites alive at once.
    /// </summary>
    static readonly ParticleLook Mist = new()
    {
        Mesh = TemplateParts.Shared("wisp", Wisps),
        Material = Vapour,
        FacesCamera = true,
        Prewarm = true,
        Rate = 0.3f,
        Life = 14,
        Size = (3, 5),
        Speed = 0,
        Area = new Vector3(6, 0, 6),
        WindFactor = 0.25f,
        Colors = Fading(Color.FromHex("#C8D4CC"), 0.13f),
    };

    /// <summary>
    /// Only the listed values replace those of the shared smoke look, which itself stays unchanged.
    /// About twelve puffs are alive at a time, at a rate of 5 and a mean life of 2.4.
    /// </summary>
    static readonly ParticleLook Gas = ParticleLooks.Smoke with
    {
        Rate = 5,
        Life = (2, 2.8f),
        Size = (0.9f, 1.6f),
        Speed = (0.4f, 0.6f),
        Area = new Vector3(0.6f, 0, 0.6f),
        WindFactor = 0.25f,
        Colors = new Gradient(
            (0, Color.FromHex("#D4E860").WithAlpha(0.6f)),
            (1, Color.FromHex("#A8BC58").WithAlpha(0.35f))
        ),
    };

    public static void Register(AssetLibrary assets)
    {
        Surroundings.Register(
            assets,
            "mire_woods",
            static () =>
                new(
                    [MirePlants.DeadTree(1), MirePlants.DeadTree(2), Forest.Spruces[1]],
                    [MirePlants.Sedge(3), Forest.Undergrowth[0]],
                    []
                )
                {
                    Thicket = [MirePlants.Sedge(5), MirePlants.Sedge(6), Forest.Undergrowth[0]],
                    ThicketSize = (12, 26),
                    Shade = 1,
                }
        );
        Decor.Register(
            assets,
            "mire_mist",
            static decor =>
            {
                decor.Root.AddChild("mist", new Vector3(0, 1.7f, 0)).AddComponent(new Particles(Mist));
                decor.Root.AddComponent<WaterPlants>();
            }
        );
        Decor.Register(
            assets,
            "stilt_hut",
            static decor =>
            {
                decor.AddSolid(TemplateParts.Shared("stilt hut", Hut), size: new Vector2(4.4f));
                decor.Add(TemplateParts.Shared("boardwalk", Boardwalk));
                decor.KeepClear(0, -2, 9, 14);
                AddWisps(decor);
            }
        );
        Decor.Register(
            assets,
            "great_ribs",
            static decor =>
            {
                decor.Add(TemplateParts.Shared("great ribs", Ribs));
                // The mesh is added without being solid, so each rib gets its own column. Integer
                // division turns i into the rib and the remainder into the side: i = 5 is rib 2 at
                // x -0.6 on the +z side. The x formula has to match the one in Ribs.
                for (var i = 0; i < 12; i++)
                    decor.Root.AddSolidColumn(0.25f, 2, new Vector3(i / 2 * 1.3f - 3.2f, 0, (i % 2 * 2 - 1) * 2.2f));
                // One box stands in for the skull around x 5.8. The tusks reach on to x 8.6 and
                // get no collider.
                decor.Root.AddSolidBox(new Vector3(2.6f, 2, 1.8f), new Vector3(5.8f, 0, 0));
                decor.KeepClear(1, 0, 14, 10);
                AddWisps(decor);
            }
        );
        Decor.Register(
            assets,
            "mire_warning",
            static decor => decor.AddEntranceMark(-25, "mire warning", EntranceMarks.Mire)
        );
        assets.AddTemplate("Decor/gas_vent", GasVent);
    }

    /// <summary>
    /// Builds the whole object each time the template is made. The trigger collider is stored in
    /// the same container that the damage controller receives, and this is done before Finish is
    /// called with that controller.
    /// </summary>
    static SceneObject GasVent()
    {
        var decor = new Decor("gas vent");
        decor.Add(
            TemplateParts.Shared(
                "gas vent",
                static builder =>
                {
                    builder.Color = Color.FromHex("#4A4430");
                    builder.Lathe([new(1.2f, -0.1f), new(0.6f, 0.5f), new(0.42f, 0.52f)], 8, capped: false);
                    builder.Color = Color.FromHex("#C0D048");
                    // This profile starts at the radius and height where the cone ended, 0.42 and
                    // 0.52, so the yellow bowl joins the rim and dips to 0.44 in the middle.
                    builder.Lathe([new(0.42f, 0.52f), new(0, 0.44f)], 8, capped: false);
                    builder.Shake(0.07f, 2);
                }
            )
        );
        decor.Root.AddChild("gas", new Vector3(0, 0.9f, 0)).AddComponent(new Particles(Gas));
        decor.Container.Collider = decor.Root.AddComponent(new SphereCollider { IsTrigger = true });
        // As wide as the gas, which is a trigger and blocks nothing.
        decor.Root.AddNavigationObstacle(new Vector3(3, 2, 3), isRound: true);
        decor.KeepClear(0, 0, 4, 4);
        return decor.Finish(new LocationDamageTriggerController { Container = decor.Container });
    }

    static void AddWisps(Decor decor)
    {
        // The colour is the same from start to end, so the lights appear and vanish by growing
        // from zero and shrinking back to it.
        var look = ParticleLooks.Snow with
        {
            Material = TemplateParts.Emissive,
            Rate = 2.5f,
            Life = 6,
            Size = (0.08f, 0.15f),
            Speed = 0.1f,
            Area = new Vector3(5, 0.6f, 5),
            WindFactor = 0,
            Growth = Curve.Smooth([(0, 0), (0.3f, 1), (0.7f, 1), (1, 0)]),
            Colors = Gradient.Of(Wisp, Wisp),
        };
        decor.Root.AddChild("wisps", new Vector3(0, 1.4f, 0)).AddComponent(new Particles(look));
        // The position serves both layouts: it lies in front of the hut's door, and just outside
        // the third rib on the -z side.
        decor.Root.AddLamp(new Vector3(-0.5f, 1.8f, -2.6f), Wisp, 8, 1.4f);
    }

    static void Hut(MeshBuilder builder)
    {
        // Held until the method returns, so that every part leans as one body.
        using var lean = builder.At(default, new Vector3(4, 0, 7));
        builder.Color = Rotten * 0.7f;
        // Six stilts start below the ground and pass through the floor at height 1, ending at 1.7.
        foreach (var x in (ReadOnlySpan<float>)[-1.9f, 1.9f])
        foreach (var z in (ReadOnlySpan<float>)[-2, 0, 2])
            builder.Post(new Vector3(x, -0.6f, z), new Vector3(x, 1.7f, z), 0.14f, 0.11f);
        Landmarks.Planks(builder, new Vector3(0, 1, 0), 4.2f, 4.4f, Rotten * 1.15f);
        // The outer transform turns about the middle of the room; the inner one then moves 1.4 out
        // and tips the flat planks upright. Swapping them would break the square. The 1.8 high
        // walls centred at 1.9 run from the floor at 1 to the gable at 2.8.
        for (var side = 0; side < 4; side++)
            using (builder.At(new Vector3(0, 1.9f, 0.5f), new Vector3(0, side * 90, 0)))
            using (builder.At(new Vector3(0, 0, -1.4f), new Vector3(-90, 0, 0)))
                Landmarks.Planks(builder, default, 2.9f, 1.8f, Rotten);
        builder.Color = Rotten * 0.9f;
        using (builder.At(new Vector3(0, 2.8f, 0.5f)))
            builder.Extrude([new(-1.4f, 0), new(0, 0.95f), new(1.4f, 0)], 2.8f);
        Landmarks.GableRoof(builder, new Vector3(0, 3.85f, 0.6f), 2.3f, 3.3f, Color.FromHex("#566844"));
        builder.Color = Color.FromHex("#141A18");
        // The front wall stands at z 0.5 - 1.4 = -0.9, so the door and the lit window at -0.95 lie
        // just in front of it. The side window does the same at x -1.45, beside the wall at -1.4.
        builder.Box(new Vector3(-0.4f, 1.75f, -0.95f), new Vector3(0.8f, 1.45f, 0.06f));
        builder.Color = Wisp;
        builder.Box(new Vector3(0.75f, 2, -0.95f), new Vector3(0.45f, 0.45f, 0.06f));
        builder.Box(new Vector3(-1.45f, 2, 0.3f), new Vector3(0.06f, 0.45f, 0.6f));
    }

    static void Boardwalk(MeshBuilder builder)
    {
        // Sine and cosine of the index give a crooked path that is the same on every build.
        // Sections 1.45 long are set 1.7 apart, from z -3.2 to -10, which leaves gaps between
        // them.
        for (var i = 0; i < 5; i++)
            using (
                builder.At(
                    new Vector3(-0.4f + MathF.Sin(i) * 0.5f, 0.15f, -3.2f - i * 1.7f),
                    new Vector3(i % 2 * 5 - 2, MathF.Cos(i) * -16, 0)
                )
            )
                Landmarks.Planks(builder, default, 1.3f, 1.45f, Rotten * 1.1f);
    }

    static void Ribs(MeshBuilder builder)
    {
        var bone = Color.FromHex("#CCC6AC");
        for (var i = 0; i < 6; i++)
        {
            // The sine arches the back: heights run from about 3.1 up to 3.9 at the third rib and
            // down to 2.9 at the last. The x positions are repeated by the colliders in Register.
            var (x, height) = (i * 1.3f - 3.2f, 2.6f + MathF.Sin(i * 0.5f + 0.4f) * 1.3f);
            builder.Color = bone * (0.9f + i % 2 * 0.1f);
            builder.Rock(new Vector3(x, 0.1f, 0), new Vector3(1, 0.6f, 0.8f), i, detail: 0);
            // Each pair starts below the ground, bulges to 2.4 from the spine line and ends 0.8
            // from it, so the tips don't meet.
            foreach (var side in (ReadOnlySpan<float>)[-1, 1])
                builder.Tube(
                    [
                        new(x, -0.3f, side * 1.9f),
                        new(x, height * 0.35f, side * 2.4f),
                        new(x - 0.15f, height * 0.75f, side * 1.9f),
                        new(x - 0.4f, height, side * 0.8f),
                    ],
                    [0.27f, 0.23f, 0.16f, 0.04f],
                    5
                );
        }
        builder.Rock(new Vector3(5.6f, 0.6f, 0), new Vector3(3, 2.2f, 2.3f), 8, 0.12f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            builder.Tube(
                [
                    new(6.2f, 0.4f, side * 0.6f),
                    new(7.6f, 0.3f, side * 1.5f),
                    new(8.6f, 1.2f, side * 1.5f),
                    new(8.5f, 2.3f, side * 0.7f),
                ],
                [0.25f, 0.22f, 0.15f, 0.02f],
                5
            );
        // Moss is strongest at the ground and gone at a height of about 0.61. The eye sockets are
        // added afterwards, so that they stay evenly dark.
        builder.Paint(static (at, _, color) => Color.Lerp(Palette.Moss * 0.8f, color, at.Y * 0.9f + 0.45f));
        builder.Color = Palette.Slate * 0.6f;
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            builder.Ball(new Vector3(5.8f, 0.95f, side * 0.72f), new Vector3(0.65f), detail: 0);
    }

    /// <summary>
    /// Keeps the colour and varies only the opacity, so sprites neither pop in nor out. Over the
    /// mist's life of 14 that is 4.2 to fade in, 5.6 steady and 4.2 to fade out.
    /// </summary>
    static Gradient Fading(Color color, float alpha) =>
        new(
            (0, color.WithAlpha(0)),
            (0.3f, color.WithAlpha(alpha)),
            (0.7f, color.WithAlpha(alpha)),
            (1, color.WithAlpha(0))
        );

    /// <summary>A flat, faceted puff that is clear at its rim.</summary>
    static void Wisps(MeshBuilder builder)
    {
        const int sides = 7;
        var rim = Enumerable
            .Range(0, sides)
            .Select(static i =>
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / sides);
                // The remainder varies the radius between 0.42 and 0.51 for an uneven edge,
                // without any random numbers.
                return new Vector3(cos, sin * 0.6f, 0) * (0.42f + i * 3 % 4 * 0.03f);
            })
            .ToArray();
        for (var i = 0; i < sides; i++)
        {
            // The remainder joins the last corner back to the first, closing the fan.
            var next = rim[(i + 1) % sides];
            builder.Triangle(new(0.05f, 0.06f, 0), next, rim[i]);
        }
        // The limit of 0.2 has to separate the hub from the rim. The hub lies about 0.08 from the
        // origin and gets full opacity, while even a flattened rim corner is more than 0.25 away
        // and becomes clear.
        builder.Paint(static (at, _, color) => color.WithAlpha(at.Length() < 0.2f ? 1 : 0));
    }
}
