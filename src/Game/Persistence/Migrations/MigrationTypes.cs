using Emberhold.Game.Core;

namespace Emberhold.Game.Persistence.Migrations;

sealed class MigrationTypes : TypeTable<IMigration>
{
    public MigrationTypes() => Add<CompositeMigration>("composite");
}
