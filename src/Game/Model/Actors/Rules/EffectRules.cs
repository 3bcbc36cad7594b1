using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actors.Rules;

/// <param name="Effect">Null if the stacking rule rejected the effect.</param>
public sealed record EffectRewardResult(string Type, IEffect? Effect) : RewardResult(Type);

public sealed class EffectReward(DataNode node) : Reward(node)
{
    [DslField(type: "effects")]
    readonly string effect = node.GetString("effect");

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        new EffectRewardResult(Type, entity.AddEffect(effect, arguments.GetDamageAttribution()).Effect);
}

public sealed class EffectRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "effects")]
    readonly string effect = node.GetString("effect");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        foreach (var running in entity.Effects().EffectsData)
            if (running.Description.Id == effect)
                return true;
        return false;
    }
}

sealed class EffectRewardTypes : TypeTable<IReward>
{
    public EffectRewardTypes() => Add<EffectReward>("effect");
}

sealed class EffectRequirementTypes : TypeTable<IRequirement>
{
    public EffectRequirementTypes() => Add<EffectRequirement>("effect");
}
