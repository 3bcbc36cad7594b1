/*
 * Connects the components of location objects to the containers that display them. When a
 * controller is initialised, it either passes a value and a conversion to Follow or drives its
 * container directly through an interface that the container must implement. The insertion
 * controller differs in that it changes the location itself, and it guards this with a stored
 * trigger. The type table at the end maps string keys to the controllers.
 */
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Unused;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

public interface IInsertLocationObjectContainer
{
    IReadOnlyList<Transform> InsertPlaces { get; }
}

/// <summary>
/// Carries the amount and its limit together, so that a view can show one relative to the other.
/// </summary>
public readonly record struct LimitedAmount(double Value, double Maximum);

/// <summary>Follows an unsaved flag that all objects of the kind share.</summary>
public sealed class FakeTriggerComponentController(ComponentHost host, FakeTriggerComponent component)
    : ObjectComponentControllerBase(host)
{
    public override void Init()
    {
        var container = ContainerAs<ILyingObjectTriggerContainer>();
        // The reset precedes the subscription, so nothing it raises reaches this container, which
        // gets its starting state from InitTrigger below. As the flag is shared, initialising one
        // object resets it for the others too.
        component.Reset();
        component.TriggerChanged += container.UpdateTrigger;
        Cleanup.Add(() => component.TriggerChanged -= container.UpdateTrigger);
        container.InitTrigger(false);
    }
}

/// <summary>Shows a data item as an entry of the kind's "association_keys"; a value outside the list gives an empty key.</summary>
public sealed class LocationSbyteToKeyComponentController(ComponentHost host, LocationSbyteObjectComponent component)
    : ObjectComponentControllerBase(host)
{
    public override void Init()
    {
        var keys = Context.References.ContentViews[Model.Id].ParamsNode.GetStringList("association_keys");
        // With the keys "a" and "b", index 1 gives "b" and index 5 gives "".
        Follow(component.GetLocationResource(Location, Model), index => keys.ElementAtOrDefault(index) ?? "");
    }
}

public sealed class LocationResourceComponentController(ComponentHost host, LocationResourceComponent component)
    : ObjectComponentControllerBase(host)
{
    public override void Init() =>
        Follow(Location.Resources[component.GetLocationResourceId()], static amount => amount);
}

public sealed class LocationLimitedResourceComponentController(ComponentHost host, LocationResourceComponent component)
    : ObjectComponentControllerBase(host)
{
    public override void Init()
    {
        // The cast makes a limited resource a precondition: an id that names another kind throws
        // here.
        var resource = (LimitedResource)Location.Resources[component.GetLocationResourceId()];
        Follow(resource, amount => new LimitedAmount(amount, resource.Maximum));
    }
}

/// <summary>Fills the container's places, in random order, the first time that the object is shown.</summary>
public sealed class InsertLocationObjectsComponentController(
    ComponentHost host,
    InsertLocationObjectsComponent component
) : ObjectComponentControllerBase(host)
{
    public override void Init()
    {
        if (component.CheckTrigger(Location, Model))
            return;
        // This runs on the first visit only, so its draws must not shift the rest of the generated layout.
        var state = RandomSource.World.State;
        // A copy, because the loop removes entries and the container's own list must stay whole.
        var places = ContainerAs<IInsertLocationObjectContainer>().InsertPlaces.ToList();
        while (places.Count > 0)
        {
            // Each drawn place leaves the list, so none is used twice and the loop ends.
            var place = places[RandomSource.World.Range(0, places.Count)];
            places.Remove(place);
            // The first refusal ends the filling and leaves the remaining places empty. The
            // trigger is still set below, so they are not tried again on a later visit.
            if (!component.TryPlaceLocationObject(Context, place.Position, Angles.FromRotation(place.Rotation)))
                break;
        }
        RandomSource.World.State = state;
        component.SetTrigger(Location, Model, true);
    }
}

sealed class UnusedObjectComponentControllerTypes : TypeTable<IObjectComponentController>
{
    public UnusedObjectComponentControllerTypes()
    {
        // The strings are lookup keys, so changing one breaks whatever refers to it.
        Add<FakeTriggerComponentController>("fake_trigger");
        Add<LocationSbyteToKeyComponentController>("location_sbyte_to_key");
        Add<LocationResourceComponentController>("location_resource");
        Add<LocationLimitedResourceComponentController>("location_limited_resource");
        Add<InsertLocationObjectsComponentController>("insert_location_objects");
    }
}
