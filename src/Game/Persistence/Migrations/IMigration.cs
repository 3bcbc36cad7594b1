using Emberhold.Framework.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>
/// Upgrades a save from an older game version before any model is built from it. Implementations have a constructor
/// that takes their record and a <see cref="MigrationContext"/>.
/// </summary>
public interface IMigration
{
    /// <summary>Edits the save in place.</summary>
    /// <param name="save">Root node, containing all sections.</param>
    void Migrate(DataNode save);
}

public sealed record MigrationContext(References References, ITsNow TsNow);
