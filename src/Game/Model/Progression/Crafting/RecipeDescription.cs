using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.Crafting;

/// <summary>A hand-crafting recipe.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class RecipeDescription(string id, DataNode node) : ActionDescription(id, node)
{
    /// <summary>Awarded to the location where the item is crafted.</summary>
    [DslEntityScope(EntityScope.Location)]
    public IReward LocationReward { get; } = node.TryGetDescription<IReward>("location_reward");

    IEnumerable<IRequirement> Conditions => Requirement is AndRequirement all ? all.Requirements : [Requirement];

    /// <summary>Checks whether the requirement fails for want of room, and not for another of its conditions.</summary>
    public bool LacksOnlyRoom(IEntity player) =>
        Conditions.All(condition => condition is InventoryEmptySlotRequirement || condition.Check(player));

    public bool HasRoom(IEntity player) =>
        Conditions.OfType<InventoryEmptySlotRequirement>().All(room => room.Check(player, Arguments.None));

    /// <summary>Crafts without checking the requirement or price.</summary>
    /// <param name="location">The player's location; null while travelling.</param>
    public void Make(IEntity player, IEntity? location)
    {
        Make(player, Arguments.None);
        GameEventBus.Instance?.Publish(new CraftEvent(Id));
        if (location is not null)
            LocationReward.Award(location);
    }
}

/// <summary>Display data of the recipe with the same id.</summary>
public sealed class RecipeViewDescription(string id, DataNode node, References references) : Description(id)
{
    [DslField(type: "items", fieldName: "item_id")]
    readonly string itemId = node.GetString("item_id");

    /// <summary>The research that unlocks the recipe.</summary>
    [DslField(type: "researches")]
    public string Research { get; } = node.GetString("research");

    public ItemDescription ItemDescription => references.Items[itemId];

    public InventoryStackView StackViewDescription => references.InventoryStackViews[itemId];

    /// <summary>Text that says what the recipe needs beside materials and room.</summary>
    [DslField(type: "terms")]
    public string Condition { get; } = node.GetString("condition", "ui_notify_inventory_is_full");

    /// <summary>Sort key, ascending.</summary>
    [DslField("order_id")]
    public int Order { get; } = node.GetInt("order_id");

    /// <summary>True if the recipe is listed but cannot be crafted yet.</summary>
    public bool ComingSoon { get; } = node.GetBool("coming_soon");
}
