using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>A view of a saved inventories node, for migrations that move stacks before any model exists.</summary>
sealed class RawInventories
{
    readonly DataNode node;
    readonly References references;

    /// <summary>Adds the cells that the descriptions list but the save lacks.</summary>
    public RawInventories(DataNode node, References references)
    {
        (this.node, this.references) = (node, references);
        foreach (var part in node.Children())
        {
            var cells = part.Ensure("inventory", "cells");
            Cells.AddRange(references.Inventories[part.GetString("id")].Cells.Keys.Select(key => cells.Ensure(key)));
        }
    }

    public List<DataNode> Cells { get; } = [];

    /// <summary>Builds the stacks. They are copies: changing them does not change the save.</summary>
    public List<IInventoryStack> GetStacks() =>
        [
            .. Cells
                .Where(cell => cell.StackId() != "")
                .Select(cell => references.InventoryStacks[cell.StackId()].CreateStack(cell.GetNode("stack"))),
        ];

    public int GetStackAmount(string id) => GetStacks().Where(stack => stack.Id == id).Sum(stack => stack.GetAmount());

    public void Clear() => Cells.ForEach(cell => cell.Clear());

    /// <summary>Moves stacks from the front of the queue into the empty cells.</summary>
    public void Fill(Queue<IInventoryStack> stacks)
    {
        foreach (var cell in Cells.Where(cell => cell.StackId() == ""))
            if (stacks.TryDequeue(out var stack))
                (cell["stack_id"], cell["stack"]) = (stack.Id, ToNode(stack));
    }

    /// <summary>Gives the first part a larger inventory.</summary>
    public void AddCells(string inventoryId, int count)
    {
        node.GetNode("0")["id"] = inventoryId;
        var cells = node.Children().First().At("inventory", "cells");
        var last = cells.Keys.Max(key => int.Parse(key, CultureInfo.InvariantCulture));
        Cells.AddRange(Enumerable.Range(last + 1, count).Select(key => cells.Ensure($"{key}")));
    }

    public static DataNode ToNode(IInventoryStack stack)
    {
        var writer = new JsonWriter(new CustomStringBuilder(64));
        stack.Serialize(writer);
        return JsonReader.ReadNode(writer.GetString());
    }
}
