using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Migrations;

public abstract class Migration : IMigration
{
    /// <param name="node">The migration's record. Subclasses read their settings from it.</param>
    protected Migration(DataNode node, MigrationContext context) => Context = context;

    protected MigrationContext Context { get; }

    public abstract void Migrate(DataNode save);
}
