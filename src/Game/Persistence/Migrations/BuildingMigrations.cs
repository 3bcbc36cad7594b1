/*
 * Rewrites placed structures in a save by editing each entry's "description_id" and, in some
 * cases, the "building" node beside it. The classes differ in which entries they pick and in how
 * much building state survives: a plain rename leaves it alone, while others reset it, clear the
 * rotation or flag it as broken. Some write ids that another one looks for, so the order in which
 * they run affects the result.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Turns seasonal furniture into junk heaps.</summary>
public sealed class RemoveChristmasBuildingsMigration(DataNode node, MigrationContext context)
    : Migration(node, context)
{
    readonly HashSet<string> items = node.GetHashSetList("items");

    public override void Migrate(DataNode save)
    {
        // The version is checked per location, so one save can hold both converted and untouched
        // locations: version 4 is processed, 5 is not.
        var furniture = save.Locations().Where(location => location.DataVersion() < 5).SelectMany(SaveTree.Furniture);
        foreach (var entry in furniture.Where(entry => items.Contains(entry.DescriptionId())))
        {
            entry["description_id"] = "furniture_junk_heap";
            entry.ResetBuilding();
        }
    }
}

/// <summary>Turns randomly chosen spikes at home into junk heaps until the limit is met.</summary>
public sealed class RemoveSpikesMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    const int MaxSpikes = 300;

    public override void Migrate(DataNode save)
    {
        var home = save.At("locations", "home");
        if (home.DataVersion() > 3)
            return;
        // Shuffling before skipping makes the survivors a random choice: with 340 spikes, 40 are
        // converted, and with 300 or fewer nothing changes.
        foreach (
            var entry in home.Furniture()
                .Where(entry => entry.DescriptionId() == "furniture_spikes")
                .Shuffle()
                .Skip(MaxSpikes)
        )
        {
            entry["description_id"] = "furniture_junk_heap";
            entry.At("building")["rotation"] = 0L;
        }
    }
}

/// <summary>
/// Renames by the record's map in every location, whatever its version, and leaves the building
/// state as it is.
/// </summary>
public sealed class RenameFurnitureDescriptionsMigration(DataNode node, MigrationContext context)
    : Migration(node, context)
{
    readonly DataNode replacers = node.GetNode("replacers");

    public override void Migrate(DataNode save)
    {
        foreach (var entry in save.Locations().SelectMany(SaveTree.Furniture))
            entry.ReplaceId("description_id", replacers);
    }
}

/// <summary>Swaps furniture kinds, keeping only the position.</summary>
public sealed class ReplaceFurnitureBuildingsMigration(DataNode node, MigrationContext context)
    : Migration(node, context)
{
    readonly DataNode replacers = node.GetNode("buildings");

    public override void Migrate(DataNode save)
    {
        foreach (var entry in save.Locations().SelectMany(SaveTree.Furniture))
            if (entry.ReplaceId("description_id", replacers))
                entry.ResetBuilding();
    }
}

/// <summary>Replaces the dedicated ruin kinds with regular structures that are flagged as broken.</summary>
public sealed class ReplaceBrokenBuildingsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    /// <summary>
    /// Heaps written by the junk heap migrations above match here too if this runs after them, and
    /// become broken spikes.
    /// </summary>
    static readonly DataNode Replacers = new()
    {
        ["broken_wall"] = "simple",
        ["broken_door"] = "door",
        ["furniture_junk_heap"] = "furniture_spikes",
    };

    public override void Migrate(DataNode save)
    {
        // Walls and furniture are stored apart but share one map; an entry without a match gets no
        // flag.
        foreach (var location in save.Locations())
        foreach (var entry in location.At("builder").Entries("walls").Concat(location.Furniture()))
            if (entry.ReplaceId("description_id", Replacers))
                entry.At("building")["broken"] = true;
    }
}
