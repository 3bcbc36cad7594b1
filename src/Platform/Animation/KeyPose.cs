using System.Collections;
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>
/// Poses of some parts at one keyframe, relative to their rest pose. Omitted parts are interpolated between their
/// neighbouring keys.
/// </summary>
public sealed class KeyPose : IEnumerable<KeyValuePair<string, PartPose>>
{
    const string Left = "Left";
    const string Right = "Right";

    readonly Dictionary<string, PartPose> parts = [];

    /// <summary>Returns the rest pose for an omitted part.</summary>
    public PartPose this[string part] => parts.GetValueOrDefault(part, PartPose.Rest);

    /// <summary>Adds a rotation as Euler angles in degrees.</summary>
    public void Add(string part, float x, float y, float z) => Add(part, new Vector3(x, y, z), Vector3.Zero);

    public void Add(string part, Vector3 angles, Vector3 offset) =>
        Add(part, new PartPose(Angles.ToRotation(angles), offset, Vector3.One));

    public void Add(string part, Quaternion rotation) => Add(part, PartPose.Rest with { Rotation = rotation });

    public void Add(string part, PartPose pose) => parts[part] = pose;

    /// <summary>Returns a copy with the other pose's parts overriding these.</summary>
    public KeyPose With(KeyPose other)
    {
        var both = new KeyPose();
        foreach (var (part, pose) in parts)
            both.parts[part] = pose;
        foreach (var (part, pose) in other.parts)
            both.parts[part] = pose;
        return both;
    }

    /// <summary>Mirrors the pose, swapping parts whose names start with Left and Right.</summary>
    public KeyPose Mirrored()
    {
        var mirrored = new KeyPose();
        foreach (var (part, (rotation, position, scale)) in parts)
            mirrored.parts[OtherSide(part)] = new PartPose(
                new Quaternion(rotation.X, -rotation.Y, -rotation.Z, rotation.W),
                new Vector3(-position.X, position.Y, position.Z),
                scale
            );
        return mirrored;
    }

    public IEnumerator<KeyValuePair<string, PartPose>> GetEnumerator() => parts.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static string OtherSide(string part) =>
        part.StartsWith(Left, StringComparison.Ordinal) ? Right + part[Left.Length..]
        : part.StartsWith(Right, StringComparison.Ordinal) ? Left + part[Right.Length..]
        : part;
}
