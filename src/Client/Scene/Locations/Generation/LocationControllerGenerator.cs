/*
 * Builds a location's content: terrain, entrances, usable objects, scattered objects, triggers and
 * finally the invisible exit walls. The order matters, since entrances are projected onto the
 * ground and the scattered objects keep clear of entrances and earlier objects. Steps pass their
 * results on through the shared location, and they create views with CreateView, which confines a
 * failure to a single view. Dispose releases what was registered for cleanup on the way.
 */
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Generation;

/// <summary>Runs the generation steps in their fixed order. Each step avoids the products of the earlier ones.</summary>
public sealed class LocationControllerGenerator(LocationController location) : IDisposable
{
    readonly Cleanup cleanup = new();

    public LocationControllerGeneratorChunkZones Zones { get; } = new(location.Description, location.ViewDescription);

    public LocationControllerGeneratorTerrain Terrain { get; private set; } = null!;

    /// <summary>Distance from the playable area to the invisible walls.</summary>
    public float ExitWallDistance => location.Description.LeaveBorder + 0.7f;

    public SceneObject ExitWalls { get; private set; } = null!;

    public void Generate()
    {
        // Comes first, as the later steps project their positions onto the ground.
        Terrain = new LocationControllerGeneratorTerrain(location);
        // Fills the entrance and clear slots, which the grid of the object slots step reads when
        // it is constructed.
        GenerateEntrances();
        cleanup.Add(new LocationControllerGeneratorUsableObjects(location)).Generate();
        new LocationControllerGeneratorObjectSlots(location).Generate();
        // Runs after the resources and bushes have been added to their chunks' batches; a view
        // added later would miss the combining.
        foreach (var chunk in location.Chunks)
            chunk.CombineBatches();
        GenerateTriggers();

        var size = location.Description;
        ExitWalls = ProceduralMeshHelper.CreateExitCollider(
            size.ChunkScale,
            size.ChunksCountX,
            size.ChunksCountZ,
            size.ChunkBorder,
            ExitWallDistance
        );
        ExitWalls.SetParent(location.LocationContainer.LocationObject);
        cleanup.Add(ExitWalls.Destroy);
    }

    public void Dispose() => cleanup.Dispose();

    /// <summary>
    /// Replaces the height of a position with that of the ground below. The success flag is
    /// dropped, so callers are not told when the projection fails.
    /// </summary>
    internal static Vector3 OnGround(Vector3 position)
    {
        GroundProjectionHelper.TryProject(position, out var grounded);
        return grounded;
    }

    /// <summary>Instantiates and initialises a view. A failure is reported and costs only this view.</summary>
    /// <returns>The template's <typeparamref name="T"/>, or null on failure.</returns>
    internal T? CreateView<T>(string path, SceneObject parent, Action<T> init, string? failure = null)
        where T : class
    {
        // A missing template is reported and ends here, before anything has been created that
        // would need undoing.
        if (location.World.Assets.Find<Template>(path) is not { } template)
        {
            AnalyticsService.TrackClientError($"error_id_58_reason_null_prefab_{path}");
            return null;
        }
        SceneObject? view = null;
        try
        {
            view = template.Create(parent);
            // A template without the wanted component takes the same path as a failing init, so
            // its half-built object is removed too.
            var part = view.GetComponent<T>() ?? throw new InvalidOperationException($"It has no {typeof(T).Name}");
            init(part);
            return part;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, failure ?? $"Cannot create the view '{path}'");
            // The controller is disposed while its object still exists, then the object is
            // destroyed. Callers register the view as the last step of init, so one that fails
            // earlier does not stay in their collections.
            view?.GetComponent<ControllerBase>()?.Dispose();
            view?.DestroyNow();
            return null;
        }
    }

    void GenerateEntrances()
    {
        foreach (var (id, place) in location.ViewDescription.EntranceSlots)
        {
            // Y of a configured place is a yaw, not a height: (10, 90, -5) stands on the ground at
            // X 10, Z -5, turned by 90 degrees.
            var slot = new LocationSlot(id, OnGround(place with { Y = 0 }), new Vector3(0, place.Y, 0));
            if (id == "player_spawn")
                location.PlayerSpawnSlot = slot;
            else
                location.FixedEntranceSlots.Add(slot);
        }

        var (x, z) = (location.LocationScaleX, location.LocationScaleZ);
        // The corners run around the edge, so neighbours in the list share a side; the modulo
        // below joins the last corner to the first.
        ReadOnlySpan<Vector3> corners = [new(-x, 0, z), new(x, 0, z), new(x, 0, -z), new(-x, 0, -z)];
        for (var side = 0; side < corners.Length; side++)
        {
            // Picks one random point per side. With both scales at 40, a draw of 0.25 on the first
            // side gives (-20, 0, 40). The slot's yaw is taken from the negated point, so it faces
            // the centre.
            var point = Vector3.Lerp(corners[side], corners[(side + 1) % corners.Length], RandomSource.World.Value);
            location.RandomEntranceSlots.Add(
                new LocationSlot(null, OnGround(point), new Vector3(0, Angles.YawOf(-point), 0))
            );
        }

        // Here Y carries the radius of the circle, so it is cleared from the position.
        foreach (var (id, circle) in location.ViewDescription.ClearSlots)
            location.ClearSlots.Add(new LocationSlot(id, circle with { Y = 0 }, Radius: circle.Y));
    }

    /// <summary>Reports a missing record and returns null, so that only its object is left out.</summary>
    internal static T? FindView<T>(Descriptions<T> views, string id)
        where T : class
    {
        if (!views.TryGetValue(id, out var view))
            AnalyticsService.TrackClientError($"There is no {typeof(T).Name} '{id}'");
        return view;
    }

    void GenerateTriggers()
    {
        // An entry whose view record is missing is reported by FindView and skipped; the others
        // are still created.
        foreach (var entry in location.ViewDescription.LocationTriggers)
            if (
                FindView(location.Manager.References.LocationTriggerObjectViews, entry.LocationTriggerViewId) is
                { } view
            )
                CreateView<LocationTriggerController>(
                    view.Template,
                    location.LocationContainer.LocationObject,
                    trigger =>
                    {
                        // Y of the entry holds the yaw, as with the entrances, and the trigger
                        // itself is placed at height 0.
                        trigger.Object.Transform.SetWorldPose(
                            entry.Position with
                            {
                                Y = 0,
                            },
                            Angles.FromYaw(entry.Position.Y)
                        );
                        trigger.Init(location, entry.TriggerId, entry.RequirementId, entry.PlayerRequirementId);
                        location.ObjectsCollection.LocationTriggers[trigger.LocationObject] = trigger;
                    }
                );
    }
}
