/*
 * Generic edits that are described wholly by their record: empty a node, remove a key or set a
 * value at a path. Paths come either as a list or as a dotted string, split once when the
 * migration is built.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Empties the node at a path, except for the excluded keys.</summary>
public sealed class CleanNodeMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly string[] path = [.. node.GetStringList("path").Distinct()];
    readonly HashSet<string> exclude = node.GetHashSetList("exclude");

    public override void Migrate(DataNode save)
    {
        var target = save.Ensure(path);
        target.RemoveKeys(target.Keys.Except(exclude));
    }
}

public sealed class RemoveKeyMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly string[] path = node.GetString("path").Split('.');

    /// <summary>
    /// For "a.b.c" the parent is a, b and the key is c. A path without a dot leaves the parent
    /// empty and removes the key from the save's root.
    /// </summary>
    public override void Migrate(DataNode save) => save.At(path.AsSpan(..^1)).Remove(path[^1]);
}

public sealed class SetNodeMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly string[] path = [.. node.GetStringList("path").Distinct()];
    readonly string key = node.GetString("key");
    readonly DataNode value = node.At("node");

    /// <summary>
    /// The copy keeps later edits of the save away from the record's own node.
    /// </summary>
    public override void Migrate(DataNode save) => save.Ensure(path)[key] = value.Copy();
}

public sealed class SetPathValueMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly string[] path = node.GetString("path").Split('.');

    // Taken from a copy, so that later edits of the save cannot reach the static data.
    readonly object? value = node.Copy()["value"];

    public override void Migrate(DataNode save) => save.Ensure(path.AsSpan(..^1))[path[^1]] = value;
}
