/*
 * Lets rules test and change the triggers of a location. TriggerReference works out the trigger id
 * from the arguments, and the requirement and the reward both use it before they turn to the
 * LocationModel, so they address the same trigger when given the same fields and arguments.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations;

/// <summary>Resolves a trigger id from a component of the "location_object" argument, or from a fixed id.</summary>
public sealed class TriggerReference(DataNode node)
{
    readonly string triggerId = node.GetString("trigger_id");

    [DslField(type: "location_object_component_slots")]
    readonly string componentId = node.GetString("component_id");

    public string GetTriggerId(IArguments arguments)
    {
        // The fixed id also serves as the fallback when a component is configured but the
        // arguments hold no "location_object".
        if (componentId == "" || !arguments.ContainsKey("location_object"))
            return triggerId;
        var locationObject = (LocationObjectModel)arguments.GetObject("location_object")!;
        // The component has to implement ITriggerComponent, or the cast throws. It receives the
        // object itself, so the id can depend on the instance.
        return ((ITriggerComponent)locationObject.Description.GetComponent(componentId)).GetTriggerId(locationObject);
    }
}

/// <summary>Passes if the location trigger is set.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class TriggerLocationRequirement(DataNode node) : Requirement(node)
{
    /// <summary>
    /// Built from the requirement's own node, so "trigger_id" and "component_id" stand beside its
    /// other fields and not in a nested block.
    /// </summary>
    [DslEmbedded]
    readonly TriggerReference trigger = new(node);

    public override bool Check(IEntity entity, IArguments arguments) =>
        ((LocationModel)entity).CheckTrigger(trigger.GetTriggerId(arguments));
}

/// <summary>Sets or clears a location trigger.</summary>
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
    /// <summary>
    /// Both names behave alike: the component id and the arguments decide where the trigger id
    /// comes from, not the type.
    /// </summary>
    public TriggerRequirementTypes() => Add<TriggerLocationRequirement>("trigger_location", "trigger_location_object");
}

sealed class TriggerRewardTypes : TypeTable<IReward>
{
    public TriggerRewardTypes() => Add<LocationSetTriggerReward>("location_set_trigger", "location_object_set_trigger");
}
