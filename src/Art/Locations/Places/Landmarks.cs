/*
 * Supplies the meshes and small assemblies that the places have in common. The mesh properties
 * fetch a shared part by name, with a builder method to make it. The Add methods extend Decor and
 * combine such parts with lamps or fire, and both the waystone and the lantern post get their
 * light through AddNightLamp. Planks, GableRoof and Wheel draw into the caller's MeshBuilder
 * instead, in whatever frame the caller has set.
 */
using System.Numerics;
using Emberhold.Art.Campfires;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations.Places;

/// <summary>Meshes that several places share.</summary>
static class Landmarks
{
    /// <summary>
    /// The name identifies the shared mesh, so two different shapes must not use the same one.
    /// </summary>
    public static Mesh Waystone => TemplateParts.Shared("waystone", BuildWaystone);

    public static Mesh Crate => TemplateParts.Shared("crate", Stores.Crate);

    public static Mesh Barrel => TemplateParts.Shared("barrel", Stores.Barrel);

    public static Mesh Sack => TemplateParts.Shared("sack", Stores.Sack);

    public static Mesh Seat => TemplateParts.Shared("seat", CampfireMeshes.Seat);

    public static Mesh Woodpile => TemplateParts.Shared("woodpile", Stores.Woodpile);

    public static Mesh Fence => TemplateParts.Shared("fence", Stores.Fence);

    public static Mesh Bones => TemplateParts.Shared("bones", BuildBones);

    /// <summary>A stone lantern that marks the way in.</summary>
    public static void AddWaystone(this Decor decor, float x, float z)
    {
        // The lamp height of 1.5 puts the glass between the slab at 1.3 and the cap at 1.7 in
        // BuildWaystone; change them together.
        decor.AddSolid(Waystone, x, z, 30);
        decor.AddNightLamp(new Vector3(x, 1.5f, z));
    }

    public static void AddLanternPost(this Decor decor, float x, float z, float yaw)
    {
        var post = decor.AddSolid(
            TemplateParts.Shared("lantern post", BuildLanternPost),
            x,
            z,
            yaw,
            size: new Vector2(0.3f)
        );
        // The lamp hangs from the arm, 0.55 in front of the post, so the point is turned with the
        // post's yaw. The offset must follow the arm and cap in BuildLanternPost.
        decor.AddNightLamp(post.Transform.PointToWorld(new Vector3(0, 1.95f, -0.55f)));
    }

    /// <summary>A fire that always burns and cannot be used.</summary>
    public static void AddFire(this Decor decor, float x, float z)
    {
        // The hearth comes first because logs, flames and warmth are all attached to the object it
        // returns.
        var hearth = decor.AddSolid(TemplateParts.Shared("hearth", CampfireMeshes.Hearth), x, z);
        hearth.AddMesh(TemplateParts.Shared("campfire logs", CampfireMeshes.Logs));
        Campfire.AddFire(hearth);
        Campfire.AddWarmth(hearth, Campfire.WarmthRadius);
    }

    /// <summary>Parallel boards along x that fill a rectangle, with slightly uneven ends and tones.</summary>
    public static void Planks(
        MeshBuilder builder,
        Vector3 center,
        float width,
        float depth,
        Color wood,
        float board = 0.3f
    )
    {
        // Rounds to whole boards and then stretches them to fill the depth. A depth of 5 with
        // boards of 0.3 gives 17 boards, each taking 0.294. At least one board is laid, which also
        // keeps the divisions by count valid for a very small depth.
        var count = MathF.Max(MathF.Round(depth / board), 1);
        for (var i = 0; i < count; i++)
        {
            // The noise depends on the centre and the board number, so a rebuilt mesh looks the
            // same while floors at different centres differ.
            var noise = MeshBuilder.Scatter(center + new Vector3(i), 2);
            builder.Color = wood * (1 + noise.X * 0.12f);
            var at = center + new Vector3(noise.Y * 0.05f, 0, ((i + 0.5f) / count - 0.5f) * depth);
            // The 0.025 taken off each board leaves a visible gap to the next.
            builder.Box(at, new Vector3(width + noise.Z * 0.08f, 0.07f, depth / count - 0.025f));
        }
    }

    /// <summary>Two slopes of boards with the ridge along z.</summary>
    public static void GableRoof(MeshBuilder builder, Vector3 ridge, float slopeLength, float depth, Color wood)
    {
        // Each slope is centred half its length out from the ridge and then tilted 35 degrees
        // about it, so that the inner edges meet at the ridge and both sides fall away.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            using (builder.At(ridge, new Vector3(0, 0, side * -35)))
                Planks(builder, new Vector3(side * slopeLength / 2, 0, 0), slopeLength, depth, wood, 0.4f);
    }

    /// <summary>A spoked wheel in the xy plane.</summary>
    public static void Wheel(MeshBuilder builder, float radius, int spokes)
    {
        for (var i = 0; i < spokes; i++)
            using (builder.At(default, new Vector3(0, 0, i * 360f / spokes)))
            {
                builder.Box(new Vector3(0, radius / 2, 0), new Vector3(0.07f, radius, 0.07f));
                // The rim is a polygon with one straight piece per spoke. Together they measure
                // 6.9 radii against a circumference of 6.28, and the excess closes the corners.
                // With 8 spokes a piece is 0.86 radii long and needs 0.83; with 4 it would be 1.73
                // and need 2, leaving gaps.
                builder.Box(new Vector3(0, radius, 0), new Vector3(radius * 6.9f / spokes, 0.1f, 0.11f));
            }
    }

    public static void AddNightLamp(this Decor decor, Vector3 position)
    {
        var lamp = decor.Root.AddLamp(position, Palette.Amber, 7);
        var flame = TemplateParts.Shared(
            "lantern glass",
            static builder => builder.Box(default, new Vector3(0.24f, 0.32f, 0.24f))
        );
        var glass = decor.Root.AddMesh(flame, position);
        glass.Tint = Palette.Amber * 1.15f;
        // The switch holds both the light and the glass, so that they change together.
        lamp.Object.AddComponent(new SunLightSwitch { Lights = [lamp], Renderers = [glass] });
    }

    /// <summary>A carved pillar with a lantern on top. Its bounds decide where trees and bushes grow.</summary>
    static void BuildWaystone(MeshBuilder builder)
    {
        builder.Color = Palette.Stone * 0.86f;
        builder.Rock(new Vector3(0, 0.18f, 0), new Vector3(1.3f, 0.56f, 1.2f), 40, 0.15f);
        builder.Color = Palette.Stone;
        builder.Box(new Vector3(0, 0.75f, 0), new Vector3(0.52f, 1.1f, 0.52f), top: 0.76f);
        builder.Box(new Vector3(0, 1.3f, 0), new Vector3(0.6f, 0.1f, 0.6f));
        builder.Color = Palette.Slate;
        foreach (var yaw in (ReadOnlySpan<float>)[45, 135, 225, 315])
        {
            var corner = Angles.Direction(yaw) * 0.25f;
            builder.Post(corner + new Vector3(0, 1.33f, 0), corner + new Vector3(0, 1.62f, 0), 0.035f, 0.035f, 4);
        }
        builder.Box(new Vector3(0, 1.7f, 0), new Vector3(0.7f, 0.2f, 0.7f), top: 0.2f);
        builder.Color = Palette.Bone;
        // The same two strokes are drawn on all four sides. Their z goes from -0.26 to -0.22
        // because the pillar narrows to 0.76 of its width at the top.
        foreach (var yaw in (ReadOnlySpan<float>)[0, 90, 180, 270])
            using (builder.At(default, new Vector3(0, yaw, 0)))
            {
                builder.Post(new Vector3(0, 0.6f, -0.26f), new Vector3(0, 1.1f, -0.22f), 0.025f, 0.025f, 4);
                builder.Post(new Vector3(0, 0.95f, -0.235f), new Vector3(0.13f, 1.08f, -0.225f), 0.025f, 0.025f, 4);
            }
    }

    static void BuildLanternPost(MeshBuilder builder)
    {
        builder.Color = Timber.Bark;
        builder.Post(default, new Vector3(0, 2.5f, 0), 0.09f, 0.07f);
        builder.Post(new Vector3(0, 2.35f, 0.1f), new Vector3(0, 2.35f, -0.7f), 0.05f, 0.04f, 4);
        builder.Color = Palette.Slate;
        builder.Box(new Vector3(0, 2.2f, -0.55f), new Vector3(0.3f, 0.2f, 0.3f), top: 0.15f);
    }

    static void BuildBones(MeshBuilder builder)
    {
        builder.Color = Color.FromHex("#C8BC9C");
        builder.Post(new Vector3(-0.8f, 0.12f, 0), new Vector3(0.7f, 0.12f, 0), 0.05f, 0.06f, 4);
        builder.Box(new Vector3(0.95f, 0.15f, 0.1f), new Vector3(0.45f, 0.22f, 0.26f), top: 0.7f);
        for (var i = 0; i < 8; i++)
        {
            // Ribs come in pairs: i / 2 is a whole-number division that picks the place along the
            // spine, and i % 2 picks the side. For i = 5 that gives x = 2 * 0.24 - 0.3 = 0.18 and
            // side 1.
            var (x, side) = (i / 2 * 0.24f - 0.3f, i % 2 * 2 - 1);
            builder.Tube(
                [new(x, 0.12f, 0), new(x, 0.28f, side * 0.34f), new(x, 0.62f, side * 0.2f)],
                [0.04f, 0.04f, 0.012f],
                4
            );
        }
    }
}
