/*
 * Populates a location with its objects, loot, decor, campfires and chests, and keeps the object
 * and loot views in step with the model afterwards. Generate sorts the chunks into a loot pool and
 * a decor pool, then runs the placement steps in a fixed order, and a chunk taken by one step is
 * gone from both pools for the later ones. Draws come from the world random source, which
 * LocationController seeds for the time of generation, and for decor from DecorationsRandom, so
 * moving a step or adding a draw shifts what follows. Model events then lead to the same create
 * methods and to their remove counterparts.
 */
using System.Numerics;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Campfires;
using Emberhold.Game.Model.Locations.Generation;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Generation;

/// <summary>
/// Creates the views of location objects, loot, decor, campfires and chests, and follows the objects and loot that are
/// added or removed during play. Randomly placed objects never share a chunk.
/// </summary>
sealed class LocationControllerGeneratorUsableObjects(LocationController location) : IDisposable
{
    const string CampfireTemplate = "Prefabs/LocationScreen/Terrain/ChestsPrefabs/Firepit_Winter";
    const int CampfireGridResolution = 10;

    /// <summary>Guards against runaway amounts in the data.</summary>
    const int MaxDecorPerKind = 1000;

    /// <summary>
    /// Free chunks in loot zones, from which campfires and chests are drawn.
    /// </summary>
    readonly List<LocationControllerChunk> usablePlaces = [];
    /// <summary>
    /// Free chunks in decor zones. A chunk can be in both lists, so remove it through Take, which
    /// keeps them consistent.
    /// </summary>
    readonly List<LocationControllerChunk> decorPlaces = [];

    LocationModel Model => location.LocationModel;

    LocationViewDescription View => location.ViewDescription;

    References References => location.Manager.References;

    LocationControllerObjectsCollection Objects => location.ObjectsCollection;

    SceneObject Root => location.LocationContainer.LocationObject;

    static RandomSource Random => RandomSource.World;

    public void Generate()
    {
        GenerateChunkPlaces();
        // Remembered before any step takes chunks, as the fallback for the first campfire.
        var firstLootChunk = usablePlaces.FirstOrDefault();

        // Handlers are attached before the existing objects are shown, and the loop runs over a
        // copy, so an object added meanwhile is handled by the event without breaking the
        // enumeration. GenerateLocationObject ignores models that already have a view.
        Model.LocationObjects.Added += GenerateLocationObject;
        Model.LocationObjects.Removed += RemoveLocationObject;
        foreach (var model in Model.LocationObjects.ToList())
            GenerateLocationObject(model);

        Model.LootObjects.Added += SpawnLootController;
        Model.LootObjects.Removed += RemoveLoot;
        // Loot listed in the description is left out because it has no place yet; GenerateChests
        // places it in the last step.
        foreach (var loot in Model.LootObjects.Where(loot => !location.Description.LootObjects.ContainsKey(loot.Id)))
            SpawnLootController(loot);

        // Decor draws its chunks before campfires and chests, which get what is left of the loot
        // pool.
        GenerateDecorations();
        foreach (var campfire in Model.Campfires)
            // Loot dropped on the only loot chunk must not make the campfire disappear.
            if ((TakeRandomChunk() ?? (Objects.LocationCampfires.Count == 0 ? firstLootChunk : null)) is { } chunk)
                GenerateCampfire(campfire, chunk);
        foreach (var id in location.Description.LootObjects.Keys)
            GenerateChests(id);
    }

    public void Dispose()
    {
        // Only the subscriptions made in Generate are undone here; the views stay registered in
        // the objects collection.
        Model.LocationObjects.Added -= GenerateLocationObject;
        Model.LocationObjects.Removed -= RemoveLocationObject;
        Model.LootObjects.Added -= SpawnLootController;
        Model.LootObjects.Removed -= RemoveLoot;
    }

    void GenerateChunkPlaces()
    {
        var zones = location.Generator.Zones;
        foreach (var chunk in location.Chunks)
        {
            if (
                chunk.IsBorder
                || zones.EmptyZonesContains(chunk.Position)
                || location.ClearSlots.Exists(slot => Vector3.Distance(slot.Position, chunk.Position) <= slot.Radius)
            )
                continue;
            // The two tests are independent: a chunk in overlapping zones enters both pools.
            if (zones.LootZonesContains(chunk.Position))
                usablePlaces.Add(chunk);
            if (zones.DecorZonesContains(chunk.Position))
                decorPlaces.Add(chunk);
        }
    }

    /// <summary>
    /// Removing a chunk that is in neither list does nothing, so a chunk that was already taken may
    /// be passed again, as GenerateCampfire does.
    /// </summary>
    LocationControllerChunk Take(LocationControllerChunk chunk)
    {
        usablePlaces.Remove(chunk);
        decorPlaces.Remove(chunk);
        return chunk;
    }

    /// <summary>
    /// An empty pool gives null without using up a random draw.
    /// </summary>
    LocationControllerChunk? TakeRandomChunk() =>
        usablePlaces.Count == 0 ? null : Take(usablePlaces[Random.Range(0, usablePlaces.Count)]);

    void ExcludeChunksUnderObject(ILocationObjectContainer container)
    {
        // FindAll returns a separate list, so Take can shrink usablePlaces inside the loop.
        foreach (var checker in container.ObjectResourceCheckers)
        foreach (var chunk in usablePlaces.FindAll(chunk => checker.Bounds.Intersects(chunk.Bounds)))
            Take(chunk);
    }

    void GenerateLocationObject(LocationObjectModel model)
    {
        // Loot has its own path through SpawnLootController. A model without a lying view is
        // skipped silently.
        if (
            model is LootObjectModel
            || Objects.LyingLocationObjects.ContainsKey(model)
            || References.LocationObjectsViews.GetValueOrDefault(model.Id) is not LyingObjectViewDescription view
        )
            return;
        location.Generator.CreateView<LyingObjectContainer>(
            view.Template,
            Root,
            container =>
            {
                // The concrete controller type comes from the model's description and must derive
                // from LyingObjectController, or the cast throws.
                var controller = (LyingObjectController)
                    FactoryManager.Factory.Build<ILocationObjectController>(
                        model.Description.ControllerType,
                        container,
                        model,
                        location
                    );
                try
                {
                    // Registration waits until Init succeeds, so a controller that fails is
                    // disposed and never reaches the collection.
                    controller.Init();
                }
                catch
                {
                    controller.Dispose();
                    throw;
                }
                Objects.LyingLocationObjects.Add(model, controller);
                ExcludeChunksUnderObject(container);
            }
        );
    }

    void RemoveLocationObject(LocationObjectModel model)
    {
        // An object that got no view has no entry here, and its removal is ignored.
        if (Objects.LyingLocationObjects.Remove(model, out var controller))
            controller.Dispose();
    }

    void SpawnLootController(LootObjectModel loot)
    {
        if (Objects.LocationLoots.ContainsKey(loot) || CreateLootController(loot, Root) is not { } controller)
            return;
        ExcludeChunksUnderObject(controller.Container);
        // Has no effect until the building grid is set. BlockedSlots.Init then counts this loot
        // from LocationLoots, so it is not counted twice.
        location.BlockedSlots.AddSlot(controller.Container.ResourceChecker);
    }

    LocationChestController? CreateLootController(LootObjectModel loot, SceneObject parent)
    {
        if (LocationControllerGenerator.FindView(References.LootObjectViews, loot.Id)?.Templates is not { } templates)
            return null;
        return location.Generator.CreateView<LocationChestController>(
            // The saved index may be out of range after a content update.
            templates.ElementAtOrDefault(loot.TemplateIndex) ?? templates.FirstOrDefault(""),
            parent,
            chest =>
            {
                // The place is read from the model's properties, which is why GenerateChests calls
                // Place before it creates the view.
                var position = loot.Get<Vector3Property>("position").Value;
                chest.Init(location, loot);
                chest.SetPosition(
                    position,
                    Angles.ToRotation(loot.Get<Vector3Property>("rotation").Value),
                    Vector3.One
                );
                loot.SetPosition(position);
                chest.InitMiniMapIcon();
                // This entry is what SpawnLootController checks against duplicates and what
                // RemoveLoot uses to find the view.
                Objects.LocationLoots.Add(loot, chest);
                Objects.AddToMain(loot, chest);
            }
        );
    }

    void RemoveLoot(LootObjectModel loot)
    {
        if (!Objects.LocationLoots.Remove(loot, out var controller))
            return;
        Objects.RemoveFromMain(loot);
        // Must come before Dispose, because the collider's bounds tell which cells to release.
        location.BlockedSlots.RemoveSlots(controller.Container.ResourceChecker);
        controller.Dispose();
    }

    void GenerateChests(string id)
    {
        if (LocationControllerGenerator.FindView(References.LootObjectViews, id) is not { } view)
            return;
        var places = View.LootObjectsPlaces.GetValueOrDefault(id) ?? [];
        foreach (var (index, loot) in Model.LootObjects[id].Index())
        {
            // Drawn even when a fixed place is used below, so each chest uses up a chunk while any
            // are left, and its view hangs under that chunk. Once both places and chunks have run
            // out, the method returns, since later chests would fare no better.
            var chunk = TakeRandomChunk();
            Vector3 position;
            float yaw;
            if (index < places.Count)
            {
                // The seed rotates the list, so each place is used at most once. With 3 places and
                // seed 7, chests 0, 1 and 2 get places 1, 2 and 0. Adding Count after the first
                // remainder handles negative seeds: -1 gives -1, then 2. The long cast prevents
                // overflow. Y of a place holds the yaw, not a height.
                var place = places[(int)((((long)index + Model.Seed) % places.Count + places.Count) % places.Count)];
                (position, yaw) = (place with { Y = 0 }, place.Y);
            }
            else if (chunk is not null)
            {
                position =
                    chunk.Position + Angles.Direction(Random.Range(0f, 360f)) * Random.Value * view.TranslateRandom;
                yaw = Random.Range(view.RotationRandom.X, view.RotationRandom.Y);
            }
            else
                return;
            loot.Place(LocationControllerGenerator.OnGround(position), new Vector3(0, yaw, 0));
            CreateLootController(loot, chunk?.ChunkObject ?? Root);
        }
    }

    /// <summary>Puts the campfire on the barest dry ground of its chunk, or of another free one if it lies under water.</summary>
    void GenerateCampfire(LocationCampfire campfire, LocationControllerChunk wanted)
    {
        // Tries the wanted chunk first, then the free ones in list order. If none has a dry point,
        // the wanted chunk is used after all.
        var chunk = Take(usablePlaces.Prepend(wanted).FirstOrDefault(chunk => DryPoints(chunk).Any()) ?? wanted);
        // With no dry point the chunk's own position is the only candidate, so MaxBy always has
        // one to return.
        var position = DryPoints(chunk)
            .DefaultIfEmpty(chunk.Position)
            .MaxBy(point => location.GeneratorNoise.GetRiggedBillowValue(point).B);
        var yaw = Random.Range(0, 360);
        location.Generator.CreateView<CampfireController>(
            CampfireTemplate,
            chunk.ChunkObject,
            controller =>
            {
                controller.Init(location, campfire);
                controller.SetPosition(LocationControllerGenerator.OnGround(position), Angles.FromYaw(yaw));
                Objects.LocationCampfires.Add(campfire, controller);
                Objects.AddToMain(campfire, controller);
            }
        );
    }

    /// <summary>
    /// Evaluated lazily, so the Any test in GenerateCampfire stops at the first dry point. Ground
    /// at height 0 passes, ground at -0.5 does not.
    /// </summary>
    static IEnumerable<Vector3> DryPoints(LocationControllerChunk chunk) =>
        chunk
            .Cells(CampfireGridResolution)
            .Select(cell => chunk.Position + cell)
            .Where(static point => LocationControllerGenerator.OnGround(point).Y > -0.01f);

    void GenerateDecorations()
    {
        var player = location.BattleContext.Player;
        foreach (var (id, amount) in View.RandomDecorObjects)
        {
            // Random decor rounds a fractional amount down: 2.7 gives 2 objects.
            var (count, places) = (
                Math.Floor(Bounded(amount.Generate(player))),
                View.RandomDecorPlaces.GetValueOrDefault(id)
            );
            if (LocationControllerGenerator.FindView(References.RandomDecorViews, id) is { } view)
                for (var i = 0; i < count; i++)
                    CreateDecor(view.GetView(References, location.DecorationsRandom), places, i);
        }
        foreach (var (id, amount) in View.DecorObjects)
        {
            // Not rounded down here: with 2.5 the loop runs for i = 0, 1 and 2, which makes 3
            // objects.
            var (count, places) = (Bounded(amount.Generate(player)), View.DecorPlaces.GetValueOrDefault(id));
            if (LocationControllerGenerator.FindView(References.LocationDecorObjectViews, id) is { } view)
                for (var i = 0; i < count; i++)
                    CreateDecor(view, places, i);
        }

        // NaN and infinity become 0 and 5000 becomes 1000. A negative amount passes through, but
        // the loops then run zero times.
        static double Bounded(double amount) => double.IsFinite(amount) ? Math.Min(amount, MaxDecorPerKind) : 0;
    }

    void CreateDecor(LocationDecorObjectView view, List<Vector3>? places, int index)
    {
        // Listed places are used first and take no chunk from the pools. Beyond the list, or with
        // no list, the comparison is false and a random place is drawn; without a free chunk the
        // object is skipped.
        if ((index < places?.Count ? places[index] : DrawDecorPlace(view)) is not { } place)
            return;
        var position = LocationControllerGenerator.OnGround(place with { Y = 0 });
        var failure = $"CreateDecorObject failed for: '{view.Id}', '{view.Template}'";
        if (ChunkAt(position) is not { } chunk)
        {
            AnalyticsService.TrackClientError($"{failure}: its place is outside the location");
            return;
        }
        location.Generator.CreateView<LocationDecorController>(
            view.Template,
            chunk.ChunkObject,
            decor =>
            {
                decor.Init(location, view);
                decor.SetPosition(position, Angles.FromYaw(place.Y), Vector3.One);
                // Decor marked for combining joins its chunk's batch for that material; without a
                // renderer or material it stays separate.
                if (view.UseCombine && decor.Object.GetComponentInChildren<Renderer>()?.Material is { } material)
                {
                    chunk.DecorBatch(material).Attach(decor.Object);
                    chunk.DecorBatch(material).SetMaterial(material);
                }
                Objects.LocationDecors[decor.LocationObject] = decor;
                Objects.AddToMain(decor.LocationObject, decor);
            },
            failure
        );
    }

    /// <summary>A random (x, yaw, z) on a free decor chunk; null when none is left.</summary>
    Vector3? DrawDecorPlace(LocationDecorObjectView view)
    {
        if (decorPlaces.Count == 0)
            return null;
        var random = location.DecorationsRandom;
        // The draws run in the order chunk, direction, distance, yaw; changing it moves the decor
        // of existing locations.
        var chunk = Take(decorPlaces[random.FromRange(0, decorPlaces.Count, advance: true)]);
        var offset = Angles.Direction(random.FromRange(0f, 360f, advance: true)) * random.Value * view.TranslateRandom;
        return (chunk.Position + offset) with
        {
            Y = random.FromRange(view.RotationRandom.X, view.RotationRandom.Y, advance: true),
        };
    }

    /// <summary>
    /// Unlike LocationController.GetChunk, this accepts the outermost ring. With 8 chunks of size
    /// 10, x = -40 gives index 0, 39.9 gives 7, and 40 gives 8, which is outside.
    /// </summary>
    LocationControllerChunk? ChunkAt(Vector3 position)
    {
        var size = location.Description;
        var x = MathF.Floor(position.X / size.ChunkScale + size.ChunksCountX * 0.5f).ToInt();
        var z = MathF.Floor(position.Z / size.ChunkScale + size.ChunksCountZ * 0.5f).ToInt();
        return x >= 0 && x < size.ChunksCountX && z >= 0 && z < size.ChunksCountZ ? location.Chunks[x, z] : null;
    }
}
