/*
 * Models and animates two mushroom creatures that share one skeleton and one state machine. The
 * clips bend and squash the Chest bone, swing the feet and tip the Hips. Both meshes start with
 * Feet, which leaves the builder bound to the Chest, then add their own body and finish with Eyes.
 * The results are published as figures that are built once, when the class is initialised.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>The walking fungi: a body on two stubby feet, which swells before it lets its spores go.</summary>
static class Fungi
{
    static readonly Color Flesh = Color.FromHex("#DDD2B0");
    static readonly Color Spore = Color.FromHex("#B9C45A");

    /// <summary>
    /// Lists the left foot alone, though the clips and Feet also address RightFoot; the skeleton
    /// supplies the mirrored bone.
    /// </summary>
    static readonly Skeleton Skeleton = new(
        new Bone("Hips", null, new Vector3(0, 0.2f, 0)),
        new Bone("Chest", "Hips", new Vector3(0, 0.4f, 0)),
        new Bone("LeftFoot", "Hips", new Vector3(-0.16f, 0.2f, 0))
    );

    /// <summary>
    /// Static fields are initialised from top to bottom. The colours, skeleton and machine must
    /// therefore stay above the two figures, whose meshes and constructors read them.
    /// </summary>
    static readonly AnimatorMachine Machine = BuildMachine();

    public static Figure Puffball { get; } = new("puffball", Skeleton, BuildPuffball(), Machine, 0.35f, 0.9f);

    public static Figure Spitcap { get; } = new("spitcap", Skeleton, BuildSpitcap(), Machine, 0.45f, 1.5f);

    /// <summary>A pose of a legless body: a lean in degrees, and a squash that keeps its volume.</summary>
    public static PartPose Squashed(float pitch, float roll, float height) =>
        new(
            Angles.ToRotation(pitch, 0, roll),
            Vector3.Zero,
            new Vector3(1 / MathF.Sqrt(height), height, 1 / MathF.Sqrt(height))
        );

    static AnimatorMachine BuildMachine()
    {
        var idle = new ClipBuilder("idle", 2.4f, loops: true)
            .Pose(0, Lean(0, 0.96f))
            .Pose(0.5f, Lean(-2, 1.04f))
            .Build();
        // Leans back and squashes until 0.42, then snaps forward and stretches by 0.52. The Impact
        // of 0.5 given below falls inside that snap, so moving these keys means moving it too.
        var spit = new ClipBuilder("spit", 1)
            .Pose(0, Lean(0, 1))
            .Pose(0.42f, Lean(-24, 0.8f))
            .Pose(0.52f, Lean(24, 1.2f))
            .Pose(1, Lean(0, 1))
            .Build();
        var hit = new ClipBuilder("hit", 0.4f)
            .Pose(0, Lean(0, 1))
            .Pose(0.25f, Lean(-18, 0.8f))
            .Pose(1, Lean(0, 1))
            .Build();
        // Ends lying down, with no key that returns upright. A roll of 95 degrees turns the local
        // x axis nearly vertical, so the scale of 0.35 on x flattens the body against the ground.
        var die = new ClipBuilder("die", 0.7f)
            .Pose(0, Lean(0, 1))
            .Pose(
                1,
                new KeyPose
                {
                    {
                        "Hips",
                        new PartPose(
                            Angles.ToRotation(0, 0, 95),
                            new Vector3(0, -0.08f, 0),
                            new Vector3(0.35f, 0.65f, 0.65f)
                        )
                    },
                }
            )
            .Build();
        return CharacterMachine.Make(
            new BodyClips(idle, Waddle(0.7f), Waddle(0.4f), hit, die) { WalkFraction = 0.5f },
            new ActionClips("ActionAttackMeleeFists", idle, spit) { Impact = 0.5f }
        );
    }

    /// <summary>
    /// Keeps the hips still and deforms the chest alone, so the feet stay planted. A height of 0.8
    /// widens the body to about 1.118 on both other axes, which keeps the volume at 1.
    /// </summary>
    static KeyPose Lean(float pitch, float height) =>
        new() { { "Hips", 0, 0, 0 }, { "Chest", Squashed(pitch, 0, height) } };

    static AnimationClip Waddle(float seconds) =>
        AnimalClips.Cycle(
            "waddle",
            seconds,
            12,
            static at =>
            {
                // One cycle holds two steps. At 0 the feet pass each other while the hips roll 9
                // degrees and rise 0.04; at 0.25 the feet are 45 degrees apart from the middle and
                // the hips are low. The squared cosine peaks twice per cycle, once for each step,
                // and the chest rolls against the hips.
                var (sin, cos) = MathF.SinCos(MathF.Tau * at);
                return new KeyPose
                {
                    { "Hips", new Vector3(0, sin * 10, cos * 9), new Vector3(0, 0.04f * cos * cos, 0) },
                    { "Chest", Squashed(7, -cos * 4, 1 + 0.06f * (cos * cos - 0.5f)) },
                    { "LeftFoot", sin * 45, 0, 0 },
                    { "RightFoot", -sin * 45, 0, 0 },
                };
            }
        );

    static Mesh BuildPuffball()
    {
        var center = new Vector3(0, 0.53f, 0);
        var body = Feet();
        body.Ball(center, new Vector3(0.78f, 0.72f, 0.78f));
        for (var i = 0; i < 22; i++)
        {
            // Steps of 137.5 degrees spread the spikes without lining them up in columns. The
            // pitch climbs from 12 degrees above the horizon to about 83, so the underside stays
            // bare.
            var outward = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(-12 - i * 3.4f, i * 137.5f, 0));
            body.Color = i % 3 == 0 ? Spore : Color.FromHex("#A9835A");
            // Spikes start inside the ball, whose radius is 0.36 to 0.39, and so leave no gap at
            // the surface.
            body.Post(center + outward * 0.32f, center + outward * 0.45f, 0.07f, 0.01f, 5);
        }
        Eyes(body, new Vector3(0.12f, 0.5f, 0.35f));
        var mesh = AnimalParts.Finish(body, Skeleton, "puffball");
        // Holds one offset per vertex, in the order of the finished mesh, so it has to come after
        // Finish. Vertices below 0.22 stay put, which keeps the soles in place; the rest move away
        // from that height by 0.8 of their distance, so a point at 0.82 on the axis rises by 0.48.
        mesh.SetSwelling([
            .. mesh
                .Positions.ToArray()
                .Select(static at => at.Y < 0.22f ? default : (at - new Vector3(0, 0.22f, 0)) * 0.8f),
        ]);
        return mesh;
    }

    static Mesh BuildSpitcap()
    {
        var body = Feet();
        body.Lathe([new(0.2f, 0.14f), new(0.31f, 0.32f), new(0.24f, 0.7f), new(0.18f, 1.1f)], 8);
        body.Color = Spore * 0.8f;
        // Closes the cap from below, between the stalk and the rim at 0.62. The cap itself begins
        // at the same rim further down.
        body.Lathe([new(0.18f, 1.06f), new(0.62f, 1.08f)], 10, capped: false);
        body.Post(new Vector3(0, 0.62f, 0.15f), new Vector3(0, 0.64f, 0.46f), 0.07f, 0.12f, 7);
        body.Color = Color.FromHex("#8A3F62");
        body.Lathe([new(0.62f, 1.08f), new(0.58f, 1.2f), new(0.36f, 1.4f), new(0, 1.5f)], 10, capped: false);
        body.Color = Flesh;
        for (var i = 0; i < 11; i++)
        {
            var radius = 0.14f + i * 0.037f;
            // Sinks with the square of the radius to follow the dome of the cap: the first wart
            // sits at a height of about 1.46, the last, at radius 0.51, at about 1.25.
            var at = Angles.Direction(i * 137.5f) * radius + Vector3.UnitY * (1.48f - radius * radius * 0.88f);
            body.Ball(at, new Vector3(0.15f, 0.09f, 0.15f), detail: 0);
        }
        Eyes(body, new Vector3(0.1f, 0.84f, 0.19f));
        return AnimalParts.Finish(body, Skeleton, "spitcap");
    }

    /// <summary>Starts a mesh with the feet and leaves the builder ready for the body.</summary>
    static MeshBuilder Feet()
    {
        var body = new MeshBuilder { Color = Flesh * 0.7f };
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The bone is chosen before the foot is drawn, because it applies to the shapes that
            // follow.
            body.Bone = Skeleton[AnimalParts.Side(side) + "Foot"];
            body.Post(new Vector3(side * 0.17f, 0, 0.03f), new Vector3(side * 0.15f, 0.3f, 0), 0.11f, 0.06f, 6);
        }
        (body.Bone, body.Color) = (Skeleton["Chest"], Flesh);
        return body;
    }

    /// <summary>
    /// Takes the position of the right eye and mirrors its x and its tilt for the left. It leaves
    /// the builder with the dark eye colour, so it is called last.
    /// </summary>
    static void Eyes(MeshBuilder body, Vector3 right)
    {
        body.Color = Palette.Slate * 0.5f;
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            using (body.At(right with { X = side * right.X }, new Vector3(0, side * 20, side * 20)))
                body.Ball(default, new Vector3(0.12f, 0.08f, 0.08f), detail: 0);
    }
}
