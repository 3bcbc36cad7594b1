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

    NavigationSpace Ways => test.World.Navigation;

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
        var thing = test.World.Scene.Create("box");
        thing.Layer = Layers.Obstacle;
        thing.Transform.Position = new Vector3(x, 1, z);
        thing.Transform.Yaw = yaw;
        thing.AddComponent(new BoxCollider { Size = new Vector3(width, 2, depth) });
        return thing.AddComponent(new NavigationObstacle { Size = new Vector3(width, 2, depth) });
    }

    NavigationObstacle AddTree(float x, float z, float radius)
    {
        var thing = test.World.Scene.Create("tree");
        thing.Layer = Layers.Obstacle;
        thing.Transform.Position = new Vector3(x, 2, z);
        thing.AddComponent(new CapsuleCollider { Radius = radius, Height = 4 + 2 * radius });
        return thing.AddComponent(
            new NavigationObstacle { Size = new Vector3(2 * radius, 4 + 2 * radius, 0), IsRound = true }
        );
    }

    string Ask(Vector3 from, Vector3 to)
    {
        Ways.FindPath(from, to, path);
        return $"{path.Status}: {string.Join(", ", path.Corners.Select(p => $"{p.X:0.0} {p.Z:0.0}"))}";
    }

    [Fact]
    public void WaysFollowWhatStandsThereAtThatMoment()
    {
        Assert.Equal("Invalid: ", Ask(Vector3.Zero, Vector3.One));
        AddGround(20);
        var (south, north) = (new Vector3(0, 0, -5), new Vector3(0, 0, 5));
        Assert.Equal("Complete: 0.0 -5.0, 0.0 5.0", Ask(south, north));

        // Around the nearer end, close to its corners.
        var wall = AddBox(1, 0, 6, 1);
        Assert.Equal("Complete: 0.0 -5.0, -2.4 -0.9, -2.4 0.9, 0.0 5.0", Ask(south, north));
        wall.Transform.Position = new Vector3(-1, 1, 0);
        Assert.Equal("Complete: 0.0 -5.0, 2.4 -0.9, 2.4 0.9, 0.0 5.0", Ask(south, north));
        wall.Enabled = false;
        Assert.Equal("Complete: 0.0 -5.0, 0.0 5.0", Ask(south, north));
        wall.Enabled = true;

        // A wall from edge to edge, with a door.
        wall.Transform.Position = new Vector3(-6, 1, 0);
        wall.Size = new Vector3(10, 2, 1);
        var door = AddBox(0, 0, 2, 1);
        AddBox(6, 0, 10, 1);
        Assert.Equal("Partial: 0.0 -5.0, 0.0 -0.9", Ask(south, north));
        door.Object.Active = false;
        Assert.Equal("Complete: 0.0 -5.0, 0.0 5.0", Ask(south, north));
        door.Object.Destroy();
        test.Tick();
        Assert.Equal(
            "Complete: -9.0 -5.0, -0.6 -0.9, -0.6 0.9, -9.0 5.0",
            Ask(south with { X = -9 }, north with { X = -9 })
        );

        // An obstacle above head height does not block.
        AddBox(0, 0, 4, 4).Transform.Position = new Vector3(0, 3, 0);
        Assert.Equal("Complete: 0.0 -5.0, 0.0 5.0", Ask(south, north));
    }

    [Fact]
    public void NearestPlacesLieOnTheGroundWithinTheDistance()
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
            Assert.Equal(nearest is not null, Ways.TryFindNearest(point, distance, out var found));
            Assert.True(Vector3.Distance(nearest ?? point, found) < 0.02f, $"{found} for {point}");
            Assert.False(Ways.TryFindNearest(point, distance, out _, areas: ~(1 << 3)));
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
    public void NoWayAcrossAGridIsShorterOrGetsNearer(int seed, int things, int rooms)
    {
        const int Size = 30;
        const float Step = 0.25f;
        const int Points = (int)(Size / Step) + 1;
        var random = new Random(seed);
        float Anywhere() => (random.NextSingle() - 0.5f) * Size;
        AddGround(Size);
        var obstacles = new List<NavigationObstacle>();
        for (var i = 0; i < things; i++)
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
                var turn = yaw + side / 2 * 90;
                var place = Angles.Direction(turn) * 3 + Angles.Direction(turn + 90) * (side % 2 == 0 ? 1.5f : -1.5f);
                obstacles.Add(AddBox(x + place.X, z + place.Z, 3, 0.4f, turn));
            }
        }

        for (var round = 0; round < 4; round++)
        {
            for (var i = 0; i < 5; i++)
                obstacles[random.Next(obstacles.Count)].Object.Active ^= true;
            var colliders = obstacles.Where(one => one.IsOn).Select(one => one.GetComponent<Collider>()!).ToList();
            bool IsFree(Vector3 place, float distance) =>
                colliders.All(one => Vector3.Distance(one.ClosestPoint(place), place) >= distance);
            var free = new bool[Points * Points];
            Vector3 PlaceOf(int index) => new(index % Points * Step - Size / 2f, 0, index / Points * Step - Size / 2f);
            for (var i = 0; i < free.Length; i++)
                free[i] = IsFree(PlaceOf(i), 0.53f);

            for (var question = 0; question < 12; question++)
            {
                int from;
                do from = random.Next(free.Length);
                while (!free[from]);
                var to = random.Next(free.Length);
                var ways = Search(from);
                var (start, end) = (PlaceOf(from), PlaceOf(to));
                Assert.True(Ways.FindPath(start, end, path));
                Assert.Equal(start, path.Corners[0]);
                var length = 0f;
                for (var i = 1; i < path.Corners.Count; i++)
                {
                    var (a, b) = (path.Corners[i - 1], path.Corners[i]);
                    length += Vector3.Distance(a, b);
                    for (var t = 0f; t <= 1; t += 0.04f)
                        Assert.True(IsFree(Vector3.Lerp(a, b, t), 0.34f), $"{seed}: crosses an obstacle from {a} to {b}");
                }
                if (float.IsFinite(ways[to]))
                {
                    Assert.Equal(PathStatus.Complete, path.Status);
                    // Weighted A* may be slightly suboptimal.
                    Assert.True(length <= ways[to] * 1.04f + 0.01f, $"{length} m instead of {ways[to]} m");
                }
                if (path.Status == PathStatus.Complete)
                {
                    Assert.Equal(end, path.Corners[^1]);
                    continue;
                }
                var rest = Vector3.Distance(path.Corners[^1], end);
                for (var i = 0; i < free.Length; i++)
                    if (float.IsFinite(ways[i]))
                        Assert.True(Vector3.Distance(PlaceOf(i), end) >= rest - 0.01f, $"{PlaceOf(i)} is nearer");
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
                        var reached = length + Vector3.Distance(PlaceOf(at), PlaceOf(next));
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
    public void AWalkerFollowsHisWayAroundAWall()
    {
        AddGround(30);
        AddBox(0, 0, 8, 1, 15);
        AddBox(-4, 2, 1, 5);
        var thing = test.World.Scene.Create("walker");
        thing.Layer = Layers.Character;
        thing.Transform.Position = new Vector3(-1, 0, -6);
        var mover = thing.AddComponent(
            new CharacterMover
            {
                Center = new Vector3(0, 0.9f, 0),
                Radius = 0.3f,
                Height = 1.8f,
            }
        );
        var goal = new Vector3(-1, 0, 6);
        Assert.True(Ways.FindPath(thing.Transform.Position, goal, path));
        var shortest = path.Corners.Zip(path.Corners.Skip(1), Vector3.Distance).Sum();
        Assert.True(path.Corners.Count > 2);

        // At 4 m/s from corner to corner, the mover must never be blocked.
        var (corner, walked) = (1, 0f);
        for (var frame = 0; frame < 600 && corner < path.Corners.Count; frame++)
        {
            test.Tick();
            var rest = path.Corners[corner] - thing.Transform.Position;
            var before = thing.Transform.Position;
            mover.Walk(Vector3.Normalize(rest) * MathF.Min(4, rest.Length() * 60));
            walked += Vector3.Distance(before, thing.Transform.Position);
            if (Vector3.Distance(thing.Transform.Position, path.Corners[corner]) < 0.01f)
                corner++;
        }
        Assert.Equal(goal, thing.Transform.Position, (a, b) => Vector3.Distance(a, b) < 0.02f);
        Assert.Equal(shortest, walked, 0.1f);
    }
}
