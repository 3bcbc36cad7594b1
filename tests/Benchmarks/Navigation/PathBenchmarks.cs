/*
 * Measures path queries over a square walkable ground with randomly placed obstacles. Setup builds
 * the ground, the obstacles and two query sets from one seeded generator, so the order of its
 * calls decides the layout. Two benchmarks run a whole set, and the third changes an obstacle
 * before a single query. The queries share one path object, which holds just the latest result.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Navigation;

/// <summary>
/// A 100 m location. Budget for 240 queries among 200 obstacles: 10 ms. The game's places have up to 160 obstacles, and
/// a fight with 50 animals makes up to 14 queries in a frame; a large base can have over 1,000 obstacles.
/// </summary>
[MemoryDiagnoser]
public class PathBenchmarks
{
    const int Queries = 240;

    readonly NavigationPath path = new();
    readonly List<NavigationObstacle> obstacles = [];
    readonly (Vector3 From, Vector3 To)[] across = new (Vector3, Vector3)[Queries];
    readonly (Vector3 From, Vector3 To)[] near = new (Vector3, Vector3)[Queries];
    World world = null!;
    int next;

    [Params(200, 1000)]
    public int Obstacles { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        var random = new Random(5);
        // Gives a point from -50 up to 50 on x and z, the extent of the ground: a sample of 0.75
        // becomes 25.
        Vector3 Anywhere() => new((random.NextSingle() - 0.5f) * 100, 0, (random.NextSingle() - 0.5f) * 100);
        world = new World();
        var ground = world.Scene.Create("ground");
        var box = ground.AddComponent(new BoxCollider { Size = new Vector3(100, 0, 100) });
        ground.AddComponent<WalkableSurface>().Build(box);
        for (var i = 0; i < Obstacles; i++)
        {
            var obj = world.Scene.Create("thing");
            obj.Transform.Position = Anywhere();
            obj.Transform.Yaw = random.Next(360);
            var size = 0.4f + random.NextSingle();
            obstacles.Add(
                obj.AddComponent(new NavigationObstacle { Size = new Vector3(size, 2, size), IsRound = i % 2 == 0 })
            );
        }
        for (var i = 0; i < Queries; i++)
        {
            across[i] = (Anywhere(), Anywhere());
            // Twelve queries from each of twenty stuck agents.
            var from = i % 12 == 0 ? Anywhere() : near[i - 1].From;
            // The target lies 3 to 19 m away in a whole-degree direction, and may fall outside the
            // ground.
            near[i] = (from, from + Angles.Direction(random.Next(360)) * random.Next(3, 20));
        }
        // Runs one query here, so that work done on the first query after building is not timed.
        world.Navigation.FindPath(default, Vector3.One, path);
    }

    [GlobalCleanup]
    public void Cleanup() => world.Dispose();

    [Benchmark]
    public int AcrossTheLocation() => RunQueries(across);

    [Benchmark]
    public int ShortPathsFromSharedStarts() => RunQueries(near);

    /// <summary>Toggles one obstacle, then queries a path.</summary>
    [Benchmark]
    public bool AfterAChange()
    {
        // Goes through the obstacles in turn. With 200 of them, the first 200 runs disable each
        // one and the next 200 enable them again.
        var obstacle = obstacles[next++ % obstacles.Count];
        obstacle.Enabled = !obstacle.Enabled;
        return world.Navigation.FindPath(default, Vector3.One, path);
    }

    /// <summary>
    /// Returns the total corners of the paths found, and a failed query adds nothing. Corners are
    /// counted before the next query reuses the path.
    /// </summary>
    int RunQueries((Vector3 From, Vector3 To)[] queries)
    {
        var corners = 0;
        foreach (var (from, to) in queries)
            if (world.Navigation.FindPath(from, to, path))
                corners += path.Corners.Count;
        return corners;
    }
}
