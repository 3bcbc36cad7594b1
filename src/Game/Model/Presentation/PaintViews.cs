using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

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

/// <summary>A paint pattern that can be bought for a vehicle.</summary>
public sealed class PaintPatternDescription(string id, DataNode node) : Description(id)
{
    [DslField("unlock_flag")]
    public string RequirementFlag { get; } = node.GetString("unlock_flag");

    public IPrice Price { get; } = node.GetDescription<IPrice>("price");
}

/// <summary>Display data of a vehicle's paint pattern.</summary>
public sealed class PaintPatternView(string id, DataNode node) : Description(id)
{
    public List<PaintAmount> Paints { get; } = node.GetNodeList("paints").ConvertAll(paint => new PaintAmount(paint));

    public string TextureKey { get; } = node.GetString("texture_key");

    [DslField(type: "sprites")]
    public string Icon { get; } = node.GetString("icon");

    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    [DslField("description", "terms")]
    public string PaintDescription { get; } = node.GetString("description");

    [DslField(type: "terms")]
    public string ShortName { get; } = node.GetString("short_name");
}
