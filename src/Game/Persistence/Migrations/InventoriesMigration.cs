/*
 * Walks the inventories of a save and hands their cells to MigrateCell, which a subclass
 * implements to edit a cell in place. Migrate goes through the player's side first and then
 * location by location, and sends what it finds to Walk, which flattens inventories into cells
 * with SaveTree.Cells. Equipment takes a separate route through MigrateEquipment, so that a
 * subclass can leave it out without touching the walk.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Visits every inventory cell in the save.</summary>
public abstract class InventoriesMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    static readonly string[] WorkbenchInventories =
    [
        "input_inventories",
        "output_inventories",
        "fuel_inventories",
        "inventories",
        "feed_inventories",
        "feed_egg_inventories",
        "egg_inventories",
    ];

    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        Walk(player.At("player_inventories").Children());
        Walk(player.At("trader", "inventories"));
        Walk(player.At("transport").Children().Select(vehicle => vehicle.At("inventories")));
        MigrateCharacter(player.At("character"));
        foreach (var location in save.Locations())
        {
            foreach (var entry in location.Entries("characters"))
                MigrateCharacter(entry.At("item"));
            Walk(location.Furniture().SelectMany(FurnitureInventories));
            foreach (var entry in location.Entries("transports"))
                Walk(entry.At("item", "inventories"), entry.At("item", "slots"));
            Walk(location.Entries("loot_objects").Select(entry => entry.At("item", "inventories")));
        }
    }

    protected virtual void MigrateEquipment(DataNode character) => Walk(character.At("equip"));

    protected abstract void MigrateCell(DataNode cell);

    void MigrateCharacter(DataNode character)
    {
        Walk(character.At("inventories"));
        MigrateEquipment(character);
    }

    /// <summary>
    /// The furniture's type in the references, not the shape of the save, decides where its
    /// inventories are looked up. A container yields one node, a workbench yields seven, one for
    /// each key above, and an unlisted type yields none.
    /// </summary>
    IEnumerable<DataNode> FurnitureInventories(DataNode entry) =>
        Context.References.BuilderFurnitures[entry.DescriptionId()].Type switch
        {
            "container" or "gradable_container" or "safe_container" or "dummy" => [entry.At("building", "inventories")],
            "workbench" or "weapon_stand" => WorkbenchInventories.Select(key => entry.At("building", "workbench", key)),
            _ => [],
        };

    /// <summary>
    /// Being a params sequence, the parameter accepts one node, several nodes or a whole query,
    /// which is why the callers above differ in form.
    /// </summary>
    void Walk(params IEnumerable<DataNode> inventories)
    {
        foreach (var cell in inventories.SelectMany(SaveTree.Cells))
            MigrateCell(cell);
    }
}

/// <summary>Removes the listed items from all inventories. Equipment is left alone.</summary>
public sealed class RemoveInventoryItemsMigration(DataNode node, MigrationContext context)
    : InventoriesMigration(node, context)
{
    readonly HashSet<string> items = node.GetHashSetList("items");

    protected override void MigrateEquipment(DataNode character) { }

    protected override void MigrateCell(DataNode cell)
    {
        // Clearing empties the cell but leaves its key in the cell map, so the inventory keeps its
        // layout.
        if (items.Contains(cell.StackId()))
            cell.Clear();
    }
}

/// <summary>
/// Worn equipment is renamed too, because MigrateEquipment is not overridden here.
/// </summary>
public sealed class RenameInventoryStacksMigration(DataNode node, MigrationContext context)
    : InventoriesMigration(node, context)
{
    readonly DataNode replacers = node.GetNode("replacers");

    protected override void MigrateCell(DataNode cell) => cell.ReplaceId("stack_id", replacers);
}

/// <summary>Gives worn-out items one point of durability.</summary>
public sealed class StacksDurabilityMigration(DataNode node, MigrationContext context)
    : InventoriesMigration(node, context)
{
    protected override void MigrateCell(DataNode cell)
    {
        var stack = cell.At("stack");
        // The default of 1 leaves stacks without a durability value alone: a stored 0 becomes 1, a
        // stored 5 stays, and a missing value stays missing.
        if (stack.GetInt("durability", 1) == 0)
            stack["durability"] = 1L;
    }
}
