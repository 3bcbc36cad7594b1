/*
 * Places a saved location object in the scene and runs the controllers of its components.
 * LyingObjectController.OnInit poses the view, initialises the container and its use and enter
 * controllers, and only then calls the base OnInit, which builds a controller for each component
 * through the factory. Everything started on the way is registered in Cleanup, which OnDispose
 * runs, including the destruction of the view. LyingObjectControllerTypes maps the keys of object
 * kinds to their controller classes.
 */
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Lying;

/// <summary>The template parts of a saved location object.</summary>
public interface ILocationObjectContainer
{
    Transform Transform { get; }

    /// <summary>The volumes that the object occupies.</summary>
    IReadOnlyList<Collider> ObjectResourceCheckers { get; }
}

/// <summary>Connects one component of a location object to the object's container.</summary>
public interface IObjectComponentController : IDisposable
{
    void Init();
}

/// <summary>A location object controller that also runs the controllers of the object's components.</summary>
public class ComponentObjectController(
    ILocationObjectContainer container,
    LocationObjectModel model,
    LocationController location
) : LocationObjectController(model, location.BattleContext)
{
    protected LocationController Location => location;

    /// <summary>Undone on disposal.</summary>
    protected Cleanup Cleanup { get; } = new();

    /// <summary>
    /// Builds all controllers before it starts the first, so a component that cannot be built
    /// throws before any other has subscribed to something.
    /// </summary>
    protected override void OnInit()
    {
        var controllers = Description
            .ObjectComponents.Where(component => component.CreateController)
            .Select(component => Build(component.ControllerType, component))
            .ToList();
        // The view can attach further controllers: the key selects the controller class and the
        // slot names the component that it reads. One component can thus drive several
        // controllers, even if its own CreateController is false.
        if (Context.References.LocationObjectsViews.TryGetValue(model.Id, out var view))
            foreach (var (key, slot) in view.AdditionalComponents)
                controllers.Add(Build(key, Description.GetComponent(slot)));
        // Each is registered before its Init, so one that fails halfway is still disposed with the
        // rest.
        foreach (var controller in controllers)
            Cleanup.Add(controller).Init();
    }

    protected override void OnDispose() => Cleanup.Dispose();

    /// <summary>
    /// The key must be registered in a type table for IObjectComponentController, and the arguments
    /// must fit that class's constructor: the host first, then the component.
    /// </summary>
    protected IObjectComponentController Build(string key, IObjectComponent component) =>
        FactoryManager.Factory.Build<IObjectComponentController>(
            key,
            new ComponentHost(Context, container, model),
            component
        );
}

public class LyingObjectContainer : SceneObjectContainer, ILocationObjectContainer
{
    /// <summary>Makes the object a use target.</summary>
    public UseLocationObjectController? UseController { get; set; }

    public EnterLocationObjectController? EnterController { get; set; }

    public List<Collider> ResourceCheckers { get; } = [];

    public IReadOnlyList<Collider> ObjectResourceCheckers => ResourceCheckers;

    /// <summary>
    /// Null until Init has run, so nothing that plays a sound through it may be called earlier.
    /// </summary>
    protected LocationController Location { get; private set; } = null!;

    /// <summary>Called once the view stands at its place.</summary>
    public virtual void Init(LocationController location) => Location = location;
}

/// <summary>Shows a saved object that has a place of its own: a door, a trap, a prop. Disposing it destroys the view.</summary>
public class LyingObjectController(LyingObjectContainer container, LyingObjectModel model, LocationController location)
    : ComponentObjectController(container, model, location)
{
    public LyingObjectContainer Container { get; } = container;

    public LyingObjectModel Model { get; } = model;

    /// <summary>
    /// An object without checkers blocks no point.
    /// </summary>
    public override bool ResourceCheckerContainsPoint(Vector3 point) =>
        Container.ResourceCheckers.Exists(checker => checker.Bounds.Contains(point));

    protected override void OnInit()
    {
        Cleanup.Add(Container.Object.Destroy);
        // The pose must be set before the use collider's bounds are read below; otherwise the
        // model would store the bounds of the place where the template was created.
        Container.Transform.SetWorldPose(Model.Position, Angles.ToRotation(Model.Rotation));
        // Must precede base.OnInit: component controllers call into the container, which may need
        // its Location by then.
        Container.Init(Location);
        if (Container.UseController is { } use)
        {
            Model.Get<BoundsProperty>(PropertyKeys.Bounds).Value = use.UseCollider.Bounds;
            Cleanup.Add(use).Init(Context, Model);
        }
        if (Container.EnterController is { } enter)
            Cleanup.Add(enter).Init(Model);
        Cleanup.ForwardContacts(Model, Container.PhysicalCollisionControllers);
        base.OnInit();
    }
}

/// <summary>
/// The key must fit the object's view as well as its model: the trap controller takes an
/// ExtendedLyingObjectContainer, and the door controller casts its container to
/// ILyingObjectTriggerContainer.
/// </summary>
sealed class LyingObjectControllerTypes : TypeTable<ILocationObjectController>
{
    public LyingObjectControllerTypes()
    {
        Add<LyingObjectController>("lying");
        Add<TriggerDoorObjectController>("trigger_door");
        Add<TrapLocationObjectController>("trap_controller");
    }
}
