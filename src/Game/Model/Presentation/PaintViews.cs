using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

/// <summary>A paint colour for chests.</summary>
public sealed class ChestPaintView(string id, DataNode node) : Description(id)
{
    static readonly Color32 White = new(255, 255, 255);

    /// <summary>The required paints, in display order.</summary>
    public List<PaintAmount> Paints { get; } = node.GetNodeList("paints").ConvertAll(paint => new PaintAmount(paint));

    /// <summary>The chest's colour.</summary>
    [DslField("color")]
    public Color32 Color32 { get; } = node.GetColor32("color", White);

    /// <summary>The colour of the selection button.</summary>
    [DslField("ui_color")]
    public Color UiColor { get; } = node.GetColor32("ui_color", White);
}

public sealed class PaintAmount(DataNode node)
{
    [DslField("paint_id", "inventory_stacks")]
    public string Id { get; } = node.GetString("paint_id");

    public int Count { get; } = node.GetInt("count");
}
