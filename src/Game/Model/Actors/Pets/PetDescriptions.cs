using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Actors.Pets;

/// <summary>A bonus that a companion pet grants its owner.</summary>
public sealed class PetPerkDescription(string id, DataNode node) : Description(id)
{
    public IReward ApplyReward { get; } = node.TryGetDescription<IReward>("apply_reward");

    /// <summary>Reverts <see cref="ApplyReward"/>.</summary>
    public IReward CancelReward { get; } = node.TryGetDescription<IReward>("cancel_reward");
}

/// <summary>Pet food, keyed by item id. Values are per unit.</summary>
public sealed class PetFeedItemDescription(string id, DataNode node) : Description(id)
{
    public IAmount Feed { get; } = node.GetAmount("feed", 0);

    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");
}

/// <summary>An egg, keyed by item id.</summary>
public sealed class PetEggItemDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Food required to hatch.</summary>
    public IAmount Feed { get; } = node.GetAmount("feed", 0);

    /// <summary>Durability during incubation.</summary>
    public IAmount Durability { get; } = node.GetAmount("durability", 0);

    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");

    public IReward BornReward { get; } = node.TryGetDescription<IReward>("born_reward");

    /// <summary>Additionally awarded when the player pays to skip the wait; receives the "coins" argument.</summary>
    public IReward SkipBornAnalyticsReward { get; } = node.TryGetDescription<IReward>("skip_born_analytics_reward");

    public IReward BornAnalyticsReward { get; } = node.TryGetDescription<IReward>("born_analytics_reward");

    [DslField(type: "inventory_stacks")]
    public string PetId { get; } = node.GetString("pet_id");
}

public sealed class PetColorDescription(string id, DataNode node) : Description(id)
{
    public bool IsRare { get; } = node.GetBool("is_rare");
}

public sealed class PetColorViewDescription(string id, DataNode node) : Description(id)
{
    public string Rarity { get; } = node.GetString("rarity", "common");

    /// <summary>Index into the body's materials.</summary>
    [DslField("index")]
    public int MaterialIndex { get; } = node.GetInt("index");

    [DslField(type: "sprites")]
    public string AdultIconId { get; } = node.GetString("adult_icon_id");

    [DslField("child_icon_id", "sprites")]
    public string PuppyIconId { get; } = node.GetString("child_icon_id");

    /// <summary>Parsed from an HTML hex code or colour name; black if invalid.</summary>
    public Color Color { get; } = ParseColor(node.GetString("color"));

    static Color ParseColor(string text) =>
        Color32.TryParseHex(text.AsSpan().TrimStart('#'), out var color) ? color
        : System.Drawing.Color.FromName(text) is { A: 255 } named ? new Color32(named.R, named.G, named.B)
        : Color.Black;
}

/// <summary>Suggested names for a new pet.</summary>
public sealed class PetNamesViewDescription(DataNode node)
{
    [DslField("female", "terms")]
    public List<string> FemaleNames { get; } = node.GetStringList("female");

    [DslField("male", "terms")]
    public List<string> MaleNames { get; } = node.GetStringList("male");
}
