/*
 * Reads the display side of a healer offer from data: how long it stays open, and the texts, image
 * and effect duration of each item.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Healing;

public sealed class HealerView(string id, DataNode node) : Description(id)
{
    /// <summary>Seconds for which an offer stays open.</summary>
    public double Duration { get; } = node.GetDouble("duration");

    /// <summary>In the order of the healer's items.</summary>
    public List<HealerItemView> Items { get; } =
    [.. node.GetNodeList("items").Select(item => new HealerItemView(item))];
}

/// <summary>
/// Matched to a healer item by position alone, since it has no id. Inserting or moving an entry in
/// only one of the two lists would show the wrong texts for a remedy.
/// </summary>
public sealed class HealerItemView(DataNode node)
{
    [DslField(type: "terms")]
    public string NameId { get; } = node.GetString("name_id");

    [DslField(type: "terms")]
    public string TextId { get; } = node.GetString("text_id");

    [DslField(type: "terms")]
    public string EffectTextId { get; } = node.GetString("effect_text_id");

    [DslField(type: "terms")]
    public string EffectDescriptionId { get; } = node.GetString("effect_description_id");

    [DslField(type: "sprites")]
    public string Image { get; } = node.GetString("image");

    /// <summary>Seconds that the effect lasts.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IAmount Duration { get; } = node.GetAmount("duration", 1);
}
