using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Construction;

/// <summary>Furniture for living and storage.</summary>
static class HouseholdModels
{
    const int CrownSplinters = 12;
    const float CrownRadius = 0.46f;

    static readonly Color ChestWood = new Color32(176, 134, 88);
    static readonly Vector3 CrownBase = new(0, 0.8f, 0);
    static readonly Vector3 Back = new(0, 0, 0.62f);

    public static IEnumerable<StructureModel> All =>
        [
            new("furniture_bed", new(1.15f, 0.7f, 1.8f), Bed)
            {
                Behaviour = static _ => new PlainStructureController(),
            },
            new("furniture_stool", new(0.6f, 0.5f, 0.6f), Stool)
            {
                Behaviour = static _ => new UsableDecorationStructureController(),
            },
            new("furniture_basket", new(0.95f, 0.8f, 0.95f), Basket) { Behaviour = StructureBehaviours.Chest },
            Chest("furniture_chest_small", new(1, 0.5f, 0.62f), bands: 0),
            Chest("furniture_chest_medium", new(1.25f, 0.6f, 0.74f), bands: 2),
            Chest("furniture_chest_large", new(1.5f, 0.72f, 0.88f), bands: 4),
            new("furniture_strongbox", new(0.95f, 1.15f, 0.85f), Strongbox) { Behaviour = StructureBehaviours.Chest },
            new("furniture_coat_stand", new(0.8f, 1.8f, 0.6f), CoatStand)
            {
                Behaviour = static _ => new DummyStructureController
                {
                    FigureTint = Color.Lerp(Carpentry.Straw, Color.White, 0.45f),
                    PoseEmotions = new Dictionary<int, int> { [2] = 4, [3] = 0 },
                },
            },
            new("furniture_stump_crown", new(1.3f, 2.1f, 1.4f), StumpCrown)
            {
                DrawContents = CrownEmbers,
                Behaviour = static build =>
                {
                    var embers = TemplateParts.Shared("crown embers", CrownEmbers);
                    build.Body.AddMesh(embers, material: TemplateParts.Emissive);
                    build.Body.AddLamp(new Vector3(0, 1.9f, -0.5f), Palette.Amber, 8, 1.2f);
                    return new DecorationStructureController();
                },
            },
            new("furniture_sauna", new(1.75f, 2.2f, 1.75f), Sauna)
            {
                Emission = (WorkParticles.Steam, new(0, 1.2f, -0.8f)),
                Behaviour = static build => new CleanlinessStructureController
                {
                    UsePoint = build
                        .Body.AddChild("use point", new(0, 0, -build.Model.Size.Z / 2 - 0.45f), 180)
                        .Transform,
                },
            },
        ];

    static void Bed(MeshBuilder mesh)
    {
        foreach (var (x, z) in Carpentry.Corners(new(0.5f, 0.82f)))
            mesh.Beam(Timber.Bark, new(x, 0, z), new(x, z > 0 ? 0.95f : 0.58f, z), 0.075f);
        foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            mesh.Pole(Timber.Wood, new(x, 0.3f, -0.82f), new(x, 0.3f, 0.82f), 0.07f);
        mesh.Boards(Carpentry.Plank, new(0, 0.6f, 0.82f), new(1, 0.5f, 0.05f), Vector3.UnitY, 3);
        mesh.Block(Carpentry.Plank, new(0, 0.36f, -0.82f), new(1, 0.22f, 0.05f));
        mesh.Block(Carpentry.Straw, new(0, 0.37f, 0), new(0.96f, 0.18f, 1.58f), 0.95f);
        mesh.Block(Palette.Rust, new(0, 0.44f, -0.2f), new(1.06f, 0.2f, 1.1f), 0.88f);
        mesh.Block(Palette.Bone, new(0, 0.445f, -0.45f), new(1.07f, 0.205f, 0.08f), 0.88f);
        mesh.Block(ItemColors.Fur, new(0, 0.47f, 0.3f), new(1.06f, 0.2f, 0.22f), 0.86f);
        mesh.Color = ItemColors.Linen;
        mesh.Ball(new(0, 0.53f, 0.6f), new(0.62f, 0.2f, 0.36f));
    }

    static void Stool(MeshBuilder mesh)
    {
        foreach (var (_, foot) in Carpentry.Ring(3, 0.3f, 0))
            mesh.Pole(Timber.Wood, foot, foot * 0.5f + new Vector3(0, 0.42f, 0), 0.045f);
        Timber.Log(mesh, new(0, 0.4f, 0), new(0, 0.52f, 0), 0.3f);
    }

    /// <summary>A charred ring of splinters that hangs from a hook.</summary>
    static void StumpCrown(MeshBuilder mesh)
    {
        var hook = new Vector3(0, 1.95f, 0);
        foreach (var (i, foot) in Carpentry.Ring(5, 0.2f, 0.08f))
            mesh.Stone(Palette.Stone, foot + Back, new(0.28f, 0.24f, 0.26f), i);
        mesh.Beam(Timber.Bark, Back, Back + new Vector3(0, 2, 0), 0.075f);
        mesh.Beam(Timber.Bark, Back + new Vector3(0, 1.5f, 0), hook + new Vector3(0, 0, 0.1f), 0.045f);
        mesh.Beam(Timber.Wood, Back + new Vector3(0, 1.95f, 0.08f), hook + new Vector3(0, 0, -0.08f), 0.055f);
        for (var i = 0; i < CrownSplinters; i++)
        {
            var (outward, next) = (CrownPoint(i), CrownPoint(i + 1));
            mesh.Pole(
                Carpentry.Shade(Carpentry.Soot * 1.7f, i),
                outward * CrownRadius + CrownBase,
                next * CrownRadius + CrownBase,
                0.11f
            );
            mesh.Color = Carpentry.Shade(Carpentry.Soot * 2.2f, i * 3);
            mesh.Post(
                outward * CrownRadius + CrownBase,
                outward * (CrownRadius + 0.13f) + CrownBase + Vector3.UnitY * (0.42f + i * 7 % 5 * 0.09f),
                0.14f,
                0,
                4
            );
            if (i % 4 == 0)
                mesh.Pole(ItemColors.Cord, outward * CrownRadius + CrownBase, hook, 0.014f, 3);
        }
    }

    static void CrownEmbers(MeshBuilder mesh)
    {
        for (var i = 0; i < 2 * CrownSplinters; i++)
            mesh.Block(
                i % 3 == 0 ? Palette.Rust * 1.5f : Palette.Amber,
                CrownPoint(i / 2f) * (CrownRadius - 0.06f - i % 2 * 0.1f) + CrownBase + new Vector3(0, 0.1f, 0),
                new(0.11f, 0.07f + i % 3 * 0.04f, 0.11f)
            );
    }

    static Vector3 CrownPoint(float splinter) => Angles.Direction(splinter * 360 / CrownSplinters);

    static void Basket(MeshBuilder mesh)
    {
        const int rows = 6;
        const int stakes = 10;
        static float Radius(float row) => 0.3f + row * 0.025f;

        for (var i = 0; i < rows; i++)
            using (mesh.At(new(0, i * 0.08f, 0), new(0, i * 18, 0)))
                mesh.Turned(
                    Carpentry.Shade(Carpentry.Withy * (i % 2 == 0 ? 1 : 0.8f), i),
                    default,
                    stakes,
                    new(Radius(i), 0),
                    new(Radius(i + 1) + 0.015f, 0.08f)
                );
        mesh.Turned(Timber.Bark * 0.6f, new(0, 0.48f, 0), stakes, new(0.44f, 0), new(0.01f, 0.005f));
        mesh.Color = Carpentry.Straw;
        for (var i = 0; i < stakes; i++)
            using (mesh.At(default, new(0, i * 360f / stakes, 0)))
            {
                mesh.Tube([new(Radius(0) + 0.01f, 0, 0), new(Radius(rows) + 0.015f, 0.5f, 0)], [0.016f, 0.016f], 4);
                mesh.Tube([new(0.44f, 0.5f, -0.15f), new(0.44f, 0.5f, 0.15f)], [0.035f, 0.035f], 5);
            }
        mesh.Tube(
            [
                new(-0.45f, 0.48f, 0),
                new(-0.38f, 0.74f, 0),
                new(-0.15f, 0.9f, 0),
                new(0.15f, 0.9f, 0),
                new(0.38f, 0.74f, 0),
                new(0.45f, 0.48f, 0),
            ],
            [0.03f, 0.03f, 0.03f, 0.03f, 0.03f, 0.03f],
            5
        );
    }

    /// <summary>The boards are white, so that the renderer's tint gives them their paint.</summary>
    static StructureModel Chest(string id, Vector3 size, int bands)
    {
        var fitting = bands > 2 ? Carpentry.Iron * 1.2f : Palette.Stone * 0.95f;
        var lidHeight = size.Z * 0.28f;
        float[] straps = bands switch
        {
            0 => [],
            2 => [-0.3f, 0.3f],
            _ => [-0.47f, -0.2f, 0.2f, 0.47f],
        };
        return new(id, size + new Vector3(0, lidHeight, 0), Body)
        {
            Leaf = new(Lid, new(0, size.Y, size.Z / 2), new(70, 0, 0)),
            DefaultPaint = ChestWood,
            Behaviour = StructureBehaviours.Chest,
        };

        void Body(MeshBuilder mesh)
        {
            var center = new Vector3(0, size.Y / 2, 0);
            mesh.Block(Carpentry.Soot, center + new Vector3(0, 0.01f, 0), size - new Vector3(0.08f, 0, 0.08f));
            mesh.Boards(Color.White * 0.9f, center, size, Vector3.UnitY, 3);
            foreach (var (x, z) in Carpentry.Corners(new Vector2(size.X, size.Z) / 2))
                mesh.Block(Color.White * 0.62f, new(x * 0.97f, size.Y / 2, z * 0.95f), new(0.09f, size.Y, 0.09f));
            foreach (var strap in straps)
                mesh.Block(fitting, center with { X = strap * size.X }, new(0.08f, size.Y - 0.02f, size.Z + 0.03f));
        }

        void Lid(MeshBuilder mesh)
        {
            var center = new Vector3(0, size.Y + lidHeight / 2, 0);
            mesh.Color = Color.White;
            mesh.Box(center, new(size.X + 0.05f, lidHeight, size.Z + 0.05f), new Vector2(1, 0.55f));
            mesh.Color = fitting;
            foreach (var strap in straps)
                mesh.Box(
                    center with
                    {
                        X = strap * size.X,
                    },
                    new(0.08f, lidHeight + 0.03f, size.Z + 0.1f),
                    new Vector2(1, 0.56f)
                );
            mesh.Block(fitting, new(0, size.Y - 0.03f, -size.Z / 2 - 0.03f), new(0.13f, 0.2f, 0.05f));
        }
    }

    static void Strongbox(MeshBuilder mesh)
    {
        foreach (var (x, z) in Carpentry.Corners(new(0.4f, 0.35f)))
            mesh.Block(Carpentry.Soot, new(x, 0.54f, z), new(0.14f, 1.08f, 0.14f));
        mesh.Block(Carpentry.Iron * 1.2f, new(0, 0.6f, 0), new(0.86f, 1, 0.76f));
        mesh.Block(Carpentry.Steel * 0.8f, new(0, 1.12f, 0), new(0.98f, 0.08f, 0.88f), 0.92f);
        mesh.Block(Carpentry.Steel * 0.75f, new(0, 0.6f, -0.39f), new(0.6f, 0.8f, 0.05f));
        foreach (var y in (ReadOnlySpan<float>)[0.35f, 0.85f])
            mesh.Block(Palette.Rust, new(-0.27f, y, -0.42f), new(0.2f, 0.08f, 0.04f));
        using (mesh.At(new(0.06f, 0.6f, -0.44f), default, 1.1f))
            Metals.Cog(mesh, Metals.Brass);
    }

    static void CoatStand(MeshBuilder mesh)
    {
        mesh.Block(Timber.Wood, new(0, 0.05f, 0), new(0.75f, 0.1f, 0.14f), 0.85f);
        mesh.Block(Timber.Wood, new(0, 0.055f, 0), new(0.14f, 0.11f, 0.6f), 0.85f);
        mesh.Pole(Timber.Bark, default, new(0, 1.55f, 0), 0.045f);
        mesh.Pole(Carpentry.Plank, new(-0.5f, 1.36f, 0), new(0.5f, 1.36f, 0), 0.035f);
        using (mesh.Within(Matrix4x4.CreateScale(1, 1, 0.7f)))
        {
            mesh.Turned(
                Carpentry.Straw,
                default,
                8,
                new(0.25f, 0.68f),
                new(0.16f, 0.98f),
                new(0.25f, 1.34f),
                new(0.08f, 1.46f)
            );
            mesh.Turned(Palette.Rust, default, 8, new(0.18f, 0.95f), new(0.18f, 1.02f));
        }
        mesh.Color = ItemColors.Linen;
        mesh.Ball(new(0, 1.62f, 0), new(0.26f, 0.32f, 0.26f));
    }

    static void Sauna(MeshBuilder mesh)
    {
        using var _ = mesh.At(default, default, 0.88f);
        const float Half = 0.74f;
        for (var course = 0; course < 7; course++)
            foreach (var side in (ReadOnlySpan<float>)[-Half, Half])
            {
                var (y, color) = (0.11f + course * 0.22f, Carpentry.Shade(Timber.Wood * 0.85f, course));
                mesh.Beam(color, new(-0.9f, y, side), new(0.9f, y, side), 0.125f);
                mesh.Beam(color, new(side, y + 0.1f, -0.9f), new(side, y + 0.1f, 0.9f), 0.125f);
            }
        mesh.Color = Carpentry.Plank * 0.8f;
        mesh.Box(new(0, 1.82f, 0), new(1.6f, 0.56f, 1.6f), new Vector2(0.02f, 1));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            using (mesh.At(new(side * 0.48f, 1.85f, 0), new(0, 0, side * -34)))
                mesh.Boards(Palette.Spruce * 1.25f, default, new(1.2f, 0.07f, 1.96f), Vector3.UnitZ, 6);
        mesh.Boards(Timber.Cut, new(-0.1f, 0.68f, -0.87f), new(0.66f, 1.3f, 0.06f), Vector3.UnitX, 4);
        mesh.Block(Timber.Bark, new(0.13f, 0.7f, -0.92f), new(0.05f, 0.2f, 0.06f));
        mesh.Block(Palette.Stone, new(0.42f, 2.1f, 0.4f), new(0.32f, 0.7f, 0.32f), 0.85f);
        mesh.Block(Carpentry.Soot, new(0.42f, 2.45f, 0.4f), new(0.18f, 0.02f, 0.18f));
        mesh.Turned(Carpentry.Plank, new(0.55f, 0, -0.98f), 7, new(0.12f, 0), new(0.15f, 0.26f));
        mesh.Turned(Palette.DuskHigh * 1.8f, new(0.55f, 0.26f, -0.98f), 7, new(0.125f, 0), new(0.125f, 0.004f));
    }
}
