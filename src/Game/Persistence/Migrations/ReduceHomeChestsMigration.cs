/*
 * Shrinks the set of listed home chests in the raw save and finds new places for what they held.
 * Migrate pairs each chest's entry with a view of its inventories, pays compensation, and calls
 * Reduce only when there are too many. Reduce drains the chests into one queue of merged stacks,
 * refills the largest, and upgrades those while stacks remain. What is still queued then goes to
 * the inbox or, failing that, into extra chests. Last, the surviving furniture is renumbered.
 */
using System.Diagnostics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Shop.Inbox;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>
/// Caps the number of chests at home. Their contents are packed into the largest ones, which are upgraded as needed; the
/// rest goes to the inbox.
/// </summary>
public sealed class ReduceHomeChestsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly HashSet<string> chestIds = node.GetHashSetList("chests_to_migrate");
    readonly int maxChestsCount = node.GetInt("max_chests_count");
    readonly DataNode inboxIds = node.At("stack_id_to_inbox_item_id_substitution");
    readonly string compensationFurnitureId = node.GetString("compensation_furniture_id");
    readonly string compensationResourceId = node.GetString("compensation_resource_id");

    ShopInboxItemsDescription Inbox => Context.References.ShopInboxItemsDescription;

    public override void Migrate(DataNode save)
    {
        var (start, allocated) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
        var player = save.GetNode("player");
        var furniture = save.At("locations", "home", "builder", "furnitures");
        var chests = furniture
            .At("items")
            .Children()
            .Where(entry => chestIds.Contains(entry.DescriptionId()))
            .Select(entry => new Chest(
                entry,
                new(entry.GetNode("building").GetNode("inventories"), Context.References)
            ))
            .ToList();
        // Must come before Reduce, which upgrades chests to other ids and moves stacks about, so a
        // later count could differ.
        Compensate(player, chests);
        if (chests.Count > maxChestsCount)
            Reduce(player, furniture, chests);
        Log.Info($"-------MIGRATION TIME ms {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0}");
        Log.Info($"-------MIGRATION ALLOCATION kBytes {(GC.GetAllocatedBytesForCurrentThread() - allocated) / 1000}");
    }

    void Compensate(DataNode player, List<Chest> chests)
    {
        var (id, inboxId) = (compensationFurnitureId, GetInboxId(compensationFurnitureId));
        // One chest placed, two stored in chests, three in the inbox and none carried make 6. That
        // total replaces the resource's old amount; a total of 0 leaves it alone.
        long owned =
            chests.Sum(chest => (chest.Entry.DescriptionId() == id ? 1 : 0) + chest.Inventories.GetStackAmount(id))
            + player
                .At("shop_inbox")
                .GetNodeList("items")
                .Where(entry => entry.GetString("id") == inboxId)
                .Sum(entry => entry.GetInt("count"))
            + new RawInventories(player.At("character", "inventories"), Context.References).GetStackAmount(id);
        if (owned > 0)
            player.Ensure("resources", compensationResourceId)["amount"] = owned;
    }

    void Reduce(DataNode player, DataNode furniture, List<Chest> chests)
    {
        chests =
        [
            .. chests.OrderByDescending(chest => (chest.Inventories.Cells.Count, chest.Inventories.GetStacks().Count)),
        ];
        // Merge reads the lazy sequence to its end, so the contents are copied out before the next
        // step clears the cells.
        var stacks = Merge(chests.SelectMany(chest => chest.Inventories.GetStacks()));
        chests.ForEach(chest => chest.Inventories.Clear());
        var kept = chests[..maxChestsCount];
        // Any stops at the first success, so each round upgrades at most one chest, trying the
        // smallest kept one first, and then fills the new cells.
        do kept.ForEach(chest => chest.Inventories.Fill(stacks));
        while (stacks.Count > 0 && Enumerable.Reverse(kept).Any(TryGradeUp));

        // A chest stays over the limit rather than lose items that the inbox cannot hold.
        var stranded = new Queue<IInventoryStack>(stacks.Where(stack => GetInboxId(stack.Id) is null));
        var surplus = new Queue<Chest>(chests[maxChestsCount..]);
        // The surplus cannot run out: merging adds no stacks and the kept chests are full, so the
        // emptied chests have cells enough. A dequeued chest is no longer surplus and escapes the
        // removal below.
        while (stranded.Count > 0)
            surplus.Dequeue().Inventories.Fill(stranded);
        SendToInbox(player.InboxItems(), stacks.Where(stack => GetInboxId(stack.Id) is not null));

        // Listed before the Clear, because Children reads lazily and would find nothing
        // afterwards.
        var remaining = furniture.At("items").Children().Except(surplus.Select(chest => chest.Entry)).ToList();
        var items = furniture.Ensure("items");
        items.Clear();
        foreach (var entry in remaining)
            items[$"{items.Count}"] = entry;
        furniture["index"] = (long)items.Count;
    }

    /// <summary>
    /// Tops up the last queued stack of an id before queuing another. With a limit of 20, stacks of
    /// 15 and 10 become 20 and 5; a stack emptied by merging is dropped.
    /// </summary>
    static Queue<IInventoryStack> Merge(IEnumerable<IInventoryStack> stacks)
    {
        var merged = new Queue<IInventoryStack>();
        foreach (var same in stacks.GroupBy(stack => stack.Id))
        {
            IInventoryStack? last = null;
            foreach (var stack in same)
            {
                if (last?.CheckMerge(stack) == true)
                    last.Merge(stack);
                if (!stack.IsEmpty)
                    merged.Enqueue(last = stack);
            }
        }
        return merged;
    }

    /// <summary>
    /// Raises the chest by one grade. A grade that adds no cells counts as failure, which is what
    /// lets the loop in Reduce end.
    /// </summary>
    bool TryGradeUp(Chest chest)
    {
        if (
            Context.References.BuilderFurnitures[chest.Entry.DescriptionId()]
            is not GradableContainerFurnitureBuildingDescription current
        )
            return false;
        var next = current.NextGrade.GetBuildingDescription(Context.References);
        var added = Context.References.Inventories[next.Inventory].Cells.Count - chest.Inventories.Cells.Count;
        if (added <= 0)
            return false;
        chest.Entry["description_id"] = next.Id;
        chest.Inventories.AddCells(next.Inventory, added);
        return true;
    }

    /// <summary>
    /// The configured substitution wins over the shop's lookup. Null means that the inbox cannot
    /// hold the stack.
    /// </summary>
    string? GetInboxId(string stackId) => inboxIds.GetString(stackId, Inbox.FindItemId(stackId));

    /// <summary>Also regroups the existing entries by id and fills each up to its group's maximum.</summary>
    void SendToInbox(List<object?> inbox, IEnumerable<IInventoryStack> stacks)
    {
        var groups = inbox
            .Cast<DataNode>()
            .Concat(stacks.Select(ToInboxEntry))
            .GroupBy(entry => entry.GetString("id"))
            .ToList();
        inbox.Clear();
        foreach (var group in groups)
        {
            // An item that the shop does not list gets 0, so nothing is moved between its entries.
            var max = Inbox.Items.ContainsKey(group.Key) ? Inbox.GroupOf(group.Key).MaxAmount : 0;
            DataNode? last = null;
            foreach (var entry in group)
            {
                // With a maximum of 10, a last count of 7 and an entry of 5, 3 move: the last
                // becomes 10 and the entry keeps 2. The lower bound of 0 covers a last entry
                // already over the maximum.
                long moved = last is null ? 0 : Math.Clamp(max - last.GetInt("count"), 0, entry.GetInt("count"));
                if (moved > 0)
                    (last!["count"], entry["count"]) = (last.GetInt("count") + moved, entry.GetInt("count") - moved);
                if (moved == 0 || entry.GetInt("count") > 0)
                    inbox.Add(last = entry);
            }
        }
    }

    DataNode ToInboxEntry(IInventoryStack stack)
    {
        var entry = new DataNode { ["id"] = GetInboxId(stack.Id), ["count"] = (long)stack.GetAmount() };
        if (RawInventories.ToNode(stack).TryGetValue("slots", out var slots))
            entry["slots"] = slots;
        return entry;
    }

    sealed record Chest(DataNode Entry, RawInventories Inventories);
}
