/*
 * Builds the bones and the skinned body parts that four-legged animals have in common. An animal
 * first makes its skeleton, then adds trunk, legs, feet and teeth to one MeshBuilder, and ends
 * with Finish, which ties the mesh to that skeleton. The parts read their joints from the bind
 * positions, so the mesh follows when a bone is moved. Tubes are weighted after they are added,
 * between two bones by position, whereas feet and teeth stick to the one bone set on the builder
 * beforehand. A side is -1 for left and 1 for right.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors;

/// <summary>The skeleton and mesh parts shared by quadrupeds.</summary>
static class AnimalParts
{
    /// <summary>
    /// From rear to front; BackWeights blends between neighbours, so the order must follow the
    /// chain of bones.
    /// </summary>
    static readonly string[] Back = ["Hips", "Spine", "Chest", "Neck", "Head"];

    /// <summary>Builds the skeleton that <see cref="AnimalClips"/> animates, from bind positions. Legs are the left ones.</summary>
    public static Skeleton Skeleton(
        (Vector3 Hips, Vector3 Spine, Vector3 Chest) back,
        (Vector3 Neck, Vector3 Head, Vector3 Jaw) head,
        (Vector3 Root, Vector3 Tip) tail,
        (Vector3 Thigh, Vector3 Shin, Vector3 Foot) hindLeg,
        (Vector3 Arm, Vector3 Forearm, Vector3 Hand) foreLeg,
        params ReadOnlySpan<Bone> extra
    ) =>
        new([
            new Bone("Hips", null, back.Hips),
            new Bone("Spine", "Hips", back.Spine),
            new Bone("Chest", "Spine", back.Chest),
            new Bone("Neck", "Chest", head.Neck),
            new Bone("Head", "Neck", head.Head),
            new Bone("Jaw", "Head", head.Jaw),
            new Bone("Tail", "Hips", tail.Root),
            new Bone("TailTip", "Tail", tail.Tip),
            new Bone("LeftThigh", "Hips", hindLeg.Thigh),
            new Bone("LeftShin", "LeftThigh", hindLeg.Shin),
            new Bone("LeftFoot", "LeftShin", hindLeg.Foot),
            new Bone("LeftArm", "Chest", foreLeg.Arm),
            new Bone("LeftForearm", "LeftArm", foreLeg.Forearm),
            new Bone("LeftHand", "LeftForearm", foreLeg.Hand),
            .. extra,
        ]);

    /// <summary>Torso from rump to head: an elliptical tube skinned to the spine.</summary>
    public static void Trunk(
        MeshBuilder body,
        Skeleton skeleton,
        float narrow,
        params ReadOnlySpan<(Vector3 At, float Radius)> rings
    )
    {
        // Remembered so that the weighting below starts at the trunk's own vertices and leaves
        // parts added earlier alone.
        var first = body.VertexCount;
        var points = new Vector3[rings.Length];
        var radii = new float[rings.Length];
        for (var i = 0; i < rings.Length; i++)
            (points[i], radii[i]) = rings[i];
        // Scales X only, which makes the round tube an ellipse: a ring of radius 0.4 with narrow
        // at 0.8 is 0.4 high and 0.32 wide from its centre. Ring centres away from X = 0 move
        // inwards too.
        using (body.Within(Matrix4x4.CreateScale(narrow, 1, 1)))
            body.Tube(points, radii, 8);
        body.Weigh(at => BackWeights(skeleton, at), first);
    }

    public static void HindLeg(MeshBuilder body, Skeleton skeleton, float side, float thigh, float hock, float ankle)
    {
        var (hip, knee, foot) = Points(skeleton, side, "Thigh", "Shin", "Foot");
        // The thigh muscle bulges in front of the bone.
        var middle = Vector3.Lerp(hip, knee, 0.5f) + new Vector3(0, 0, thigh * 0.45f);
        // The first ring is an extra one, above the hip and shifted towards the middle of the
        // body, where it hides in the torso. Segments expects the real joint at index 1.
        Segments(
            body,
            skeleton,
            side,
            "Hips",
            "Thigh",
            "Shin",
            [hip + new Vector3(-side * thigh * 0.3f, thigh, 0), hip, middle, knee, foot],
            [thigh * 0.5f, thigh, thigh * 0.7f, hock, ankle]
        );
    }

    public static void ForeLeg(MeshBuilder body, Skeleton skeleton, float side, float shoulder, float knee, float ankle)
    {
        var (top, middle, foot) = Points(skeleton, side, "Arm", "Forearm", "Hand");
        // Built like the hind leg, but the ring in the middle of the upper leg stays on the line
        // between the joints, without a bulge.
        Segments(
            body,
            skeleton,
            side,
            "Chest",
            "Arm",
            "Forearm",
            [
                top + new Vector3(-side * shoulder * 0.4f, shoulder * 1.3f, 0),
                top,
                Vector3.Lerp(top, middle, 0.45f),
                middle,
                foot,
            ],
            [shoulder * 0.5f, shoulder, shoulder * 0.72f, knee, ankle]
        );
    }

    /// <summary>Both paws or hooves of one side.</summary>
    public static void Feet(MeshBuilder body, Skeleton skeleton, float side, Vector3 size)
    {
        foreach (var name in (ReadOnlySpan<string>)["Foot", "Hand"])
        {
            var bone = Side(side) + name;
            var at = skeleton.PositionOf(bone);
            body.Bone = skeleton[bone];
            // The centre is at half the height, so the sole rests at Y = 0 whatever the height of
            // the bone. The box reaches 70% of its length ahead of the bone and 30% behind it.
            body.Box(new Vector3(at.X, size.Y / 2, at.Z + size.Z * 0.2f), size, new Vector2(0.8f, 0.62f));
        }
    }

    /// <summary>Four fangs, visible when the jaw opens.</summary>
    /// <param name="at">Root of the upper right fang.</param>
    public static void Teeth(MeshBuilder body, Skeleton skeleton, Vector3 at, float length)
    {
        // The color and the bone remain set on the builder afterwards, so callers must set their
        // own before adding more.
        body.Color = Palette.Bone;
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            var root = at with { X = side * at.X };
            body.Bone = skeleton["Head"];
            body.Post(root, root - new Vector3(0, length, 0), length * 0.28f, 0, 4);
            body.Bone = skeleton["Jaw"];
            // The lower fang stands further in and further back than the upper one, so that they
            // pass each other when the mouth closes.
            root -= new Vector3(side * length * 0.3f, 0, length * 0.6f);
            body.Post(root, root + new Vector3(0, length * 0.8f, 0), length * 0.25f, 0, 4);
        }
    }

    /// <summary>Countershading: a light belly and a dark back.</summary>
    public static Func<Vector3, Vector3, Color, Color> Countershade(Color belly) =>
        (_, normal, color) =>
            normal.Y < -0.35f
                ? Color.Lerp(color, belly, 0.4f) * 0.85f
                : color * (0.97f - 0.13f * Math.Max(0, normal.Y));

    /// <summary>
    /// Call this last, with the skeleton that the parts were weighted to, because the weights refer
    /// to its bones.
    /// </summary>
    public static Mesh Finish(MeshBuilder body, Skeleton skeleton, string name)
    {
        var mesh = body.Build(name);
        mesh.BindPoses = skeleton.BindPoses;
        return mesh;
    }

    /// <summary>
    /// A skinned leg. Its top ring follows the torso so that it does not poke through when the leg swings.
    /// </summary>
    static void Segments(
        MeshBuilder body,
        Skeleton skeleton,
        float side,
        string trunkName,
        string upperName,
        string lowerName,
        ReadOnlySpan<Vector3> points,
        ReadOnlySpan<float> radii
    )
    {
        var first = body.VertexCount;
        body.Tube(points, radii, 6);
        var (upper, lower) = (skeleton[Side(side) + upperName], skeleton[Side(side) + lowerName]);
        var trunk = skeleton[trunkName];
        var joint = skeleton.PositionOf(Side(side) + lowerName).Y;
        // Vertices above this height belong to the trunk alone. It lies 0.6 radii over the joint,
        // below the centre of the extra top ring, which is at least a full radius up.
        var end = points[1].Y + radii[1] * 0.6f;
        // Crosses from upper to lower bone within 0.05 of the joint's height: the lower bone has
        // no share at the top of that band, half at the joint and all of it at the bottom.
        body.Weigh(
            at =>
                at.Y > end
                    ? BoneWeights.Rigid(trunk)
                    : BoneWeights.Blend(upper, lower, Math.Clamp((joint + 0.05f - at.Y) / 0.1f, 0, 1)),
            first
        );
    }

    static (Vector3, Vector3, Vector3) Points(Skeleton skeleton, float side, string upper, string lower, string end) =>
        (
            skeleton.PositionOf(Side(side) + upper),
            skeleton.PositionOf(Side(side) + lower),
            skeleton.PositionOf(Side(side) + end)
        );

    /// <summary>
    /// Zero counts as right.
    /// </summary>
    public static string Side(float side) => side < 0 ? "Left" : "Right";

    /// <summary>Blends between the two nearest spine bones.</summary>
    static BoneWeights BackWeights(Skeleton skeleton, Vector3 at)
    {
        // Takes the first segment that the point does not lie beyond. A point a quarter of the way
        // from Spine to Chest gets a quarter of Chest; one behind the hips is clamped to Hips, and
        // one past the last segment falls through to Head alone.
        for (var i = 1; i < Back.Length; i++)
        {
            var (from, to) = (skeleton.PositionOf(Back[i - 1]), skeleton.PositionOf(Back[i]));
            var segment = to - from;
            var t = Vector3.Dot(at - from, segment) / segment.LengthSquared();
            if (t < 1)
                return BoneWeights.Blend(skeleton[Back[i - 1]], skeleton[Back[i]], Math.Clamp(t, 0, 1));
        }
        return BoneWeights.Rigid(skeleton[Back[^1]]);
    }
}
