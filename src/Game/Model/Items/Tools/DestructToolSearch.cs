using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Tools;

/// <summary>The "destruct_tools" lists of structures and breakable objects.</summary>
public static class DestructToolSearch
{
    /// <summary>Reads the list of (item id, wear) pairs. Throws for a repeated id.</summary>
    public static OrderedDictionary<string, int> Read(DataNode node)
    {
        var tools = new OrderedDictionary<string, int>();
        foreach (var pair in (node.GetObjectList("destruct_tools") ?? []).Cast<List<object?>>())
            tools.Add(RawValue.ToText(pair[0]), RawValue.ToInt(pair[1]));
        return tools;
    }

    /// <summary>
    /// Finds the first listed tool that the character carries and that is not worn out. Searches the bag before the
    /// equipment.
    /// </summary>
    public static bool Find(
        OrderedDictionary<string, int> tools,
        CharacterModel character,
        [NotNullWhen(true)] out IInventoryStack? stack,
        [NotNullWhen(true)] out IInventoryCell? cell
    )
    {
        foreach (var (id, _) in tools)
        {
            cell = FindCell(character.Inventories, id) ?? FindCell(character.Equip, id);
            if (cell is null)
                continue;
            stack = cell.Stack!;
            return true;
        }
        (stack, cell) = (null, null);
        return false;
    }

    static IInventoryCell? FindCell(IInventories inventories, string id)
    {
        for (var i = 0; i < inventories.Cells.Count; i++)
            if (
                inventories.Cells[i].Stack is { } stack
                && stack.Id == id
                && stack is not IDurabilityInventoryStack { Durability: 0 }
            )
                return inventories.Cells[i];
        return null;
    }
}
