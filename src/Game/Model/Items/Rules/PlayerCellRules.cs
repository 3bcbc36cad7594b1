/*
 * Requirements that look at one cell of a player-owned inventory, addressed by inventories id,
 * part index and cell index. The base class finds the stack and passes it to an overridable check,
 * which the pet variant uses to test for a perk. The table at the end registers both under their
 * data names.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Items.Rules;

/// <summary>Met if a cell of a player-owned inventory is occupied.</summary>
public class PlayerInventoryCellNotEmptyRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "player_inventories")]
    readonly string inventories = node.GetString("inventories");

    readonly int inventory = node.GetInt("inventory");
    readonly int cell = node.GetInt("cell");

    /// <summary>
    /// An empty cell fails the pattern and gives false without calling the overload below. Both
    /// indexes must exist, as they are used without a range check.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.PlayerInventory(inventories).InventoryParts[inventory].Cells[cell].Stack is { } stack && Check(stack);

    /// <summary>
    /// Extra condition for subclasses, called only with a stack that is present. The default
    /// accepts it, so being occupied is enough.
    /// </summary>
    protected virtual bool Check(IInventoryStack stack) => true;
}

/// <summary>Met if a cell of a player-owned inventory holds a pet with the perk.</summary>
public sealed class PlayerInventoryPetPerkRequirement(DataNode node) : PlayerInventoryCellNotEmptyRequirement(node)
{
    [DslField(type: "pet_perks")]
    readonly string perk = node.GetString("perk");

    /// <summary>
    /// A stack that is not a pet gives false rather than an error.
    /// </summary>
    protected override bool Check(IInventoryStack stack) =>
        stack is IPetInventoryStackBase pet && pet.Perks.Contains(perk);
}

sealed class PlayerCellRequirementTypes : TypeTable<IRequirement>
{
    public PlayerCellRequirementTypes()
    {
        Add<PlayerInventoryCellNotEmptyRequirement>("player_inventory_cell_not_empty");
        Add<PlayerInventoryPetPerkRequirement>("player_inventory_pet_perk");
    }
}
