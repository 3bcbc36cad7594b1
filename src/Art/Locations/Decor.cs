using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations;

/// <summary>Assembles a decor template: meshes, obstacles and the areas that it keeps clear.</summary>
public sealed class Decor
{
    /// <summary>Solid scenery at least this high, in metres, is see-through where it covers the player.</summary>
    const float HidingHeight = 2.6f;

    static readonly Material Patch = new("lit", "ground patch") { Blend = Blend.Transparent, Order = -30 };

    public Decor(string name, LocationDecorContainer? container = null)
    {
        Root = new SceneObject(name);
        Container = Root.AddComponent(container ?? new LocationDecorContainer());
    }

    public SceneObject Root { get; }

    public LocationDecorContainer Container { get; }

    /// <summary>Registers plain scenery under "Decor/" and its name.</summary>
    public static void Register(AssetLibrary assets, string name, Action<Decor> build) =>
        assets.AddTemplate(
            $"Decor/{name}",
            () =>
            {
                var decor = new Decor(name);
                build(decor);
                return decor.Finish(new LocationDecorController { Container = decor.Container });
            }
        );

    public SceneObject Finish(LocationDecorController controller) => Root.AddComponent(controller).Object;

    /// <summary>A mesh that walkers pass through.</summary>
    public SceneObject Add(
        Mesh mesh,
        float x = 0,
        float z = 0,
        float yaw = 0,
        float scale = 1,
        Material? material = null
    ) => Root.AddMesh(mesh, new Vector3(x, 0, z), yaw, scale, material).Object;

    /// <summary>
    /// A mesh that blocks with its bounding box, or with a box of the given width and depth. Trees keep 0.5 m away from the
    /// box, so a change of its size moves trees in saved locations. If it is nowhere smaller than
    /// <see cref="TemplateParts.MinCoverHeight"/>, it also stops blows, shots and sight.
    /// </summary>
    /// <param name="radius">
    /// If above 0, blocks with a column instead, which never stops blows. Trees still keep away from the box.
    /// </param>
    public SceneObject AddSolid(
        Mesh mesh,
        float x = 0,
        float z = 0,
        float yaw = 0,
        float scale = 1,
        Vector2? size = null,
        float radius = 0
    )
    {
        var bounds = mesh.Bounds;
        var canHidePlayer = bounds.Max.Y * scale >= HidingHeight;
        var part = Add(mesh, x, z, yaw, scale, canHidePlayer ? TemplateParts.SeeThrough : null);
        var (footprint, center) = size is { } given
            ? (new Vector3(given.X, 0, given.Y), Vector3.Zero)
            : (bounds.Size * 0.9f, bounds.Center with { Y = 0 });
        var box = footprint with { Y = Math.Max(bounds.Max.Y, 1 / scale) };
        Collider collider = radius > 0 ? part.AddSolidColumn(radius, box.Y) : part.AddSolidBox(box, center);
        if (radius == 0 && Math.Min(box.Y, Math.Min(box.X, box.Z)) * scale >= TemplateParts.MinCoverHeight)
            collider.Object.AddCover(box);
        Container.Collider ??= collider;
        Container.ResourceCheckers.Add(part.AddArea(footprint.X, footprint.Z, center));
        Container.Clearings.Add(part.AddArea(footprint.X + 1 / scale, footprint.Z + 1 / scale, center));
        return part;
    }

    /// <summary>Keeps resources off a rectangle.</summary>
    public void KeepClear(float x, float z, float width, float depth) =>
        Container.Clearings.Add(Root.AddArea(width, depth, new Vector3(x, 0, z)));

    public void RemoveGrass(float x, float z, float width, float depth) =>
        Container.GrasslessAreas.Add(Root.AddArea(width, depth, new Vector3(x, 0, z)));

    /// <summary>Bare ground along a polyline of (x, radius, z) points, with a faceted edge and without grass.</summary>
    public void AddTrail(Color color, params Vector3[] points)
    {
        var mesh = TemplateParts.Shared(
            $"trail {color} {string.Join(' ', points)}",
            builder => BuildTrail(builder, color, points)
        );
        Root.AddMesh(mesh, new Vector3(0, 0.012f, 0), material: Patch).CastsShadow = false;
        foreach (var point in Subdivide(points))
            RemoveGrass(point.X, point.Z, point.Y * 1.3f, point.Y * 1.3f);
    }

    static IEnumerable<Vector3> Subdivide(Vector3[] points)
    {
        yield return points[0];
        foreach (var (from, to) in points.Zip(points.Skip(1)))
            for (
                var (i, steps) = (1f, MathF.Ceiling(Vector3.Distance(from, to) / Math.Min(from.Y, to.Y)));
                i <= steps;
                i++
            )
                yield return Vector3.Lerp(from, to, i / steps);
    }

    static void BuildTrail(MeshBuilder builder, Color color, Vector3[] points)
    {
        const float cell = 0.6f;
        var circles = Subdivide(points).ToArray();
        var cells = new HashSet<(int X, int Z)>();
        foreach (var circle in circles)
            for (var x = (int)((circle.X - circle.Y) / cell) - 2; x < (circle.X + circle.Y) / cell + 1; x++)
            for (var z = (int)((circle.Z - circle.Y) / cell) - 2; z < (circle.Z + circle.Y) / cell + 1; z++)
                cells.Add((x, z));
        foreach (var (x, z) in cells)
        {
            var (a, b, c, d) = (Corner(x, z), Corner(x, z + 1), Corner(x + 1, z + 1), Corner(x + 1, z));
            // Diagonals that never continue each other, or the trail gets long straight edges.
            if (x % 2 == 0)
                (a, b, c, d) = (b, c, d, a);
            Facet(a, b, c);
            Facet(a, c, d);
        }

        static Vector3 Corner(int x, int z) =>
            (new Vector3(x, 0, z) + MeshBuilder.Scatter(new Vector3(x, 0, z), 3) * 0.35f) with { Y = 0 } * cell;

        void Facet(Vector3 a, Vector3 b, Vector3 c)
        {
            // Facets with a corner outside would give the edge spikes.
            if (!IsBare(a) || !IsBare(b) || !IsBare(c))
                return;
            builder.Color = (color * (1 + MeshBuilder.Scatter(a + b + c, 4).Y * 0.05f)).WithAlpha(0.92f);
            builder.Triangle(a, b, c);
        }

        bool IsBare(Vector3 at)
        {
            var margin = 0.15f + MeshBuilder.Scatter(at, 5).X * 0.2f;
            return Array.Exists(circles, circle => Vector3.Distance(at, circle with { Y = 0 }) < circle.Y + margin);
        }
    }
}
