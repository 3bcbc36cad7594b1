/*
 * Checks generated geometry by calculation, without drawing it: the shapes of MeshBuilder must be
 * closed and face outwards, outlines must be filled exactly, and combining meshes or copying
 * materials must keep the right data. Triangle indices are read in threes, and the cross product
 * of two sides of a triangle gives both its direction and twice its area.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Xunit;

namespace Emberhold.Platform.Tests.Drawing;

public class MeshTests
{
    /// <summary>
    /// The shapes have to surround the origin with no face turned towards it, because the test
    /// judges "outwards" as seen from there. The plate appears with both directions of outline,
    /// which must give the same facing.
    /// </summary>
    public static TheoryData<string, Action<MeshBuilder>> Shapes =>
        new()
        {
            { "box", build => build.Box(default, new Vector3(1, 2, 3), top: 0.5f) },
            { "post", build => build.Post(new Vector3(-1, 0, 0), new Vector3(1, 0, 0), 0.5f, 0.3f) },
            { "upright cone", build => build.Post(new Vector3(0, -1, 0), new Vector3(0, 1, 0), 1, 0) },
            { "pot", build => build.Lathe([new(0.5f, -1), new(1, 0), new(0.5f, 1)]) },
            { "plate", build => build.Extrude([new(-1, -1), new(-1, 1), new(1, 1), new(1, -1)], 0.5f) },
            {
                "counter-clockwise plate",
                build => build.Extrude([new(-1, -1), new(1, -1), new(1, 1), new(-1, 1)], 0.5f)
            },
            { "ball", build => build.Ball(default, new Vector3(1, 2, 1)) },
            { "rock", build => build.Rock(default, new Vector3(2, 1, 2), seed: 5) },
        };

    [Theory]
    [MemberData(nameof(Shapes))]
    public void ShapesAreClosedAndFaceOutwards(string name, Action<MeshBuilder> add)
    {
        var builder = new MeshBuilder();
        add(builder);
        var mesh = builder.Build(name);
        var indices = mesh.GetTriangles();
        var volume = 0f;
        var whole = Vector3.Zero;
        for (var i = 0; i < indices.Length; i += 3)
        {
            var (a, b, c) = (
                mesh.Positions[indices[i]],
                mesh.Positions[indices[i + 1]],
                mesh.Positions[indices[i + 2]]
            );
            var side = Vector3.Cross(b - a, c - a);
            Assert.True(Vector3.Dot(side, mesh.Normals[indices[i]]) > 0, "normal does not match the winding");
            // The sum of the corners points from the origin to the middle of the triangle, so a
            // positive product means that the face looks away from the origin.
            Assert.True(Vector3.Dot(side, a + b + c) > 0, "face points inwards");
            whole += side;
            // This is six times the signed volume of the tetrahedron between the triangle and the
            // origin. Only the sign of the total matters here, so it is not divided.
            volume += Vector3.Dot(side, a);
        }
        // The area vectors of a closed mesh sum to zero.
        Assert.True(whole.Length() < 1e-4f, "there is a hole");
        Assert.True(volume > 0);
    }

    [Fact]
    public void ExtrudeTriangulatesConcaveOutline()
    {
        var builder = new MeshBuilder();
        // An L made of a 1 × 3 upright and a 2 × 1 foot, with an area of 3 + 2 = 5. Triangles that
        // covered the notch or overlapped would add to that.
        builder.Extrude([new(0, 0), new(0, 3), new(1, 3), new(1, 1), new(3, 1), new(3, 0)], 1);
        var mesh = builder.Build("L");
        var front = 0f;
        var indices = mesh.GetTriangles();
        // Faces with a normal along -z form the front. The back and the rim are left out of the
        // sum.
        for (var i = 0; i < indices.Length; i += 3)
            if (mesh.Normals[indices[i]].Z < -0.9f)
                front +=
                    Vector3
                        .Cross(
                            mesh.Positions[indices[i + 1]] - mesh.Positions[indices[i]],
                            mesh.Positions[indices[i + 2]] - mesh.Positions[indices[i]]
                        )
                        .Length() / 2;
        // The last argument is a number of decimal places here, not a tolerance.
        Assert.Equal(5, front, 4);
    }

    [Fact]
    public void CombineAppliesPartTransforms()
    {
        var builder = new MeshBuilder { Color = new Color(1, 0, 0) };
        builder.Box(default, Vector3.One);
        var box = builder.Build("box");
        // This mesh has no colours of its own, so combining it with the red box shows what is
        // filled in for it.
        var plain = new Mesh("plain");
        plain.SetPositions([default, Vector3.UnitZ, Vector3.UnitX]);
        plain.SetTriangles([0, 1, 2]);

        var whole = Mesh.Combine(
            "both",
            [(box, Matrix4x4.CreateScale(1, 4, 1) * Matrix4x4.CreateTranslation(10, 0, 0)), (plain, Matrix4x4.Identity)]
        );
        Assert.Equal(box.VertexCount + 3, whole.VertexCount);
        Assert.Equal(13, whole.TriangleCount);
        Assert.Equal(new Vector3(0, -2, -0.5f), whole.Bounds.Min);
        Assert.Equal(new Vector3(10.5f, 2, 1), whole.Bounds.Max);
        Assert.Equal(new Color(1, 0, 0), whole.Colors[0]);
        Assert.Equal(Color.White, whole.Colors[^1]);
        Assert.Equal(0, Mesh.Combine("none", []).VertexCount);
    }

    [Fact]
    public void MaterialCopyIsIndependent()
    {
        var shared = new Material("lit") { Color = new Color(1, 0, 0) };
        shared.SetKeyword("DISSOLVE", true);
        shared.SetTag("XRay", "Empty");
        shared.Values.Set("_Turn", Matrix4x4.CreateScale(2));
        var copy = shared.Copy();
        copy.Color = new Color(0, 1, 0);
        copy.SetKeyword("DISSOLVE", false);
        copy.Values.Set("_Turn", Matrix4x4.CreateScale(3));

        Assert.NotEqual(shared.Id, copy.Id);
        Assert.Equal(new Color(1, 0, 0), shared.Color);
        Assert.Equal(2, shared.Values.GetMatrix("_Turn").M11);
        Assert.True(shared.HasKeyword("DISSOLVE"));
        Assert.False(copy.HasKeyword("DISSOLVE"));
        Assert.Equal("Empty", copy.GetTag("XRay"));
    }
}
