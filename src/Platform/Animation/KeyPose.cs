using System.Collections;
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>
/// How some parts stand at one moment of a clip: turned and moved on top of how they were built. Parts that are not named
/// are on their way between the poses around, by the shorter turn.
/// </summary>
public sealed class KeyPose : IEnumerable<KeyValuePair<string, PartPose>>
{
    const string Left = "Left";
    const string Right = "Right";

    readonly Dictionary<string, PartPose> parts = [];

    /// <summary>At rest where it was not named.</summary>
    public PartPose this[string part] => parts.GetValueOrDefault(part, PartPose.Rest);

    /// <summary>Turned by three angles in degrees.</summary>
    public void Add(string part, float x, float y, float z) => Add(part, new Vector3(x, y, z), Vector3.Zero);

    public void Add(string part, Vector3 angles, Vector3 offset) =>
        Add(part, new PartPose(Angles.ToRotation(angles), offset, Vector3.One));

    public void Add(string part, Quaternion rotation) => Add(part, PartPose.Rest with { Rotation = rotation });

    public void Add(string part, PartPose pose) => parts[part] = pose;

    /// <summary>This pose, but for the parts that the other one names.</summary>
    public KeyPose With(KeyPose other)
    {
        var both = new KeyPose();
        foreach (var (part, pose) in parts)
            both.parts[part] = pose;
        foreach (var (part, pose) in other.parts)
            both.parts[part] = pose;
        return both;
    }

    /// <summary>As seen in a mirror: parts whose names begin with Left and Right change their roles.</summary>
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
