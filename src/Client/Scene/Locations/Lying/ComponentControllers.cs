/*
 * Connects the components of a location object to the container that shows them. Each controller
 * is built from a ComponentHost and one component; its Init casts the container to the interface
 * it needs, shows the current value and, for triggers, data items and resources, listens for later
 * changes. Whatever must be undone goes into Cleanup, which Dispose runs. Roof controllers instead
 * build their own meshes under the container and switch them by a trigger.
 * ObjectComponentControllerTypes maps component keys to controller classes.
 */
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Lying;

public interface ILyingObjectTriggerContainer
{
    /// <summary>Shows the state at load, without transition or sound.</summary>
    void InitTrigger(bool state);

    /// <summary>Called on every write, also of an unchanged value.</summary>
    void UpdateTrigger(bool state);
}

public interface IScaleObjectContainer
{
    void SetScale(Vector3 scale);
}

/// <summary>
/// A container that shows a value of the location: a data item (int, float or sbyte), a key (string), or a resource
/// (double, or with its maximum).
/// </summary>
public interface ILocationDataItemContainer<in T>
{
    /// <summary>
    /// The methods have empty bodies so that a container implements only what it shows: a door that
    /// displays its lock type needs InitValue alone, a barricade that shakes when hit only
    /// UpdateValue.
    /// </summary>
    void InitValue(T value) { }

    void UpdateValue(T oldValue, T newValue) { }
}

/// <summary>Arguments of a component controller: one object and its container.</summary>
public sealed record ComponentHost(
    BattleContext Context,
    ILocationObjectContainer Container,
    LocationObjectModel Model
);

public abstract class ObjectComponentControllerBase(ComponentHost host) : IObjectComponentController
{
    protected BattleContext Context => host.Context;

    protected LocationModel Location => host.Context.LocationModel;

    protected LocationObjectModel Model => host.Model;

    /// <summary>Undone on disposal.</summary>
    protected Cleanup Cleanup { get; } = new();

    /// <summary>
    /// Call it once: where a value is followed, a second call would subscribe a second time.
    /// </summary>
    public abstract void Init();

    public void Dispose() => Cleanup.Dispose();

    /// <summary>Throws if the container does not implement the interface.</summary>
    protected T ContainerAs<T>() => (T)host.Container;

    /// <summary>
    /// Shows the item's value and passes on its changes until disposal. The container must
    /// implement the interface for exactly the converted type, because generic variance does not
    /// cover value types such as int and sbyte.
    /// </summary>
    protected void Follow<TSource, T>(DataItem<TSource> item, Func<TSource, T> convert)
        where TSource : struct
    {
        // The cast comes before the subscription, so an unsuitable container throws without
        // leaving a handler behind.
        var container = ContainerAs<ILocationDataItemContainer<T>>();
        item.OnChange += OnChange;
        // Registered before InitValue runs, so the handler is still removed on disposal if the
        // container throws there.
        Cleanup.Add(() => item.OnChange -= OnChange);
        container.InitValue(convert(item.Value));

        void OnChange(TSource oldValue, TSource value) => container.UpdateValue(convert(oldValue), convert(value));
    }

    /// <summary>
    /// The same for a resource, whose amount is a double. The old and the new amount both go
    /// through convert, so the container compares like with like.
    /// </summary>
    protected void Follow<T>(IResource resource, Func<double, T> convert)
    {
        var container = ContainerAs<ILocationDataItemContainer<T>>();
        resource.AmountChanged += OnChange;
        Cleanup.Add(() => resource.AmountChanged -= OnChange);
        container.InitValue(convert(resource.GetAmount()));

        void OnChange(IResource _, double oldValue, double value) =>
            container.UpdateValue(convert(oldValue), convert(value));
    }
}

public sealed class TriggerObjectComponentController(ComponentHost host, ITriggerComponent component)
    : ObjectComponentControllerBase(host)
{
    public override void Init()
    {
        var container = ContainerAs<ILyingObjectTriggerContainer>();
        // Later writes go to UpdateTrigger, which may animate and play sounds; the state at load
        // goes through InitTrigger, which does neither.
        Cleanup.FollowTrigger(Location, component.GetTriggerId(Model), container.UpdateTrigger);
        container.InitTrigger(component.CheckTrigger(Location, Model));
    }
}

public sealed class LocationDataItemComponentController<T>(
    ComponentHost host,
    LocationDataItemObjectComponent<T> component
) : ObjectComponentControllerBase(host)
    where T : struct
{
    /// <summary>
    /// No conversion takes place, so the item, the component and the container must share the T
    /// chosen in ObjectComponentControllerTypes.
    /// </summary>
    public override void Init() => Follow(component.GetLocationResource(Location, Model), static value => value);
}

public sealed class ScaleComponentController(ComponentHost host, Vector3ObjectComponent component)
    : ObjectComponentControllerBase(host)
{
    /// <summary>
    /// The scale comes from the component and not from a followed value, so it is set once and
    /// leaves nothing to undo.
    /// </summary>
    public override void Init() => ContainerAs<IScaleObjectContainer>().SetScale(component.GetVector3());
}

/// <summary>A flat roof that hides while a trigger is set. Only the first hide waits for the component's delay.</summary>
public abstract class RoofComponentController(ComponentHost host, RoofObjectComponent component)
    : ObjectComponentControllerBase(host)
{
    /// <summary>
    /// The visible mesh and its minimap counterpart, switched together so that the map agrees with
    /// the view.
    /// </summary>
    readonly List<SceneObject> roof = [];

    /// <summary>Empty for a roof that never hides.</summary>
    protected abstract string TriggerId { get; }

    public override void Init()
    {
        AddRoof("RoofMesh", 2.52f, "Materials/cellar_roof", Layers.Default);
        AddRoof("RoofMinimapMesh", 2.4f, "Materials/cellar_roof_minimap", Layers.MiniMapObjects);
        if (TriggerId == "")
            return;
        // The state at load applies without the delay: if the trigger is already set, the roof
        // starts hidden.
        roof.SetActive(!Location.CheckTrigger(TriggerId));
        // Null when the delay is not positive, or when there is no engine or timer system. The
        // handler below then hides the roof at once.
        var timers = component.Delay > 0 ? Context.Engine?.FindSystem("timer") as TimerSystem : null;
        var countdown = Cleanup.Add(new TimerModelView(component.Delay));
        // Takes out a countdown that is still pending, so that it does not switch roof parts that
        // are already destroyed.
        Cleanup.Add(() => timers?.Remove(countdown));
        Cleanup.FollowTrigger(
            Location,
            TriggerId,
            hide =>
            {
                // Only hiding can wait. Showing the roof again takes the other branch and is
                // immediate, whatever the delay.
                if (hide && timers is not null)
                {
                    countdown.AddListener(() => roof.SetActive(false));
                    timers.Add(countdown);
                }
                else
                    roof.SetActive(!hide);
            }
        );
    }

    void AddRoof(string name, float height, string materialPath, int layer)
    {
        var material = World.Current.Assets.Find<Material>(materialPath);
        // The component's modifier is added to the base height: a modifier of 0.5 gives 3.02 for
        // the visible mesh and 2.9 for the minimap mesh.
        var part = ProceduralMeshHelper.CreateRoofSceneObjectWithMesh(
            name,
            component.HeightModifier + height,
            material,
            component.Parts
        );
        part.Layer = layer;
        part.SetParent(ContainerAs<ILocationObjectContainer>().Transform.Object);
        // The parts are created here and not by the container's template, so this controller has
        // to destroy them.
        Cleanup.Add(part.Destroy);
        roof.Add(part);
    }
}

/// <summary>Follows the object's "location_trigger" component.</summary>
public sealed class TriggerComponentRoofComponentController(ComponentHost host, RoofObjectComponent component)
    : RoofComponentController(host, component)
{
    protected override string TriggerId =>
        Model.Description.HasComponent("location_trigger")
            ? ((ITriggerComponent)Model.Description.GetComponent("location_trigger")).GetTriggerId(Model)
            : "";
}

public sealed class TriggerDoorRoofComponentController(ComponentHost host, RoofObjectComponent component)
    : RoofComponentController(host, component)
{
    /// <summary>
    /// A model of another kind yields the empty id, which leaves the roof permanently shown.
    /// </summary>
    protected override string TriggerId => (Model as TriggerDoorObjectModel)?.TriggerId ?? "";
}

sealed class ObjectComponentControllerTypes : TypeTable<IObjectComponentController>
{
    /// <summary>
    /// Each class added here is built with a ComponentHost and the component, so its constructor
    /// must accept these two. The type argument of a data item controller must match the component
    /// stored under that key.
    /// </summary>
    public ObjectComponentControllerTypes()
    {
        Add<TriggerObjectComponentController>("location_trigger", "location_object_trigger");
        Add<LocationDataItemComponentController<int>>("object_health", "location_int");
        Add<LocationDataItemComponentController<sbyte>>("location_sbyte", "location_sbyte_amount");
        Add<LocationDataItemComponentController<float>>("location_float", "location_float_amount");
        Add<ScaleComponentController>("scale");
        Add<TriggerComponentRoofComponentController>("roof");
        Add<TriggerDoorRoofComponentController>("trigger_door_roof");
    }
}
