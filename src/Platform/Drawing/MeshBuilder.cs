/*
 * Collects shapes as vertex lists and per-submesh index lists, then copies them into a Mesh in
 * Build. Boxes, tubes, lathed or extruded shapes and spheres are broken into quads and triangles
 * that end in Polygon, which transforms the corners, derives one normal and appends unshared
 * vertices; Add appends an existing mesh directly. Colour, bone, submesh and transform are read
 * when a shape is added, so set them first. Shake, Paint and Weigh rewrite vertices already
 * stored, in transformed space, and so must follow the shapes they affect.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Builds flat-shaded low-poly meshes from primitives. Each shape uses the current <see cref="Color"/>,
/// <see cref="SubMesh"/>, <see cref="Bone"/> and transform.
/// </summary>
public sealed class MeshBuilder
{
    /// <summary>
    /// The five vertex lists run in parallel: index i in each describes the same vertex, so code
    /// that adds or removes one must keep them equally long.
    /// </summary>
    readonly List<Vector3> positions = [];
    readonly List<Vector3> normals = [];
    readonly List<Color> colors = [];
    readonly List<Vector2> uvs = [];
    readonly List<BoneWeights> weights = [];
    readonly List<List<int>> triangles = [];
    Matrix4x4 transform = Matrix4x4.Identity;
    /// <summary>
    /// While false, Build leaves the weights out; assigning Bone, even to 0, or calling Weigh sets
    /// it.
    /// </summary>
    bool hasBones;

    public Color Color { get; set; } = Color.White;

    /// <summary>
    /// Must not be negative. Using 2 first also creates empty submeshes 0 and 1.
    /// </summary>
    public int SubMesh { get; set; }

    /// <summary>
    /// Bone that subsequent shapes are rigidly bound to. For blended weights see <see cref="Weigh"/>.
    /// </summary>
    public int Bone
    {
        get;
        set
        {
            field = value;
            hasBones = true;
        }
    }

    /// <summary>
    /// Read it before adding shapes and pass it as from to Shake, Paint or Weigh to touch only the
    /// vertices added since.
    /// </summary>
    public int VertexCount => positions.Count;

    /// <summary>Restores the previous transform when disposed.</summary>
    public readonly struct TransformScope(MeshBuilder builder, Matrix4x4 before) : IDisposable
    {
        /// <summary>
        /// Writes back the saved matrix rather than undoing one step, so nested scopes must be
        /// disposed innermost first, as using blocks do.
        /// </summary>
        public void Dispose() => builder.transform = before;
    }

    /// <summary>Pushes a transform (Euler angles in degrees) until the result is disposed. Scopes nest.</summary>
    public TransformScope At(Vector3 position, Vector3 angles = default, float scale = 1) =>
        Within(
            Matrix4x4.CreateScale(scale)
                * Matrix4x4.CreateFromQuaternion(Scenes.Angles.ToRotation(angles))
                * Matrix4x4.CreateTranslation(position)
        );

    public TransformScope Within(Matrix4x4 matrix)
    {
        var before = transform;
        // System.Numerics treats points as row vectors, so the new matrix acts first and the
        // enclosing transform second; swapping the operands would break nesting.
        transform = matrix * transform;
        return new TransformScope(this, before);
    }

    /// <summary>Front face is clockwise.</summary>
    public void Triangle(Vector3 a, Vector3 b, Vector3 c) => Polygon([a, b, c]);

    /// <summary>Front face is clockwise. A non-planar quad is split from a to c.</summary>
    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        // The dot product grows with the sine of the angle at which d leaves the plane of a, b and
        // c, so the tolerance is about 0.001 radians at any size. With a == b, side is zero and <=
        // still passes the quad to Polygon, whose normal then comes from a, c and d.
        var side = Vector3.Cross(b - a, c - a);
        if (MathF.Abs(Vector3.Dot(side, d - a)) <= 1e-3f * side.Length() * (d - a).Length())
        {
            Polygon([a, b, c, d]);
            return;
        }
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    /// <summary>Double-sided quad, for leaves and cloth.</summary>
    public void Sheet(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        Quad(a, b, c, d);
        Quad(d, c, b, a);
    }

    /// <summary>Planar convex polygon; front face is clockwise.</summary>
    public void Polygon(params ReadOnlySpan<Vector3> corners)
    {
        var first = positions.Count;
        var normal = Vector3.Zero;
        foreach (var corner in corners)
            positions.Add(Vector3.Transform(corner, transform));
        // Sums the fan's cross products, so the normal survives when some corners coincide or line
        // up. Using transformed positions makes it follow the transform, mirroring included.
        for (var i = first + 1; i + 1 < positions.Count; i++)
            normal += Vector3.Cross(positions[i] - positions[first], positions[i + 1] - positions[first]);
        // A face without area has no direction to normalise. Only positions has grown so far, so
        // trimming that one list brings all five back into step.
        if (normal.LengthSquared() < 1e-16f)
        {
            positions.RemoveRange(first, corners.Length);
            return;
        }
        normal = Vector3.Normalize(normal);
        var indices = Indices();
        for (var i = 0; i < corners.Length; i++)
        {
            normals.Add(normal);
            colors.Add(Color);
            uvs.Add(FlatUv(positions[first + i], normal));
            weights.Add(BoneWeights.Rigid(Bone));
            // From the third corner on, each closes a triangle with the first and previous ones:
            // four corners give 0,1,2 and 0,2,3. Shake relies on this run sharing its first index.
            if (i >= 2)
                indices.AddRange([first, first + i - 1, first + i]);
        }
    }

    /// <summary>A box whose top face can be scaled relative to its base.</summary>
    public void Box(Vector3 center, Vector3 size, float top = 1) => Box(center, size, new Vector2(top));

    public void Box(Vector3 center, Vector3 size, Vector2 top)
    {
        var (x, y, z) = (size.X / 2, size.Y / 2, size.Z / 2);
        var (topX, topZ) = (x * top.X, z * top.Y);
        // Corners 0 to 3 are the base and 4 to 7 the top, in matching order. With a top of 0 the
        // upper four coincide, and Polygon drops the top face.
        ReadOnlySpan<Vector3> c =
        [
            center + new Vector3(-x, -y, -z),
            center + new Vector3(-x, -y, z),
            center + new Vector3(x, -y, z),
            center + new Vector3(x, -y, -z),
            center + new Vector3(-topX, y, -topZ),
            center + new Vector3(-topX, y, topZ),
            center + new Vector3(topX, y, topZ),
            center + new Vector3(topX, y, -topZ),
        ];
        Quad(c[4], c[5], c[6], c[7]);
        Quad(c[3], c[2], c[1], c[0]);
        Quad(c[0], c[4], c[7], c[3]);
        Quad(c[3], c[7], c[6], c[2]);
        Quad(c[2], c[6], c[5], c[1]);
        Quad(c[1], c[5], c[4], c[0]);
    }

    /// <summary>A cylinder between two points; a radius of 0 makes a cone.</summary>
    public void Post(Vector3 from, Vector3 to, float fromRadius, float toRadius, int sides = 6, bool capped = true) =>
        Tube([from, to], [fromRadius, toRadius], sides, capped);

    /// <summary>A tube along a polyline, with one radius per point.</summary>
    public void Tube(ReadOnlySpan<Vector3> points, ReadOnlySpan<float> radii, int sides = 6, bool capped = true)
    {
        var rings = new Vector3[points.Length][];
        var across = Vector3.Zero;
        for (var i = 0; i < points.Length; i++)
        {
            // Inner points use the chord between their neighbours, end points their single
            // segment. The two points subtracted must differ, as a zero vector normalises to NaN.
            var direction = Vector3.Normalize(points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)]);
            // Parallel transport keeps the rings from twisting.
            across -= direction * Vector3.Dot(across, direction);
            // True on the first pass, when across is still zero, and when the path turns onto the
            // old across. A nearly vertical path uses z, because its cross product with y would
            // almost vanish.
            if (across.LengthSquared() < 1e-6f)
                across = Vector3.Cross(direction, MathF.Abs(direction.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY);
            across = Vector3.Normalize(across);
            rings[i] = Ring(points[i], across * radii[i], Vector3.Cross(direction, across) * radii[i], sides);
        }
        Skin(rings, capped, capped);
    }

    /// <summary>Revolves a profile about the y axis: x is the radius, y the height, listed bottom up.</summary>
    public void Lathe(ReadOnlySpan<Vector2> profile, int sides = 8, bool capped = true)
    {
        var rings = new Vector3[profile.Length][];
        for (var i = 0; i < profile.Length; i++)
        {
            var (radius, height) = (profile[i].X, profile[i].Y);
            rings[i] = Ring(new Vector3(0, height, 0), Vector3.UnitZ * radius, Vector3.UnitX * radius, sides);
        }
        Skin(rings, capped, capped);
    }

    /// <summary>Extrudes an outline in the xy plane, centred on z = 0. The outline may be concave.</summary>
    public void Extrude(ReadOnlySpan<Vector2> outline, float thickness)
    {
        var corners = outline.ToArray();
        // Triangulate expects clockwise corners, and the walls below need the same order to face
        // outwards. Reversing affects only the local copy.
        if (Outlines.Area(corners) > 0)
            Array.Reverse(corners);
        var (front, back) = (-thickness / 2, thickness / 2);
        foreach (var (a, b, c) in Outlines.Triangulate(corners))
        {
            Triangle(new Vector3(a, front), new Vector3(b, front), new Vector3(c, front));
            Triangle(new Vector3(c, back), new Vector3(b, back), new Vector3(a, back));
        }
        for (var i = 0; i < corners.Length; i++)
        {
            var (a, b) = (corners[i], corners[(i + 1) % corners.Length]);
            Quad(new Vector3(b, front), new Vector3(a, front), new Vector3(a, back), new Vector3(b, back));
        }
    }

    /// <summary>Icosphere: 20 faces, 80 at detail 1, 320 at detail 2.</summary>
    public void Ball(Vector3 center, Vector3 size, int detail = 1) =>
        DeformedSphere(center, size, detail, static point => point);

    /// <summary>A noisy icosphere with flat fracture faces, deterministic per seed.</summary>
    public void Rock(Vector3 center, Vector3 size, int seed, float rough = 0.25f, int detail = 1)
    {
        // Each entry is a cutting plane: a unit direction and, in W, a distance from the centre
        // between 0.40 and 0.84.
        var breaks = new Vector4[5];
        for (var i = 0; i < breaks.Length; i++)
        {
            var direction = Vector3.Normalize(Scatter(new Vector3(i, 7, 3), seed) + new Vector3(0, 0.1f, 0));
            breaks[i] = new Vector4(direction, 0.62f + 0.22f * Scatter(direction, seed + i).X);
        }
        DeformedSphere(
            center,
            size,
            detail,
            point =>
            {
                var bumped = point * (1 + rough * Scatter(point, seed).X);
                foreach (var cut in breaks)
                {
                    var reach = Vector3.Dot(bumped, new Vector3(cut.X, cut.Y, cut.Z));
                    // Pulls a point beyond the plane towards the centre until it lies on it: reach
                    // 1 with W 0.5 halves it. The factor is below 1, so later cuts cannot push it
                    // back across an earlier plane.
                    if (reach > cut.W)
                        bumped *= cut.W / reach;
                }
                return bumped;
            }
        );
    }

    public void Add(Mesh mesh)
    {
        // The mesh's indices count from its own first vertex and need this offset. All its
        // submeshes merge into the current SubMesh.
        var first = positions.Count;
        for (var i = 0; i < mesh.VertexCount; i++)
        {
            positions.Add(Vector3.Transform(mesh.Positions[i], transform));
            normals.Add(Vector3.Normalize(Vector3.TransformNormal(mesh.Normals[i], transform)));
            colors.Add(i < mesh.Colors.Length ? mesh.Colors[i] * Color : Color);
            uvs.Add(i < mesh.Uvs.Length ? mesh.Uvs[i] : default);
            weights.Add(BoneWeights.Rigid(Bone));
        }
        var indices = Indices();
        for (var part = 0; part < mesh.SubMeshCount; part++)
            foreach (var index in mesh.GetTriangles(part))
                indices.Add(first + index);
    }

    /// <summary>
    /// Jitters vertices by up to the given distance, keeping coincident ones together. Call it before painting.
    /// </summary>
    public void Shake(float by, int seed, int from = 0)
    {
        // Faces have their own copies of a corner. The offset hashes the position, not the index,
        // so the copies move alike and no gap opens.
        for (var i = from; i < positions.Count; i++)
            positions[i] += Scatter(positions[i], seed) * by;
        foreach (var indices in triangles)
            for (var (i, next) = (0, 0); i < indices.Count; i = next)
            {
                // The triangles of a face fan out from its first vertex and share one normal.
                var normal = Vector3.Zero;
                // Gathers triangles that begin with the same vertex: 0,1,2 and 0,2,3 form one
                // face, leaving next at 6. A bent quad gets the area-weighted average direction.
                for (next = i; next < indices.Count && indices[next] == indices[i]; next += 3)
                    normal += Vector3.Cross(
                        positions[indices[next + 1]] - positions[indices[next]],
                        positions[indices[next + 2]] - positions[indices[next]]
                    );
                // Faces older than from keep their normals, and so does a collapsed face, since
                // normalising zero would give NaN.
                if (indices[i] < from || normal.LengthSquared() < 1e-16f)
                    continue;
                for (var corner = i; corner < next; corner++)
                    normals[indices[corner]] = Vector3.Normalize(normal);
            }
    }

    /// <summary>Recolours vertices from their position, normal and colour.</summary>
    public void Paint(Func<Vector3, Vector3, Color, Color> paint, int from = 0)
    {
        for (var i = from; i < positions.Count; i++)
            colors[i] = paint(positions[i], normals[i], colors[i]);
    }

    /// <summary>Assigns bone weights by vertex position.</summary>
    public void Weigh(Func<Vector3, BoneWeights> weigh, int from = 0)
    {
        hasBones = true;
        for (var i = from; i < positions.Count; i++)
            weights[i] = weigh(positions[i]);
    }

    public Mesh Build(string name)
    {
        var mesh = new Mesh(name);
        mesh.SetPositions(positions.ToArray());
        mesh.SetNormals(normals.ToArray());
        mesh.SetColors(colors.ToArray());
        mesh.SetUvs(uvs.ToArray());
        if (hasBones)
            mesh.SetWeights(weights.ToArray());
        for (var i = 0; i < triangles.Count; i++)
            mesh.SetTriangles(triangles[i].ToArray(), i);
        mesh.RecalculateBounds();
        return mesh;
    }

    /// <summary>Hash noise in -1 to 1 per axis, deterministic for a point and seed.</summary>
    public static Vector3 Scatter(Vector3 point, int seed)
    {
        var mixed = (uint)seed * 0x9E3779B9u;
        // Coordinates are rounded to steps of 1/512, so tiny differences usually hash alike. The
        // cast through int wraps negative values to uint, and chaining the results makes the order
        // of the axes matter.
        mixed = Mix(mixed ^ (uint)(int)MathF.Round(point.X * 512));
        mixed = Mix(mixed ^ (uint)(int)MathF.Round(point.Y * 512));
        mixed = Mix(mixed ^ (uint)(int)MathF.Round(point.Z * 512));
        var (x, y) = (mixed, Mix(mixed + 1));
        return new Vector3(Part(x), Part(y), Part(Mix(y + 1)));

        static float Part(uint bits) => (bits >> 8) * (2f / 0xffffff) - 1;

        static uint Mix(uint bits)
        {
            bits = (bits ^ bits >> 16) * 0x7feb352du;
            bits = (bits ^ bits >> 15) * 0x846ca68bu;
            return bits ^ bits >> 16;
        }
    }

    List<int> Indices()
    {
        while (triangles.Count <= SubMesh)
            triangles.Add([]);
        return triangles[SubMesh];
    }

    /// <summary>Planar UVs in metres, projected along the dominant axis of the normal.</summary>
    static Vector2 FlatUv(Vector3 at, Vector3 normal)
    {
        var direction = Vector3.Abs(normal);
        // On a tie y wins, then z. A normal of (0.6, 0, 0.8) takes its UV from x and y.
        if (direction.Y >= direction.X && direction.Y >= direction.Z)
            return new Vector2(at.X, at.Z);
        return direction.X > direction.Z ? new Vector2(at.Z, at.Y) : new Vector2(at.X, at.Y);
    }

    static Vector3[] Ring(Vector3 center, Vector3 first, Vector3 second, int sides)
    {
        var ring = new Vector3[sides];
        for (var i = 0; i < sides; i++)
        {
            // The radius is already in first and second: four sides give first, second, -first and
            // -second. The starting point is not repeated.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sides);
            ring[i] = center + first * cos + second * sin;
        }
        return ring;
    }

    /// <summary>Connects rings that run clockwise when seen from above.</summary>
    void Skin(Vector3[][] rings, bool bottom, bool top)
    {
        for (var i = 0; i + 1 < rings.Length; i++)
        {
            var (low, high) = (rings[i], rings[i + 1]);
            for (var j = 0; j < low.Length; j++)
            {
                var next = (j + 1) % low.Length;
                // Where one ring has shrunk to a point, a single triangle is enough; a quad would
                // add a vertex that draws nothing. Both rings need equally many points.
                if (Vector3.DistanceSquared(high[j], high[next]) < 1e-12f)
                    Triangle(low[j], low[next], high[j]);
                else if (Vector3.DistanceSquared(low[j], low[next]) < 1e-12f)
                    Triangle(low[j], high[next], high[j]);
                else
                    Quad(low[j], low[next], high[next], high[j]);
            }
        }
        // Polygon drops a cap of zero radius. The bottom ring is reversed so that its cap faces
        // the other way.
        if (top)
            Polygon(rings[^1]);
        if (bottom)
            Polygon(rings[0].Reverse().ToArray());
    }

    void DeformedSphere(Vector3 center, Vector3 size, int detail, Func<Vector3, Vector3> shape)
    {
        // size is the full extent, hence the halving. shape must return equal results for equal
        // points, or neighbouring faces come apart.
        foreach (var (a, b, c) in Icosphere.Sides(detail))
            Triangle(center + shape(a) * size / 2, center + shape(b) * size / 2, center + shape(c) * size / 2);
    }
}
