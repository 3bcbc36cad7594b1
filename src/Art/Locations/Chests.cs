using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Pets;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations;

/// <summary>Templates of loot containers, under "Locations/Chests/".</summary>
static class Chests
{
    static readonly Color Iron = Color.FromHex("#444B54");

    /// <param name="Lid">Modelled around its hinge, or null for containers without one.</param>
    /// <param name="Hinge">Position of the lid's pivot.</param>
    /// <param name="Open">Euler angles of the open lid.</param>
    internal sealed record Look(Mesh Body, Mesh? Lid = null, Vector3 Hinge = default, Vector3 Open = default);

    internal static Look Crate =>
        new(
            TemplateParts.Shared(
                "loot crate",
                static builder => Bin(builder, new Vector3(1.05f, 0.66f, 0.8f), Timber.Wood * 1.15f, Timber.Bark)
            ),
            TemplateParts.Shared("loot crate lid", static builder => PlankLid(builder, 1.1f, 0.86f)),
            new Vector3(0, 0.67f, 0.42f),
            new Vector3(108, 0, 0)
        );

    internal static Look Chest => Trunk("chest", Palette.Rust, Iron);

    /// <summary>Loose earth over something buried.</summary>
    internal static Mesh Mound =>
        TemplateParts.Shared(
            "dig spot",
            static builder =>
            {
                builder.Color = Timber.Bark;
                builder.Rock(default, new Vector3(1.2f, 0.5f, 1.1f), 2);
                builder.Color = Palette.Bone;
                builder.Post(new Vector3(0, 0.1f, 0), new Vector3(0.2f, 0.5f, 0.1f), 0.04f, 0.07f, 5);
            }
        );

    internal static Look Strongbox => Trunk("strongbox", Palette.Stone * 0.8f, Palette.Slate);

    public static void Register(AssetLibrary assets)
    {
        Add("crate", static () => Crate);
        Add("chest", static () => Chest);
        Add("strongbox", static () => Strongbox);
        Add("den", static () => new Look(TemplateParts.Shared("den", KennelModels.Den)));
        Add("barrel", static () => new Look(TemplateParts.Shared("barrel", Stores.Barrel)));
        Add("mound", static () => new Look(Mound));
        Add("sack", static () => new Look(TemplateParts.Shared("sack", Stores.Sack)));
        Add(
            "sledge",
            static () =>
                Crate with
                {
                    Body = TemplateParts.Shared("loaded sledge", LoadedSledge),
                    Hinge = new Vector3(0, 0.97f, 0.42f),
                }
        );

        void Add(string name, Func<Look> look) =>
            assets.AddTemplate(
                $"Locations/Chests/{name}",
                () =>
                {
                    var container = Build(name, look(), new LocationChestContainer());
                    return container.Object.AddComponent(new LocationChestController { Container = container }).Object;
                }
            );
    }

    /// <summary>Builds a chest's tree and fills its container. The caller adds the controller.</summary>
    internal static T Build<T>(string name, Look look, T container)
        where T : LocationChestContainer
    {
        var root = new SceneObject(name);
        var size = look.Body.Bounds.Size;
        root.AddComponent(container);
        root.AddMesh(look.Body);
        container.Collider = root.AddSolidBox(size with { Y = 1 });
        container.PhysicalCollisionControllers.Add(
            container.Collider.Object.AddComponent<PhysicalCollisionController>()
        );
        container.UseTransform = root.Transform;
        container.UseCollider = root.AddUseTrigger(Math.Max(size.X, size.Z) * 0.5f + 0.3f);
        container.ResourceChecker = root.AddArea(size.X + 0.4f, size.Z + 0.4f);
        container.MiniMapIconLive = root.AddMinimapIcon(MinimapMark.Chest);
        var icon = container.MinimapStates[MinimapStateType.Default] = container
            .MiniMapIconLive.GetComponent<MeshRenderer>()!
            .Mesh!;
        container.MinimapStates[MinimapStateType.Empty] = TemplateParts.Shared("empty chest icon", () => Dimmed(icon));
        if (look.Lid is { } lid)
            (container.ChestLidTransform, container.ChestLidOpenRotation) = (
                root.AddMesh(lid, look.Hinge).Transform,
                look.Open
            );
        return container;
    }

    internal static void Sledge(MeshBuilder builder)
    {
        builder.Color = Timber.Bark;
        foreach (var z in (ReadOnlySpan<float>)[-0.42f, 0.42f])
        {
            builder.Tube(
                [new(-1.1f, 0.05f, z), new(0.9f, 0.05f, z), new(1.25f, 0.22f, z), new(1.3f, 0.55f, z)],
                [0.05f, 0.05f, 0.045f, 0.03f],
                4
            );
            foreach (var x in (ReadOnlySpan<float>)[-0.8f, 0.7f])
                builder.Box(new Vector3(x, 0.16f, z), new Vector3(0.08f, 0.22f, 0.08f));
        }
        for (var i = 0; i < 4; i++)
        {
            builder.Color = Timber.Wood * (0.9f + i % 2 * 0.12f);
            builder.Box(new Vector3(-0.05f, 0.28f, (i - 1.5f) * 0.25f), new Vector3(2.05f, 0.05f, 0.22f));
        }
    }

    static void LoadedSledge(MeshBuilder builder)
    {
        Sledge(builder);
        builder.Color = Color.White;
        using (builder.At(new Vector3(0, 0.3f, 0)))
            builder.Add(Crate.Body);
        using (builder.At(new Vector3(-0.82f, 0.3f, 0.1f), scale: 0.75f))
            builder.Add(Stores.Sack());
    }

    static Look Trunk(string name, Color wood, Color bands) =>
        new(
            TemplateParts.Shared($"loot {name}", builder => Bin(builder, new Vector3(1.1f, 0.5f, 0.7f), wood, bands)),
            TemplateParts.Shared(
                $"loot {name} lid",
                builder =>
                {
                    builder.Color = wood * 1.15f;
                    builder.Box(
                        new Vector3(0, 0.12f, -0.35f),
                        new Vector3(1.12f, 0.24f, 0.72f),
                        new Vector2(0.98f, 0.55f)
                    );
                    builder.Color = bands;
                    foreach (var x in (ReadOnlySpan<float>)[-0.36f, 0.36f])
                        builder.Box(
                            new Vector3(x, 0.13f, -0.35f),
                            new Vector3(0.11f, 0.27f, 0.76f),
                            new Vector2(1, 0.57f)
                        );
                    builder.Color = Palette.Amber;
                    builder.Box(new Vector3(0, -0.02f, -0.73f), new Vector3(0.14f, 0.2f, 0.05f));
                }
            ),
            new Vector3(0, 0.51f, 0.35f),
            new Vector3(105, 0, 0)
        );

    /// <summary>An open box of planks with corner posts.</summary>
    static void Bin(MeshBuilder builder, Vector3 size, Color wood, Color frame)
    {
        for (var row = 0; row < 3; row++)
            foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            {
                var (y, height) = (size.Y * (row + 0.5f) / 3, size.Y / 3 - 0.015f);
                builder.Color = wood * (0.88f + (row * 2 + (side > 0 ? 1 : 0)) % 3 * 0.08f);
                builder.Box(new Vector3(0, y, side * (size.Z - 0.06f)), new Vector3(size.X - 0.04f, height, 0.05f));
                builder.Box(new Vector3(side * (size.X - 0.06f), y, 0), new Vector3(0.05f, height, size.Z - 0.04f));
            }
        builder.Color = Timber.Bark * 0.45f;
        builder.Box(new Vector3(0, size.Y * 0.3f, 0), (size - new Vector3(0.1f)) with { Y = size.Y * 0.6f });
        builder.Color = frame;
        foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0.5f])
        foreach (var z in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            builder.Box(
                new Vector3(x * (size.X - 0.08f), size.Y / 2, z * (size.Z - 0.08f)),
                new Vector3(0.11f, size.Y, 0.11f)
            );
    }

    static void PlankLid(MeshBuilder builder, float width, float depth)
    {
        for (var i = 0; i < 4; i++)
        {
            builder.Color = Timber.Cut * (0.84f + i * 3 % 4 * 0.05f);
            builder.Box(new Vector3(0, 0.025f, -depth * (i + 0.5f) / 4), new Vector3(width, 0.05f, depth / 4 - 0.02f));
        }
        builder.Color = Timber.Bark;
        foreach (var x in (ReadOnlySpan<float>)[-0.33f, 0.33f])
            builder.Box(new Vector3(x * width, 0.065f, -depth / 2), new Vector3(0.1f, 0.04f, depth));
    }

    static Mesh Dimmed(Mesh icon)
    {
        var copy = Mesh.Combine(icon.Name, [(icon, Matrix4x4.CreateScale(0.8f))]);
        copy.SetColors([.. Enumerable.Repeat(Palette.Stone, copy.VertexCount)]);
        return copy;
    }
}
