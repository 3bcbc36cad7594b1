/*
 * Changes inventory ids in a save and moves stacks to fit the new layouts. Two migrations only
 * rewrite ids on home furniture. The other two rebuild the character's inventories with the
 * helpers of CharacterInventoryMigration: TakeStacks empties cells into a queue, FillEmptyCells
 * places queued stacks into free cells, and SendToInbox hands over the remainder. One queue lives
 * through a whole Migrate call, so SendToInbox has to come last: a stack still queued after it
 * would be lost.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Replaces the inventory ids of home furniture, using one table per furniture kind.</summary>
public sealed class HomeFurnitureChestMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly DataNode items = node.At("items");

    public override void Migrate(DataNode save)
    {
        foreach (var entry in save.At("locations", "home").Furniture())
        foreach (var part in entry.At("building", "inventories").Children())
            part.ReplaceId("id", items.At(entry.DescriptionId()));
    }
}

/// <summary>Assigns an inventory id to the first part of home furniture.</summary>
public sealed class LocationChestsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly DataNode inventoryIds = node.GetNode("furniture_inventory_association");

    public override void Migrate(DataNode save)
    {
        var home = save.At("locations", "home");
        // The guard reads the data version of the home location, not that of the player.
        if (home.DataVersion() > 0)
            return;
        // Furniture kinds that the table does not name keep the id they have.
        foreach (var entry in home.Furniture().Where(entry => inventoryIds.ContainsKey(entry.DescriptionId())))
            entry.At("building", "inventories", "0")["id"] = inventoryIds.GetString(entry.DescriptionId());
    }
}

/// <summary>Redistributes the character's stacks. Whatever does not fit goes to the inbox.</summary>
public abstract class CharacterInventoryMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    /// <summary>Empties the part's cell map and queues its stacks.</summary>
    protected static void TakeStacks(DataNode cells, Queue<DataNode> stacks)
    {
        foreach (var cell in cells.Children().Where(cell => cell.StackId() != ""))
            stacks.Enqueue(cell);
        // This detaches the cells from the map without emptying them, so the queued nodes keep
        // their contents. It must follow the loop, which still reads the map.
        cells.Clear();
    }

    /// <summary>If not all stacks fit, those that the inbox cannot hold go first.</summary>
    protected void FillEmptyCells(DataNode cells, InventoryDescription description, Queue<DataNode> stacks)
    {
        // The keys come from the description, so a cell that the save does not hold yet counts as
        // free. The list is fixed here, before the loop below starts to fill those cells.
        var empty = description.Cells.Keys.Where(key => cells.At(key).StackId() == "").ToList();
        if (stacks.Count > empty.Count)
        {
            // False sorts before true and the sort is stable. With two free cells and the queue A,
            // B, C, where only B has no inbox id, the order becomes B, A, C, and C is left over.
            // ToList must run before the queue is cleared, or the sort would read an empty queue.
            var ordered = stacks.OrderBy(cell => FindInboxId(cell) is not null).ToList();
            stacks.Clear();
            ordered.ForEach(stacks.Enqueue);
        }
        // Take receives the count once, before the first Dequeue, so the loop ends at the smaller
        // of free cells and stacks and cannot drain an empty queue.
        foreach (var key in empty.Take(stacks.Count))
            cells[key] = stacks.Dequeue();
    }

    /// <summary>
    /// Does not dequeue, so the queue must not be sent twice. A stack without an inbox id is sent
    /// under its own stack id.
    /// </summary>
    protected void SendToInbox(DataNode player, Queue<DataNode> stacks)
    {
        foreach (var cell in stacks)
            player.AddToInbox(
                FindInboxId(cell) ?? cell.StackId(),
                cell.At("stack").GetInt("amount", 1),
                Context.TsNow.Now
            );
    }

    string? FindInboxId(DataNode cell) => Context.References.ShopInboxItemsDescription.FindItemId(cell.StackId());
}

/// <summary>Turns the character's second inventory into a small backpack.</summary>
public sealed class PlayerInventoriesMigration(DataNode node, MigrationContext context)
    : CharacterInventoryMigration(node, context)
{
    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        if (
            player.DataVersion() > 4
            || player.At("character", "inventories").Children().ToList() is not [var main, var second, ..]
        )
            return;
        var inventories = Context.References.Inventories;
        var backpack = inventories["backpack_small"];
        var cells = second.GetNode("inventory").GetNode("cells");
        var stacks = new Queue<DataNode>();
        // The stacks must be taken before the new cells are written below, which would otherwise
        // overwrite them.
        TakeStacks(cells, stacks);
        second["id"] = backpack.Id;
        foreach (var key in backpack.Cells.Keys)
            cells[key] = new DataNode();
        FillEmptyCells(cells, backpack, stacks);
        // Stacks already in the main inventory stay where they are; the backpack's overflow only
        // gets the free cells.
        FillEmptyCells(main.GetNode("inventory").GetNode("cells"), inventories[main.GetString("id")], stacks);
        SendToInbox(player, stacks);
    }
}

/// <summary>Restores a living character whose main inventory was turned into corpse loot.</summary>
public sealed class FixInventoryMigration(DataNode node, MigrationContext context)
    : CharacterInventoryMigration(node, context)
{
    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        var character = player.At("character");
        var main = character.At("inventories", "0");
        if (
            character.At("stats", "health").GetInt("amount") <= 0
            || main.GetString("id") is not ("loot_16" or "loot_24")
        )
            return;
        var stacks = new Queue<DataNode>();
        // What does not fit here stays at the front of the queue and gets the first chance at the
        // backpack's cells.
        Rebuild(main, Context.References.Inventories["character"], stacks);
        var worn = character.EquipmentCells().At("1");
        if (worn.StackId() != "")
            RestoreBackpack(character, worn, stacks);
        SendToInbox(player, stacks);
        character["drop_made"] = false;
    }

    /// <summary>
    /// A backpack whose inventory is known stays on and has its cells rebuilt. Otherwise the worn
    /// cell is cleared, and the item joins the queue if the references still know it.
    /// </summary>
    void RestoreBackpack(DataNode character, DataNode worn, Queue<DataNode> stacks)
    {
        var item = Context.References.Items.GetValueOrDefault(worn.StackId());
        if (item is EquipItemDescription { EquipBehaviour: BackpackEquipBehaviour backpack })
        {
            var part = character.Ensure("inventories", "1");
            if (Context.References.Inventories.TryGetValue(backpack.BackpackInventoryId, out var description))
            {
                Rebuild(part, description, stacks);
                return;
            }
            TakeStacks(part.Ensure("inventory", "cells"), stacks);
        }
        // The copy is needed because the worn cell is cleared right after, which would empty the
        // queued node as well.
        if (item is not null)
            stacks.Enqueue(worn.Copy());
        worn.Clear();
    }

    void Rebuild(DataNode part, InventoryDescription description, Queue<DataNode> stacks)
    {
        part["id"] = description.Id;
        var cells = part.Ensure("inventory", "cells");
        TakeStacks(cells, stacks);
        FillEmptyCells(cells, description, stacks);
    }
}
