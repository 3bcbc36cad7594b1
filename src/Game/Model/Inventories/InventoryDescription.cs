using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Inventories;

/// <summary>The cells of one part of an inventory, in their order.</summary>
public sealed class InventoryDescription(string id, DataNode node) : Description(id)
{
    public Descriptions<InventoryCellDescription> Cells { get; } =
        CreateTypedDescriptions<InventoryCellDescription>(node.GetNode("cells"));
}

public class InventoryCellDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>The player may put something here himself.</summary>
    [DslField("writable")]
    public bool IsWritable { get; } = node.GetBool("writable", true);

    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}
