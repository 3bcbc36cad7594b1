using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

/// <summary>
/// Awards an entity taken from the arguments. The argument name is "entity_id", or the type's prefix, as in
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

/// <summary>Awards the player's character.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class PlayerCharacterReward(DataNode node) : Reward(node)
{
    [DslEntityScope(EntityScope.Character)]
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        Reward.Award(entity.CharacterEntity(), arguments);
}
