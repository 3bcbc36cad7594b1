using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Items.Storage;

/// <summary>The ordered cells of one inventory part.</summary>
public sealed class InventoryDescription(string id, DataNode node) : Description(id)
{
    public Descriptions<InventoryCellDescription> Cells { get; } =
        CreateTypedDescriptions<InventoryCellDescription>(node.GetNode("cells"));
}

public class InventoryCellDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>True if the player may put items into the cell.</summary>
    [DslField("writable")]
    public bool IsWritable { get; } = node.GetBool("writable", true);

    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}
