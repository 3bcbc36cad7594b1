using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Items.Rules;

/// <summary>Notifies when a change to the player's bag or equipment changes the result.</summary>
public sealed class InventoryRequirementObserver(IEntity player, IRequirement requirement)
    : RequirementObserver<IRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        var inventories =
            Requirement is IsStackEquippedRequirement
                ? IsStackEquippedRequirement.FindEquipment(Player)
                : Player.CharacterEntity().Bag();
        if (inventories is null)
            return null;
        inventories.InventoryChanged += OnChanged;
        return () => inventories.InventoryChanged -= OnChanged;
    }

    void OnChanged(IInventories changed) => NotifyIfChanged();
}

/// <summary>Observes only the bag, although the price can also be paid from the equipment.</summary>
public sealed class InventoryStacksPriceObserver(IEntity player, InventoryStacksPrice price)
    : PriceObserver<InventoryStacksPrice>(player, price)
{
    protected override Action? Subscribe()
    {
        var bag = Player.CharacterEntity().Bag();
        bag.InventoryChanged += OnChanged;
        return () => bag.InventoryChanged -= OnChanged;
    }

    void OnChanged(IInventories changed) => NotifyIfChanged();
}
