using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Inventories;

/// <summary>How a character looks where it wears nothing.</summary>
public sealed class InventoryView(string id, DataNode node) : Description(id)
{
    public Descriptions<InventoryCellView> Cells { get; } =
        CreateDescriptions<InventoryCellView>(node.TryGetNode("cells"));
}

public sealed class InventoryCellView(string id, DataNode node) : Description(id)
{
    /// <summary>The part of the body to show as long as the cell is empty; -1 for none.</summary>
    public int Bodypart { get; } = node.GetInt("bodypart", -1);
}
