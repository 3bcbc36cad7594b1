/*
 * Drives CharacterMover through small hand-built scenes and compares where it ends up with
 * positions worked out from the wall faces and the mover's radius. xunit builds a new instance for
 * each test case, so a case starts in a TestWorld of its own, which Dispose tears down. The tests
 * place boxes with AddBox, or capsules and meshes by hand, add a mover with AddMover, and then
 * call Move with a displacement or Walk with a velocity. Many expected numbers rest on the
 * dimensions set in AddMover, so changing those shifts them.
 */
using System.Numerics;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Physics;

public sealed class CharacterMoverTests : IDisposable
{
    readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    CharacterMover AddMover(Vector3 position, int layer = Layers.Character)
    {
        var owner = test.World.Scene.Create("walker");
        owner.Layer = layer;
        owner.Transform.Position = position;
        // With its centre at 0.9 and a height of 1.8 the mover spans y = 0 to 1.8, so its position
        // is the point at its feet.
        return owner.AddComponent(
            new CharacterMover
            {
                Center = new Vector3(0, 0.9f, 0),
                Radius = 0.3f,
                Height = 1.8f,
                SlopeLimit = 30,
            }
        );
    }

    BoxCollider AddBox(Vector3 position, Vector3 size, int layer, float yaw = 0)
    {
        var owner = test.World.Scene.Create("box");
        owner.Layer = layer;
        owner.Transform.Position = position;
        owner.Transform.Yaw = yaw;
        return owner.AddComponent(new BoxCollider { Size = size });
    }

    [Theory]
    [InlineData(Layers.Obstacle, Layers.Character, true)]
    [InlineData(Layers.Default, Layers.Character, true)]
    [InlineData(Layers.Character, Layers.Character, true)]
    [InlineData(Layers.Character, Layers.CharacterNonCollision, false)]
    [InlineData(Layers.CharacterNonCollision, Layers.Character, false)]
    [InlineData(Layers.AttackCollider, Layers.Character, false)]
    [InlineData(Layers.Physical, Layers.Character, false)]
    [InlineData(Layers.Ragdoll, Layers.Character, false)]
    public void LayerDeterminesWhatBlocksTheMover(int wall, int walker, bool stops)
    {
        AddBox(new Vector3(0, 1, 5), new Vector3(10, 2, 1), wall);
        var mover = AddMover(Vector3.Zero, walker);
        mover.Move(new Vector3(0, 0, 20));
        // The wall's near face is at 5 - 0.5 = 4.5, and the radius of 0.3 stops the mover at 4.2.
        // A layer that does not block lets it cover the full 20.
        Assert.Equal(stops ? 4.2f : 20f, mover.Transform.Position.Z, 1e-3f);

        mover.Transform.Position = Vector3.Zero;
        // Excluding the wall's layer has to open the way even for the layer pairs that blocked
        // above.
        mover.ExcludedLayers = Layers.Mask(wall);
        mover.Move(new Vector3(0, 0, 20));
        Assert.Equal(20, mover.Transform.Position.Z, 1e-3f);

        // A disabled mover ignores Move altogether, so it stays at 20 instead of reaching 25.
        mover.Enabled = false;
        mover.Move(new Vector3(0, 0, 5));
        Assert.Equal(20, mover.Transform.Position.Z, 1e-3f);
    }

    [Fact]
    public void SlidesAlongWallsAndStopsInCorners()
    {
        AddBox(new Vector3(0, 1, 5), new Vector3(20, 2, 1), Layers.Obstacle);
        AddBox(new Vector3(8, 1, 0), new Vector3(1, 2, 20), Layers.Obstacle);
        var mover = AddMover(Vector3.Zero);
        for (var i = 0; i < 60; i++)
            mover.Move(new Vector3(0.05f, 0, 0.1f));
        // Sixty steps ask for 3 along x and 6 along z. The wall takes the z part at 4.2 but must
        // leave the x part whole.
        Assert.Equal(3, mover.Transform.Position.X, 0.01f);
        Assert.Equal(4.2f, mover.Transform.Position.Z, 1e-3f);
        for (var i = 0; i < 300; i++)
            mover.Move(new Vector3(0.05f, 0, 0.1f));
        // The second wall's face is at 8 - 0.5 = 7.5, which gives 7.2 for x. Both directions are
        // now blocked, and pushing on must not squeeze the mover out of the corner.
        Assert.Equal(new Vector3(7.2f, 0, 4.2f), mover.Transform.Position, Near);
    }

    /// <summary>
    /// The slide must not shrink in step with the sine of the angle. From 4 to 14 degrees the sine
    /// grows about 3.5 times while the ranges only about double, so merely projecting the velocity
    /// onto the bench cannot satisfy both rows.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(4, 0.9f, 1.2f)]
    [InlineData(14, 1.8f, 2.1f)]
    [InlineData(45, 3.2f, 3.5f)]
    public void WalkerSlidesQuicklyAlongABenchHitAlmostHeadOn(float yaw, float slowest, float fastest)
    {
        AddBox(new Vector3(0, 0.5f, 1.5f), new Vector3(12, 1, 0.5f), Layers.Obstacle, yaw);
        var mover = AddMover(Vector3.Zero);
        test.Run(0.1);
        // These steps bring the mover to the bench, so that only the slide is measured below.
        for (var i = 0; i < 60; i++)
            mover.Walk(new Vector3(0, 0, 4));
        var before = mover.Transform.Position;
        for (var i = 0; i < 60; i++)
            mover.Walk(new Vector3(0, 0, 4));
        // The small allowance keeps the head-on case, whose range is 0 to 0, from failing on
        // rounding.
        Assert.InRange(Vector3.Distance(before, mover.Transform.Position), slowest, fastest + 1e-3f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.5f)]
    public void WalkerDoesNotTrembleInAWideCorner(float sideways)
    {
        // The two walls form a corner of 140 degrees that is deepest near x = 0. Each one deflects
        // the mover towards the other, which is what could make it jump back and forth.
        AddBox(new Vector3(-1.9f, 1, 2.3f), new Vector3(4, 2, 0.5f), Layers.Obstacle, yaw: -20);
        AddBox(new Vector3(1.9f, 1, 2.3f), new Vector3(4, 2, 0.5f), Layers.Obstacle, yaw: 20);
        var mover = AddMover(new Vector3(-0.5f, 0, 0));
        test.Run(0.1);
        for (var i = 0; i < 240; i++)
            mover.Walk(new Vector3(sideways, 0, 4));
        var corner = mover.Transform.Position;
        Assert.InRange(corner.Z, 1.5f, 2.5f);
        for (var i = 0; i < 10; i++)
        {
            mover.Walk(new Vector3(sideways, 0, 4));
            // Comparing with the first resting place, not with the previous step, also catches a
            // slow drift.
            Assert.Equal(corner, mover.Transform.Position, Near);
        }
    }

    [Fact]
    public void RandomMovesNeverEscapeClosedRoom()
    {
        // A rotated room with thin walls, a pillar and a second mover.
        for (var side = 0; side < 4; side++)
        {
            var yaw = 20 + side * 90;
            // Each wall is 6.2 long at a distance of 3, so neighbours overlap at the corners and
            // leave no gap.
            AddBox(Angles.Direction(yaw) * 3 + Vector3.UnitY, new Vector3(6.2f, 2, 0.1f), Layers.Obstacle, yaw);
        }
        var pillar = test.World.Scene.Create("pillar");
        pillar.Layer = Layers.Obstacle;
        pillar.AddComponent(new CapsuleCollider { Radius = 0.4f, Height = 4 });
        CharacterMover[] movers = [AddMover(new Vector3(1, 0, 1)), AddMover(new Vector3(-1, 0, -1))];
        var random = new Random(3);
        for (var i = 0; i < 4000; i++)
            foreach (var mover in movers)
            {
                // In every 50th round the step can be nearly 20 long, far more than the 0.1
                // thickness of a wall, so testing only the end position would let a mover through.
                mover.Move(Angles.Direction(random.Next(360)) * random.NextSingle() * (i % 50 == 0 ? 20 : 1));
                // Turning back by the room's 20 degrees lines the walls up with the axes. Their
                // inner faces are at 2.95, so a mover's centre may reach 2.65; the pillar keeps it
                // 0.4 + 0.3 = 0.7 away.
                var localPosition = Vector3.Transform(mover.Transform.Position, Angles.FromYaw(-20));
                Assert.True(
                    MathF.Abs(localPosition.X) < 2.66f && MathF.Abs(localPosition.Z) < 2.66f,
                    $"outside at {localPosition}"
                );
                Assert.True(localPosition.Length() > 0.69f, $"inside the pillar at {localPosition}");
                Assert.Equal(0, localPosition.Y);
            }
    }

    [Fact]
    public void MeshColliderBlocksFromBothSides()
    {
        // An upright quad at z = 0, 8 m wide, facing -z.
        var wall = test.World.Scene.Create("wall");
        wall.Layer = Layers.Obstacle;
        wall.AddComponent<MeshCollider>()
            .SetTriangles([new(-4, 0, 0), new(-4, 3, 0), new(4, 3, 0), new(4, 0, 0)], [0, 1, 2, 0, 2, 3]);
        foreach (var side in new[] { -1, 1 })
        {
            var mover = AddMover(new Vector3(0, 0, 3 * side));
            for (var i = 0; i < 40; i++)
                mover.Move(new Vector3(0.05f, 0, -0.2f * side));
            // Forty steps ask for 8 towards the quad, but the mover stops one radius in front of
            // it while the sideways 40 * 0.05 = 2 is kept.
            Assert.Equal(new Vector3(2, 0, 0.3f * side), mover.Transform.Position, Near);
            // Left in place, this mover would stand at x = 2 just behind the quad, where the next
            // one arrives from the other side.
            mover.Object.DestroyNow();
        }
    }

    [Fact]
    public void OverlappingWallPushesMoverOut()
    {
        var mover = AddMover(Vector3.Zero);
        var wall = AddBox(new Vector3(0, 1, 0.5f), new Vector3(6, 2, 0.8f), Layers.Obstacle);
        // Even a zero move resolves overlap: the wall begins at z = 0.1 and the mover reaches 0.3,
        // so it is pushed back by 0.2.
        mover.Move(Vector3.Zero);
        Assert.Equal(-0.2f, mover.Transform.Position.Z, 1e-3f);
        // Deep inside a collider there is no depenetration direction, so it can walk out.
        wall.Transform.Position = new Vector3(0, 1, -0.2f);
        mover.Move(new Vector3(0, 0, 2));
        Assert.InRange(mover.Transform.Position.Z, 1.8f, 2);
    }

    [Fact]
    public void SnapsToGroundAndKeepsHeightWithoutIt()
    {
        // Flat to x = 2, a gentle slope up to 0.4 at x = 4, flat to 6, then a steep one; no ground left of -2.
        var ground = test.World.Scene.Create("ground");
        ground.Layer = Layers.Ground;
        Vector2[] profile = [new(-2, 0), new(2, 0), new(4, 0.4f), new(6, 0.4f), new(7, 2.4f)];
        var corners = new List<Vector3>();
        var indices = new List<int>();
        foreach (var point in profile)
        {
            corners.Add(new Vector3(point, -5));
            corners.Add(new Vector3(point, 5));
        }
        // Each profile point adds two corners, at z = -5 and z = 5, so a step of 2 joins
        // neighbouring pairs into a strip of two triangles.
        for (var i = 0; i + 2 < corners.Count; i += 2)
            indices.AddRange([i, i + 1, i + 3, i, i + 3, i + 2]);
        ground.AddComponent<MeshCollider>().SetTriangles([.. corners], [.. indices]);

        var mover = AddMover(new Vector3(0, 0.7f, 0));
        void Expect(float x, float y, float z) => Assert.Equal(new Vector3(x, y, z), mover.Transform.Position, Near);

        // The upward part of the move does not lift the mover; it ends on the ground below.
        mover.Move(new Vector3(1, 5, 0));
        Expect(1, 0, 0);
        mover.Move(new Vector3(2, 0, 0));
        Expect(3, 0.2f, 0);
        mover.Move(new Vector3(9, 0, 0));
        // The last slope rises 2 over 1, about 63 degrees against the limit of 30, so it acts as a
        // wall near x = 6.
        Assert.InRange(mover.Transform.Position.X, 5.6f, 6.01f);
        Assert.Equal(0.4f, mover.Transform.Position.Y, 0.01f);
        // It slides along the foot of the steep slope.
        mover.Move(new Vector3(1, 0, 1));
        Assert.Equal(1, mover.Transform.Position.Z, 0.01f);
        mover.Move(new Vector3(-9 - mover.Transform.Position.X, 0, 0));
        // The move starts at height 0.4 and ends where there is no ground, yet y is 0: the height
        // follows the ground on the way and then stays at its last value.
        Expect(-9, 0, 1);
    }

    static bool Near(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < 2e-3f;
}
