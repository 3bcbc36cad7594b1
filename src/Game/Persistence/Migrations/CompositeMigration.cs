/*
 * Builds each child record's migration by its "type" and runs it on the same save in list order,
 * so later steps see the edits of earlier ones.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>Runs several migrations as one version step.</summary>
public sealed class CompositeMigration(DataNode node, MigrationContext context) : Migration(node, context)
{
    readonly List<DataNode> items = node.GetNodeList("items");

    public override void Migrate(DataNode save)
    {
        foreach (var item in items)
            FactoryManager.Factory.Build<IMigration>(item.GetString("type"), item, Context).Migrate(save);
    }
}
