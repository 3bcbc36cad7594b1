/*
 * Hands out the contents of a player inventory to a base, as a reward that data can name. It
 * collects the empty cells of the listed furniture, moves each stack to a random one of them, and
 * then clears the source, so nothing stays behind even when space runs out.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Combat.Sieges;

/// <summary>
/// Scatters one of the player's named inventories over random empty cells of a base's furniture, and empties it.
/// </summary>
[DslEntityScope(EntityScope.Player), DslRequiresArgument("location")]
public sealed class ShareRevengeInventoryReward(DataNode node) : Reward(node)
{
    [DslField(type: "player_inventories")]
    readonly string inventoryId = node.GetString("inventory_id");

    [DslField(type: "builder_furnitures")]
    readonly List<string> buildingsId = node.GetStringList("buildings_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var source = entity.PlayerInventory(inventoryId);
        var candidates = arguments
            .GetEntity("location")!
            .Builder()
            .Furnitures.Where(piece => buildingsId.Contains(piece.Description.Id))
            .SelectMany(piece => Slots(piece.Bag()))
            .Where(slot => slot.Inventories.InventoryParts[slot.Part].Cells[slot.Cell].IsEmpty)
            .ToList();
        // Take keeps the random pick from running on an empty list. ToList fixes the stacks up
        // front, because the loop empties cells that the query reads.
        foreach (
            var from in Slots(source)
                .Where(slot => !source.InventoryParts[slot.Part].Cells[slot.Cell].IsEmpty)
                .Take(candidates.Count)
                .ToList()
        )
        {
            var index = RandomSource.World.Range(0, candidates.Count);
            var to = candidates[index];
            // A used cell leaves the list, so no two stacks are sent to the same one.
            candidates.RemoveAt(index);
            source.DragItemTo(from.Part, from.Cell, to.Inventories, to.Part, to.Cell, create: false);
        }
        // Drops what found no room: with 5 stacks and 3 empty cells, 3 are moved and 2 are lost.
        source.ClearCells();
        return EmptyRewardResult.Instance;
    }

    /// <summary>
    /// Flattens parts and cells into index pairs, kept with their inventory so that slots of
    /// several furnitures can share one list.
    /// </summary>
    static IEnumerable<(IInventories Inventories, int Part, int Cell)> Slots(IInventories inventories) =>
        inventories.InventoryParts.SelectMany(
            (part, index) => part.Cells.Select((_, cell) => (inventories, index, cell))
        );
}

sealed class SiegeRewardTypes : TypeTable<IReward>
{
    public SiegeRewardTypes() => Add<ShareRevengeInventoryReward>("share_revenge_inventory");
}
