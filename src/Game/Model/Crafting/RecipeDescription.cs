using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Events;
using Emberhold.Game.Model.Inventories.Stacks;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Crafting;

/// <summary>Makes things out of others.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class RecipeDescription(string id, DataNode node) : ActionDescription(id, node)
{
    /// <summary>For the place where it was made.</summary>
    [DslEntityScope(EntityScope.Location)]
    public IReward LocationReward { get; } = node.TryGetDescription<IReward>("location_reward");

    /// <summary>Does not check whether it can.</summary>
    /// <param name="location">Where the player is, unless he travels.</param>
    public void Make(IEntity player, IEntity? location)
    {
        Make(player, Arguments.None);
        GameEventBus.Instance?.Publish(new CraftEvent(Id));
        if (location is not null)
            LocationReward.Award(location);
    }
}

/// <summary>How a recipe is shown. It has the same id.</summary>
public sealed class RecipeViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "items", fieldName: "item_id")]
    readonly string itemId = node.GetString("item_id");

    /// <summary>What the player has to learn for it.</summary>
    [DslField(type: "researches")]
    public string Research { get; } = node.GetString("research");

    public ItemDescription ItemDescription => References.Instance.Items[itemId];

    public InventoryStackView StackViewDescription => References.Instance.InventoryStackViews[itemId];

    /// <summary>Its place among the others, the lowest first.</summary>
    [DslField("order_id")]
    public int Order { get; } = node.GetInt("order_id");

    /// <summary>It is announced, and cannot be made yet.</summary>
    public bool ComingSoon { get; } = node.GetBool("coming_soon");
}
