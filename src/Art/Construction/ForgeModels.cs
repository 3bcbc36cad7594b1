using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Construction;

/// <summary>The forge in the making, and the gun bench that it becomes.</summary>
static class ForgeModels
{
    static readonly Vector3 Size = new(1.8f, 1.2f, 1.5f);
    static readonly Vector3 Hearth = new(-0.35f, 0, 0.25f);

    public static IEnumerable<StructureModel> All =>
        [
            new("furniture_forge_site", Size, DrawSite)
            {
                Additions = [DrawHearth, DrawAnvil, DrawBellows],
                Behaviour = static build => new ReplaceCollectionStructureController
                {
                    CollectionObjects = build.Parts.Additions,
                },
            },
            new("furniture_gun_bench", Size, DrawBench)
            {
                Flame = new(Hearth + new Vector3(0, 0.85f, -0.1f), 0.45f, Hearth + new Vector3(0, 2, 0.3f)),
                Behaviour = static build => new GunsmithWorkbenchStructureController
                {
                    WeaponEnvironment = AddAnvil(build.Body),
                },
            },
        ];

    /// <summary>The anvil's box sticks out of the bench's front right corner, so it is the nearer target from there.</summary>
    static WeaponEnvironmentStructureController AddAnvil(SceneObject body)
    {
        var anvil = body.AddChild("anvil", new Vector3(0.68f, 0, -0.5f));
        anvil.AddUseTrigger(0.6f);
        return anvil.AddComponent(new WeaponEnvironmentStructureController { Collider = anvil.AddArea(0.56f, 0.62f) });
    }

    static void DrawBase(MeshBuilder mesh) =>
        mesh.Block(Carpentry.Clay * 0.8f, new(0, 0.04f, 0), Size with { Y = 0.08f }, 0.95f);

    static void DrawSite(MeshBuilder mesh)
    {
        DrawBase(mesh);
        foreach (var (x, z) in Carpentry.Corners(new Vector2(0.85f, 0.7f)))
        {
            mesh.Pole(Carpentry.Plank, new(x, 0, z), new(x, 0.6f, z), 0.04f);
            mesh.Pole(Palette.Bone, new(x, 0.48f, z), x * z > 0 ? new(-x, 0.48f, z) : new(x, 0.48f, -z), 0.012f, 3);
        }

        for (var i = 0; i < 3; i++)
            mesh.Stone(
                Palette.Stone,
                Hearth + new Vector3(i * 0.3f - 0.3f, 0.16f, 0),
                new Vector3(0.34f, 0.24f, 0.4f),
                i
            );
    }

    static void DrawHearth(MeshBuilder mesh)
    {
        for (var course = 0; course < 4; course++)
            mesh.Block(
                Carpentry.Shade(Palette.Stone, course),
                Hearth + Vector3.UnitY * (0.15f + course * 0.19f),
                new(0.96f + course % 2 * 0.05f, 0.18f, 0.86f + course % 2 * 0.05f)
            );
        mesh.Block(Carpentry.Soot, Hearth + new Vector3(0, 0.82f, -0.1f), new(0.66f, 0.04f, 0.5f));
        mesh.Block(Palette.Stone * 0.9f, Hearth + new Vector3(0, 1.35f, 0.3f), new(0.9f, 1.1f, 0.3f), 0.55f);
    }

    static void DrawAnvil(MeshBuilder mesh)
    {
        mesh.Pole(Timber.Bark, new(0.48f, 0, -0.36f), new(0.48f, 0.48f, -0.36f), 0.25f, 7);
        mesh.Block(Carpentry.Iron, new(0.48f, 0.56f, -0.36f), new(0.3f, 0.16f, 0.22f), 0.6f);
        mesh.Block(Carpentry.Iron * 1.5f, new(0.48f, 0.7f, -0.36f), new(0.38f, 0.13f, 0.18f), 1.15f);
        mesh.Post(new(0.67f, 0.71f, -0.36f), new(0.9f, 0.74f, -0.36f), 0.07f, 0, 5);
    }

    static void DrawBellows(MeshBuilder mesh)
    {
        mesh.Color = ItemColors.Leather;
        mesh.Ball(new(0.5f, 0.55f, 0.35f), new(0.66f, 0.3f, 0.48f));
        foreach (var y in (ReadOnlySpan<float>)[0.36f, 0.8f])
            mesh.Pole(Carpentry.Plank, new(0.15f, 0.57f, 0.35f), new(0.92f, y, 0.35f), 0.05f, 4);
        mesh.Pole(Carpentry.Plank, new(0.7f, 0, 0.35f), new(0.7f, 0.42f, 0.35f), 0.05f);
    }

    static void DrawBench(MeshBuilder mesh)
    {
        DrawBase(mesh);
        DrawHearth(mesh);
        DrawAnvil(mesh);
        DrawBellows(mesh);
        mesh.Turned(Palette.Rust, new(-0.5f, 0.08f, -0.48f), 8, new(0.15f, 0), new(0.2f, 0.2f), new(0.15f, 0.4f));
    }
}
