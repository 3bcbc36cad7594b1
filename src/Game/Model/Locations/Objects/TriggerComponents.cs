using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>A boolean flag of an object, stored as a location trigger.</summary>
public interface ITriggerComponent : IObjectComponent
{
    string GetTriggerId(LocationObjectModel locationObject);
}

public abstract class ObjectComponent(string id, DataNode node) : TypedDescription(id, node), IObjectComponent
{
    public bool CreateController { get; } = node.GetBool("create_controller", true);

    public string ControllerType { get; } = node.GetString("controller_type", node.GetString("type"));

    public virtual void SetData(IEntity location, LocationObjectModel locationObject) { }

    public virtual void ClearData(IEntity location, LocationObjectModel locationObject) { }
}

/// <summary>A trigger shared by all objects with this component.</summary>
public sealed class LocationTriggerComponent(string id, DataNode node) : ObjectComponent(id, node), ITriggerComponent
{
    readonly string triggerId = node.GetString("trigger_id");

    public string GetTriggerId(LocationObjectModel locationObject) => triggerId;
}

/// <summary>A per-object trigger, removed with the object.</summary>
public sealed class LocationObjectTriggerComponent(string id, DataNode node)
    : ObjectComponent(id, node),
        ITriggerComponent
{
    readonly string triggerId = node.GetString("trigger_id");

    public string GetTriggerId(LocationObjectModel locationObject) => $"{locationObject.UId}_{Id}_{triggerId}";

    public override void ClearData(IEntity location, LocationObjectModel locationObject) =>
        ((LocationModel)location).RemoveTrigger(GetTriggerId(locationObject));
}

sealed class ObjectComponentTypes : TypeTable<IObjectComponent>
{
    public ObjectComponentTypes()
    {
        Add<LocationTriggerComponent>("location_trigger");
        Add<LocationObjectTriggerComponent>("location_object_trigger");
    }
}
