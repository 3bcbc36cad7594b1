using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Players.Resources;

/// <summary>Display data of a player resource in prices and rewards.</summary>
public sealed class ResourceViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "sprites")]
    public string Icon { get; } = node.GetString("icon");

    /// <summary>The icon used in prices.</summary>
    [DslField(type: "sprites")]
    public string IconSmall { get; } = node.GetString("icon_small");

    /// <summary>The icon's material; empty for the default.</summary>
    public string Material { get; } = node.GetString("material");

    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    /// <summary>The amount format; empty for plain numbers.</summary>
    public string AmountFormatter { get; } = node.GetString("amount_formatter");
}
