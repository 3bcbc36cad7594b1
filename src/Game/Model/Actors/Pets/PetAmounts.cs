/*
 * Computes how much food tagged pets consume, for use as an amount in rules. The base class finds
 * the stacks and sums their consumption, while each subclass picks the inventories from a rule
 * argument. The type table links both subclasses to the names used in data.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Actors.Pets;

/// <summary>The total food consumption of the pets with a tag.</summary>
public abstract class InventoryPetsConsumptionAmount(DataNode node) : Amount(node)
{
    [DslField(type: "item_tags")]
    readonly string stackTag = node.GetString("stack_tag");

    /// <summary>
    /// Adds Consumption once per stack, so stacks with 3 and 5 give 8, and no match gives 0. A
    /// tagged stack whose description is of another type makes the cast throw, so the tag must be
    /// kept to pets.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) =>
        GetInventories(arguments)
            .GetStacksByTag<IInventoryStack>(stackTag, null)
            .Sum(stack => ((PetInventoryStackDescription)stack.GetDescription()).Consumption);

    protected abstract IInventories GetInventories(IArguments arguments);
}

[DslRequiresArgument("player")]
public sealed class PlayerInventoryPetsConsumptionAmount(DataNode node) : InventoryPetsConsumptionAmount(node)
{
    [DslField(type: "player_inventories")]
    readonly string inventories = node.GetString("inventories");

    protected override IInventories GetInventories(IArguments arguments) =>
        arguments.GetEntity("player")!.PlayerInventory(inventories);
}

[DslRequiresArgument("workbench")]
public sealed class WorkbenchInventoryPetsConsumptionAmount(DataNode node) : InventoryPetsConsumptionAmount(node)
{
    protected override IInventories GetInventories(IArguments arguments) => arguments.GetEntity("workbench")!.Bag();
}

sealed class PetAmountTypes : TypeTable<IAmount>
{
    public PetAmountTypes()
    {
        // These names are the link to the data, so renaming one means updating the records that
        // use it.
        Add<PlayerInventoryPetsConsumptionAmount>("player_inventory_pets_consumption");
        Add<WorkbenchInventoryPetsConsumptionAmount>("workbench_inventory_pets_consumption");
    }
}
