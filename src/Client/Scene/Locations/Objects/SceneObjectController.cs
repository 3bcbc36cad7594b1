using Emberhold.Client.Common;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Objects;

/// <summary>Template parts that most generated objects have.</summary>
public abstract class SceneObjectContainer : Component
{
    /// <summary>Shown on the minimap while the object stands.</summary>
    public SceneObject? MiniMapIconLive { get; set; }

    /// <summary>Shown on the minimap once the object is used up.</summary>
    public SceneObject? MiniMapIconLoot { get; set; }

    public List<PhysicalCollisionController> PhysicalCollisionControllers { get; } = [];
}

/// <summary>Base of the components that show one location object.</summary>
public abstract class SceneObjectController : ControllerBase, ILocationObjectViewController
{
    /// <summary>Raised on disposal by the controllers that are targets.</summary>
    public event Action<ITargetController>? OnDestroyObject;

    public ILocationObject LocationObject { get; private set; } = null!;

    public virtual bool IsInitialized => InitedController;

    protected LocationController Location { get; private set; } = null!;

    protected LocationModel LocationModel => Location.LocationModel;

    /// <summary>Releases the model and destroys the view.</summary>
    public override void Dispose()
    {
        if (!InitedController)
            return;
        CallDispose();
        StopRoutines();
        base.Dispose();
        if (this is ITargetController target)
            OnDestroyObject?.Invoke(target);
        Object.Destroy();
    }

    /// <summary>The character whose trigger collider this is; null for any other collider.</summary>
    public static CharacterModel? CharacterOf(Collider collider) =>
        collider.GetComponent<DoorTriggerController>()?.CharacterModel;

    protected void Bind(LocationController location, ILocationObject model)
    {
        (Location, LocationObject) = (location, model);
        CallInited();
        if (model is SimpleLocationObject)
            UntilDisposed.Place(model, LocationModel);
    }

    protected void FollowTrigger(string triggerId, Action<bool> changed) =>
        UntilDisposed.FollowTrigger(LocationModel, triggerId, changed);
}
