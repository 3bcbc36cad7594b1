/*
 * Removes or relabels the characters stored in a save's locations. An entry has an outer
 * "description_id" and an inner "item" node with "avatar_id" and "behaviour", so each migration
 * has to address the right level. Two classes delete whole entries, and the rest change ids in
 * place. One copies the avatar id over the description id, so what a later match on description
 * ids finds depends on whether it has already run.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>
/// Deletes a character if its description id is in either set or its avatar id is in "avatars"; the
/// "characters" ids are not compared with the avatar id.
/// </summary>
public sealed class RemoveAllAvatarsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly HashSet<string> avatars = node.GetHashSetList("avatars");
    readonly HashSet<string> characters = node.GetHashSetList("characters");

    public override void Migrate(DataNode save)
    {
        foreach (var location in save.Locations())
            location
                .At("characters", "items")
                .RemoveWhere(entry =>
                    characters.Contains(entry.DescriptionId())
                    || avatars.Contains(entry.DescriptionId())
                    || avatars.Contains(entry.At("item").GetString("avatar_id"))
                );
    }
}

/// <summary>Thins out the listed locations, keeping the first "amount" characters that match each rule.</summary>
public sealed class RemoveAvatarsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly List<string> locations = node.GetStringList("locations");
    readonly List<DataNode> rules = node.GetNodeList("avatars");

    public override void Migrate(DataNode save)
    {
        // The version is checked per location: 6 is still thinned, 7 is left alone.
        foreach (
            var location in locations
                .Select(id => save.At("locations", id))
                .Where(location => location.DataVersion() <= 6)
        )
        {
            var entries = location.At("characters", "items");
            // The keys are gathered before the removal starts, so the entries do not change while
            // they are enumerated. Each rule counts on its own: with an amount of 2 and five
            // matches, the last three are removed.
            entries.RemoveKeys([
                .. rules.SelectMany(rule =>
                    entries.Keys.Where(key => Matches(entries.At(key, "item"), rule)).Skip(rule.GetInt("amount"))
                ),
            ]);
        }
    }

    static bool Matches(DataNode character, DataNode rule) =>
        character.GetString("avatar_id") == rule.GetString("avatar")
        && character.GetString("luid") == rule.GetString("luid");
}

/// <summary>Makes each character's avatar id its description id.</summary>
public sealed class RemoveCharacterDescriptionMigration(DataNode node, MigrationContext context)
    : Migration(node, context)
{
    public override void Migrate(DataNode save)
    {
        // An empty avatar id is skipped, as copying it would blank the description id.
        foreach (var entry in save.Characters())
            if (entry.At("item").GetString("avatar_id") is not "" and var avatar)
                entry["description_id"] = avatar;
    }
}

/// <summary>
/// Maps both ids through one table but looks each up separately, so an entry may have just one of
/// them changed.
/// </summary>
public sealed class ReplaceAvatarIdsMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly DataNode replacers = node.GetNode("replacers");

    public override void Migrate(DataNode save)
    {
        foreach (var entry in save.Characters())
        {
            if (replacers.ContainsKey(entry.DescriptionId()))
                entry["description_id"] = replacers.GetString(entry.DescriptionId());
            entry.At("item").ReplaceId("avatar_id", replacers);
        }
    }
}

/// <summary>Replaces behaviour ids. The empty id matches characters that have no behaviour.</summary>
public sealed class ReplaceBehavioursMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly DataNode replacers = node.GetNode("replacers");

    public override void Migrate(DataNode save)
    {
        foreach (var character in save.Characters().Select(entry => entry.At("item")))
            if (replacers.TryGetValue(character.GetString("behaviour"), out var behaviour))
                character["behaviour"] = behaviour;
    }
}
