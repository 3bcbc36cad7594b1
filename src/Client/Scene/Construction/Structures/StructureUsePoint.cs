using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>A part of a workbench that is a location object and, at home, a use target of its own.</summary>
public abstract class StructureUsePoint(string objectId) : ControllerBase, IUseTargetController
{
    public event Action<ITargetController>? OnDestroyObject;

    /// <summary>Encloses the part.</summary>
    public required Collider Collider { get; init; }

    public float Radius => Collider.Bounds.Extents.X + 0.2f;

    public ILocationObject? LocationObject { get; private set; }

    public bool IsInitialized => InitedController;

    public bool CheckUse => Battle.IsHome;

    public abstract string ControllerTag { get; }

    protected BattleController Battle { get; private set; } = null!;

    public void Attach(BattleController battle, IWorkbench workbench, IBuilding building)
    {
        Battle = battle;
        var point = new SimpleLocationObject(objectId);
        point.SetProperty(PropertyKeys.Workbench, workbench);
        point.SetProperty("is_broken", new ActualProperty<bool>(false));
        UntilDisposed.Provide(point, "is_broken", () => building.IsBroken);
        UntilDisposed.Provide(point, "position", () => Transform.Position);
        UntilDisposed.Provide(point, "bounds", () => Collider.Bounds);
        UntilDisposed.Place(point, battle.Location);
        LocationObject = point;
        CallInited();
    }

    public override void Dispose()
    {
        CallDispose();
        base.Dispose();
        OnDestroyObject?.Invoke(this);
    }
}
