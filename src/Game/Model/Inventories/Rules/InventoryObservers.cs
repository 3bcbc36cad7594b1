/*
 * Passes inventory changes on to requirements and prices whose answer depends on what a character
 * holds. Each observer picks its inventory set once, when it is built, subscribes to
 * InventoryChanged in Attach and unsubscribes in Detach. A change then runs through OnChanged to
 * the inherited TellChange. Until Detach is called, the inventory's event keeps a reference to the
 * observer.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Inventories.Rules;

/// <summary>Tells when the answer changes with the bag of the player, or with what he wears.</summary>
public sealed class InventoryRequirementObserver : RequirementObserver<IRequirement>
{
    readonly IInventories? inventories;

    public InventoryRequirementObserver(IEntity player, InventoryStackRequirement requirement)
        : this(player, requirement, player.Get<IEntity>("character").Bag()) { }

    public InventoryRequirementObserver(IEntity player, InventoryEmptySlotRequirement requirement)
        : this(player, requirement, player.Get<IEntity>("character").Bag()) { }

    public InventoryRequirementObserver(IEntity player, IsStackEquippedRequirement requirement)
        : this(player, requirement, IsStackEquippedRequirement.FindEquipment(player)) { }

    /// <summary>
    /// The set may be null, as the lookup of the equipment allows; Attach then only calls Remember,
    /// and no inventory change is told.
    /// </summary>
    InventoryRequirementObserver(IEntity player, IRequirement requirement, IInventories? inventories)
        : base(player, requirement) => this.inventories = inventories;

    public override void Attach()
    {
        Remember();
        if (inventories is not null)
            inventories.InventoryChanged += OnChanged;
    }

    public override void Detach()
    {
        if (inventories is not null)
            inventories.InventoryChanged -= OnChanged;
    }

    void OnChanged(IInventories changed) => TellChange();
}

/// <summary>Follows only the bag, though what is worn can be paid with as well.</summary>
public sealed class InventoryStacksPriceObserver(IEntity player, InventoryStacksPrice price)
    : PriceObserver<InventoryStacksPrice>(player, price)
{
    /// <summary>
    /// Held in a field so that Detach unsubscribes from the very object to which Attach subscribed.
    /// </summary>
    readonly IInventories bag = player.Get<IEntity>("character").Bag();

    public override void Attach()
    {
        Remember();
        bag.InventoryChanged += OnChanged;
    }

    public override void Detach() => bag.InventoryChanged -= OnChanged;

    void OnChanged(IInventories changed) => TellChange();
}
