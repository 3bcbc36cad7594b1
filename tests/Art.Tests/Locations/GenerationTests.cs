using System.Numerics;
using Emberhold.Art.Locations;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Client.App.Play;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Locations;

public sealed class GenerationTests
{
    /// <summary>A small test location, so that balancing the shipped ones does not change the recorded layouts.</summary>
    static string Field(string view) =>
        $$$"""
            {
              "locations": {"field": {
                "chunk_res": 5, "chunk_scale": 10, "chunks_count_x": 6, "chunks_count_z": 6, "chunk_border": 1,
                "chunk_grid_size": 5, "grid_border": 1,
                "noise_shift_a_x": 3, "noise_scale_a": 0.05, "noise_shift_b_z": 8, "noise_scale_b": 0.07, "noise_scale_c": 0.06,
                "resource_objects": {"spruce": 12}, "loot_objects": {"old_chest": 2}, "campfires": {"fire_ring": [1, 2]}
              }},
              "locations_view": {"field": {
                "layer_0_scale": [1, 1], "layer_1_scale": [1, 1], "layer_2_scale": [1, 1], "layer_wet_scale": [1, 1],
                "layer_mix_scale": [1, 1], "grass_scale": [0.5, 1], "grass_density": 0.8, "grass_grid_resolution": 4,
                {{{view}}}
              }}
            }
            """;

    public static TheoryData<string> LocationIds =>
        [.. ReferencesTree.Read(Path.Combine(Content.Folder, "references")).GetNode("locations").Keys];

    /// <summary>Saves hold only the seed, so a changed digest means that objects move in every existing save.</summary>
    [Theory]
    [InlineData("plain", "1A3678CA864F")]
    [InlineData("snow", "98503666276C")]
    [InlineData("swamp", "6CDF3C71CB69")]
    public void SeedGivesTheRecordedLayout(string ground, string digest)
    {
        var data = Field($"\"objects_grid_resolution\": 3, \"ground_{ground}\": true");
        using (var field = new Loaded("field", 41, data))
            Assert.Equal(digest, Digest(field.Location));
        using var other = new Loaded("field", 42, data);
        Assert.NotEqual(digest, Digest(other.Location));
    }

    /// <summary>Saved houses stand between these trees, which move if a decor's size, an obstacle or the content's order changes.</summary>
    [Fact]
    public void TreesOfSavedHomesStayInPlace()
    {
        using var home = new Loaded("home", 7);
        var views = home.Location.ObjectsCollection;
        Assert.Equal(
            "C8E4D33C8C50",
            Digest([
                .. views.LocationResources.Keys.Select(resource => resource.Position),
                .. views.LocationBushes.Values.Select(bush => bush.Transform.Position),
            ])
        );
    }

    [Fact]
    public void UsedUpResourcesLeaveTheOthersInPlace()
    {
        using var field = new Loaded("field", 5, Field("\"objects_grid_resolution\": 3"));
        var resources = field.Location.LocationModel.ResourceObjects.ToList();
        var positions = resources.ConvertAll(resource => resource.Position);
        resources[0].Amount = resources[4].Amount = 0;
        resources.ForEach(resource => resource.SetPosition(default));

        field.Reload();

        (positions[0], positions[4]) = (default, default);
        Assert.Equal(positions, resources.Select(resource => resource.Position));
        Assert.Equal(4, field.Location.RandomEntranceSlots.Count);
        Assert.Equal(10, field.Location.ObjectsCollection.LocationResources.Count);
    }

    /// <summary>The tent's clearing fills its grid: one more object would need a finer one, which moves every tree.</summary>
    [Fact]
    public void BodiesAndBagsLeaveTheTreesInPlace()
    {
        using var tent = new Loaded("herbwife_tent", 1);
        var (model, player) = (tent.Location.LocationModel, tent.Location.BattleContext.Player);
        model.MarkInitialSpawnCompleted();
        var trees = model.ResourceObjects.ToList();
        var positions = trees.ConvertAll(tree => tree.Position);
        for (var i = 0; i < 5; i++)
            model.Characters.CreateDeadAvatar("hare", default, player);
        var bag = model.Characters.CreateDeadAvatar("player", positions[0], player)!;
        bag.Inventories.Give("stone", 1);

        tent.Reload();
        Assert.Equal(positions, trees.Select(tree => tree.Position));

        CharacterPlacement.Populate(player, tent.Location, static _ => { });
        Assert.InRange(Vector3.Distance(bag.Position, positions[0]), 0.3f, 2);
    }

    [Fact]
    public void LoadingDoesNotDisturbTheWorldRandom()
    {
        using var field = new Loaded("field", 5, Field("\"objects_grid_resolution\": 3"));
        RandomSource.World.Seed(99);
        var before = RandomSource.World.State;
        field.Reload();
        Assert.Equal(before, RandomSource.World.State);
    }

    [Theory]
    [MemberData(nameof(LocationIds))]
    public void EveryLocationShowsAllItsObjectsWithinItsBorders(string id)
    {
        foreach (var seed in (int[])[1, -7, int.MaxValue])
        {
            using var loaded = new Loaded(id, seed);
            var (model, views) = (loaded.Location.LocationModel, loaded.Location.ObjectsCollection);
            Assert.Empty(loaded.Errors);
            Assert.Equal(
                (model.ResourceObjects.Count, model.LootObjects.Count, model.BushObjects.Count, model.Campfires.Count),
                (
                    views.LocationResources.Count,
                    views.LocationLoots.Count,
                    views.LocationBushes.Count,
                    views.LocationCampfires.Count
                )
            );
            Assert.All(views.LocationCampfires.Values, fire => Assert.InRange(fire.Transform.Position.Y, -0.01f, 1));
            Assert.All(
                model.ResourceObjects,
                resource =>
                {
                    Assert.InRange(MathF.Abs(resource.Position.X), 0, model.Description.MaxBorderX + 1);
                    Assert.InRange(MathF.Abs(resource.Position.Z), 0, model.Description.MaxBorderZ + 1);
                }
            );
        }
    }

    [Theory]
    [InlineData("""  "objects_grid_resolution": 0  """, 0)]
    [InlineData("""  "empty_zones": [[0, 0, 5, 5]]  """, 0)]
    [InlineData("""  "decor_objects": {"old_stump": 1e30}  """, 0)]
    [InlineData("""  "decor_objects": {"old_stump": 1}, "decor_places": {"old_stump": [[500, 0, 0]]}  """, 1)]
    [InlineData("""  "loot_objects_places": {"old_chest": [[1, 0, 1], [5, 0, 5], [9, 0, 9]]}  """, 0)]
    public void DegenerateViewsStillLoad(string view, int errors)
    {
        using var field = new Loaded("field", -2, Field(view));
        Assert.Equal(12, field.Location.ObjectsCollection.LocationResources.Count);
        Assert.Equal(errors, field.Errors.Count);
    }

    [Fact]
    public void UndergrowthGivesWayToAFloorUntilItIsRemoved()
    {
        using var home = new Loaded("home", 7);
        var thickets = home.Location.Object.GetComponentsInChildren<Thickets>().Single();
        var plant = thickets.Object.GetComponentsInChildren<MeshRenderer>().First(IsInside).Object;
        var (x, z) = (plant.Transform.Position.X, plant.Transform.Position.Z);
        var floor = new GroundRect(x - 1, z - 1, 2, 2);

        home.Location.FlexGrass(floor, flex: true);
        home.Location.FlexGrass(floor, flex: true);
        home.Location.FlexGrass(floor, flex: false);
        Assert.False(plant.Active);
        home.Location.FlexGrass(floor, flex: false);
        Assert.True(plant.Active);

        bool IsInside(MeshRenderer renderer) =>
            renderer.Transform.Position is var at
            && renderer.CastsShadow == false
            && renderer.DrawDistance == Thickets.DrawDistance
            && MathF.Abs(at.X) + MathF.Abs(at.Z) < 40;
    }

    [Fact]
    public void NearestSearchesRespectKindRadiusAndDeath()
    {
        using var field = new Loaded("field", 5, Field("\"objects_grid_resolution\": 3"));
        var (model, views) = (field.Location.LocationModel, field.Location.ObjectsCollection);
        foreach (var chest in views.LocationLoots.Values.Cast<LocationChestController>())
            Assert.Same(chest, views.FindNearLoot(["old_chest"], chest.Transform.Position + Vector3.UnitX / 2));
        Assert.Null(views.FindNearLoot(["quarry_crate"], Vector3.Zero));

        var player = field.Location.BattleContext.Player;
        var far = model.SpawnNpcModel("wolf", new Vector3(6, 0, 0), 0, player)!;
        var near = model.SpawnNpcModel("wolf", new Vector3(3, 0, 0), 0, player)!;
        Assert.Same(near, views.FindNearEnemy(Vector3.Zero, 6));
        near.Stats["health"].SetAmount(0);
        Assert.Same(far, views.FindNearEnemy(Vector3.Zero, 6));
        Assert.Null(views.FindNearEnemy(Vector3.Zero, 5.9f));
    }

    static string Digest(LocationController location)
    {
        var views = location.ObjectsCollection;
        var terrains = location.Chunks.Cast<LocationControllerChunk>().Select(chunk => chunk.ChunkTerrain!);
        IEnumerable<Vector3> points =
        [
            .. views.LocationResources.Keys.Select(resource => resource.Position),
            .. views.MainControllers.Values.Select(view => ((Component)view).Transform.Position),
            .. location.RandomEntranceSlots.Select(slot => slot.Position),
            .. terrains.SelectMany(terrain => terrain.GroundMesh.Positions.ToArray()),
            .. terrains.Select(terrain => new Vector3(terrain.GrassMesh.VertexCount)),
        ];
        return Digest(points);
    }

    static string Digest(IEnumerable<Vector3> points)
    {
        var text = string.Join(' ', points.Select(point => (Cm(point.X), Cm(point.Y), Cm(point.Z))));
        return Convert.ToHexString(
            System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(text))
        )[..12];

        static int Cm(float metres) => (int)MathF.Round(metres * 100);
    }

    sealed class Loaded : IDisposable
    {
        readonly TestWorld test = new();
        readonly LocationStage stage;
        readonly GameManager game;

        public Loaded(string id, int seed, string? data = null)
        {
            AllAssets.Register(test.World.Assets);
            game = StageGame.Begin(test.World, data);
            stage = new LocationStage(id);
            Log.Written += OnLog;
            stage.Show(game, LocationStage.CreateModel(game, id, seed));
        }

        public LocationController Location => stage.Location;

        public List<string> Errors { get; } = [];

        public void Reload()
        {
            Location.Dispose();
            test.Tick();
            Location.Init(game, stage, Location.LocationModel);
        }

        public void Dispose()
        {
            Log.Written -= OnLog;
            Location.Dispose();
            test.Dispose();
        }

        void OnLog(LogLevel level, string text)
        {
            if (level >= LogLevel.Error)
                Errors.Add(text);
        }
    }
}
