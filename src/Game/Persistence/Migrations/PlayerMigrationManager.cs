using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>
/// Applies pending save migrations. The static data lists all migrations in order, and the save stores how many have
/// been applied.
/// </summary>
public sealed class PlayerMigrationManager(References references, ITsNow tsNow)
{
    const string VersionKey = "raw_data_version";

    /// <summary>Migrates the save in place. If this throws, the save must be discarded.</summary>
    /// <returns>False, leaving the save unchanged, if a newer game version wrote it.</returns>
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
