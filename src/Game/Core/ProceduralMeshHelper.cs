using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core;

/// <summary>
/// The meshes that a location is built of: ground, water, grass, markers on the ground, roofs, and the walls that keep the
/// player in. Whatever takes an object gives it a new mesh to show in place of its old one.
/// </summary>
public static class ProceduralMeshHelper
{
    /// <summary>Things with this tag are left out when their neighbours are merged: they move, or vanish alone.</summary>
    public const string IgnoreMeshCombine = "IgnoreMeshCombine";

    const float ExitWallHeight = 5;

    /// <summary>One tuft of grass, painted on an upright square.</summary>
    public struct GrassInfo
    {
        /// <summary>Its foot.</summary>
        public Vector3 Position;

        public Quaternion Rotation;

        /// <summary>Width and height.</summary>
        public Vector3 Scale;

        /// <summary>Columns and rows of the picture, which shows a different tuft in each of its cells.</summary>
        public IReadOnlyList<int> Tiling;

        /// <summary>At the edge of its patch.</summary>
        public bool IsBorder;

        /// <summary>For whoever sorts tufts before they are built.</summary>
        public float Order;
    }

    public static Mesh GeneratePlaneMesh(SceneObject target, int resolution, float scale) =>
        GeneratePlaneMesh(target, resolution, resolution, scale, scale);

    /// <summary>A level grid about the middle of the object: so many corners along x and z, row after row.</summary>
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
        return Show(target, Upward(target.Name, positions, uvs, triangles.ToArray()));
    }

    /// <summary>
    /// A grid of so many cells along each side, with one more all around: neighbouring pieces of ground then agree on the
    /// slope where they meet.
    /// </summary>
    public static Mesh GeneratePlaneMeshWithOffset(SceneObject target, int resolution, float scale) =>
        GeneratePlaneMesh(target, resolution + 3, scale + 2 * scale / resolution);

    /// <summary>One metre wide and high, facing -z.</summary>
    public static Mesh GenerateQuadMesh(SceneObject target, Vector3 center) =>
        Show(target, Mesh.Combine(target.Name, [(Mesh.Square, Matrix4x4.CreateTranslation(center))]));

    /// <summary>A piece of a disc on the ground, so many degrees wide about +z.</summary>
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
        var uvs = Array.ConvertAll(positions, at => new Vector2(at.X, at.Z) * 0.5f + new Vector2(0.5f));
        return Upward("circle", positions, uvs, triangles.ToArray());
    }

    /// <summary>A strip on the ground from the origin along +z.</summary>
    public static Mesh GenerateArrowMesh(Vector2 size)
    {
        var (side, length) = (size.X / 2, size.Y);
        return Upward(
            "arrow",
            [new(-side, 0, 0), new(side, 0, 0), new(-side, 0, length), new(side, 0, length)],
            [Vector2.Zero, Vector2.UnitX, Vector2.UnitY, Vector2.One],
            [0, 3, 1, 0, 2, 3]
        );
    }

    /// <summary>
    /// Grass, an upright square for each tuft. Red is 0 at the foot and 1 at the tip, alpha is 1 at the edge of a patch.
    /// Which tuft of the picture is seen is drawn with the rest of the location.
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
                var place = new Vector3((right - 0.5f) * tuft.Scale.X, up * tuft.Scale.Y, 0);
                positions[first + corner] = tuft.Position + Vector3.Transform(place, tuft.Rotation);
                uvs[first + corner] = (cell + new Vector2(mirrored ? 1 - right : right, up)) / cells;
                colors[first + corner] = new Color(up, 1, 1, tuft.IsBorder ? 1 : 0);
            }
            ReadOnlySpan<int> square = [first, first + 2, first + 1, first + 2, first + 3, first + 1];
            square.CopyTo(triangles.AsSpan(i * 6));
        }
        var mesh = Upward(target.Name, positions, uvs, triangles);
        mesh.SetColors(colors);
        return Show(target, mesh);
    }

    /// <summary>An object for meshes without shadows, on the layer of this name.</summary>
    public static SceneObject CreateEmptySceneObject(Material? material, string name, string layer)
    {
        var made = new SceneObject(name) { Layer = Layers.Named(layer) };
        made.AddComponent(
            new MeshRenderer
            {
                Material = material,
                CastsShadow = false,
                ReceivesShadow = false,
            }
        );
        return made;
    }

    /// <summary>
    /// The unseen walls at the end of a location: around its pieces of ground without those at the border, and further out
    /// by the leave border.
    /// </summary>
    public static SceneObject CreateExitCollider(
        float chunkScale,
        int chunksCountX,
        int chunksCountZ,
        int chunkBorder,
        float leaveBorder
    )
    {
        var x = (chunksCountX - 2 * chunkBorder) * chunkScale / 2 + leaveBorder;
        var z = (chunksCountZ - 2 * chunkBorder) * chunkScale / 2 + leaveBorder;
        Span<Vector3> corners = stackalloc Vector3[8];
        for (var i = 0; i < 8; i++)
            corners[i] = new Vector3(i % 2 == 0 ? -x : x, i < 4 ? ExitWallHeight : 0, i % 4 < 2 ? -z : z);
        var walls = new SceneObject("exit_collider");
        walls
            .AddComponent<MeshCollider>()
            .SetTriangles(corners, [0, 4, 1, 4, 5, 1, 5, 7, 3, 5, 3, 1, 6, 2, 7, 2, 3, 7, 0, 2, 6, 0, 6, 4]);
        return walls;
    }

    /// <summary>A flat roof over each of the boxes, at the height of its middle above that of the roof.</summary>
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
    /// Shows everything below the object as one mesh in the object's material, and hides the single parts. What changed
    /// below it shows after the next call.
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
        var whole = Mesh.Combine(
            combineObject.Name,
            parts.ConvertAll(part => (part.Mesh!, part.Transform.LocalToWorld * toObject))
        );
        var colors = whole.Colors.ToArray();
        var corner = 0;
        foreach (var part in parts)
        {
            foreach (ref var color in colors.AsSpan(corner, part.Mesh!.VertexCount))
                color *= part.Tint;
            corner += part.Mesh.VertexCount;
            part.Enabled = false;
        }
        whole.SetColors(colors);
        return Show(combineObject, whole);
    }

    internal static Mesh Show(SceneObject target, Mesh mesh)
    {
        var renderer = target.GetComponent<MeshRenderer>() ?? target.AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.Enabled = true;
        return mesh;
    }

    internal static Mesh Upward(string name, Vector3[] positions, Vector2[] uvs, int[] triangles)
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
