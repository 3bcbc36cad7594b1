/*
 * Recomputes stats that the save stores as finished numbers, using equipment, active states and
 * configured tables. Each migration works alone on the raw save, and some also cover the
 * characters in locations. Equipment cell 0 is read as the weapon and cell 2 as the boots. Where a
 * stat is reached through At alone, a missing one is not created; Ensure marks the places that do
 * create it.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Recomputes the player's speed stats from equipment and active states.</summary>
public sealed class MoveSpeedModifierRecountMigration(DataNode node, MigrationContext context)
    : Migration(node, context)
{
    /// <summary>
    /// Factors multiply when several states are active: 4 with stealth and freezing gives 4 × 0.363
    /// × 0.3, about 0.436.
    /// </summary>
    static readonly (string State, float Factor)[] Slowdowns =
    [
        ("player_stealth", 0.363f),
        ("exosuit", 0.6f),
        ("freezing", 0.3f),
    ];

    readonly DataNode weapons = node.At("weapons");
    readonly DataNode boots = node.At("boots");

    public override void Migrate(DataNode save)
    {
        var character = save.GetNode("player").At("character");
        var weapon = character.EquipmentCells().At("0");
        // Bonuses are added to a base of 1, so 0.1 from the weapon and 0.05 from the boots give
        // 1.15.
        var modifier = WeaponBonus(weapon) + 1 + boots.GetFloat(character.EquipmentCells().At("2").StackId());
        character.At("stats", "move_speed_modifier")["amount"] = (double)modifier;

        var speed = weapon.StackId() == "minigun" ? 2.0 : 4.0;
        foreach (var (state, factor) in Slowdowns)
            if (character.IsActive(state))
                speed *= factor;
        // Applies on top of any slowdowns above, from an amount of exactly 100 upwards.
        if (character.At("stats", "defecate").GetDouble("amount") >= 100)
            speed *= 0.275f;
        character.At("stats", "move_speed")["amount"] = speed;
    }

    /// <summary>
    /// Each character of the stack's "slots" string is a module, looked up in the table for its own
    /// position: "AB" adds A from slot 0 and B from slot 1 to the base. The configured list must
    /// have at least as many slots as the string has characters, or the index throws.
    /// </summary>
    float WeaponBonus(DataNode cell)
    {
        if (!weapons.ContainsKey(cell.StackId()))
            return 0;
        var weapon = weapons.GetNode(cell.StackId());
        var bonus = weapon.GetFloat("base");
        var slots = weapon.GetNodeList("slots");
        var modules = cell.At("stack").GetString("slots");
        for (var i = 0; i < modules.Length; i++)
            bonus += slots[i].GetFloat(modules[i].ToString());
        return bonus;
    }
}

/// <summary>Recomputes every character's maximum move blend.</summary>
public sealed class RecountCharactersMoveSpeedMigration(DataNode node, MigrationContext context)
    : Migration(node, context)
{
    readonly DataNode baseSpeeds = node.GetNode("avatars");

    public override void Migrate(DataNode save)
    {
        var player = save.At("player", "character");
        var isSlowed = player
            .At("effects")
            .GetNodeList("effects")
            .Any(effect => effect.GetString("id") == "move_deceleration");
        // The player's blend depends only on the deceleration effect, not on the stored speed.
        SetBlend(player, isSlowed ? 0.5 : 1);
        foreach (var character in save.Characters().Select(entry => entry.At("item")))
        {
            var avatar = character.GetString("avatar_id");
            // Characters without a configured base or a stored speed keep their present blend.
            if (!baseSpeeds.ContainsKey(avatar) || !character.At("stats").ContainsKey("move_speed"))
                continue;
            var speed = character.At("stats", "move_speed").GetDouble("amount");
            // Takes the stealth slowdown back out, so that sneaking does not lower the maximum. A
            // speed of 1.452 becomes 4, and with a base of 4 the blend is 1. The number must stay
            // equal to the stealth factor in Slowdowns.
            if (character.IsActive("player_stealth"))
                speed /= 0.363;
            var baseSpeed = baseSpeeds.GetFloat(avatar);
            // A base of 0 gives a blend of 0 instead of a division by zero.
            SetBlend(character, baseSpeed == 0 ? 0 : speed / baseSpeed);
        }
    }

    static void SetBlend(DataNode character, double blend) =>
        character.At("stats").Ensure("maximum_move_blend")["amount"] = blend;
}

/// <summary>
/// Makes the heavyload state follow the weapon in both directions: on with a minigun in cell 0, off
/// with anything else.
/// </summary>
public sealed class RepairHeavyloadMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    public override void Migrate(DataNode save)
    {
        var character = save.GetNode("player").At("character");
        character.At("states", "heavyload")["activated"] = character.EquipmentCells().At("0").StackId() == "minigun";
    }
}

/// <summary>Recomputes the player's warmth from the worn items.</summary>
public sealed class WarmModifierMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    /// <summary>
    /// When no version is configured, the default keeps the check in Migrate from skipping ordinary
    /// saves.
    /// </summary>
    readonly int version = node.GetInt("version", int.MaxValue);
    readonly DataNode modifiers = node.GetNode("modifiers");

    public override void Migrate(DataNode save)
    {
        var player = save.GetNode("player");
        if (player.DataVersion() >= version)
            return;
        // The sum replaces the old value, so a player wearing nothing gets 0.
        player.Ensure("character", "stats", "warm_modifier")["amount"] = player
            .At("character", "equip")
            .Cells()
            .Where(cell => cell.StackId() != "")
            .Sum(cell => modifiers.GetDouble(cell.StackId()));
    }
}

/// <summary>Resets the listed stats to the avatars' base values.</summary>
public sealed class ResetStatsToDefaultMigration : Migration
{
    const string TargetPlayerOnly = "player";
    const string TargetMobsOnly = "mobs";
    const string TargetBoth = "both";
    /// <summary>
    /// Same text as TargetPlayerOnly but a different thing: this is a key into the avatars, that
    /// one a configuration value.
    /// </summary>
    const string PlayerAvatarId = "player";

    readonly string target;
    readonly List<string> statIds;

    public ResetStatsToDefaultMigration(DataNode node, MigrationContext context)
        : base(node, context)
    {
        target = node.GetString("target", TargetBoth);
        statIds = node.GetStringList("stats");
        // Fails on construction, before Migrate can touch a save.
        if (target is not (TargetPlayerOnly or TargetMobsOnly or TargetBoth))
            throw new ArgumentException(
                $"ResetStatsToDefaultMigration: unknown target '{target}', expected 'player', 'mobs' or 'both'."
            );
    }

    public override void Migrate(DataNode save)
    {
        // Reset skips stats that a character lacks, so a misspelt id would otherwise pass
        // unnoticed. Checking first also stops the run before anything is changed.
        if (statIds.Find(id => !IsKnownStat(id)) is { } unknown)
            throw new InvalidOperationException(
                $"ResetStatsToDefaultMigration: stat '{unknown}' is not defined by any avatar (likely a config typo)."
            );
        if (target != TargetMobsOnly)
            Reset(save.At("player", "character"), PlayerAvatarId);
        if (target == TargetPlayerOnly)
            return;
        foreach (var entry in save.Characters())
        {
            var character = entry.At("item");
            // The entry's description id is preferred as the avatar; the character's own avatar id
            // serves only when that is empty.
            Reset(character, entry.DescriptionId() is not "" and var id ? id : character.GetString("avatar_id"));
        }
    }

    bool IsKnownStat(string id) => Context.References.Avatars.Values.Any(avatar => avatar.Stats.ContainsKey(id));

    /// <summary>
    /// Throws instead of falling back to a number, since IsKnownStat only shows that some avatar
    /// has the stat, not that this one does.
    /// </summary>
    double ResolveDefault(string avatarId, string id) =>
        Context.References.TryGetAvatarDescription(avatarId, out var avatar)
        && avatar.Stats.TryGetValue(id, out var value)
            ? value
            : throw new InvalidOperationException(
                $"ResetStatsToDefaultMigration: avatar '{avatarId}' has no base for stat '{id}' present in the save."
            );

    void Reset(DataNode character, string avatarId)
    {
        var stats = character.At("stats");
        // Only stats already in the save are reset; none are added.
        foreach (var id in statIds.Where(stats.ContainsKey))
            stats.GetNode(id)["amount"] = ResolveDefault(avatarId, id);
    }
}
