using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Persistence.Migrations;

sealed class MigrationTypes : TypeTable<IMigration>
{
    public MigrationTypes() => Add<CompositeMigration>("composite");
}
