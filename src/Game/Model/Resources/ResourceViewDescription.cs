using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Resources;

/// <summary>How a resource of the player looks and is called where it is paid or won.</summary>
public sealed class ResourceViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "sprites")]
    public string Icon { get; } = node.GetString("icon");

    /// <summary>In prices.</summary>
    [DslField(type: "sprites")]
    public string IconSmall { get; } = node.GetString("icon_small");

    /// <summary>Of the icon; empty for that of all pictures.</summary>
    public string Material { get; } = node.GetString("material");

    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    /// <summary>How amounts of it are written; empty for plain numbers.</summary>
    public string AmountFormatter { get; } = node.GetString("amount_formatter");
}
