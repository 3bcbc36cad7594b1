using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Presentation;

/// <summary>A loading screen tip.</summary>
public sealed class Tip(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Caption { get; } = node.GetString("caption");

    [DslField(type: "terms")]
    public string Text { get; } = node.GetString("text");

    [DslField(type: "sprites")]
    public string Image { get; } = node.GetString("image");

    /// <summary>Selects the players for whom the tip is relevant.</summary>
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}

/// <summary>All loading screen tips, grouped by destination category.</summary>
public sealed class Tips(DataNode node)
{
    [DslField("tips")]
    readonly Descriptions<Tip> byId = Description.CreateDescriptions<Tip>(node.TryGetNode("tips"));

    [DslField("category")]
    readonly OrderedDictionary<string, List<string>> categories = node.TryGetNode("category")
        .ToMap(static (categories, id) => categories.GetStringList(id));

    /// <summary>
    /// Returns a random tip, preferring those whose requirement is met; null if the category is empty. None repeats before all
    /// others have been shown.
    /// </summary>
    /// <param name="shown">Ids of the tips shown so far, the latest last. Adds the returned one.</param>
    public Tip? GetRandomTip(string categoryId, IEntity entity, IArguments arguments, List<string> shown)
    {
        var all = categories.GetValueOrDefault(categoryId, []).ConvertAll(id => byId[id]);
        var eligible = all.FindAll(tip => tip.Requirement.Check(entity, arguments));
        if (eligible.Count == 0)
            eligible = all;
        if (eligible.Count == 0)
            return null;
        // -1 for those never shown.
        var longestAgo = eligible.Min(tip => shown.IndexOf(tip.Id));
        var chosen = eligible.FindAll(tip => shown.IndexOf(tip.Id) == longestAgo).Random(RandomSource.Cosmetic);
        shown.Remove(chosen.Id);
        shown.Add(chosen.Id);
        return chosen;
    }
}
