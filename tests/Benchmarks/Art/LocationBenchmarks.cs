/*
 * Measures re-entering a location, and ticking the world in a chosen place, both on a stepped
 * clock. LocationLoadBenchmarks shows the location once in setup, then each run disposes it and
 * initializes it again from the model it already has. PlaceFrameBenchmarks attaches a world to a
 * hidden window, moves a new game to the place and enters it in setup, so a run is just a clock
 * step and a tick.
 */
using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Window;

namespace Emberhold.Benchmarks.Art;

/// <summary>Generating a location and building its scene. Budget: 1 s, and no memory kept per visit.</summary>
[MemoryDiagnoser]
public class LocationLoadBenchmarks
{
    const int Visits = 20;

    readonly SteppedTime time = new();
    World world = null!;
    GameManager game = null!;
    LocationStage stage = null!;

    [Params("home", "black_mire_1", "wolf_fell")]
    public string Id { get; set; } = "";

    [GlobalSetup]
    public void Setup()
    {
        world = new World(time);
        AllAssets.Register(world.Assets);
        game = StageGame.Begin(world);
        stage = new LocationStage(Id);
        var first = System.Diagnostics.Stopwatch.StartNew();
        stage.Show(game, LocationStage.CreateModel(game, Id, 1));
        Console.WriteLine(
            $"// First visit to {Id}, which also builds its meshes and textures: {first.ElapsedMilliseconds} ms"
        );

        // This visit comes before the baseline is read, so memory that the first re-entry
        // allocates once and keeps is not counted against the 20 visits.
        Enter();
        // Both readings force a full collection, so the difference is memory still reachable. It
        // is the total for the 20 visits, not an average.
        var before = GC.GetTotalMemory(forceFullCollection: true);
        for (var i = 0; i < Visits; i++)
            Enter();
        Console.WriteLine(
            $"// Kept after {Visits} visits: {(GC.GetTotalMemory(forceFullCollection: true) - before) / 1024} KB"
        );
    }

    [GlobalCleanup]
    public void End() => world.Dispose();

    [Benchmark]
    public void Enter()
    {
        // The world ticks once between Dispose and Init, and that frame is part of the measured
        // time. CreateModel runs in setup alone.
        stage.Location.Dispose();
        time.Advance(FrameTime.Step);
        world.Tick();
        stage.Location.Init(game, stage, stage.Location.LocationModel);
    }
}

/// <summary>
/// One rendered frame of the play scene in each place, at 1280×720. Budget: 33 ms at Low, the default for
/// software rendering, on 8 idle cores.
/// </summary>
public class PlaceFrameBenchmarks
{
    readonly SteppedTime time = new();
    GameWindow window = null!;
    World world = null!;

    /// <summary>Map locations, and the lower floors of the Seed Vault as "id:level".</summary>
    public static IEnumerable<string> Places =>
        ReferencesTree
            .Read(Path.Combine(Content.Folder, "references"))
            .GetNode("global_maps")
            .GetNode("0")
            .GetNode("locations")
            .Keys.Except(["horde"])
            .Concat(["seed_vault:1", "seed_vault:2", "seed_vault:3"]);

    [ParamsSource(nameof(Places))]
    public string Place { get; set; } = "";

    [Params(GraphicsQuality.Low)]
    public GraphicsQuality Quality { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        window = new GameWindow("home", 1280, 720, visible: false);
        world = new World(time);
        window.Attach(world);
        AllAssets.Register(world.Assets);
        var game = PlayStage.CreateGame(world);
        game.SetQuality(Quality);
        // "seed_vault:2" splits into two parts and gives level 2, while a plain id has one part
        // and gives level 0.
        var parts = Place.Split(':');
        RaidStages.GoTo(game, parts[0], parts is [_, var level] ? int.Parse(level) : 0);
        PlayStage.Enter(game);
    }

    [GlobalCleanup]
    public void End()
    {
        world.Dispose();
        window.Dispose();
    }

    [Benchmark]
    public void Frame()
    {
        time.Advance(FrameTime.Step);
        world.Tick();
    }
}
