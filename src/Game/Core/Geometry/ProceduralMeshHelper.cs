using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Geometry;

/// <summary>
/// Generates location meshes: ground, water, grass, ground markers, roofs and boundary walls. Methods that take a
/// target object replace its mesh.
/// </summary>
public static class ProceduralMeshHelper
{
    /// <summary>Tag that excludes an object from static batching because it moves or is removed individually.</summary>
    public const string IgnoreMeshCombine = "IgnoreMeshCombine";

    const float ExitWallHeight = 5;

    /// <summary>One grass tuft, drawn as a vertical quad.</summary>
    public struct GrassInfo
    {
        /// <summary>Position of the base.</summary>
        public Vector3 Position;

        public Quaternion Rotation;

        /// <summary>Width and height.</summary>
        public Vector3 Scale;

        /// <summary>Columns and rows of the tuft atlas.</summary>
        public IReadOnlyList<int> Tiling;

        /// <summary>True at the edge of the patch.</summary>
        public bool IsBorder;

        /// <summary>Sort key for callers; not used by mesh generation.</summary>
        public float Order;
    }

    public static Mesh GeneratePlaneMesh(SceneObject target, int resolution, float scale) =>
        GeneratePlaneMesh(target, resolution, resolution, scale, scale);

    /// <summary>
    /// Generates a horizontal grid of <paramref name="resX"/> by <paramref name="resZ"/> vertices, centred on the
    /// object, in row-major order.
    /// </summary>
    public static Mesh GeneratePlaneMesh(SceneObject target, int resX, int resZ, float scaleX, float scaleZ)
    {
        var positions = new Vector3[resX * resZ];
        var uvs = new Vector2[positions.Length];
        for (var i = 0; i < positions.Length; i++)
        {
            uvs[i] = new Vector2(i % resX / (resX - 1f), i / resX / (resZ - 1f));
            positions[i] = new Vector3((uvs[i].X - 0.5f) * scaleX, 0, (uvs[i].Y - 0.5f) * scaleZ);
        }
        var triangles = new List<int>((resX - 1) * (resZ - 1) * 6);
        for (var row = 0; row < resZ - 1; row++)
        for (var column = 0; column < resX - 1; column++)
        {
            var corner = row * resX + column;
            triangles.AddRange([corner + resX, corner + 1, corner]);
            triangles.AddRange([corner + resX, corner + resX + 1, corner + 1]);
        }
        return Show(target, CreateUpFacingMesh(target.Name, positions, uvs, triangles.ToArray()));
    }

    /// <summary>
    /// Generates a grid with one extra cell on every side, so that adjacent ground chunks get matching normals at their
    /// seam.
    /// </summary>
    public static Mesh GeneratePlaneMeshWithOffset(SceneObject target, int resolution, float scale) =>
        GeneratePlaneMesh(target, resolution + 3, scale + 2 * scale / resolution);

    /// <summary>Generates a 1 m quad facing -z.</summary>
    public static Mesh GenerateQuadMesh(SceneObject target, Vector3 center) =>
        Show(target, Mesh.Combine(target.Name, [(Mesh.Square, Matrix4x4.CreateTranslation(center))]));

    /// <summary>Generates a horizontal circle sector of <paramref name="angle"/> degrees, centred on +z.</summary>
    public static Mesh GenerateCircleMesh(float angle, float sectorsPerDegree, float radius)
    {
        var sectors = (int)MathF.Round(angle * sectorsPerDegree);
        var positions = new Vector3[sectors + 2];
        var triangles = new List<int>(sectors * 3);
        for (var i = 0; i <= sectors; i++)
        {
            positions[i + 1] = Angles.Direction(angle * (i / MathF.Max(sectors, 1) - 0.5f)) * radius;
            if (i > 0)
                triangles.AddRange([0, i, i + 1]);
        }
        var uvs = Array.ConvertAll(
            positions,
            position => new Vector2(position.X, position.Z) * 0.5f + new Vector2(0.5f)
        );
        return CreateUpFacingMesh("circle", positions, uvs, triangles.ToArray());
    }

    /// <summary>Generates a horizontal strip from the origin along +z.</summary>
    public static Mesh GenerateArrowMesh(Vector2 size)
    {
        var (side, length) = (size.X / 2, size.Y);
        return CreateUpFacingMesh(
            "arrow",
            [new(-side, 0, 0), new(side, 0, 0), new(-side, 0, length), new(side, 0, length)],
            [Vector2.Zero, Vector2.UnitX, Vector2.UnitY, Vector2.One],
            [0, 3, 1, 0, 2, 3]
        );
    }

    /// <summary>
    /// Generates a border inside a flat polygon: a line along its edge, then a band that fades towards the middle. Vertex alpha
    /// is the opacity.
    /// </summary>
    /// <param name="corners">Clockwise, seen from above.</param>
    public static Mesh GenerateBorderMesh(IReadOnlyList<Vector3> corners, float lineWidth, float fadeWidth)
    {
        ReadOnlySpan<(float Inset, float Alpha)> rings = [(0, 1), (lineWidth, 1), (lineWidth, 0.4f), (fadeWidth, 0)];
        var count = corners.Count;
        var positions = new Vector3[count * rings.Length];
        var colors = new Color[positions.Length];
        var triangles = new List<int>(count * 12);
        for (var i = 0; i < count; i++)
        {
            var (before, after) = (
                InwardNormal(corners[(i + count - 1) % count], corners[i]),
                InwardNormal(corners[i], corners[(i + 1) % count])
            );
            var miter = (before + after) / (1 + Vector3.Dot(before, after));
            for (var ring = 0; ring < rings.Length; ring++)
            {
                positions[ring * count + i] = corners[i] + miter * rings[ring].Inset;
                colors[ring * count + i] = Color.White.WithAlpha(rings[ring].Alpha);
            }
            foreach (var first in (ReadOnlySpan<int>)[0, 2 * count])
            {
                var (near, next) = (first + i, first + (i + 1) % count);
                triangles.AddRange([near, next, near + count, next, next + count, near + count]);
            }
        }
        var mesh = CreateUpFacingMesh("border", positions, new Vector2[positions.Length], triangles.ToArray());
        mesh.SetColors(colors);
        return mesh;

        static Vector3 InwardNormal(Vector3 from, Vector3 to) => Vector3.Cross(Vector3.UnitY, to - from).Normalized();
    }

    /// <summary>
    /// Generates one vertical quad per tuft. Vertex red runs from 0 at the base to 1 at the tip; alpha is 1 at the
    /// patch edge. Atlas cells are picked with the world random generator.
    /// </summary>
    public static Mesh GenerateGrassMesh(SceneObject target, IReadOnlyList<GrassInfo> grass)
    {
        var positions = new Vector3[grass.Count * 4];
        var uvs = new Vector2[positions.Length];
        var colors = new Color[positions.Length];
        var triangles = new int[grass.Count * 6];
        for (var i = 0; i < grass.Count; i++)
        {
            var (tuft, first) = (grass[i], i * 4);
            var cells = new Vector2(tuft.Tiling[0], tuft.Tiling[1]);
            var cell = new Vector2(
                RandomSource.World.Range(0, tuft.Tiling[0]),
                RandomSource.World.Range(0, tuft.Tiling[1])
            );
            var mirrored = RandomSource.World.Value <= 0.5f;
            for (var corner = 0; corner < 4; corner++)
            {
                var (right, up) = (corner % 2, corner / 2);
                var offset = new Vector3((right - 0.5f) * tuft.Scale.X, up * tuft.Scale.Y, 0);
                positions[first + corner] = tuft.Position + Vector3.Transform(offset, tuft.Rotation);
                uvs[first + corner] = (cell + new Vector2(mirrored ? 1 - right : right, up)) / cells;
                colors[first + corner] = new Color(up, 1, 1, tuft.IsBorder ? 1 : 0);
            }
            ReadOnlySpan<int> square = [first, first + 2, first + 1, first + 2, first + 3, first + 1];
            square.CopyTo(triangles.AsSpan(i * 6));
        }
        var mesh = CreateUpFacingMesh(target.Name, positions, uvs, triangles);
        mesh.SetColors(colors);
        return Show(target, mesh);
    }

    /// <summary>Creates an object with a shadowless mesh renderer on the named layer.</summary>
    public static SceneObject CreateEmptySceneObject(Material? material, string name, string layer)
    {
        var sceneObject = new SceneObject(name) { Layer = Layers.Named(layer) };
        sceneObject.AddComponent(
            new MeshRenderer
            {
                Material = material,
                CastsShadow = false,
                ReceivesShadow = false,
            }
        );
        return sceneObject;
    }

    /// <summary>
    /// Creates the invisible boundary walls around the non-border chunks, expanded by the leave border.
    /// </summary>
    /// <param name="leaveBorder">Metres on each side; a quarter of a chunk if omitted.</param>
    public static SceneObject CreateExitCollider(
        float chunkScale,
        int chunksCountX,
        int chunksCountZ,
        int chunkBorder,
        float? leaveBorder = null
    )
    {
        var border = leaveBorder ?? chunkScale / 4;
        var x = (chunksCountX - 2 * chunkBorder) * chunkScale / 2 + border;
        var z = (chunksCountZ - 2 * chunkBorder) * chunkScale / 2 + border;
        Span<Vector3> corners = stackalloc Vector3[8];
        for (var i = 0; i < 8; i++)
            corners[i] = new Vector3(i % 2 == 0 ? -x : x, i < 4 ? ExitWallHeight : 0, i % 4 < 2 ? -z : z);
        var walls = new SceneObject("exit_collider");
        walls
            .AddComponent<MeshCollider>()
            .SetTriangles(corners, [0, 4, 1, 4, 5, 1, 5, 7, 3, 5, 3, 1, 6, 2, 7, 2, 3, 7, 0, 2, 6, 0, 6, 4]);
        return walls;
    }

    /// <summary>
    /// Creates a flat roof rectangle for each box, at <paramref name="height"/> plus the box's centre height.
    /// </summary>
    public static SceneObject CreateRoofSceneObjectWithMesh(
        string name,
        float height,
        Material? material,
        IEnumerable<Bounds> roofParts
    )
    {
        var roof = new SceneObject(name);
        roof.Transform.LocalPosition = new Vector3(0, height, 0);
        var builder = new RectMeshBuilder(1);
        foreach (var part in roofParts)
            builder.AddRect(part.Min.X, part.Min.Z, part.Size.X, part.Size.Z, part.Center.Y);
        roof.AddComponent(new MeshRenderer { Material = material });
        builder.Build(roof);
        return roof;
    }

    /// <summary>
    /// Static batching: merges all child meshes into one with the object's material and disables their renderers. Call
    /// again after the children change.
    /// </summary>
    public static Mesh CombineMesh(SceneObject combineObject, bool includeInactive)
    {
        combineObject.Active = true;
        var toObject = combineObject.Transform.WorldToLocal;
        var parts = combineObject
            .GetComponentsInChildren<MeshRenderer>(includeInactive)
            .FindAll(part =>
                part.Mesh is not null && part.Object != combineObject && part.Object.Tag != IgnoreMeshCombine
            );
        var combined = Mesh.Combine(
            combineObject.Name,
            parts.ConvertAll(part => (part.Mesh!, part.Transform.LocalToWorld * toObject))
        );
        if (parts.Exists(static part => part.Tint != Color.White))
            Tint(combined, parts);
        foreach (var part in parts)
            part.Enabled = false;
        return Show(combineObject, combined);
    }

    static void Tint(Mesh combined, List<MeshRenderer> parts)
    {
        var colors = combined.Colors.ToArray();
        var corner = 0;
        foreach (var part in parts)
        {
            foreach (ref var color in colors.AsSpan(corner, part.Mesh!.VertexCount))
                color *= part.Tint;
            corner += part.Mesh.VertexCount;
        }
        combined.SetColors(colors);
    }

    internal static Mesh Show(SceneObject target, Mesh mesh)
    {
        var renderer = target.GetComponent<MeshRenderer>() ?? target.AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.Enabled = true;
        return mesh;
    }

    public static Mesh CreateUpFacingMesh(string name, Vector3[] positions, Vector2[] uvs, int[] triangles)
    {
        var mesh = new Mesh(name);
        mesh.SetPositions(positions);
        mesh.SetNormals(Enumerable.Repeat(Vector3.UnitY, positions.Length).ToArray());
        mesh.SetUvs(uvs);
        mesh.SetTriangles(triangles);
        mesh.RecalculateBounds();
        return mesh;
    }
}
