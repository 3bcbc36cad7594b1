using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

/// <summary>A regular expression of words to filter.</summary>
public sealed class BadwordsDescription(string id, DataNode node) : Description(id)
{
    public string Regexp { get; } = node.GetString("regexp");
}
