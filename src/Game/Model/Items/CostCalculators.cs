using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Model.Items;

// These price saved data without loading it. For live inventories, use EntityInventories.Cost.

/// <summary>Prices one saved cell by the type of its stack.</summary>
/// <param name="stacks">Stack records by id.</param>
/// <param name="stackCosts">Records with the "amount" that one unit costs, by stack id. Items without one are worthless.</param>
public sealed class InventoryCellCostCalculator(DataNode stacks, DataNode stackCosts)
{
    public float Calculate(DataNode cell)
    {
        var id = cell.GetString("stack_id");
        var (record, stack) = (stacks.TryGetNode(id), cell.TryGetNode("stack"));
        var cost = stackCosts.TryGetNode(id).GetFloat("amount");
        return record.GetString("type") switch
        {
            "single" => cost,
            "limited" => cost * stack.GetInt("amount"),
            "durability"
            or "use_durability"
            or "overheat_durability" when record.GetInt("max_durability") is > 0 and var maximum => cost
                * stack.GetInt("durability")
                / maximum,
            _ => 0,
        };
    }
}

/// <summary>Prices every cell of saved inventories.</summary>
public sealed class InventoryCostCalculator(InventoryCellCostCalculator cellCalculator)
{
    public InventoryCostCalculator(DataNode stacks, DataNode stackCosts)
        : this(new InventoryCellCostCalculator(stacks, stackCosts)) { }

    public float Calculate(DataNode inventories) =>
        inventories
            .Keys.Select(key => inventories.TryGetNode(key).TryGetNode("inventory").TryGetNode("cells"))
            .Sum(cells => cells.Keys.Sum(key => cellCalculator.Calculate(cells.TryGetNode(key))));
}

/// <summary>Prices the contents of a saved piece of furniture. Only chests and workbenches count.</summary>
/// <param name="furnitures">Furniture records by id.</param>
public sealed class FurnituresCostCalculator(InventoryCellCostCalculator cellCalculator, DataNode furnitures)
{
    readonly InventoryCostCalculator inventoryCalculator = new(cellCalculator);

    public float Calculate(DataNode furniture)
    {
        var id = furniture.GetString("description_id");
        if (!furnitures.ContainsKey(id))
        {
            Log.Error($"Furniture not found: {id}");
            return 0;
        }
        return furnitures.GetNode(id).GetString("type") is "container" or "gradable_container" or "workbench"
            ? inventoryCalculator.Calculate(furniture.TryGetNode("building").TryGetNode("inventories"))
            : 0;
    }
}
