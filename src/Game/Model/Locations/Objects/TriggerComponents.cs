using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>A boolean state of an object, normally stored among the location's triggers.</summary>
public interface ITriggerComponent : IObjectComponent
{
    string GetTriggerId(LocationObjectModel locationObject);

    bool CheckTrigger(LocationModel location, LocationObjectModel locationObject);

    void SetTrigger(LocationModel location, LocationObjectModel locationObject, bool value);
}

/// <summary>One trigger shared by all objects that use the component.</summary>
public class LocationTriggerComponent(string id, DataNode node) : ObjectComponent(id, node), ITriggerComponent
{
    protected string TriggerId { get; } = node.GetString("trigger_id");

    public virtual string GetTriggerId(LocationObjectModel locationObject) => TriggerId;

    public bool CheckTrigger(LocationModel location, LocationObjectModel locationObject) =>
        location.CheckTrigger(GetTriggerId(locationObject));

    public void SetTrigger(LocationModel location, LocationObjectModel locationObject, bool value) =>
        location.SetTrigger(GetTriggerId(locationObject), value);
}
