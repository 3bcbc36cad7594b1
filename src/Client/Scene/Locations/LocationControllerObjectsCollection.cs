/*
 * Keeps the scene controllers of one location, keyed by their models, and answers searches over
 * them. Models register in a general lookup, read with GetViewController, and top-level ones also
 * appear in MainControllers; the typed dictionaries are separate, and callers fill them, not the
 * Add methods. FindNearResource and FindNearLoot search the location model but return only objects
 * with a view in those dictionaries, while FindNearEnemy uses the model alone. Dispose empties
 * both lookups, then disposes the controllers in the typed dictionaries, so one that is registered
 * only in a lookup is not disposed here.
 */
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Bushes;
using Emberhold.Game.Model.Locations.Campfires;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Client.Scene.Locations;

/// <summary>Marks the scene view of one location object.</summary>
public interface ILocationObjectViewController;

/// <summary>The scene controllers of the loaded location, by model.</summary>
public sealed class LocationControllerObjectsCollection(LocationModel location) : IDisposable
{
    readonly Dictionary<ILocationObject, ILocationObjectViewController> mainControllers = [];
    /// <summary>
    /// Holds the top-level entries too, because AddToMain writes to both dictionaries and
    /// AddToChild only to this one.
    /// </summary>
    readonly Dictionary<ILocationObject, ILocationObjectViewController> allControllers = [];

    /// <summary>Top-level views: decor, chests, campfires and structures.</summary>
    public IReadOnlyDictionary<ILocationObject, ILocationObjectViewController> MainControllers => mainControllers;

    public Dictionary<ILocationObject, LocationDecorController> LocationDecors { get; } = [];

    public Dictionary<LootObjectModel, LocationChestController> LocationLoots { get; } = [];

    public Dictionary<ResourceObjectModel, LocationResourceController> LocationResources { get; } = [];

    public Dictionary<BushObjectModel, LocationBushController> LocationBushes { get; } = [];

    public Dictionary<LocationCampfire, CampfireController> LocationCampfires { get; } = [];

    public Dictionary<ILocationObject, LocationTriggerController> LocationTriggers { get; } = [];

    public Dictionary<LocationObjectModel, LyingObjectController> LyingLocationObjects { get; } = [];

    public void AddToMain(ILocationObject model, ILocationObjectViewController controller)
    {
        // The general lookup comes first: a model that is already registered throws here, before
        // mainControllers has changed.
        AddToChild(model, controller);
        mainControllers.Add(model, controller);
    }

    public void AddToChild(ILocationObject model, ILocationObjectViewController controller) =>
        allControllers.Add(model, controller);

    public void RemoveFromMain(ILocationObject model)
    {
        RemoveFromChild(model);
        mainControllers.Remove(model);
    }

    /// <summary>
    /// Does nothing for an unknown model. Remove a top-level one with RemoveFromMain instead,
    /// because this method leaves its entry in MainControllers.
    /// </summary>
    public void RemoveFromChild(ILocationObject model) => allControllers.Remove(model);

    /// <summary>Throws if the object is not registered or its controller is of another type.</summary>
    public T GetViewController<T>(ILocationObject model) => (T)allControllers[model];

    /// <summary>The nearest resource that has a view and that the character can gather; null with the reason otherwise.</summary>
    public LocationResourceController? FindNearResource(
        out ResourceSearch result,
        IReadOnlyList<string> types,
        Vector3 position,
        CharacterModel character,
        IReadOnlyCollection<ResourceObjectModel> ignored
    )
    {
        // Resources without a view join the ignored set, so whatever the first search finds has an
        // entry in LocationResources. With a viewless tree 3 units away and a visible one 8 units
        // away, the visible one is returned.
        var unseen = location.ResourceObjects.Where(model => !LocationResources.ContainsKey(model));
        result = location.FindNearResource(
            out var found,
            types,
            position,
            character,
            unseen.Concat(ignored).ToHashSet()
        );
        if (found is not null)
            return LocationResources[found];
        // One without a view exists, but cannot be reached.
        result = location.FindNearResource(out _, types, position, character, ignored);
        // If the viewless tree is the only match, the first search fails and this one reports
        // Found. Success beside a null controller would mislead the caller, so it becomes
        // NotAllowed; other reasons pass through unchanged.
        if (result == ResourceSearch.Found)
            result = ResourceSearch.NotAllowed;
        return null;
    }

    public LocationChestController? FindNearLoot(IEnumerable<string> ids, Vector3 position)
    {
        // GetValueOrDefault gives null for a chest without a view, and OfType drops it. MinBy
        // returns null for an empty sequence, so having no ids or no visible chest is not an
        // error.
        var nearest = ids.SelectMany(id => location.LootObjects[id])
            .Select(LocationLoots.GetValueOrDefault)
            .OfType<LocationChestController>()
            .MinBy(loot => Vector3.DistanceSquared(loot.Container.Transform.Position, position));
        if (nearest is not null)
            Log.Debug($"result = {nearest.Object.Name}");
        return nearest;
    }

    /// <summary>The nearest living character within the radius, of any side.</summary>
    public CharacterModel? FindNearEnemy(Vector3 position, float radius)
    {
        // Both sides are squared, which saves the root: a radius of 5 gives a limit of 25, and a
        // character 3 and 4 units away on two axes still counts. Whoever asks is not left out, so
        // a living character at the position itself is found at distance 0.
        var nearest = location
            .Characters.Where(other =>
                !other.IsDead && Vector3.DistanceSquared(other.Position, position) <= radius * radius
            )
            .MinBy(other => Vector3.DistanceSquared(other.Position, position));
        if (nearest is not null)
            Log.Debug($"result = {nearest.AvatarDescription.Id}");
        return nearest;
    }

    /// <summary>Whether a campfire, chest, decor or lying object keeps this point free of resources.</summary>
    public bool ResourceCheckersContain(Vector3 point) =>
        LocationCampfires.Values.Any(campfire => campfire.ResourceCheckerContainsPoint(point))
        || LocationLoots.Values.Any(loot => loot.ResourceCheckerContainsPoint(point))
        || LocationDecors.Values.Any(decor => decor.ResourceCheckerContainsPoint(point))
        || LyingLocationObjects.Values.Any(lying => lying.ResourceCheckerContainsPoint(point));

    public void Dispose()
    {
        // The lookups are emptied first, so GetViewController throws for every model while the
        // controllers shut down.
        mainControllers.Clear();
        allControllers.Clear();
        var cleanup = new Cleanup();
        DisposeAll(LyingLocationObjects);
        DisposeAll(LocationTriggers);
        DisposeAll(LocationCampfires);
        DisposeAll(LocationDecors);
        DisposeAll(LocationLoots);
        DisposeAll(LocationResources);
        DisposeAll(LocationBushes);
        cleanup.Dispose();

        void DisposeAll<TKey, TController>(Dictionary<TKey, TController> controllers)
            where TKey : notnull
            where TController : IDisposable
        {
            // Clear is only queued, because the loop below still reads the dictionary. The
            // controllers are queued as well before any is disposed, so one that removes itself
            // from its dictionary during disposal cannot break the loop.
            cleanup.Add(controllers.Clear);
            foreach (var controller in controllers.Values)
                cleanup.Add(controller);
        }
    }
}
