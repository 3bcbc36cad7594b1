using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations.Loot;

[DslEntityScope(EntityScope.Location)]
public sealed class CreateLootObject(DataNode node) : Reward(node)
{
    [DslField(type: "loot_objects")]
    readonly string lootObject = node.GetString("loot_object");

    /// <summary>Prevents a second container with the same id.</summary>
    readonly bool unique = node.GetBool("unique");

    /// <summary>Initial state in save format, such as the position.</summary>
    readonly DataNode initData = node.TryGetNode("init_data");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var containers = ((LocationModel)entity).LootObjects;
        if (!unique || !containers.ContainsKey(lootObject))
            containers.Create(lootObject, initData);
        return EmptyResult();
    }
}

/// <summary>Removes the first container with the id.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class RemoveLootObjectReward(DataNode node) : Reward(node)
{
    [DslField(type: "loot_objects")]
    readonly string lootObject = node.GetString("loot_object");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var containers = ((LocationModel)entity).LootObjects;
        if (containers[lootObject] is [var first, ..])
            containers.RemoveItem(first);
        return EmptyResult();
    }
}

/// <summary>Awards every container of the location.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class LocationLootReward(DataNode node) : Reward(node)
{
    [DslEntityScope(EntityScope.None)]
    readonly IReward reward = node.GetDescription<IReward>("reward");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        foreach (var loot in ((LocationModel)entity).LootObjects.ToList())
            reward.Award(loot, arguments);
        return EmptyResult();
    }
}

/// <summary>
/// Moves everything that the "character" argument carries and wears into the location's first container with the id.
/// Items that do not fit are destroyed.
/// </summary>
[DslRequiresArgument("location")]
public sealed class PutInventoryToLootObjectReward(DataNode node) : Reward(node)
{
    [DslField(type: "loot_objects")]
    readonly string lootObject = node.GetString("loot_object");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var containers = ((LocationModel)arguments.GetEntity("location")!).LootObjects;
        if (containers[lootObject] is not [var container, ..] || !arguments.ContainsKey("character"))
            return EmptyResult();
        var character = arguments.GetEntity("character")!;
        foreach (var source in new[] { character.Bag(), character.Equipment() })
        {
            foreach (var stack in source.GetLoot(new HashSet<string>()))
                container.Inventories.Add(stack.Clone());
            source.ClearCells();
        }
        return EmptyResult();
    }
}

sealed class LootRewardTypes : TypeTable<IReward>
{
    public LootRewardTypes()
    {
        Add<CreateLootObject>("create_loot_object");
        Add<RemoveLootObjectReward>("remove_loot_object");
        Add<LocationLootReward>("location_loot");
        Add<PutInventoryToLootObjectReward>("put_inventory_to_loot_object");
    }
}
