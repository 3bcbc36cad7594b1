using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.LocationObjects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations;

/// <summary>Which trigger a rule means: that of a component of the object that the caller names, or else a certain one.</summary>
public sealed class TriggerReference(DataNode node)
{
    readonly string triggerId = node.GetString("trigger_id");

    [DslField(type: "location_object_component_slots")]
    readonly string componentId = node.GetString("component_id");

    public string GetTriggerId(IArguments arguments)
    {
        if (componentId == "" || !arguments.ContainsKey("location_object"))
            return triggerId;
        var locationObject = (LocationObjectModel)arguments.GetObject("location_object")!;
        return ((ITriggerComponent)locationObject.Description.GetComponent(componentId)).GetTriggerId(locationObject);
    }
}

/// <summary>Something has happened in the location.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class TriggerLocationRequirement(DataNode node) : Requirement(node)
{
    [DslEmbedded]
    readonly TriggerReference trigger = new(node);

    public override bool Check(IEntity entity, IArguments arguments) =>
        ((LocationModel)entity).CheckTrigger(trigger.GetTriggerId(arguments));
}

/// <summary>Lets something happen in the location, or be as if it had not.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class LocationSetTriggerReward(DataNode node) : Reward(node)
{
    [DslEmbedded]
    readonly TriggerReference trigger = new(node);

    readonly bool value = node.GetBool("value");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        ((LocationModel)entity).SetTrigger(trigger.GetTriggerId(arguments), value);
        return EmptyResult();
    }
}

sealed class TriggerRequirementTypes : TypeTable<IRequirement>
{
    public TriggerRequirementTypes() => Add<TriggerLocationRequirement>("trigger_location", "trigger_location_object");
}

sealed class TriggerRewardTypes : TypeTable<IReward>
{
    public TriggerRewardTypes() => Add<LocationSetTriggerReward>("location_set_trigger", "location_object_set_trigger");
}
