using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>
/// Brings a save up to date. The static data lists all migrations there ever were, in order; the save counts how many of
/// them it has been through.
/// </summary>
public sealed class PlayerMigrationManager(References references, ITsNow tsNow)
{
    const string VersionKey = "raw_data_version";

    /// <summary>
    /// Edits the save in place. What fails throws, and leaves a save that must not be used.
    /// </summary>
    /// <returns>False when a newer version of the game wrote the save, which is then left as it is.</returns>
    public bool Migrate(DataNode save)
    {
        var context = new MigrationContext(references, tsNow);
        var items = references.Migrations.GetNode("0").GetNodeList("items");
        var player = save.GetNode("player");
        var version = player.GetInt(VersionKey);
        if (version > items.Count)
            return false;
        foreach (var item in items[version..])
            FactoryManager.Factory.Build<IMigration>(item.GetString("type"), item, context).Migrate(save);
        player[VersionKey] = (long)items.Count;
        return true;
    }
}
