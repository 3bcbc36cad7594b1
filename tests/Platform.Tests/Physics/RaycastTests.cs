/*
 * Checks the ray, sphere and overlap queries of PhysicsSpace, and those of single colliders,
 * against distances worked out by hand or by brute force. Add puts a collider on a new object in
 * the test world, and Shapes supplies fresh colliders that the cast table and the broad phase test
 * pick by index. Some tests change transforms, sizes or switches and query again without a tick in
 * between, so the space must notice changes by itself. Random tests use fixed seeds and therefore
 * repeat exactly.
 */
using System.Numerics;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Physics;

public sealed class RaycastTests : IDisposable
{
    readonly TestWorld test = new();

    PhysicsSpace Space => test.World.Physics;

    public void Dispose() => test.Dispose();

    /// <summary>
    /// The layer and position are set before the collider is attached, so it joins the space
    /// already in its place.
    /// </summary>
    T Add<T>(T collider, Vector3 position = default, int layer = Layers.Default)
        where T : Collider
    {
        var owner = test.World.Scene.Create(typeof(T).Name);
        owner.Layer = layer;
        owner.Transform.Position = position;
        return owner.AddComponent(collider);
    }

    static MeshCollider Square(float half)
    {
        var mesh = new MeshCollider();
        mesh.SetTriangles(
            [new(-half, 0, -half), new(-half, 0, half), new(half, 0, half), new(half, 0, -half)],
            [0, 1, 2, 0, 2, 3]
        );
        return mesh;
    }

    /// <summary>
    /// These are factories because a collider belongs to one object and each use needs a new one.
    /// The order matters: the cast table refers to the indices, and the broad phase test takes only
    /// the first three.
    /// </summary>
    static readonly Func<Collider>[] Shapes =
    [
        () => new BoxCollider { Size = new Vector3(2, 4, 2) },
        () => new SphereCollider { Radius = 1 },
        () => new CapsuleCollider { Radius = 1, Height = 4 },
        () => Square(1),
    ];

    // Shape, origin, direction, cast radius, expected distance (-1 for a miss) and the normal's y.
    [Theory]
    [InlineData(0, 0f, 5f, 0f, 0f, -1f, 0f, 0f, 3f, 1f)]
    [InlineData(0, -5f, 0f, 0f, 10f, 0f, 0f, 0f, 4f, 0f)]
    [InlineData(0, -5f, 0f, 0f, 1f, 0f, 0f, 0.5f, 3.5f, 0f)]
    [InlineData(0, -5f, 2.1f, 0f, 1f, 0f, 0f, 0f, -1f, 0f)]
    [InlineData(0, -5f, 2.1f, 0f, 1f, 0f, 0f, 0.5f, 3.5101f, 0.2f)]
    [InlineData(0, 0f, 1f, 0f, 1f, 0f, 0f, 0f, -1f, 0f)]
    [InlineData(0, -5f, 0f, 0f, 0f, 0f, 0f, 0f, -1f, 0f)]
    [InlineData(0, -5f, 0f, 0f, -1f, 0f, 0f, 0f, -1f, 0f)]
    [InlineData(1, -5f, 0f, 0f, 1f, 0f, 0f, 0f, 4f, 0f)]
    [InlineData(1, -5f, 0.6f, 0f, 1f, 0f, 0f, 0f, 4.2f, 0.6f)]
    [InlineData(1, -5f, 1.2f, 0f, 1f, 0f, 0f, 1f, 3.4f, 0.6f)]
    [InlineData(1, -5f, 1.01f, 0f, 1f, 0f, 0f, 0f, -1f, 0f)]
    [InlineData(2, -5f, 0.9f, 0f, 1f, 0f, 0f, 0f, 4f, 0f)]
    [InlineData(2, -5f, 1.6f, 0f, 1f, 0f, 0f, 0f, 4.2f, 0.6f)]
    [InlineData(2, 0f, 5f, 0f, 0f, -1f, 0f, 0f, 3f, 1f)]
    [InlineData(3, 0.5f, 2.5f, 0.2f, 0f, -1f, 0f, 0f, 2.5f, 1f)]
    [InlineData(3, 0.5f, -2.5f, 0.2f, 0f, 1f, 0f, 0f, 2.5f, -1f)]
    [InlineData(3, 0.5f, 2.5f, 0.2f, 0f, -1f, 0f, 0.5f, 2f, 1f)]
    [InlineData(3, 1.5f, 2.5f, 0f, 0f, -1f, 0f, 0f, -1f, 0f)]
    [InlineData(3, 1.3f, 2.5f, 0f, 0f, -1f, 0f, 0.5f, 2.1f, 0.8f)]
    public void CastsReportDistanceNormalAndPoint(
        int shape,
        float x,
        float y,
        float z,
        float directionX,
        float directionY,
        float directionZ,
        float radius,
        float distance,
        float normalY
    )
    {
        // Repeat with a rotated, distant collider.
        foreach (var (position, yaw) in new[] { (Vector3.Zero, 0f), (new Vector3(300, 1, -200), 90f) })
        {
            var collider = Add(Shapes[shape](), position);
            collider.Transform.Yaw = yaw;
            var rotation = Angles.FromYaw(yaw);
            var start = position + Vector3.Transform(new Vector3(x, y, z), rotation);
            var direction = Vector3.Transform(new Vector3(directionX, directionY, directionZ), rotation);
            // A start inside the shape and a zero direction both count as a miss. For a rounded
            // contact take the box row with y = 2.1 and radius 0.5: the centre passes 0.1 above
            // the top edge, so they meet sqrt(0.25 - 0.01) = 0.4899 before it, at 4 - 0.4899 =
            // 3.5101, and the normal's y is 0.1 / 0.5 = 0.2.
            var isHit = Space.SphereCast(start, radius, direction, 100, Layers.All, out var hit);
            Assert.Equal(distance >= 0, isHit);
            if (isHit)
            {
                Assert.Same(collider, hit.Collider);
                Assert.Equal(distance, hit.Distance, 3e-4f);
                Assert.Equal(normalY, hit.Normal.Y, 3e-3f);
                var middle = start + Vector3.Normalize(direction) * hit.Distance;
                // The distance is that of the sphere's centre, so the contact point lies one
                // radius from where the centre stops. For a plain ray the two coincide.
                Assert.Equal(radius, Vector3.Distance(middle, hit.Point), 3e-4f);
                // A cast that ends just short of the contact must miss, which shows that the
                // length limit is respected.
                Assert.False(Space.SphereCast(start, radius, direction, distance - 0.01f, Layers.All, out _));
            }
            collider.Object.DestroyNow();
        }
    }

    [Fact]
    public void QueriesSeeChangesImmediately()
    {
        var box = Add(new BoxCollider(), new Vector3(0, 0, 5), Layers.AttackCollider);
        var parent = test.World.Scene.Create("parent");
        bool Sees(int mask = Layers.All) => Space.Raycast(Vector3.Zero, Vector3.UnitZ, 10, mask, out _);

        Assert.True(Sees());
        // A name that matches no layer must not widen the mask to other layers.
        Assert.False(Sees(Layers.Mask("Obstacle", "no such layer")));
        Assert.True(Sees(Layers.Mask("AttackCollider")));
        box.Transform.Position = new Vector3(3, 0, 5);
        Assert.False(Sees());
        // The box is centred at x = 3, so a width of 7 makes it reach from -0.5 to 6.5 and cover
        // the ray at x = 0 again.
        box.Size = new Vector3(7, 1, 1);
        Assert.True(Sees());
        box.Object.SetParent(parent);
        // Moving the parent has to carry the collider along in the space, although its own local
        // position does not change.
        parent.Transform.Position = new Vector3(50, 0, 0);
        Assert.False(Sees());
        parent.Transform.Position = Vector3.Zero;
        Assert.True(Sees());
        parent.Active = false;
        Assert.False(Sees());
        parent.Transform.Position = new Vector3(-3, 0, 0);
        // The box sat at x = 3 under its parent, which has moved by -3. Its bounds must follow
        // while it is inactive, so that it is found in the right place once switched on.
        Assert.Equal(new Vector3(0, 0, 5), box.Bounds.Center);
        parent.Active = true;
        Assert.True(Sees());
        box.IsTrigger = true;
        Assert.False(Sees());
        Assert.True(Space.Raycast(Vector3.Zero, Vector3.UnitZ, 10, Layers.All, out _, withTriggers: true));
        box.DestroyNow();
        Assert.False(Space.Raycast(Vector3.Zero, Vector3.UnitZ, 10, Layers.All, out _, withTriggers: true));
    }

    [Fact]
    public void NanPositionDoesNotHideOtherColliders()
    {
        var lost = Add(new BoxCollider(), new Vector3(3, 0, 0));
        var wall = Add(new BoxCollider(), new Vector3(0, 0, 5));
        var falling = Add(new SphereCollider(), new Vector3(0, 9, 0)).Object.AddComponent<Body>();
        Assert.True(Space.Raycast(Vector3.Zero, Vector3.UnitZ, 10, Layers.All, out _));
        // Comparisons with NaN are false, so one such position could spoil a search structure that
        // sorts or merges bounds and hide the wall as well.
        lost.Transform.Position = new Vector3(float.NaN, 0, 0);
        test.Tick();
        falling.Transform.Position = new Vector3(0, float.NaN, 0);
        test.Tick();
        Assert.True(Space.Raycast(Vector3.Zero, Vector3.UnitZ, 10, Layers.All, out var hit));
        Assert.Same(wall, hit.Collider);
        // The body has to return from NaN to about its former height; the tolerance leaves room
        // for the little it falls in these ticks.
        Assert.Equal(9, falling.Transform.Position.Y, 0.1f);
        // A collider must also recover from NaN. At z = 3 it is nearer than the wall and has to be
        // the hit.
        lost.Transform.Position = new Vector3(0, 0, 3);
        Assert.True(Space.Raycast(Vector3.Zero, Vector3.UnitZ, 10, Layers.All, out hit));
        Assert.Same(lost, hit.Collider);
    }

    [Fact]
    public void BoundsAreCurrentBeforeAwakeAndWhileDisabled()
    {
        // This object is in no scene yet, so nothing but the collider itself can keep the bounds
        // up to date.
        var top = new SceneObject("asleep");
        var capsule = top.AddComponent(new CapsuleCollider { Center = new Vector3(0, 1, 0), Radius = 0.5f });
        top.Transform.Position = new Vector3(7, 0, 0);
        // The second argument holds half sizes: the capsule is 1 wide and 2 high.
        Assert.Equal(new Bounds(new Vector3(7, 1, 0), new Vector3(0.5f, 1, 0.5f)), capsule.Bounds);
        top.Transform.LocalScale = new Vector3(2);
        Assert.Equal(new Bounds(new Vector3(7, 2, 0), new Vector3(1, 2, 1)), capsule.Bounds);
        capsule.Enabled = false;
        top.MoveTo(test.World.Scene);
        top.Transform.Position = Vector3.Zero;
        Assert.Equal(new Vector3(0, 2, 0), capsule.Bounds.Center);
        // Queries on the collider itself answer even while it is disabled. Its scaled radius is 1,
        // hence the surface at x = 1 and a distance of 4 from x = 5.
        Assert.Equal(new Vector3(1, 2, 0), capsule.ClosestPoint(new Vector3(9, 2, 0)));
        Assert.True(capsule.Raycast(new Vector3(5, 2, 0), -Vector3.UnitX, 10, out var hit));
        Assert.Equal(4, hit.Distance, 1e-4f);
    }

    [Fact]
    public void RaysDoNotSlipThroughMeshSeams()
    {
        const int cells = 16;
        // 0.625 is exact in binary, so grid coordinates carry no rounding and rays can hit edges
        // and vertices precisely.
        const float cell = 0.625f;
        static float Height(float x, float z) => MathF.Sin(x * 1.1f) * MathF.Cos(z * 0.9f);
        var ground = new Vector3[(cells + 1) * (cells + 1)];
        var indices = new List<int>();
        // Two meshes of 10 by 10 lie side by side. Height takes the world x, so their borders at x
        // = 40 have matching heights and form a seam between colliders too.
        foreach (var side in (float[])[30, 30 + cells * cell])
        {
            indices.Clear();
            for (var row = 0; row <= cells; row++)
            for (var column = 0; column <= cells; column++)
            {
                var (x, z) = (column * cell, row * cell);
                var at = row * (cells + 1) + column;
                ground[at] = new Vector3(x, Height(x + side, z), z);
                // The cell's corners are at, at + 1 in the same row, and the two a row further on.
                // Both triangles share the diagonal from at + 1 to at + cells + 1.
                if (row < cells && column < cells)
                    indices.AddRange([at, at + cells + 1, at + 1, at + 1, at + cells + 1, at + cells + 2]);
            }
            var mesh = new MeshCollider();
            mesh.SetTriangles(ground, indices.ToArray());
            Add(mesh, new Vector3(side, 0, 0));
        }
        var random = new Random(3);
        for (var i = 0; i < 60_000; i++)
        {
            // On grid lines, on vertices and at random.
            var x = i % 3 < 2 ? random.Next(2 * cells + 1) * cell : random.NextSingle() * 2 * cells * cell;
            var z = i % 3 == 0 ? random.Next(cells + 1) * cell : random.NextSingle() * cells * cell;
            var start = new Vector3(30 + x, 2.5f, z);
            Assert.True(Space.Raycast(start, -Vector3.UnitY, 5, Layers.All, out var hit), $"{start} has no ground");
            // The triangles are flat and cut across the curved height function, so the tolerance
            // is wide.
            Assert.Equal(Height(start.X, z), hit.Point.Y, 0.15f);
        }
    }

    [Fact]
    public void BroadPhaseMatchesBruteForce()
    {
        var random = new Random(7);
        Vector3 RandomPosition(float size) =>
            new((random.NextSingle() - 0.5f) * size, random.NextSingle() * 3, (random.NextSingle() - 0.5f) * size);
        var all = new List<Collider>();
        for (var i = 0; i < 1500; i++)
        {
            var collider = Add(Shapes[i % 3](), RandomPosition(100));
            // The colliders are turned and tilted up to 40 degrees, so their bounds are looser
            // than their shapes and the broad phase yields candidates that must still be rejected.
            collider.Transform.LocalAngles = new Vector3(0, random.Next(360), i % 5 * 10);
            collider.Transform.LocalScale = new Vector3(0.3f);
            all.Add(collider);
        }
        var hits = new List<Hit>();
        for (var i = 0; i < 600; i++)
        {
            // Move and toggle colliders between queries.
            var changed = all[random.Next(all.Count)];
            changed.Transform.Position = RandomPosition(100);
            changed = all[random.Next(all.Count)];
            changed.Enabled = !changed.Enabled;

            var start = RandomPosition(100);
            var direction = RandomPosition(100) - start;
            // A collider's own Raycast does not look at Enabled, so the brute force has to filter
            // for it.
            var expected = all.Where(one => one.Enabled && one.Raycast(start, direction, 30, out _)).ToHashSet();
            // The list is reused, so the call must replace its contents; leftovers from earlier
            // rounds would break the comparison.
            Space.RaycastAll(start, direction, 30, Layers.All, hits);
            Assert.True(expected.SetEquals(hits.Select(hit => hit.Collider)));
            var found = Space.Raycast(start, direction, 30, Layers.All, out var first);
            Assert.Equal(hits.Count > 0, found);
            // The list has to begin with the nearest hit, the one a single Raycast returns, and a
            // miss must leave the default value.
            Assert.Equal(found ? hits[0] : default, first);
            Assert.Equal(
                all.Any(one => one.Enabled && Vector3.Distance(one.ClosestPoint(start), start) <= 0.5f),
                Space.Overlaps(start, 0.5f, Layers.All)
            );
        }
    }
}
