using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Shop;

/// <summary>The services that payments and pack logics need. Implemented by the game manager.</summary>
public interface IShopHost
{
    Player? Player { get; }

    PaymentsManager PaymentsManager { get; }

    AnalyticsManager AnalyticsManager { get; }
}

static class ShopData
{
    /// <summary>Builds the typed object under the key, or returns null if the key is missing.</summary>
    public static T? GetOptional<T>(this DataNode node, string key)
        where T : class => node.ContainsKey(key) ? node.GetDescription<T>(key) : null;

    public static DataNode ToNode<T>(this IEnumerable<KeyValuePair<string, T>> entries)
    {
        var node = new DataNode();
        foreach (var (key, value) in entries)
            node[key] = value;
        return node;
    }
}
