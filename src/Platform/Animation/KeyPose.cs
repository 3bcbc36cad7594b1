using System.Collections;
using System.Numerics;

namespace Emberhold.Platform.Animation;

/// <summary>
/// How some parts stand at one moment of a clip: turned by angles in degrees and moved, both on top of how they were
/// built. Parts that are not named are on their way between the poses around.
/// </summary>
public sealed class KeyPose : IEnumerable<KeyValuePair<string, KeyPose.Placement>>
{
    const string Left = "Left";
    const string Right = "Right";

    readonly Dictionary<string, Placement> parts = [];

    public readonly record struct Placement(Vector3 Angles, Vector3 Offset, Vector3 Scale);

    public void Add(string part, float x, float y, float z) => Add(part, new Vector3(x, y, z), Vector3.Zero);

    public void Add(string part, Vector3 angles, Vector3 offset) => Add(part, angles, offset, Vector3.One);

    public void Add(string part, Vector3 angles, Vector3 offset, Vector3 scale) =>
        parts[part] = new Placement(angles, offset, scale);

    /// <summary>This pose, but for the parts that the other one names.</summary>
    public KeyPose With(KeyPose other)
    {
        var both = new KeyPose();
        foreach (var (part, placement) in parts)
            both.parts[part] = placement;
        foreach (var (part, placement) in other.parts)
            both.parts[part] = placement;
        return both;
    }

    /// <summary>As seen in a mirror: parts whose names begin with Left and Right change their roles.</summary>
    public KeyPose Mirrored()
    {
        var mirrored = new KeyPose();
        foreach (var (part, (angles, offset, scale)) in parts)
            mirrored.parts[OtherSide(part)] = new Placement(
                angles with
                {
                    Y = -angles.Y,
                    Z = -angles.Z,
                },
                offset with
                {
                    X = -offset.X,
                },
                scale
            );
        return mirrored;
    }

    public IEnumerator<KeyValuePair<string, Placement>> GetEnumerator() => parts.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static string OtherSide(string part) =>
        part.StartsWith(Left, StringComparison.Ordinal) ? Right + part[Left.Length..]
        : part.StartsWith(Right, StringComparison.Ordinal) ? Left + part[Right.Length..]
        : part;
}
