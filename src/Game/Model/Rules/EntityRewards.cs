using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules;

/// <summary>
/// Awards another entity, which the caller names: under "entity_id", or under the first word of a type such as
/// "location_entity".
/// </summary>
public sealed class EntityReward : Reward
{
    [DslField(type: "arguments")]
    readonly string entityId;

    public EntityReward(DataNode node)
        : base(node)
    {
        Reward = node.GetDescription<IReward>("reward");
        entityId = Type == "entity" ? node.GetString("entity_id") : Type[..^"_entity".Length];
    }

    [DslEntityScope(EntityScope.None)]
    public IReward Reward { get; }

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        Reward.Award(arguments.GetEntity(entityId)!, arguments);
}

/// <summary>Awards the character of the player.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class PlayerCharacterReward(DataNode node) : Reward(node)
{
    [DslEntityScope(EntityScope.Character)]
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        Reward.Award(entity.Get<IEntity>("character"), arguments);
}
