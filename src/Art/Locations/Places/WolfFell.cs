/*
 * Registers the scenery of a snowy location: its surroundings, several decor pieces and the
 * particle effect of breaking ice. Register passes builders to the asset library, and Den and
 * BrittleIce fill the Decor they are given. Drift, Crag and IceSheet make meshes through
 * TemplateParts.Shared, whose key contains the seed or gap, so a new parameter that changes the
 * shape must enter the key too. BrittleIce refers to the particle template by name, so its id must
 * match the one in Register.
 */
using System.Numerics;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations.Places;

/// <summary>A snowfield below dark crags, with the wolves' den, hung bait and brittle ice.</summary>
static class WolfFell
{
    static readonly Color Ice = Color.FromHex("#9CC4D8");

    /// <summary>Transparent for its order: above footprints, but below contact shadows, target rings and danger zones.</summary>
    static readonly Material IceSurface = new("lit", "brittle ice") { Blend = Blend.Transparent, Order = -24 };

    public static void Register(AssetLibrary assets)
    {
        // The empty clutter list makes Surroundings skip its pass of ground patches. ThicketSize
        // excludes its upper bound, so (1, 2) puts exactly one rib in a group.
        Surroundings.Register(
            assets,
            "snowy_woods",
            static () =>
                new(
                    [.. Forest.Spruces.Select(Trees.Snowed), Crag(1)],
                    [Rocks.SnowMound(4), Rocks.SnowMound(5), Rocks.SnowMound(6), Trees.Snowed(Rocks.Pebbles(5))],
                    []
                )
                {
                    Banks = [Drift(1), Drift(2), Crag(2)],
                    Thicket = [Rocks.Rib(6), Rocks.Rib(9)],
                    ThicketSize = (1, 2),
                    Shade = 1,
                }
        );
        Decor.Register(assets, "wolf_den", Den);
        Decor.Register(
            assets,
            "fell_cairn",
            static decor => decor.AddEntranceMark(-25, "fell cairn", EntranceMarks.Fell)
        );
        Decor.Register(assets, "crag", static decor => decor.AddSolid(Crag(2), scale: 0.7f));
        Decor.Register(assets, "bones", static decor => decor.Add(Landmarks.Bones));
        Decor.Register(assets, "hung_bait", HungBait.Build);
        Decor.Register(assets, "brittle_ice", BrittleIce);
        assets.AddTemplate(
            $"{SfxInstanceController.TemplateFolder}ice_shards",
            static () =>
                new SceneObject("ice shards").AddComponent(new Particles(Gatherables.Burst(Ice * 1.2f, 22))).Object
        );
    }

    /// <summary>Wind-blown snow along x, steep on the lee side.</summary>
    static Mesh Drift(int seed) =>
        TemplateParts.Shared(
            $"drift {seed}",
            builder =>
            {
                builder.Color = Palette.Snow;
                builder.Rock(new Vector3(0, 0, 0), new Vector3(5.5f, 2.4f, 2.4f), seed, 0.1f);
                builder.Rock(new Vector3(2.2f, 0, 0.6f), new Vector3(3.4f, 1.5f, 1.8f), seed + 3, 0.1f);
                // Runs after both rocks so that it tints both. A vertical face (normal.Y = 0)
                // turns fully blue, and the snow colour is reached at normal.Y of about 0.69.
                builder.Paint(
                    static (_, normal, color) =>
                        Color.Lerp(Color.FromHex("#A4B8D6"), color, Math.Clamp(normal.Y * 1.6f - 0.1f, 0, 1))
                );
            }
        );

    public static Mesh Crag(int seed) =>
        TemplateParts.Shared(
            $"crag {seed}",
            () =>
            {
                // Three overlapping rocks get different seeds so that they do not repeat one
                // shape. Snow goes on last, over the finished mesh, hence the factory that returns
                // a mesh.
                var builder = new MeshBuilder { Color = Color.FromHex("#56606E") };
                builder.Rock(new Vector3(0, 1.4f, 0), new Vector3(4, 6, 3.6f), seed);
                builder.Rock(new Vector3(1.6f, 0.6f, -0.8f), new Vector3(3, 3.2f, 2.8f), seed + 5);
                builder.Rock(new Vector3(-1.5f, 0.2f, -1), new Vector3(2, 1.8f, 2), seed + 9);
                return Trees.Snowed(builder.Build("crag"));
            }
        );

    /// <summary>The mouth faces -z.</summary>
    static void Den(Decor decor)
    {
        // Three different crags enclose the den at the left, right and back, leaving the -z side
        // open.
        decor.AddSolid(Crag(3), -2.9f, 1, 200);
        decor.AddSolid(Crag(4), 2.8f, 1.2f, 20, 1.1f);
        decor.AddSolid(Crag(1), 0, 3.6f, 90, 1.25f);
        decor.Add(
            TemplateParts.Shared(
                "den mouth",
                static () =>
                {
                    // The lintel has a builder of its own so that only it is snowed; the dark
                    // block and the icicles join afterwards and stay bare.
                    var lintel = new MeshBuilder { Color = Color.FromHex("#606A78") };
                    lintel.Rock(new Vector3(0, 2.5f, 1.2f), new Vector3(5.6f, 1.5f, 3.4f), 6, 0.12f);
                    var builder = new MeshBuilder();
                    builder.Add(Trees.Snowed(lintel.Build("lintel")));
                    builder.Color = Color.FromHex("#10141C");
                    // The den is not hollow: this near-black block stands in for its inside.
                    builder.Box(new Vector3(0, 1, 1.4f), new Vector3(3.4f, 2.2f, 2.2f));
                    builder.Color = Ice * 1.15f;
                    // Icicles hang from 2.3 and taper to a point. The term i * 5 % 3 runs 0, 2, 1,
                    // so the tips end at 1.7, 1.3 and 1.5 in turn.
                    for (var i = 0; i < 7; i++)
                        builder.Post(
                            new Vector3(i * 0.36f - 1.1f, 2.3f, -0.05f),
                            new Vector3(i * 0.36f - 1.1f, 1.7f - i * 5 % 3 * 0.2f, -0.05f),
                            0.09f,
                            0,
                            4
                        );
                    return builder.Build("den mouth");
                }
            )
        );
        // The mouth mesh is added without collision, so this box keeps walkers out of the dark
        // block.
        decor.Root.AddSolidBox(new Vector3(3.4f, 2, 2), new Vector3(0, 0, 1.3f));
        decor.Add(Landmarks.Bones, -1.6f, -3, 30);
        decor.Add(Landmarks.Bones, 2.2f, -4.4f, 160, 0.8f);
        decor.KeepClear(0, -3, 9, 9);
    }

    static void BrittleIce(Decor decor)
    {
        // Both states are built up front and handed to DecorDestruction as separate renderers. The
        // trigger radius of 1.1 lies inside the rim, which is at least 1.3 out, so touching the
        // edge of the sheet does not reach it.
        var whole = decor.Root.AddMesh(IceSheet(0), material: IceSurface);
        var broken = decor.Root.AddMesh(IceSheet(0.22f), material: IceSurface);
        decor.KeepClear(0, 0, 4, 4);
        decor.RemoveGrass(0, 0, 3.6f, 3.6f);
        decor.Root.AddComponent(
            new DecorDestruction
            {
                TriggerCollider = decor.Root.AddComponent(new SphereCollider { Radius = 1.1f, IsTrigger = true }),
                Renderers = [whole],
                RenderersBroken = [broken],
                BreakSfx = decor.Root.AddComponent(new SfxInstanceController { TemplateId = "ice_shards" }),
                BreakSound = "sounds_other_ice_break",
            }
        );
    }

    /// <param name="gap">Distance between the floes.</param>
    static Mesh IceSheet(float gap) =>
        TemplateParts.Shared(
            $"ice sheet {gap}",
            builder =>
            {
                const int floes = 13;
                // The angles are uneven but must keep rising, or the outline would cross itself.
                // The offset i * 11 % 4 * 5 runs 0, 15, 10, 5, so it falls by 5 at most between
                // neighbours, against a step of 27.7.
                var rim = Enumerable
                    .Range(0, floes)
                    .Select(static i =>
                        Angles.Direction(i * 360f / floes + i * 11 % 4 * 5)
                        * (1.6f + 0.3f * MathF.Sin(i * 0.97f) + i % 3 * 0.07f)
                    )
                    .ToArray();
                // Dark water just under the floes, which shows through the gaps once they part.
                builder.Color = Color.FromHex("#1C3442");
                builder.Polygon([.. rim.Select(static point => point * 0.98f + new Vector3(0, 0.06f, 0))]);
                // Rim indices where the outer floes meet. The last entry must equal floes; j %
                // floes then wraps it to point 0 and closes the ring. Floe 1, for example, takes
                // rim points 3, 4 and 5 between two corners of the middle plate.
                int[] cuts = [0, 3, 5, 8, 10, 13];
                var plate = cuts[..^1].Select(cut => rim[cut] * (0.34f + cut % 3 * 0.08f)).ToArray();
                AddFloe(plate, 5);
                for (var i = 0; i < plate.Length; i++)
                    AddFloe(
                        [
                            plate[i],
                            .. Enumerable.Range(cuts[i], cuts[i + 1] - cuts[i] + 1).Select(j => rim[j % floes]),
                            plate[(i + 1) % plate.Length],
                        ],
                        i
                    );

                void AddFloe(Vector3[] outline, int index)
                {
                    // With a gap of 0 the floes keep their outlines, lie level at 0.08 and share
                    // one colour, so they read as a single sheet. At 0.22 each shrinks 13% towards
                    // its centre, rises to about 0.146, tilts its own way and may darken.
                    var center = outline.Aggregate(Vector3.Add) / outline.Length;
                    var slope = Angles.Direction(index * 137) * gap * 0.35f;
                    builder.Color = Ice * (1 - index * 2 % 5 * gap * 0.15f);
                    builder.Polygon([
                        .. outline.Select(point =>
                            Vector3.Lerp(point, center, gap * 0.6f) with
                            {
                                Y = 0.08f + gap * 0.3f + Vector3.Dot(point - center, slope),
                            }
                        ),
                    ]);
                }
                // The fine cracks belong to the unbroken sheet only.
                if (gap > 0)
                    return;
                builder.Color = Palette.Snow;
                var up = new Vector3(0, 0.085f, 0);
                foreach (var (from, to) in ((int, int)[])[(0, 6), (2, 9), (7, 11)])
                {
                    // Bends the crack towards a third rim point, so from + 3 must stay below 13.
                    // The lift of 0.085 keeps the line just above the ice at 0.08.
                    var kink = (rim[from] + rim[to]) * 0.3f + rim[from + 3] * 0.25f + up;
                    builder.Post(rim[from] * 0.95f + up, kink, 0.008f, 0.025f, 3);
                    builder.Post(kink, rim[to] * 0.8f + up, 0.025f, 0.008f, 3);
                }
            }
        );
}
