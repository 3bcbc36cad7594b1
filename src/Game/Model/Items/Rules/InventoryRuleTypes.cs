/*
 * Maps the type names used in rule data to the classes that implement them, with one table per
 * kind of rule: rewards, requirements, prices, amounts and the two observer kinds. Each
 * constructor fills its table by registering a class under one or more names. The tables are
 * separate, so a name such as "player_inventory" can mean a requirement in one and a price in
 * another.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items.Rules;

sealed class InventoryRewardTypes : TypeTable<IReward>
{
    public InventoryRewardTypes()
    {
        // The name stays visible to the reward as Type, which StackReward passes to CarrierFor
        // when it looks up the inventories, so do not assume that two names of one class are
        // interchangeable.
        Add<LimitedInventoryStackReward>("limited_inventory_stack", "entity_limited_inventory_stack");
        Add<SingleInventoryStackReward>("single_inventory_stack", "entity_single_inventory_stack");
        Add<DurabilityInventoryStackReward>(
            "durability_inventory_stack",
            "entity_durability_inventory_stack",
            "weapon_inventory_stack",
            "entity_weapon_inventory_stack",
            "weapon_preset_stack"
        );
        Add<ForceEquipStackReward>("force_equip_stack");
        Add<InboxStackTakeReward>("inbox_stack_take");
        Add<AddInventoryReward>("add_inventory");
        Add<DecreaseDurabilityInventoryReward>("decrease_durability");
        Add<TakeAllItemsFromPlayerReward>("take_all_items_from_player");
        // The class branches on these exact names: the limited one reads an amount, the durability
        // one a durability, and any other name gives a single unit.
        Add<PlayerInventoryStackReward>(
            "player_inventory_single_stack",
            "player_inventory_limited_stack",
            "player_inventory_durability_stack"
        );
    }
}

sealed class InventoryRequirementTypes : TypeTable<IRequirement>
{
    public InventoryRequirementTypes()
    {
        Add<InventoryStackRequirement>("stack_inventory");
        Add<StackIdRequirement>("stack_id");
        Add<InventoryIsEmptyRequirement>("inventory_is_empty");
        Add<InventoryEmptySlotRequirement>("inventory_empty_slot", "entity_inventory_empty_slot");
        Add<IsStackEquippedRequirement>("is_stack_equipped");
        Add<EquipmentWornRequirement>("equipment_worn");
        Add<PlayerInventoryRequirement>("player_inventory");
    }
}

sealed class InventoryPriceTypes : TypeTable<IPrice>
{
    public InventoryPriceTypes()
    {
        Add<InventoryStacksPrice>("inventory_stacks", "entity_inventory_stacks");
        Add<PlayerInventoryPrice>("player_inventory");
    }
}

sealed class InventoryAmountTypes : TypeTable<IAmount>
{
    public InventoryAmountTypes()
    {
        Add<InventoryStackAmount>("inventory_stack");
    }
}

sealed class InventoryRequirementObserverTypes : TypeTable<IRequirementObserver>
{
    /// <summary>
    /// These names repeat entries of InventoryRequirementTypes, so a rename must be made in both
    /// tables.
    /// </summary>
    public InventoryRequirementObserverTypes() =>
        Add<InventoryRequirementObserver>("stack_inventory", "inventory_empty_slot", "is_stack_equipped");
}

sealed class InventoryPriceObserverTypes : TypeTable<IPriceObserver>
{
    public InventoryPriceObserverTypes() => Add<InventoryStacksPriceObserver>("inventory_stacks");
}
