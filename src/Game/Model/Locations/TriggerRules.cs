using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations;

/// <summary>Something has happened in the location.</summary>
public sealed class TriggerLocationRequirement(DataNode node) : Requirement(node)
{
    readonly string triggerId = node.GetString("trigger_id");

    public override bool Check(IEntity entity, IArguments arguments) => ((LocationModel)entity).CheckTrigger(triggerId);
}

/// <summary>Lets something happen in the location, or be as if it had not.</summary>
public sealed class LocationSetTriggerReward(DataNode node) : Reward(node)
{
    readonly string triggerId = node.GetString("trigger_id");
    readonly bool value = node.GetBool("value");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        ((LocationModel)entity).SetTrigger(triggerId, value);
        return EmptyResult();
    }
}

sealed class TriggerRequirementTypes : TypeTable<IRequirement>
{
    public TriggerRequirementTypes() => Add<TriggerLocationRequirement>("trigger_location");
}

sealed class TriggerRewardTypes : TypeTable<IReward>
{
    public TriggerRewardTypes() => Add<LocationSetTriggerReward>("location_set_trigger");
}
