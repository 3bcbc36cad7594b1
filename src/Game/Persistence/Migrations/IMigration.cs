using Emberhold.Framework.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>
/// Edits a save that an older version of the game wrote, before anything is built from it. Each kind has a constructor that
/// takes its record and a <see cref="MigrationContext"/>.
/// </summary>
public interface IMigration
{
    /// <param name="save">The whole save, with its sections.</param>
    void Migrate(DataNode save);
}

public sealed record MigrationContext(References References, ITsNow TsNow);
