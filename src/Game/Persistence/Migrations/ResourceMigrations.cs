/*
 * Edits resource amounts and stored times in the raw save, driven by each migration's
 * configuration. The classes are independent and share only the navigation helpers. The choice
 * between those matters: At on a missing resource gives a detached node, so the write is lost,
 * while Ensure creates the entry.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Model;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Renames resources of the player, the vehicles and the locations.</summary>
public sealed class RenameResourceKeysMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly DataNode replacers = node.GetNode("replacers");

    public override void Migrate(DataNode save)
    {
        var player = save.At("player");
        // A missing "resources" section yields a detached node, so owners without one pass through
        // unchanged.
        foreach (var owner in player.At("transport").Children().Prepend(player).Concat(save.Locations()))
            owner.At("resources").RenameKeys(replacers);
    }
}

/// <summary>
/// Deletes the listed entries whole instead of setting their amounts to 0. Resources of vehicles
/// and locations are not touched.
/// </summary>
public sealed class RemovePlayerResourcesMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly List<string> resources = node.GetStringList("resources");

    public override void Migrate(DataNode save) => save.GetNode("player").At("resources").RemoveKeys(resources);
}

/// <summary>Overwrites resources that the player already has.</summary>
public sealed class SetPlayerResourcesMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly DataNode amounts = node.GetNode("resources");

    public override void Migrate(DataNode save)
    {
        var resources = save.GetNode("player").At("resources");
        // At, not Ensure, is what limits this to resources the player has: for others the amount
        // lands on a detached node.
        foreach (var id in amounts.Keys)
            resources.At(id)["amount"] = amounts.GetDouble(id);
    }
}

/// <summary>Resets a resource whose amount is out of range.</summary>
public sealed class ConditionalChangePlayerResource(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly string id = node.GetString("resource");
    readonly double newAmount = node.GetDouble("set_resource_amount");
    readonly DataNode range = node.GetNode("resource_checker");

    public override void Migrate(DataNode save)
    {
        var resource = save.GetNode("player").At("resources", id);
        var amount = resource.GetDouble("amount");
        // Both bounds are allowed values. With a range of 0 to 100, an amount of 100 stays and 101
        // is replaced.
        if (amount < range.GetDouble("min") || amount > range.GetDouble("max"))
            resource["amount"] = newAmount;
    }
}

/// <summary>Converts game times into times of the play clock.</summary>
public sealed class PlayTimeMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    /// <summary>
    /// The last segment names the field and the ones before it lead to its owner: "a.b.c" is field
    /// c of node a.b.
    /// </summary>
    readonly List<string[]> paths = node.GetStringList("paths").ConvertAll(static path => path.Split('.'));

    public override void Migrate(DataNode save)
    {
        var player = save.At("player");
        var savedAt = player.GetDouble("last_save_ts");
        // The gap between the two clocks at the last save. Saved at 1000 with a play time of 700,
        // the lag is 300, and a stored 900 becomes 600. It is taken once, before any path is
        // rewritten.
        var lag = savedAt - Player.GetPlayTs(player, savedAt);
        foreach (var path in paths)
        {
            var owner = player.At(path.AsSpan(..^1));
            // Zero and negative times are left as they are.
            if (owner.GetDouble(path[^1]) is > 0 and var ts)
                owner[path[^1]] = ts - lag;
        }
    }
}

/// <summary>Sets each listed resource to the total boost from the perks of the player's active pets.</summary>
public sealed class RecountPetPerkBoostsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    static readonly string[] PetGroups = ["pets_walk_around", "pets_with_you"];

    readonly List<string> resources = node.GetStringList("resources");
    readonly DataNode perks = node.At("perks");

    public override void Migrate(DataNode save)
    {
        var player = save.At("player");
        // Distinct is needed because ToDictionary throws on a repeated key. Starting at 0 means
        // that a resource without any boost is written as 0.
        var sums = resources.Distinct().ToDictionary(id => id, _ => 0.0);
        var pets = PetGroups.SelectMany(group => player.At("player_inventories", group).Cells());
        // A perk counts once for each time a pet lists it, and an unknown perk adds nothing. Each
        // resource that a perk boosts must be in the configured list, or the lookup in sums
        // throws.
        foreach (
            var boosts in pets.SelectMany(pet => pet.At("stack").GetStringList("perks")).Select(id => perks.At(id))
        )
        foreach (var id in boosts.Keys)
            sums[id] += boosts.GetDouble(id);
        foreach (var id in resources)
            player.Ensure("resources", id)["amount"] = sums[id];
    }
}
