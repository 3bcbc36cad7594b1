/*
 * Corrects what a player has earned: experience, research points, starting perks and the tutorial.
 * The four migrations are independent of each other, and each starts with a guard, such as a data
 * version, a marker resource or a flag, that decides whether the save still needs the change.
 * Research points are computed from experience, so a migration that changes experience affects
 * them only if it runs earlier.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Adds the bonus of the highest experience bracket that the player has reached.</summary>
public sealed class ExperienceMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    /// <summary>
    /// Rows must be sorted by rising threshold, because the number of rows reached is used below as
    /// a position in the table.
    /// </summary>
    readonly List<(double Threshold, double Bonus)> table = node.GetTypedList<List<object?>>("table")
        .ConvertAll(row => (RawValue.ToDouble(row[0]), RawValue.ToDouble(row[1])));

    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        var resource = player.At("resources", "experience");
        var experience = resource.GetDouble("experience");
        // With thresholds 0, 100 and 500 and an experience of 250, two rows are reached, so the
        // bonus comes from row 1. If none is reached, the check below avoids an index of -1.
        var reached = table.Count(row => row.Threshold <= experience);
        if (player.DataVersion() <= 0 && reached > 0)
            resource["experience"] = experience + table[reached - 1].Bonus;
    }
}

/// <summary>Recomputes research points: the total for the player's level less the price of bought researches.</summary>
public sealed class ResearchPointsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    /// <summary>
    /// Without a version in the record the default is so high that the guard in Migrate lets
    /// practically any save through.
    /// </summary>
    readonly int version = node.GetInt("version", int.MaxValue);
    readonly List<int> pointsByLevel = node.GetIntList("research_points");

    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        if (player.DataVersion() >= version)
            return;
        var experience = player.At("resources", "experience").GetDouble("experience");
        // Finds the first level that needs more experience than the player has. If levels need 0,
        // 100 and 300, an experience of 150 gives position 2. A result of -1 means that the player
        // is past them all and gets the last entry of the points list.
        var position = Context
            .References.ResourceDescriptions.Get<ExperienceResourceDescription>("experience")
            .Levels.FindIndex(level => level.ExperienceAmount > experience);
        long points = position < 0 ? pointsByLevel[^1] : pointsByLevel[position];
        var researches = player.At("researches", "researches");
        foreach (var id in researches.Keys.Where(id => researches.GetNode(id).GetBool("is_bought")))
            if (Context.References.Researches.GetValueOrDefault(id)?.Price is ResourcePrice price)
                points -= price.Amount;
        player.Ensure("resources", "research_points")["amount"] = points;
    }
}

/// <summary>Grants and slots the two starting perks.</summary>
public sealed class InitPlayerPerksMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        // This resource serves as a marker: an amount of 1 or more means that the perks need no
        // migration.
        if (player.At("resources", "fix_migration_perks").GetDouble("amount") >= 1)
            return;
        Grant(player, "auto_mode_perk", "left");
        Grant(player, "stealth_mode_perk", "right");
    }

    static void Grant(DataNode player, string perkId, string slotId)
    {
        var perk = player.Ensure("perks", perkId);
        var slots = player.Ensure("perk_slots");
        // A perk that already has a grade is left alone along with its slot. Otherwise the perk
        // takes the slot over, whatever was in it.
        if (perk.GetInt("current_grade") != 0)
            return;
        perk["current_grade"] = 1L;
        var slot = slots.Ensure(slotId);
        slot["current_perk"] = perkId;
        slot["cooldown_ts"] = 0L;
    }
}

/// <summary>Marks the tutorial as done for players who are already past it.</summary>
public sealed class TutorialMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly List<string> triggers = node.GetStringList("triggers");
    readonly List<string> quests = node.GetStringList("quests");
    readonly List<string> flags = node.GetStringList("flags");
    readonly int minExperience = node.GetInt("min_experience");
    readonly bool requireFirstStep = node.GetBool("require_tutorial_step_1_trigger", true);

    public override void Migrate(DataNode save)
    {
        if (!ShouldMigrate(save))
            return;
        var player = save.Ensure("player");
        var savedFlags = player.GetStringList("bool_flags");
        // Keeps the saved flags in their order and appends only those missing, so no flag is added
        // twice.
        player["bool_flags"] = new List<object?>([.. savedFlags, .. flags.Except(savedFlags)]);
        var savedQuests = player.Ensure("quests");
        foreach (var quest in quests.Select(id => savedQuests.Ensure(id)))
        {
            quest["completed"] = true;
            quest["activated"] = true;
        }
        var homeTriggers = save.Ensure("locations", "home", "triggers");
        foreach (var id in triggers)
            homeTriggers[id] = true;
    }

    /// <summary>
    /// All three conditions must hold. A minimum experience of 0 or less switches the last one off,
    /// and the record can waive the first-step trigger.
    /// </summary>
    bool ShouldMigrate(DataNode save) =>
        !save.At("player").GetStringList("bool_flags").Contains("tutorial_complete")
        && (!requireFirstStep || save.At("locations", "home", "triggers").GetBool("tutorial_step_1"))
        && (
            minExperience <= 0 || save.At("player", "resources", "experience").GetDouble("experience") >= minExperience
        );
}
