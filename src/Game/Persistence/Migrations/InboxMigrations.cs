/*
 * Edits the player's section of a save: it grants inbox items, sets resource amounts, and removes
 * or renames items already in the inbox. The reward contents come from the migration's record,
 * except for the maintenance gift, which is fixed in code. The subscription variant only puts a
 * condition in front of the general reward migration, so a change to the base class also changes
 * what its holders receive.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Sets resource amounts and grants inbox items.</summary>
public class ShopInboxMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly OrderedDictionary<string, int> resources = node.At("inbox_reward").TryGetIntDictionary("resources");
    readonly OrderedDictionary<string, int> single = node.At("inbox_reward").TryGetIntDictionary("single");
    readonly OrderedDictionary<string, int> limited = node.At("inbox_reward").TryGetIntDictionary("limited");

    public override void Migrate(DataNode save)
    {
        var player = save.Ensure("player");
        // Assigns the amount instead of adding it: a player who holds 50 ends up with 20 if the
        // record says 20.
        foreach (var (id, amount) in resources)
            player.Ensure("resources", id)["amount"] = (long)amount;
        // A count of 3 makes three inbox calls of 1 here, while the limited loop below makes a
        // single call with 3.
        foreach (var (id, count) in single)
            for (var i = 0; i < count; i++)
                player.AddToInbox(id, 1);
        foreach (var (id, count) in limited)
            player.AddToInbox(id, count);
    }
}

/// <summary>Compensates holders of the withdrawn subscription.</summary>
public sealed class OldTarvexSubscriptionMigration(DataNode node, MigrationContext context)
    : ShopInboxMigration(node, context)
{
    public override void Migrate(DataNode save)
    {
        if (save.At("player", "resources", "subscription_first").GetInt("amount") > 0)
            base.Migrate(save);
    }
}

/// <summary>Sends a compensation box to the earliest players.</summary>
public sealed class MaintenanceGiftMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    const double FirstLaunchLimit = 1516638938;

    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        // Version 10 still qualifies. A launch time of 0 fails the lower bound, and one equal to
        // the limit fails the upper.
        if (player.DataVersion() <= 10 && player.GetDouble("first_launch_ts") is > 0 and < FirstLaunchLimit)
            player.AddToInbox("compensation_box", 1, Context.TsNow.Now);
    }
}

public sealed class RemoveShopInboxItemsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly HashSet<string> items = node.GetHashSetList("items");

    /// <summary>
    /// The list is created if it is absent, so that the removal has one to work on.
    /// </summary>
    public override void Migrate(DataNode save) =>
        save.GetNode("player")
            .At("shop_inbox")
            .GetOrCreateListNode("items")
            .RemoveAll(entry => items.Contains(((DataNode)entry!).GetString("id")));
}

public sealed class ShopInboxReplaceItemsIdMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly DataNode replacers = node.At("items");

    public override void Migrate(DataNode save)
    {
        foreach (var entry in save.At("player").InboxItems().Cast<DataNode>())
            entry.ReplaceId("id", replacers);
    }
}
