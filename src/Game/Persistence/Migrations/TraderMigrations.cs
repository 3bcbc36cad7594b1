/*
 * Rewrites trader data inside the save tree in place, through two separate migrations. One deletes
 * fixed entries from the location that the trader's map event points to; the other reshapes the
 * recipe prices and reward.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Removes the parked bike and the seasonal traders from the trader's location.</summary>
public sealed class TraderLocationMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    public override void Migrate(DataNode save)
    {
        var id = save.At("player", "global_map", "events", "trader").GetString("map_location_id");
        var location = save.At("locations", id);
        // Versions up to 2 are cleaned, 3 and later stay untouched; without an id there is no
        // location to look in.
        if (id == "" || location.DataVersion() > 2)
            return;
        location.At("transports", "items").RemoveWhere(entry => entry.At("item").GetString("id") == "bike_0");
        location
            .At("characters", "items")
            .RemoveWhere(entry =>
                entry.GetString("avatar_id") is "halloween_event_trader_zombie_pet" or "halloween_trader"
            );
    }
}

/// <summary>Converts the trader's [item, amount] pairs to stack records.</summary>
public sealed class TraderRecipesFormatMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    public override void Migrate(DataNode save)
    {
        var trader = save.At("player", "trader");
        // An empty trader node stays empty: no price list or reward is added to it.
        if (trader.Count == 0)
            return;
        var prices = trader.GetOrCreateListNode("recipe_prices");
        for (var i = 0; i < prices.Count; i++)
            prices[i] = ToRecord(prices.GetArray(i));
        trader["recipe_reward"] = ToRecord(trader.GetArray("recipe_reward"));
    }

    /// <summary>
    /// Reads index 0 and 1, so a shorter list throws. For example, ["wood", 5] becomes stack_id
    /// "wood", amount 5, durability 0.
    /// </summary>
    static DataNode ToRecord(List<object?> pair) =>
        new()
        {
            ["type"] = "durability",
            ["stack_id"] = pair[0],
            ["amount"] = pair[1],
            ["durability"] = 0L,
        };
}
