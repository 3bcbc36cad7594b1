using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Items.Storage;

/// <summary>The character's appearance for empty equipment slots.</summary>
public sealed class InventoryView(string id, DataNode node) : Description(id)
{
    public Descriptions<InventoryCellView> Cells { get; } =
        CreateDescriptions<InventoryCellView>(node.TryGetNode("cells"));
}

public sealed class InventoryCellView(string id, DataNode node) : Description(id)
{
    /// <summary>The body part shown while the cell is empty; -1 for none.</summary>
    public int Bodypart { get; } = node.GetInt("bodypart", -1);
}
