using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Geometry;

/// <summary>Builds one up-facing mesh from horizontal rectangles, for roofs and other covers.</summary>
public sealed class RectMeshBuilder(float tilePerUnit)
{
    readonly List<Vector3> positions = [];
    readonly List<Vector2> uvs = [];
    readonly List<int> triangles = [];

    /// <summary>Adds a rectangle from a corner; negative sizes extend backwards.</summary>
    public void AddRect(float x, float z, float sizeX, float sizeZ, float height)
    {
        var first = positions.Count;
        var (left, right) = (MathF.Min(x, x + sizeX), MathF.Max(x, x + sizeX));
        var (near, far) = (MathF.Min(z, z + sizeZ), MathF.Max(z, z + sizeZ));
        positions.AddRange([
            new(left, height, near),
            new(left, height, far),
            new(right, height, far),
            new(right, height, near),
        ]);
        var tiles = new Vector2(sizeX, sizeZ) * tilePerUnit;
        uvs.AddRange([Vector2.Zero, tiles * Vector2.UnitY, tiles, tiles * Vector2.UnitX]);
        triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    /// <summary>Assigns the accumulated mesh to the object.</summary>
    public Mesh Build(SceneObject target) =>
        ProceduralMeshHelper.Show(
            target,
            ProceduralMeshHelper.CreateUpFacingMesh(
                target.Name,
                positions.ToArray(),
                uvs.ToArray(),
                triangles.ToArray()
            )
        );
}
