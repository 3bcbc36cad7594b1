using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>A bone's bind position in model space (standing at the origin, facing +z).</summary>
readonly record struct Bone(string Name, string? Parent, Vector3 Position)
{
    /// <summary>The matching right-side bone.</summary>
    public Bone Mirrored =>
        new(Name.Replace("Left", "Right"), Parent?.Replace("Left", "Right"), Position * new Vector3(-1, 1, 1));
}

/// <summary>
/// A bone hierarchy, parents first. All bind rotations are identity, so pose angles are easy to read: x pitches, y
/// yaws, z rolls.
/// </summary>
sealed class Skeleton
{
    readonly Bone[] bones;

    /// <summary>Builds a symmetric skeleton.</summary>
    /// <param name="half">Centre and left bones; the right side is mirrored.</param>
    public Skeleton(params ReadOnlySpan<Bone> half)
    {
        var all = new List<Bone>();
        foreach (var bone in half)
        {
            all.Add(bone);
            if (bone.Name.StartsWith("Left", StringComparison.Ordinal))
                all.Add(bone.Mirrored);
        }
        bones = [.. all];
        BindPoses = Array.ConvertAll(bones, static bone => Matrix4x4.CreateTranslation(-bone.Position));
    }

    /// <summary>Model space to bone space, per bone.</summary>
    public Matrix4x4[] BindPoses { get; }

    public int this[string name] =>
        Array.FindIndex(bones, bone => bone.Name == name) is var index and >= 0
            ? index
            : throw new ArgumentException($"There is no bone '{name}'");

    public Vector3 PositionOf(string name) => bones[this[name]].Position;

    /// <summary>Creates the bone objects under <paramref name="body"/>, in skeleton order.</summary>
    public SceneObject[] Build(SceneObject body)
    {
        var objects = new SceneObject[bones.Length];
        for (var i = 0; i < bones.Length; i++)
        {
            var (name, parent, position) = bones[i];
            objects[i] = new SceneObject(name, parent is null ? body : objects[this[parent]]);
            objects[i].Transform.LocalPosition = position - (parent is null ? Vector3.Zero : PositionOf(parent));
        }
        return objects;
    }

    /// <summary>
    /// Solves a leg with two-bone IK and adds it to a pose that already holds the torso. <paramref name="side"/> is the
    /// pole vector.
    /// </summary>
    public void Plant(KeyPose pose, Leg leg, Vector3 goal, Quaternion foot, Vector3 side)
    {
        var limb = new TwoBoneIk(PositionOf(leg.Upper), PositionOf(leg.Lower), PositionOf(leg.Foot));
        var (root, body) = Resolve(pose, leg.Upper);
        var (upper, lower) = limb.Solve(root, goal, side);
        pose.Add(leg.Upper, Quaternion.Inverse(body) * upper);
        pose.Add(leg.Lower, Quaternion.Inverse(upper) * lower);
        pose.Add(leg.Foot, Quaternion.Inverse(lower) * foot);
    }

    /// <summary>Forward kinematics: a bone's model-space position and its parent's rotation.</summary>
    (Vector3 Position, Quaternion Rotation) Resolve(KeyPose pose, string name)
    {
        var (_, parent, position) = bones[this[name]];
        if (parent is null)
            return (position + pose[name].Position, Quaternion.Identity);
        var (at, rotation) = Resolve(pose, parent);
        rotation *= pose[parent].Rotation;
        return (at + Vector3.Transform(position - PositionOf(parent) + pose[name].Position, rotation), rotation);
    }
}

/// <summary>Bone names of one leg.</summary>
readonly record struct Leg(string Upper, string Lower, string Foot);
