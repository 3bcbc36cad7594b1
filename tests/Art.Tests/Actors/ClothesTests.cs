using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Platform.Drawing;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public class ClothesTests
{
    static readonly Dictionary<string, Action<MeshBuilder>> Parts = new()
    {
        ["upper sleeve"] = static body => HumanBody.UpperArm(body, 1),
        ["lower sleeve"] = static body => HumanBody.Forearm(body, 1),
        ["rolled cuff"] = static body => HumanBody.Cuff(body, 1, 1.1f),
        ["cuff"] = static body => HumanBody.Cuff(body, 1, 0.948f),
        ["mitten cuff"] = static body => HumanBody.Cuff(body, 1, 0.945f, 1.06f),
        ["trousers"] = static body => HumanBody.Legs(body, Palette.Slate),
        ["boots"] = static body => HumanBody.Boots(body, Palette.Slate, Palette.Bone),
    };

    /// <summary>Tubes with different corner angles would pierce each other with their edges.</summary>
    [Theory]
    [InlineData("upper sleeve", "rolled cuff", 1.075f, 1.12f)]
    [InlineData("lower sleeve", "cuff", 0.925f, 0.975f)]
    [InlineData("cuff", "mitten cuff", 0.925f, 0.97f)]
    [InlineData("trousers", "boots", 0.27f, 0.34f)]
    public void OuterClothesCoverInnerOnes(string inner, string outer, float from, float to)
    {
        var (covered, cover) = (Build(inner), Build(outer));
        var centre = Centre(covered, from, to);
        for (var angle = 0f; angle < 360; angle += 3)
        for (var height = from; height <= to; height += 0.005f)
        {
            var (start, direction) = (centre with { Y = height }, Direction(angle));
            var (inside, outside) = (Reach(covered, start, direction), Reach(cover, start, direction));
            Assert.True(inside < outside, $"{inner} pierces {outer} by {inside - outside} m at {angle}°, {height} m");
        }
    }

    static Mesh Build(string part)
    {
        var builder = new MeshBuilder();
        Parts[part](builder);
        return builder.Build(part);
    }

    /// <summary>The centre of the right limb.</summary>
    static Vector3 Centre(Mesh mesh, float from, float to)
    {
        var x = mesh.Positions.ToArray().Where(at => at.X > 0 && at.Y > from - 0.1f && at.Y < to + 0.1f).ToList();
        return new Vector3(x.Average(static at => at.X), 0, x.Average(static at => at.Z));
    }

    static Vector3 Direction(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return new Vector3(sin, 0, cos);
    }

    /// <summary>The farthest surface within 12 cm, which leaves out the other leg.</summary>
    static float Reach(Mesh mesh, Vector3 start, Vector3 direction)
    {
        var triangles = mesh.GetTriangles();
        var reach = 0f;
        for (var i = 0; i < triangles.Length; i += 3)
        {
            var (a, b, c) = (
                mesh.Positions[triangles[i]],
                mesh.Positions[triangles[i + 1]],
                mesh.Positions[triangles[i + 2]]
            );
            // Moeller-Trumbore intersection.
            var (ab, ac) = (b - a, c - a);
            var across = Vector3.Cross(direction, ac);
            var determinant = Vector3.Dot(ab, across);
            if (MathF.Abs(determinant) < 1e-9f)
                continue;
            var u = Vector3.Dot(start - a, across) / determinant;
            var side = Vector3.Cross(start - a, ab);
            var v = Vector3.Dot(direction, side) / determinant;
            var distance = Vector3.Dot(ac, side) / determinant;
            if (u >= -1e-4f && v >= -1e-4f && u + v <= 1.0001f && distance is > 0 and < 0.12f)
                reach = Math.Max(reach, distance);
        }
        return reach;
    }
}
