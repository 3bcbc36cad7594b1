using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Characters;

/// <summary>A bone where it lies in a body that stands at the origin and looks along +z.</summary>
readonly record struct Bone(string Name, string? Parent, Vector3 Position)
{
    /// <summary>That of the other side.</summary>
    public Bone Mirrored =>
        new(Name.Replace("Left", "Right"), Parent?.Replace("Left", "Right"), Position * new Vector3(-1, 1, 1));
}

/// <summary>
/// The bones of one kind of body, parents first. None of them is turned when the body is built, so that a pose reads as
/// what it does: x bends forwards and back, y turns, z leans aside.
/// </summary>
sealed class Skeleton
{
    readonly Bone[] bones;

    /// <param name="half">The middle and the left side; the right one is like it.</param>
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

    /// <summary>From the body into each of its bones.</summary>
    public Matrix4x4[] BindPoses { get; }

    public int this[string name] =>
        Array.FindIndex(bones, bone => bone.Name == name) is var index and >= 0
            ? index
            : throw new ArgumentException($"There is no bone '{name}'");

    public Vector3 PositionOf(string name) => bones[this[name]].Position;

    /// <summary>The bones as objects, hung below the body in the order of the skeleton.</summary>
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
    /// Adds a leg to a pose, between the body that stands in it already and the place where the foot is to be. The joint
    /// of the leg goes to the side that is named.
    /// </summary>
    public void Plant(KeyPose pose, Leg leg, Vector3 goal, Quaternion foot, Vector3 side)
    {
        var limb = new Limb(PositionOf(leg.Upper), PositionOf(leg.Lower), PositionOf(leg.Foot));
        var (root, body) = Stand(pose, leg.Upper);
        var (upper, lower) = limb.Reach(root, goal, side);
        pose.Add(leg.Upper, Quaternion.Inverse(body) * upper);
        pose.Add(leg.Lower, Quaternion.Inverse(upper) * lower);
        pose.Add(leg.Foot, Quaternion.Inverse(lower) * foot);
    }

    /// <summary>Where a bone begins in a pose, and how what carries it is turned.</summary>
    (Vector3 Position, Quaternion Rotation) Stand(KeyPose pose, string name)
    {
        var (_, parent, position) = bones[this[name]];
        if (parent is null)
            return (position + pose[name].Position, Quaternion.Identity);
        var (at, turned) = Stand(pose, parent);
        turned *= pose[parent].Rotation;
        return (at + Vector3.Transform(position - PositionOf(parent) + pose[name].Position, turned), turned);
    }
}

/// <summary>The bones of one leg.</summary>
readonly record struct Leg(string Upper, string Lower, string Foot);
