/*
 * Takes withdrawn items, and in CleanupMigration also whole objects and characters, out of a save.
 * Each migration gathers the cells or inventory nodes it covers, then clears the cells whose stack
 * is no longer allowed, for the most part through ClearItems. They differ in the places they cover
 * and in their version guards, so a new one should be chosen by reach and not by name.
 * RemoveChristmasItemsMigration borrows two helpers of CleanupMigration, so a change to either
 * helper alters both migrations.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Removes withdrawn objects, characters and items. Equipment is left alone.</summary>
public sealed class CleanupMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly HashSet<string> lootObjects = node.GetHashSetList("loot_objects");
    readonly HashSet<string> resourceObjects = node.GetHashSetList("resource_objects");
    readonly HashSet<string> avatars = node.GetHashSetList("avatars");
    readonly HashSet<string> stacks = node.GetHashSetList("stacks");

    public override void Migrate(DataNode save)
    {
        PlayerInventories(save.At("player")).ClearItems(stacks);
        foreach (var location in save.Locations())
        {
            // Withdrawn entries go before the stacks are cleared, so that the inventories visited
            // below are those of entries that stay.
            location.At("loot_objects", "items").RemoveWhere(entry => lootObjects.Contains(entry.DescriptionId()));
            location
                .At("resource_objects", "items")
                .RemoveWhere(entry => resourceObjects.Contains(entry.DescriptionId()));
            // Characters are matched by the avatar id inside their item, unlike the objects above,
            // which are matched by description id.
            location
                .At("characters", "items")
                .RemoveWhere(entry => avatars.Contains(entry.At("item").GetString("avatar_id")));
            LocationInventories(location).ClearItems(stacks);
        }
    }

    /// <summary>The inventories of a location's loot objects, characters and parked vehicles.</summary>
    internal static IEnumerable<DataNode> ObjectInventories(DataNode location) =>
        [
            .. location
                .Entries("loot_objects")
                .Concat(location.Entries("characters"))
                .Concat(location.Entries("transports"))
                .Select(entry => entry.At("item", "inventories")),
            .. location.Entries("transports").Select(entry => entry.At("item", "slots")),
        ];

    /// <summary>
    /// Yields three nodes whatever the furniture is; callers that care about the type check it
    /// first.
    /// </summary>
    internal static IEnumerable<DataNode> WorkbenchInventories(DataNode entry)
    {
        var workbench = entry.At("building", "workbench");
        return
        [
            workbench.At("input_inventories"),
            workbench.At("output_inventories"),
            workbench.At("fuel_inventories"),
        ];
    }

    /// <summary>
    /// Each node returned is a map of inventories, like the character's. That is why
    /// player_inventories, which holds several such maps, contributes its children and not itself.
    /// </summary>
    static IEnumerable<DataNode> PlayerInventories(DataNode player) =>
        [
            player.At("character", "inventories"),
            .. player
                .At("transport")
                .Children()
                .SelectMany(vehicle => new[] { vehicle.At("slots"), vehicle.At("inventories") }),
            .. player.At("player_inventories").Children(),
        ];

    /// <summary>
    /// Takes both the building's own inventories and the workbench ones from all furniture, so the
    /// furniture type need not be looked up in the references.
    /// </summary>
    static IEnumerable<DataNode> LocationInventories(DataNode location) =>
        ObjectInventories(location)
            .Concat(
                location
                    .Furniture()
                    .SelectMany(entry => WorkbenchInventories(entry).Prepend(entry.At("building", "inventories")))
            );
}

/// <summary>Removes the listed items from everything the player owns outside locations.</summary>
public sealed class PlayerRemoveItemsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly HashSet<string> items = node.GetHashSetList("items");

    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        // The limit is inclusive: a save at version 8 is still migrated, one at version 9 is not.
        if (player.DataVersion() > 8)
            return;
        // Unlike the cleanup above, this covers the trader and the equipment the character wears.
        DataNode[] inventories =
        [
            .. player.At("player_inventories").Children(),
            player.At("trader", "inventories"),
            .. player.At("transport").Children().Select(vehicle => vehicle.At("inventories")),
            player.At("character", "inventories"),
            player.At("character", "equip"),
        ];
        inventories.ClearItems(items);
    }
}

/// <summary>Removes seasonal items from locations. The player's own inventories are left alone.</summary>
public sealed class RemoveChristmasItemsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly HashSet<string> items = node.GetHashSetList("items");

    public override void Migrate(DataNode save)
    {
        // Each location is judged by its own data version, so one save can have some locations
        // cleaned and others skipped.
        foreach (var location in save.Locations().Where(location => location.DataVersion() <= 5))
            CleanupMigration
                .ObjectInventories(location)
                .Concat(location.Entries("characters").Select(entry => entry.At("item", "equip")))
                .Concat(location.Furniture().SelectMany(FurnitureInventories))
                .ClearItems(items);
    }

    /// <summary>
    /// Only these two furniture types are searched; the others yield nothing and keep their
    /// contents.
    /// </summary>
    IEnumerable<DataNode> FurnitureInventories(DataNode entry) =>
        Context.References.BuilderFurnitures[entry.DescriptionId()].Type switch
        {
            "container" => [entry.At("building", "inventories")],
            "workbench" => CleanupMigration.WorkbenchInventories(entry),
            _ => [],
        };
}

/// <summary>Removes withdrawn equipment from all characters and reverts its stat bonuses.</summary>
public sealed class RemoveEquipItemsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    /// <summary>
    /// Slots in which an item grants its bonuses. An item found in another slot is cleared without
    /// a change to the stats.
    /// </summary>
    readonly HashSet<string> bonusSlots = node.GetHashSetList("equip_slots");
    readonly List<EquipStackMigrationInfo> rules = node.GetNodeList("items")
        .ConvertAll(rule => new EquipStackMigrationInfo(
            rule.GetString("stack"),
            rule.At("stat_additions"),
            rule.At("stat_multipliers")
        ));

    public override void Migrate(DataNode save)
    {
        MigrateEquipment(save.GetNode("player").At("character"));
        foreach (var entry in save.Characters())
            MigrateEquipment(entry.At("item"));
    }

    void MigrateEquipment(DataNode character)
    {
        var cells = character.EquipmentCells();
        // Clearing a cell changes the cell's own node and not the map of cells, so the keys can be
        // enumerated meanwhile.
        foreach (var key in cells.Keys)
        {
            var cell = cells.GetNode(key);
            // Find returns the first match, so if two rules name the same stack, the later one has
            // no effect.
            if (rules.Find(rule => rule.Stack == cell.StackId()) is not { } rule)
                continue;
            if (bonusSlots.Contains(key))
            {
                // Additions are taken off before the multipliers are divided out, which is the
                // exact reverse of multiplying first and adding second. A base of 100 with a
                // multiplier of 1.2 and an addition of 30 gives 150; here 150 - 30 = 120, and 120
                // / 1.2 = 100. Swapping the two lines would give 95.
                Revert(character, rule.StatAdditions, (amount, addition) => amount - addition);
                Revert(character, rule.StatMultipliers, (amount, multiplier) => amount / multiplier);
            }
            // Must come after the bonuses are reverted only in the sense of one visit: once the
            // cell is empty, a later run finds no rule for it and cannot revert twice.
            cell.Clear();
        }
    }

    /// <summary>
    /// The keys of the bonuses are stat ids. The function receives the current amount first and the
    /// bonus second, and the order matters for both operations used.
    /// </summary>
    static void Revert(DataNode character, DataNode bonuses, Func<double, double, double> revert)
    {
        foreach (var id in bonuses.Keys)
        {
            var stat = character.At("stats").GetNode(id);
            stat["amount"] = revert(stat.GetDouble("amount"), bonuses.GetDouble(id));
        }
    }

    sealed record EquipStackMigrationInfo(string Stack, DataNode StatAdditions, DataNode StatMultipliers);
}

/// <summary>Removes everything except the listed weapons from weapon stands.</summary>
public sealed class WeaponStandRemoveResourcesMigration(DataNode node, MigrationContext context)
    : Migration(node, context)
{
    /// <summary>
    /// A list of what may stay, where the other sets here list what must go. A weapon left out of
    /// it is removed from the stands.
    /// </summary>
    readonly HashSet<string> weapons = node.GetHashSetList("weapons");

    public override void Migrate(DataNode save)
    {
        var cells = save.Locations()
            .SelectMany(SaveTree.Furniture)
            .Where(entry => entry.DescriptionId() == "furniture_weapon_stand")
            .SelectMany(entry =>
                entry.At("building", "workbench", "input_inventories", "0", "inventory", "cells").Children()
            );
        foreach (var cell in cells.Where(cell => !weapons.Contains(cell.StackId())))
            cell.Clear();
    }
}
