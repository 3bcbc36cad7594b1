using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Pets;

/// <summary>What a pet can do for whoever takes it along.</summary>
public sealed class PetPerkDescription(string id, DataNode node) : Description(id)
{
    public IReward ApplyReward { get; } = node.TryGetDescription<IReward>("apply_reward");

    /// <summary>Takes back what the other one gave.</summary>
    public IReward CancelReward { get; } = node.TryGetDescription<IReward>("cancel_reward");
}

/// <summary>Something that pets eat, by the id of the item. Everything here is for one of it.</summary>
public sealed class PetFeedItemDescription(string id, DataNode node) : Description(id)
{
    public IAmount Feed { get; } = node.GetAmount("feed");

    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");
}

/// <summary>An egg, by the id of the item.</summary>
public sealed class PetEggItemDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Food that it needs until it hatches.</summary>
    public IAmount Feed { get; } = node.GetAmount("feed");

    /// <summary>How much it bears while it is hatched.</summary>
    public IAmount Durability { get; } = node.GetAmount("durability");

    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");

    public IReward BornReward { get; } = node.TryGetDescription<IReward>("born_reward");

    /// <summary>Awarded beside the other when the player paid for not having to wait, and told the "coins".</summary>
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

    /// <summary>Which of the materials of a body it is.</summary>
    [DslField("index")]
    public int MaterialIndex { get; } = node.GetInt("index");

    [DslField(type: "sprites")]
    public string AdultIconId { get; } = node.GetString("adult_icon_id");

    [DslField("child_icon_id", "sprites")]
    public string PuppyIconId { get; } = node.GetString("child_icon_id");

    /// <summary>Written as on web pages: in digits after a #, or by its name. What is no colour is black.</summary>
    public Color Color { get; } = ParseColor(node.GetString("color"));

    static Color ParseColor(string text) =>
        Color32.TryParseHex(text.AsSpan().TrimStart('#'), out var color) ? color
        : System.Drawing.Color.FromName(text) is { A: 255 } named ? new Color32(named.R, named.G, named.B)
        : Color.Black;
}

/// <summary>Names that are suggested for a new pet.</summary>
public sealed class PetNamesViewDescription(DataNode node)
{
    [DslField("female", "terms")]
    public List<string> FemaleNames { get; } = node.GetStringList("female");

    [DslField("male", "terms")]
    public List<string> MaleNames { get; } = node.GetStringList("male");
}
