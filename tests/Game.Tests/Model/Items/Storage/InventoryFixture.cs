using Emberhold.Framework.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Tests.Model.Items.Storage;

/// <summary>A test game with a few items and inventories.</summary>
public abstract class InventoryFixture : IDisposable
{
    const string Families = """
        {
            "inventory_stacks": {
                "wood": {"type": "limited", "max_amount": 20, "tags": ["fuel"], "cost": {"amount": 0.5}},
                "berry": {"type": "limited", "max_amount": 10, "tags": ["food"]},
                "key": {"type": "single"},
                "axe": {
                    "type": "durability", "max_durability": 10, "tags": ["tool"],
                    "cost": {"type": "durability", "amount": 10, "min_amount": 2}
                },
                "heirloom": {"type": "durability", "max_durability": 10, "brokeable": false}
            },
            "inventories": {
                "bag": {"cells": {
                    "0": {"type": "simple"}, "1": {"type": "simple"}, "2": {"type": "simple"}
                }},
                "hearth": {"cells": {
                    "ashes": {"type": "simple", "writable": false},
                    "fuel": {"type": "tag", "tag": "fuel",
                        "empty_priority": 5, "not_full_priority": 3, "full_priority": 1},
                    "berries": {"type": "item", "item": "berry"}
                }}
            }
        }
        """;

    protected TestGame Game { get; } = new(Families);

    protected IInventoryStack Stack(string id, int amount = 1) =>
        Game.References.InventoryStacks[id].CreateStack(amount);

    protected IDurabilityInventoryStack Worn(string id, int durability) =>
        (IDurabilityInventoryStack)
            Game.References.InventoryStacks[id].CreateStack(new DataNode { ["durability"] = durability });

    /// <summary>Creates inventories with the given parts and cell contents, such as "wood 5, , axe".</summary>
    protected IInventories Hold(string parts, string contents = "")
    {
        var inventories = new Inventories();
        foreach (var part in parts.Split(' '))
            inventories.AddInventory(
                new Inventory(null, inventories.InventoryParts.Count, Game.References.Inventories[part])
            );
        foreach (
            var (cell, entry) in inventories.InventoryParts.SelectMany(part => part.Cells).Zip(contents.Split(','))
        )
            if (entry.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var id, .. var amount])
                cell.Add(Stack(id, amount is [var number] ? int.Parse(number) : 1));
        return inventories;
    }

    /// <summary>Formats the cell contents in the syntax of <see cref="Hold"/>.</summary>
    protected static string Describe(IInventories inventories) =>
        string.Join(
            ", ",
            inventories
                .InventoryParts.SelectMany(part => part.Cells)
                .Select(cell =>
                    cell.Stack switch
                    {
                        null => "",
                        LimitedInventoryStack stack => $"{stack.Id} {stack.GetAmount()}",
                        var stack => stack.Id,
                    }
                )
        );

    public void Dispose() => Game.Dispose();
}
