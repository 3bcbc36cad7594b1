using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Xunit;
using static Emberhold.Game.Core.Geometry.ProceduralMeshHelper;

namespace Emberhold.Game.Tests.Core.Geometry;

public sealed class ProceduralMeshHelperTests : IDisposable
{
    readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>Name, generator, vertex count, triangle count, front normal, bounds minimum and maximum.</summary>
    public static TheoryData<string, Func<SceneObject, Mesh>, int, int, Vector3, Vector3, Vector3> Meshes
    {
        get
        {
            var up = Vector3.UnitY;
            return new()
            {
                { "plane", on => GeneratePlaneMesh(on, 2, 10), 4, 2, up, new(-5, 0, -5), new(5, 0, 5) },
                { "long plane", on => GeneratePlaneMesh(on, 3, 5, 4, 8), 15, 16, up, new(-2, 0, -4), new(2, 0, 4) },
                {
                    "with border",
                    on => GeneratePlaneMeshWithOffset(on, 4, 8),
                    49,
                    72,
                    up,
                    new(-6, 0, -6),
                    new(6, 0, 6)
                },
                {
                    "quad",
                    on => GenerateQuadMesh(on, new(1, 2, 3)),
                    4,
                    2,
                    -Vector3.UnitZ,
                    new(0.5f, 1.5f, 3),
                    new(1.5f, 2.5f, 3)
                },
                { "half a disc", _ => GenerateCircleMesh(180, 0.5f, 2), 92, 90, up, new(-2, 0, 0), new(2, 0, 2) },
                // Half to even: 2.5 sectors round to 2, 3.5 to 4.
                { "few sectors", _ => GenerateCircleMesh(5, 0.5f, 0), 4, 2, default, default, default },
                { "more sectors", _ => GenerateCircleMesh(7, 0.5f, 0), 6, 4, default, default, default },
                { "arrow", _ => GenerateArrowMesh(new(1, 3)), 4, 2, up, new(-0.5f, 0, 0), new(0.5f, 0, 3) },
                { "roof", on => Roof(on, 4, 2), 4, 2, up, new(1, 3, 1), new(5, 3, 3) },
                { "roof drawn backwards", on => Roof(on, -4, -2), 4, 2, up, new(-3, 3, -1), new(1, 3, 1) },
            };
        }
    }

    static Mesh Roof(SceneObject on, float sizeX, float sizeZ)
    {
        var builder = new RectMeshBuilder(1);
        builder.AddRect(1, 1, sizeX, sizeZ, 3);
        return builder.Build(on);
    }

    [Theory]
    [MemberData(nameof(Meshes))]
    public void MeshesHaveExpectedSizeAndWinding(
        string name,
        Func<SceneObject, Mesh> generate,
        int vertices,
        int triangles,
        Vector3 front,
        Vector3 min,
        Vector3 max
    )
    {
        var mesh = generate(world.Scene.Create(name));
        Assert.Equal((vertices, triangles), (mesh.VertexCount, mesh.TriangleCount));
        Assert.True(Vector3.Distance(min, mesh.Bounds.Min) < 1e-4f, $"begins at {mesh.Bounds.Min}");
        Assert.True(Vector3.Distance(max, mesh.Bounds.Max) < 1e-4f, $"ends at {mesh.Bounds.Max}");
        var indices = mesh.GetTriangles();
        for (var i = 0; i < indices.Length && front != default; i += 3)
        {
            var a = mesh.Positions[indices[i]];
            var side = Vector3.Cross(mesh.Positions[indices[i + 1]] - a, mesh.Positions[indices[i + 2]] - a);
            Assert.True(Vector3.Distance(front, Vector3.Normalize(side)) < 1e-4f, $"triangle {i / 3} looks to {side}");
            Assert.Equal(front, mesh.Normals[indices[i]]);
        }
    }

    [Fact]
    public void GrassIsAnchoredAtBaseAndDeterministicPerSeed()
    {
        var grass = new GrassInfo
        {
            Position = new Vector3(1, 0, 2),
            Rotation = Angles.FromYaw(90),
            Scale = new Vector3(2, 3, 1),
            Tiling = [4, 2],
        };
        var patch = CreateEmptySceneObject(null, "grass", "Ground");
        Assert.Equal(Layers.Ground, patch.Layer);

        RandomSource.World.Seed(5);
        var mesh = GenerateGrassMesh(patch, [grass, grass with { IsBorder = true }]);
        Assert.Same(mesh, patch.GetComponent<MeshRenderer>()!.Mesh);
        Assert.Equal((8, 4), (mesh.VertexCount, mesh.TriangleCount));
        Assert.Equal([0f, 0, 1, 1, 0, 0, 1, 1], mesh.Colors.ToArray().Select(color => color.R));
        Assert.Equal([0f, 0, 0, 0, 1, 1, 1, 1], mesh.Colors.ToArray().Select(color => color.A));
        // After a 90 degree rotation, the left edge points forward.
        Assert.True(Vector3.Distance(new Vector3(1, 0, 3), mesh.Positions[0]) < 1e-5f);
        Assert.True(Vector3.Distance(new Vector3(1, 3, 1), mesh.Positions[3]) < 1e-5f);
        var cell = mesh.Uvs[3] - mesh.Uvs[0];
        Assert.Equal((0.25f, 0.5f), (MathF.Abs(cell.X), cell.Y));

        var before = mesh.Uvs.ToArray();
        RandomSource.World.Seed(5);
        Assert.Equal(before, GenerateGrassMesh(patch, [grass, grass]).Uvs.ToArray());
    }

    [Theory]
    [InlineData(2.7f, 2.7f)]
    [InlineData(null, 2.5f)]
    public void ExitColliderEnclosesAllFourSides(float? leaveBorder, float border)
    {
        var exit = CreateExitCollider(chunkScale: 10, chunksCountX: 10, chunksCountZ: 6, chunkBorder: 1, leaveBorder);
        exit.MoveTo(world.Scene);
        foreach (
            var (yaw, distance) in new[] { (0, 20 + border), (90, 40 + border), (180, 20 + border), (270, 40 + border) }
        )
        {
            Assert.True(world.Physics.Raycast(Vector3.UnitY, Angles.Direction(yaw), 100, Layers.All, out var hit));
            Assert.Equal(distance, hit.Distance, 0.001f);
        }
        Assert.False(world.Physics.Raycast(Vector3.UnitY, Vector3.UnitY, 100, Layers.All, out _), "there is a ceiling");
    }

    [Fact]
    public void RoofCoversItsParts()
    {
        var parts = new[] { new Bounds(new(2, 1, 2), new(1, 9, 2)), new Bounds(new(-2, 0, 0), new(1, 9, 1)) };
        var roof = CreateRoofSceneObjectWithMesh("RoofMesh", 2.5f, null, parts);
        roof.MoveTo(world.Scene);
        var bounds = roof.GetComponent<MeshRenderer>()!.Bounds;
        Assert.Equal((new Vector3(-3, 2.5f, -1), new Vector3(3, 3.5f, 4)), (bounds.Min, bounds.Max));
    }

    [Fact]
    public void CombineMeshKeepsTransformsAndCanBeRebuilt()
    {
        var chunk = CreateEmptySceneObject(null, "chunk", "Default");
        chunk.Transform.Position = new Vector3(10, 0, 0);
        chunk.MoveTo(world.Scene);
        var wall = Part("wall", 1);
        wall.Tint = new Color(1, 0.5f, 0);
        var door = Part("door", 2);
        door.Object.Tag = IgnoreMeshCombine;
        var hidden = Part("hidden", 3);
        hidden.Object.Active = false;

        var merged = CombineMesh(chunk, includeInactive: false);
        Assert.Equal((4, new Vector3(1, 0, 0)), (merged.VertexCount, merged.Bounds.Center));
        Assert.All(merged.Colors.ToArray(), color => Assert.Equal(wall.Tint, color));
        Assert.Equal((false, true, true), (wall.Enabled, door.Enabled, hidden.Enabled));

        Assert.Equal(8, CombineMesh(chunk, includeInactive: true).VertexCount);
        wall.Object.DestroyNow();
        hidden.Object.DestroyNow();
        Assert.Equal(0, CombineMesh(chunk, includeInactive: true).VertexCount);

        MeshRenderer Part(string name, float x)
        {
            var part = new SceneObject(name, chunk);
            part.Transform.LocalPosition = new Vector3(x, 0, 0);
            return part.AddComponent(new MeshRenderer(Mesh.Square));
        }
    }
}
