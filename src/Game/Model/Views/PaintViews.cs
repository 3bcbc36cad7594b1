using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Views;

/// <summary>A colour that a chest can be given.</summary>
public sealed class ChestPaintView(string id, DataNode node) : Description(id)
{
    static readonly Color32 White = new(255, 255, 255);

    /// <summary>What has to be at hand for it, in the order in which it is shown.</summary>
    public List<PaintAmount> Paints { get; } = node.GetNodeList("paints").ConvertAll(paint => new PaintAmount(paint));

    /// <summary>Of the chest.</summary>
    [DslField("color")]
    public Color32 Color32 { get; } = node.GetColor32("color", White);

    /// <summary>Of the button that chooses it.</summary>
    [DslField("ui_color")]
    public Color UiColor { get; } = node.GetColor32("ui_color", White);
}

public sealed class PaintAmount(DataNode node)
{
    [DslField("paint_id", "inventory_stacks")]
    public string Id { get; } = node.GetString("paint_id");

    public int Count { get; } = node.GetInt("count");
}
