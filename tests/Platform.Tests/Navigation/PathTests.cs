using System.Numerics;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Navigation;

public sealed class PathTests : IDisposable
{
    readonly TestWorld test = new();
    readonly NavigationPath path = new();

    public void Dispose() => test.Dispose();

    NavigationSpace Navigation => test.World.Navigation;

    WalkableSurface AddGround(float size, Vector3 middle = default)
    {
        var ground = test.World.Scene.Create("ground");
        ground.Layer = Layers.Ground;
        ground.Transform.Position = middle;
        var box = ground.AddComponent(
            new BoxCollider { Center = new Vector3(0, -0.5f, 0), Size = new Vector3(size, 1, size) }
        );
        var surface = ground.AddComponent<WalkableSurface>();
        surface.Build(box);
        return surface;
    }

    /// <summary>Adds a box with a collider and a navigation obstacle.</summary>
    NavigationObstacle AddBox(float x, float z, float width, float depth, float yaw = 0)
    {
        var obj = test.World.Scene.Create("box");
        obj.Layer = Layers.Obstacle;
        obj.Transform.Position = new Vector3(x, 1, z);
        obj.Transform.Yaw = yaw;
        obj.AddComponent(new BoxCollider { Size = new Vector3(width, 2, depth) });
        return obj.AddComponent(new NavigationObstacle { Size = new Vector3(width, 2, depth) });
    }

    NavigationObstacle AddTree(float x, float z, float radius)
    {
        var obj = test.World.Scene.Create("tree");
        obj.Layer = Layers.Obstacle;
        obj.Transform.Position = new Vector3(x, 2, z);
        obj.AddComponent(new CapsuleCollider { Radius = radius, Height = 4 + 2 * radius });
        return obj.AddComponent(
            new NavigationObstacle { Size = new Vector3(2 * radius, 4 + 2 * radius, 0), IsRound = true }
        );
    }

    string Query(Vector3 from, Vector3 to)
    {
        Navigation.FindPath(from, to, path);
        return $"{path.Status}: {string.Join(", ", path.Corners.Select(p => $"{p.X:0.0} {p.Z:0.0}"))}";
    }

    [Fact]
    public void PathsReflectCurrentObstacles()
    {
        Assert.Equal("Invalid: ", Query(Vector3.Zero, Vector3.One));
        AddGround(20);
        var (south, north) = (new Vector3(0, 0, -5), new Vector3(0, 0, 5));
        Assert.Equal("Complete: 0.0 -5.0, 0.0 5.0", Query(south, north));

        // Around the nearer end, close to its corners.
        var wall = AddBox(1, 0, 6, 1);
        Assert.Equal("Complete: 0.0 -5.0, -2.4 -0.9, -2.4 0.9, 0.0 5.0", Query(south, north));
        wall.Transform.Position = new Vector3(-1, 1, 0);
        Assert.Equal("Complete: 0.0 -5.0, 2.4 -0.9, 2.4 0.9, 0.0 5.0", Query(south, north));
        wall.Enabled = false;
        Assert.Equal("Complete: 0.0 -5.0, 0.0 5.0", Query(south, north));
        wall.Enabled = true;

        // A wall from edge to edge, with a door.
        wall.Transform.Position = new Vector3(-6, 1, 0);
        wall.Size = new Vector3(10, 2, 1);
        var door = AddBox(0, 0, 2, 1);
        AddBox(6, 0, 10, 1);
        Assert.Equal("Partial: 0.0 -5.0, 0.0 -0.9", Query(south, north));
        var limited = new NavigationPath();
        foreach (var (tolerance, endZ) in ((float, float)[])[(6, -0.9f), (5.8f, -5)])
        {
            test.World.Navigation.FindPath(south, north, limited, tolerance: tolerance);
            Assert.Equal(endZ, limited.Corners[^1].Z, 0.05);
        }
        door.Object.Active = false;
        Assert.Equal("Complete: 0.0 -5.0, 0.0 5.0", Query(south, north));
        door.Object.Destroy();
        test.Tick();
        Assert.Equal(
            "Complete: -9.0 -5.0, -0.6 -0.9, -0.6 0.9, -9.0 5.0",
            Query(south with { X = -9 }, north with { X = -9 })
        );

        // An obstacle above head height does not block.
        AddBox(0, 0, 4, 4).Transform.Position = new Vector3(0, 3, 0);
        Assert.Equal("Complete: 0.0 -5.0, 0.0 5.0", Query(south, north));
    }

    [Fact]
    public void NearestPointIsWalkableAndWithinRange()
    {
        AddGround(20, new Vector3(0, 0.1f, 0)).Area = 3;
        AddBox(0, 0, 4, 4);
        AddBox(3.5f, 0, 3, 1);
        (Vector3 Point, float Distance, Vector3? Nearest)[] cases =
        [
            (new Vector3(5, 0.1f, 5), 0.01f, new Vector3(5, 0.1f, 5)),
            (new Vector3(5, 2.1f, 5), 1.9f, null),
            (new Vector3(5, 2.1f, 5), 2.1f, new Vector3(5, 0.1f, 5)),
            (new Vector3(12, 0.1f, 3), 2.5f, new Vector3(10, 0.1f, 3)),
            (new Vector3(12, 0.1f, 3), 1.9f, null),
            (new Vector3(-1.9f, 0.1f, 0), 1, new Vector3(-2.36f, 0.1f, 0)),
            (new Vector3(-1.9f, 0.1f, 0), 0.4f, null),
            // In the corner between both boxes.
            (new Vector3(2.2f, 0.1f, 0.7f), 1, new Vector3(2.36f, 0.1f, 0.86f)),
        ];
        foreach (var (point, distance, nearest) in cases)
        {
            Assert.Equal(nearest is not null, Navigation.TryFindNearest(point, distance, out var found));
            Assert.True(Vector3.Distance(nearest ?? point, found) < 0.02f, $"{found} for {point}");
            Assert.False(Navigation.TryFindNearest(point, distance, out _, areas: ~(1 << 3)));
        }
    }

    [Fact]
    public void MovedObstacleLeavesNoLinksThroughWalls()
    {
        AddGround(50);
        var random = new Random(1);
        var boxes = Enumerable
            .Range(0, 40)
            .Select(_ => AddBox(random.NextSingle() * 30 - 20, random.NextSingle() * 40 - 20, 1, 1))
            .ToList();
        // Open at its northern end only.
        AddBox(12, -5, 1, 40);
        foreach (var box in boxes)
        {
            box.Transform.Position = new Vector3(16, 1, 0);
            Query(new Vector3(-4.5f, 0, 0.5f), new Vector3(20, 0, 0));
            Assert.Contains(path.Corners, corner => corner.Z > 15);
        }
    }

    /// <summary>Compares against Dijkstra on a fine grid with slightly more clearance.</summary>
    [Theory]
    [InlineData(1, 60, 0)]
    [InlineData(2, 150, 0)]
    [InlineData(3, 40, 3)]
    [InlineData(4, 100, 6)]
    [InlineData(109, 180, 8)]
    [InlineData(358, 30, 16)]
    public void PathsMatchReferenceGridSearch(int seed, int obstacleCount, int rooms)
    {
        const int Size = 30;
        const float Step = 0.25f;
        const int Points = (int)(Size / Step) + 1;
        var random = new Random(seed);
        float Anywhere() => (random.NextSingle() - 0.5f) * Size;
        AddGround(Size);
        var obstacles = new List<NavigationObstacle>();
        for (var i = 0; i < obstacleCount; i++)
            obstacles.Add(
                i % 2 == 0
                    ? AddTree(Anywhere(), Anywhere(), 0.2f + random.NextSingle())
                    : AddBox(Anywhere(), Anywhere(), 0.3f + 2 * random.NextSingle(), 1, random.Next(360))
            );
        for (var i = 0; i < rooms; i++)
        {
            // Each wall is two flush segments.
            var (x, z, yaw) = (Anywhere() * 0.7f, Anywhere() * 0.7f, random.Next(4) * 30f);
            for (var side = 0; side < 8; side++)
            {
                var wallYaw = yaw + side / 2 * 90;
                var position =
                    Angles.Direction(wallYaw) * 3 + Angles.Direction(wallYaw + 90) * (side % 2 == 0 ? 1.5f : -1.5f);
                obstacles.Add(AddBox(x + position.X, z + position.Z, 3, 0.4f, wallYaw));
            }
        }

        for (var round = 0; round < 4; round++)
        {
            for (var i = 0; i < 5; i++)
                obstacles[random.Next(obstacles.Count)].Object.Active ^= true;
            var colliders = obstacles.Where(one => one.IsOn).Select(one => one.GetComponent<Collider>()!).ToList();
            bool IsFree(Vector3 position, float distance) =>
                colliders.All(one => Vector3.Distance(one.ClosestPoint(position), position) >= distance);
            var free = new bool[Points * Points];
            Vector3 PositionOf(int index) =>
                new(index % Points * Step - Size / 2f, 0, index / Points * Step - Size / 2f);
            for (var i = 0; i < free.Length; i++)
                free[i] = IsFree(PositionOf(i), 0.53f);

            for (var query = 0; query < 12; query++)
            {
                int from;
                do from = random.Next(free.Length);
                while (!free[from]);
                var to = random.Next(free.Length);
                var distances = Search(from);
                var (start, end) = (PositionOf(from), PositionOf(to));
                Assert.True(Navigation.FindPath(start, end, path));
                Assert.Equal(start, path.Corners[0]);
                var length = 0f;
                for (var i = 1; i < path.Corners.Count; i++)
                {
                    var (a, b) = (path.Corners[i - 1], path.Corners[i]);
                    length += Vector3.Distance(a, b);
                    for (var t = 0f; t <= 1; t += 0.04f)
                        Assert.True(
                            IsFree(Vector3.Lerp(a, b, t), 0.34f),
                            $"{seed}: crosses an obstacle from {a} to {b}"
                        );
                }
                if (float.IsFinite(distances[to]))
                {
                    Assert.Equal(PathStatus.Complete, path.Status);
                    // Weighted A* may be slightly suboptimal.
                    Assert.True(length <= distances[to] * 1.04f + 0.01f, $"{length} m instead of {distances[to]} m");
                }
                if (path.Status == PathStatus.Complete)
                {
                    Assert.Equal(end, path.Corners[^1]);
                    continue;
                }
                var rest = Vector3.Distance(path.Corners[^1], end);
                for (var i = 0; i < free.Length; i++)
                    if (float.IsFinite(distances[i]))
                        Assert.True(Vector3.Distance(PositionOf(i), end) >= rest - 0.01f, $"{PositionOf(i)} is nearer");
            }

            float[] Search(int from)
            {
                var lengths = new float[free.Length];
                Array.Fill(lengths, float.PositiveInfinity);
                lengths[from] = 0;
                var open = new PriorityQueue<int, float>();
                open.Enqueue(from, 0);
                while (open.TryDequeue(out var at, out var length))
                {
                    if (length > lengths[at])
                        continue;
                    for (var direction = 0; direction < 9; direction++)
                    {
                        var (x, z) = (at % Points + direction % 3 - 1, at / Points + direction / 3 - 1);
                        var next = z * Points + x;
                        if (x < 0 || z < 0 || x >= Points || z >= Points || !free[next])
                            continue;
                        var reached = length + Vector3.Distance(PositionOf(at), PositionOf(next));
                        if (reached >= lengths[next])
                            continue;
                        lengths[next] = reached;
                        open.Enqueue(next, reached);
                    }
                }
                return lengths;
            }
        }
    }

    [Fact]
    public void MoverFollowsPathAroundWall()
    {
        AddGround(30);
        AddBox(0, 0, 8, 1, 15);
        AddBox(-4, 2, 1, 5);
        var obj = test.World.Scene.Create("walker");
        obj.Layer = Layers.Character;
        obj.Transform.Position = new Vector3(-1, 0, -6);
        var mover = obj.AddComponent(
            new CharacterMover
            {
                Center = new Vector3(0, 0.9f, 0),
                Radius = 0.3f,
                Height = 1.8f,
            }
        );
        var goal = new Vector3(-1, 0, 6);
        Assert.True(Navigation.FindPath(obj.Transform.Position, goal, path));
        var shortest = path.Corners.Zip(path.Corners.Skip(1), Vector3.Distance).Sum();
        Assert.True(path.Corners.Count > 2);

        // At 4 m/s from corner to corner, the mover must never be blocked.
        var (corner, walked) = (1, 0f);
        for (var frame = 0; frame < 600 && corner < path.Corners.Count; frame++)
        {
            test.Tick();
            var rest = path.Corners[corner] - obj.Transform.Position;
            var before = obj.Transform.Position;
            mover.Walk(Vector3.Normalize(rest) * MathF.Min(4, rest.Length() * 60));
            walked += Vector3.Distance(before, obj.Transform.Position);
            if (Vector3.Distance(obj.Transform.Position, path.Corners[corner]) < 0.01f)
                corner++;
        }
        Assert.Equal(goal, obj.Transform.Position, (a, b) => Vector3.Distance(a, b) < 0.02f);
        Assert.Equal(shortest, walked, 0.1f);
    }
}
