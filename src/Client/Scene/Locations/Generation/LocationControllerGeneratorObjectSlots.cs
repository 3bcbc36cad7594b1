/*
 * Turns the model's resources and bushes into placed views and fills the list of character spawn
 * slots. Generate pairs each model object with a placement from a lazy sequence that yields
 * configured places first and then points from the grid provider. Resources go first, then bushes,
 * then characters, and all draw from one random source and one set of points, so changing the
 * order or number of draws moves everything that follows. Failed views are handled by the
 * generator's CreateView.
 */
using System.Numerics;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Ui.Hud.Minimap;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Bushes;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Generation;

/// <summary>Places the resources and bushes of the model, then computes the character spawn slots.</summary>
sealed class LocationControllerGeneratorObjectSlots(LocationController location)
{
    const float CharacterTranslate = 0.5f;

    /// <summary>Depth range of the scattered objects' minimap icons; less than one icon layer.</summary>
    const float MinimapDepthRange = 0.9f;

    /// <summary>
    /// Builds the grid during construction, so the location's generator, its zones, the entrances
    /// and the usable objects have to exist before this class is created.
    /// </summary>
    readonly GridPlacementProvider provider = new(location);

    readonly record struct Placement(PlacementResult Point, float Yaw, float Scale, string Template);

    static RandomSource Random => RandomSource.World;

    public void Generate()
    {
        var (references, model, view) = (location.Manager.References, location.LocationModel, location.ViewDescription);
        foreach (var (type, scatter) in references.ResourceObjectViews)
        {
            // The order of the types matters: earlier ones get the points with the highest noise.
            var placements = Placements(
                PlacementKind.Resource,
                scatter,
                view.ResourceObjectsPlaces.GetValueOrDefault(type)
            );
            // A used-up resource still takes its point and its draws, so the others keep their places.
            foreach (var (resource, placement) in model.ResourceObjects[type].Zip(placements))
                if (resource.CanUse)
                    CreateResource(resource, placement);
        }
        foreach (var (type, scatter) in references.BushObjectViews)
        {
            var placements = Placements(PlacementKind.Bush, scatter, view.BushObjectsPlaces.GetValueOrDefault(type));
            // Zip asks the model's list first and stops when it ends, so the endless sequence
            // yields exactly one placement per bush and makes no surplus draw.
            foreach (var (bush, placement) in model.BushObjects[type].Zip(placements))
                CreateBush(bush, placement);
        }
        GenerateCharactersSlots();
    }

    static float Draw(Vector2 range) => Random.Range(range.X, range.Y);

    /// <summary>The fixed places, then endless grid points. Lazy: it draws only for the placements that are taken.</summary>
    IEnumerable<Placement> Placements(PlacementKind kind, ScatteredObjectView scatter, List<Vector4>? places)
    {
        // A place packs X and Z into its first two numbers, then yaw, then scale. (12, 7, 90, 0)
        // stands at X 12, Z 7, turned by 90 degrees, with a scale drawn from the view's range
        // because 0 means unset.
        foreach (var place in places ?? [])
        {
            // A place outside the chunks is skipped without using up an object, which takes the
            // next place or a grid point instead.
            if (location.GetChunk(place.X, place.Y) is not { } chunk)
                continue;
            var position = new Vector3(place.X, 0, place.Y);
            var point = new PlacementResult(chunk, position);
            yield return new Placement(point, place.Z, place.W == 0 ? Draw(scatter.Scale) : place.W, DrawTemplate());
        }
        while (true)
        {
            var point = provider.GetNext(kind, scatter.SetZoneA);
            // Shifts the point in a random direction so that the grid does not show. The chunk
            // stays that of the grid point, even if the shift crosses its edge.
            var position = point.Position + Angles.Direction(Random.Range(0f, 360f)) * Draw(scatter.Translate);
            point = point with { Position = LocationControllerGenerator.OnGround(position) };
            yield return new Placement(point, Draw(scatter.Rotation), Draw(scatter.Scale), DrawTemplate());
        }

        // An index outside the list gives an empty path instead of an exception and leaves the
        // failure to CreateView.
        string DrawTemplate() => scatter.Templates.ElementAtOrDefault(Random.Range(0, scatter.Templates.Count)) ?? "";
    }

    void CreateResource(ResourceObjectModel model, Placement placement)
    {
        // The view becomes a child of its chunk's batch for this object id, which Generate's
        // caller combines once everything is placed.
        var batch = placement.Point.Chunk.ResourceBatch(model.LocationObjectId);
        location.Generator.CreateView<LocationResourceController>(
            placement.Template,
            batch.Holder,
            resource =>
            {
                resource.Init(location, batch, model);
                resource.SetPosition(
                    placement.Point.Position,
                    Angles.FromYaw(placement.Yaw),
                    new Vector3(placement.Scale)
                );
                // Has to follow SetPosition, because the icon depth is computed from the view's
                // position.
                OrderMinimapIcons(resource.Object);
                batch.SetMaterial(resource.Container.ResourceMaterial);
                // Registered last, so a resource whose setup throws is not left in the collection.
                location.ObjectsCollection.LocationResources.Add(model, resource);
            }
        );
    }

    void CreateBush(BushObjectModel model, Placement placement)
    {
        var batch = placement.Point.Chunk.BushBatch(model.LocationObjectId);
        location.Generator.CreateView<LocationBushController>(
            placement.Template,
            batch.Holder,
            bush =>
            {
                bush.Init(location, model);
                bush.SetPosition(placement.Point.Position, Angles.FromYaw(placement.Yaw), new Vector3(placement.Scale));
                OrderMinimapIcons(bush.Object);
                batch.SetMaterial(bush.Container.BushMaterial);
                location.ObjectsCollection.LocationBushes.Add(model, bush);
            }
        );
    }

    /// <summary>Stacks overlapping icons along the camera's diagonal, so that the nearer one is always on top.</summary>
    void OrderMinimapIcons(SceneObject view)
    {
        var (position, size) = (view.Transform.Position, location.Description);
        // Maps the diagonal position to a fraction. With both ranges at 80, (-40, -40) gives 0,
        // the centre 0.5 and (40, 40) 1, which add 0, 0.45 and 0.9 to the icons' existing depth.
        var order = (position.X + position.Z) / (size.XRange + size.ZRange) + 0.5f;
        foreach (var icon in view.GetComponentsInChildren<MinimapIconController>(includeInactive: true))
            icon.AddDepth += order * MinimapDepthRange;
    }

    void GenerateCharactersSlots()
    {
        // Read after resources and bushes have taken their points, so it counts only the spawn
        // points still free.
        var available = provider.GetAvailableCount(PlacementKind.Character);
        // Uses up all free points, or more if more avatars are planned. With 12 planned and 8
        // free, the last 4 slots share the provider's fallback point and differ only by their
        // random shift.
        for (var count = Math.Max(location.LocationModel.PlannedInitialAvatarCount, available); count > 0; count--)
        {
            var point = provider.GetNext(PlacementKind.Character).Position;
            // Direction and distance are both random, with the distance limited to half a metre.
            point += Angles.Direction(Random.Range(0f, 360f)) * Random.Value * CharacterTranslate;
            // A failed snap is only reported: the slot is still added with the position the helper
            // returned, so the number of slots does not change.
            if (!NavMeshHelper.TrySnapToNavMesh(point, NavMeshHelper.SpawnSnapRadius, out var snapped))
                AnalyticsService.TrackClientError(
                    $"[SlotGenerator:character] NavMesh snap failed: position=({point.X:F1},{point.Z:F1})"
                );
            var rotation = new Vector3(0, Random.Range(0, 360), 0);
            location.CharactersSlots.Add(
                new LocationSlot(null, LocationControllerGenerator.OnGround(snapped), rotation)
            );
        }
    }
}
