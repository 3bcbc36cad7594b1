/*
 * Provides two rewards for containers: one passes a nested reward on to the containers of a
 * location, the other locks the entity it is awarded to. Nesting "loot_lock" in "location_loot"
 * therefore locks a whole location.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations.Loot;

/// <summary>Awards every container of the location.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class LocationLootReward(DataNode node) : Reward(node)
{
    [DslEntityScope(EntityScope.None)]
    readonly IReward reward = node.GetDescription<IReward>("reward");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Iterates over a copy, so the nested reward may add or remove containers without
        // disturbing the loop. Containers added meanwhile are not awarded.
        foreach (var loot in ((LocationModel)entity).LootObjects.ToList())
            reward.Award(loot, arguments);
        return EmptyResult();
    }
}

/// <summary>Locks the awarded entity again.</summary>
[DslEntityScope(EntityScope.External)]
public sealed class LockReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Needs an entity with an UnlockModel under this key, such as a container.
        entity.Get<UnlockModel>("unlock").Lock();
        return EmptyResult();
    }
}

sealed class LootRewardTypes : TypeTable<IReward>
{
    public LootRewardTypes()
    {
        Add<LocationLootReward>("location_loot");
        Add<LockReward>("loot_lock");
    }
}
