/*
 * Assembles the boar's figure from a skeleton, a mesh and an animator machine, once, when the
 * class is initialized. Initializers run in textual order: Clips needs Skeleton, and Figure comes
 * last because Build and BuildMachine read the fields above it. BuildMachine shapes its attack
 * clips from Braced and Pawing poses and hands them, with the stock animal clips, to
 * CharacterMachine.Make. Build adds all parts to one MeshBuilder, whose current bone and colour
 * stay in force until they are changed.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors;

/// <summary>The rimed boar: all shoulders and tusks, with frost on its bristles.</summary>
static class Boar
{
    /// <summary>
    /// Both speeds feed the gaits and also WalkFraction, 1 / 5.6 or about 0.18, which is the
    /// "MoveSpeed" at which the blend tree shows the pure walk. Change them here, so that clips and
    /// blend stay in step.
    /// </summary>
    const float WalkSpeed = 1;
    const float RunSpeed = 5.6f;

    static readonly Skeleton Skeleton = AnimalParts.Skeleton(
        back: (new(0, 0.62f, -0.4f), new(0, 0.65f, -0.12f), new(0, 0.68f, 0.16f)),
        head: (new(0, 0.68f, 0.4f), new(0, 0.64f, 0.56f), new(0, 0.48f, 0.66f)),
        tail: (new(0, 0.7f, -0.62f), new(0, 0.58f, -0.7f)),
        hindLeg: (new(-0.13f, 0.52f, -0.4f), new(-0.14f, 0.26f, -0.53f), new(-0.14f, 0.05f, -0.45f)),
        foreLeg: (new(-0.16f, 0.52f, 0.24f), new(-0.16f, 0.27f, 0.31f), new(-0.16f, 0.05f, 0.25f))
    );

    static readonly Color Hide = Color.FromHex("#54463F");
    static readonly Color Rime = Color.FromHex("#C9DCE4");
    static readonly AnimalClips Clips = new(Skeleton, headUp: 4, tailUp: 0, girth: 0.27f);

    public static Figure Figure { get; } = new("boar", Skeleton, Build(), BuildMachine(), Radius: 0.45f, Height: 1.1f);

    static AnimatorMachine BuildMachine()
    {
        var idle = Clips.Idle();
        var walk = Clips.Walk(new AnimalGait(0.7f, WalkSpeed, 0.62f, 0.07f, 3));
        var run = Clips.Run(new AnimalGait(0.38f, RunSpeed, 0.26f, 0.14f, 8));
        // Pose times are fractions of the clip. The head dips while the body draws back, then is
        // thrown up at 0.5 with the body forward. That key is the strike and must match Impact
        // below: 0.5 * 0.8 s puts it 0.4 s into the clip, and the machine scales the speed from
        // there.
        var gore = new ClipBuilder("gore", 0.8f)
            .Pose(0, Braced(0, 0))
            .Pose(0.36f, Braced(-0.12f, 30))
            .Pose(0.5f, Braced(0.2f, -34))
            .Pose(0.66f, Braced(0.12f, -22))
            .Pose(1, Braced(0, 0))
            .Build();
        // Looping keeps the machine from adding its timed exit, so the pawing lasts until a stop
        // or another trigger ends it.
        var paw = new ClipBuilder("paw", 0.4f, loops: true)
            .Pose(0, Pawing(new Foot(0.16f, 0.12f, 20)))
            .Pose(0.3f, Pawing(new Foot(0.12f)))
            .Pose(0.65f, Pawing(new Foot(-0.2f, 0.04f, 60)))
            .Build();
        // In "AttackSpecial", "ActionIndex" 1 plays the run as a charge and other values play the
        // pawing. With no Impact set, both keep a speed factor of 1.
        return CharacterMachine.Make(
            new BodyClips(idle, walk, run, Clips.Hit(), Clips.Die(roll: 128)) { WalkFraction = WalkSpeed / RunSpeed },
            new ActionClips("ActionAttackMeleeFists", idle, gore) { Impact = 0.5f },
            new ActionClips("AttackSpecial", idle, paw, run)
        );
    }

    /// <param name="bow">Degrees by which the head is lowered.</param>
    static KeyPose Braced(float ahead, float bow) =>
        Clips.Stand(
            new KeyPose
            {
                { "Hips", new Vector3(bow * 0.2f, 0, 0), new Vector3(0, -0.05f, ahead) },
                { "Neck", bow * 0.5f, 0, 0 },
                { "Head", bow * 0.5f, 0, Math.Min(bow, 0) * 0.6f },
                { "Tail", 50, 0, 0 },
            }
        );

    /// <summary>
    /// Plant changes the pose it is given, so every key starts from a new Braced pose.
    /// </summary>
    static KeyPose Pawing(Foot foot)
    {
        var pose = Braced(-0.08f, 22);
        Clips.Plant(pose, 3, foot);
        return pose;
    }

    static Mesh Build()
    {
        var body = new MeshBuilder { Color = Hide };
        AnimalParts.Trunk(
            body,
            Skeleton,
            0.8f,
            (new Vector3(0, 0.6f, -0.65f), 0.1f),
            (new Vector3(0, 0.58f, -0.5f), 0.24f),
            (new Vector3(0, 0.58f, -0.16f), 0.29f),
            (new Vector3(0, 0.64f, 0.16f), 0.36f),
            (new Vector3(0, 0.65f, 0.4f), 0.32f),
            (new Vector3(0, 0.62f, 0.58f), 0.25f)
        );
        // Painted before the bristles and head are added, so the frost lies on the trunk's upward
        // faces and the later parts keep their own colours.
        body.Paint(static (_, normal, color) => normal.Y > 0.6f ? Color.Lerp(color, Rime, 0.3f) : color);
        Bristles(body);
        Head(body);
        (body.Bone, body.Color) = (Skeleton["Tail"], Hide);
        body.Post(Skeleton.PositionOf("Tail"), new Vector3(0, 0.46f, -0.73f), 0.02f, 0.035f, 4);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Reset on both passes, because the hooves change the colour.
            body.Color = Hide * 0.85f;
            AnimalParts.HindLeg(body, Skeleton, side, 0.14f, 0.05f, 0.04f);
            AnimalParts.ForeLeg(body, Skeleton, side, 0.12f, 0.055f, 0.04f);
            body.Color = Palette.Slate * 0.7f;
            AnimalParts.Feet(body, Skeleton, side, new Vector3(0.09f, 0.08f, 0.11f));
        }
        return AnimalParts.Finish(body, Skeleton, "boar");
    }

    static void Bristles(MeshBuilder body)
    {
        for (var i = 0; i < 9; i++)
        {
            // Runs from 0.52 at the neck back to -0.36. The first two bristles follow the neck,
            // the next three (0.30, 0.19, 0.08) the chest and the last four the spine, so the
            // crest bends with the back.
            var z = 0.52f - i * 0.11f;
            // Roots cycle through left, middle and right, and are highest near z = 0.2, dropping
            // 0.3 per unit of distance to either side.
            var root = new Vector3((i % 3 - 1) * 0.05f, 0.94f - Math.Abs(z - 0.2f) * 0.3f, z);
            body.Bone = Skeleton[
                z > 0.35f ? "Neck"
                : z > 0 ? "Chest"
                : "Spine"
            ];
            body.Color = Rime * (0.85f + i % 2 * 0.15f);
            // Adding root.X again makes the outer bristles lean outwards: a root at 0.05 has its
            // tip at 0.1.
            body.Post(root, root + new Vector3(root.X, 0.26f - i * 0.014f, -0.1f), 0.075f, 0, 4);
        }
    }

    static void Head(MeshBuilder body)
    {
        (body.Bone, body.Color) = (Skeleton["Head"], Hide);
        body.Tube([new(0, 0.64f, 0.52f), new(0, 0.6f, 0.74f), new(0, 0.5f, 0.98f)], [0.22f, 0.175f, 0.085f], 7);
        body.Color = Color.FromHex("#A9827A");
        body.Post(new Vector3(0, 0.505f, 0.97f), new Vector3(0, 0.49f, 1.02f), 0.085f, 0.095f, 7);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            body.Color = Hide * 0.75f;
            body.Post(new Vector3(side * 0.13f, 0.76f, 0.6f), new Vector3(side * 0.25f, 0.95f, 0.6f), 0.075f, 0, 4);
            body.Color = Color.FromHex("#8FE0F0");
            body.Box(new Vector3(side * 0.125f, 0.68f, 0.77f), new Vector3(0.045f, 0.035f, 0.05f));
            body.Color = Palette.Bone;
            body.Tube(
                [new(side * 0.07f, 0.47f, 0.88f), new(side * 0.17f, 0.52f, 0.96f), new(side * 0.19f, 0.7f, 0.97f)],
                [0.035f, 0.03f, 0.003f],
                5
            );
        }
    }
}
