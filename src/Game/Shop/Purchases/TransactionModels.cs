/*
 * Keeps purchases in memory in one map keyed by order id and converts them to and from a node
 * nested by product id, order id and time. The constructor flattens that node through TryCoerceTs
 * and AddItem, and ToNode groups the map by product again for Serialize. Order ids are unique
 * across all products, and comparisons between two sets look at nothing else.
 */
using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;

namespace Emberhold.Game.Shop.Purchases;

/// <summary>A store product. The action with the same id grants its goods.</summary>
public sealed class TransactionDescription : Description
{
    public TransactionDescription(string id, DataNode node)
        : base(id) { }
}

public sealed class TransactionViewDescription(string id, DataNode node) : Description(id)
{
    public float Price { get; } = node.GetFloat("price");

    /// <summary>True for a product that is redeemed outside the shop, so the game announces it by itself.</summary>
    public bool IsPromo { get; } = node.GetBool("is_promo");
}

/// <summary>One purchase.</summary>
/// <param name="Id">The product.</param>
/// <param name="OrderId">Identifies the purchase.</param>
public sealed record TransactionModel(string Id, string OrderId, long Ts)
{
    public override string ToString() => $"{Id}/{OrderId}";

    internal void TrackGuard(string reason) => AnalyticsService.TrackTransactionLoadGuard(reason, Id, OrderId, Ts);
}

/// <summary>A set of purchases, stored as product id, then order id, then time.</summary>
public sealed class TransactionModels : ISerializableObject
{
    readonly OrderedDictionary<string, TransactionModel> byOrderId = [];

    public TransactionModels(DataNode node, ITsNow clock)
    {
        foreach (var id in node.Keys)
        foreach (var (orderId, time) in node.GetNode(id))
        {
            var isParsed = TryCoerceTs(time, out var ts);
            // An unreadable time does not drop the purchase: it gets the current clock time, cut
            // to a whole number, and the fallback is reported.
            var transaction = new TransactionModel(id, orderId, isParsed ? ts : (long)clock.Now);
            if (!isParsed)
                transaction.TrackGuard("transactions_ts_unparsed_fallback");
            // The same order id can appear under two products. The first one read wins, and this
            // check is needed because AddItem throws on a duplicate.
            if (ContainsOrderId(orderId))
                transaction.TrackGuard("transactions_duplicate_order_skipped");
            else
                AddItem(transaction);
        }
    }

    public IReadOnlyDictionary<string, TransactionModel> ByOrderId => byOrderId;

    public int Count => byOrderId.Count;

    /// <summary>The latest time ever added.</summary>
    public long LastTransactionTs { get; private set; }

    public bool ContainsOrderId(string orderId) => byOrderId.ContainsKey(orderId);

    public void AddItem(TransactionModel transaction)
    {
        if (!byOrderId.TryAdd(transaction.OrderId, transaction))
            throw new ArgumentException($"TransactionModels::AddItem duplicate orderId '{transaction.OrderId}'");
        // RemoveItem does not lower this value. Adding times 80 and then 50 leaves 80, even after
        // the purchase from 80 is removed.
        LastTransactionTs = Math.Max(LastTransactionTs, transaction.Ts);
    }

    public bool RemoveItem(TransactionModel transaction) => byOrderId.Remove(transaction.OrderId);

    public List<TransactionModel> Except(TransactionModels other) =>
        [.. byOrderId.Values.Where(item => !other.ContainsOrderId(item.OrderId))];

    public List<TransactionModel> Intersect(TransactionModels other) =>
        [.. byOrderId.Values.Where(item => other.ContainsOrderId(item.OrderId))];

    public void Serialize(ISerializeWriter writer) => writer.WriteAny(ToNode());

    /// <summary>
    /// Orders a/1 at 10, b/2 at 20 and a/3 at 30 become a: {1: 10, 3: 30}, b: {2: 20}, so reading
    /// the node back yields the order 1, 3, 2.
    /// </summary>
    public DataNode ToNode() =>
        byOrderId
            .Values.GroupBy(
                item => item.Id,
                (id, orders) =>
                    KeyValuePair.Create(
                        id,
                        orders.Select(order => KeyValuePair.Create(order.OrderId, order.Ts)).ToNode()
                    )
            )
            .ToNode();

    /// <summary>
    /// Doubles lose their fraction, so 12.9 gives 12, and NaN fails the range test. The upper bound
    /// is exclusive because long.MaxValue rounds up as a double to a value that no longer fits in a
    /// long. Text must be a whole number: "12" parses, "12.5" does not.
    /// </summary>
    static bool TryCoerceTs(object? value, out long ts)
    {
        long? result = value switch
        {
            long or int => RawValue.ToLong(value),
            double number and >= long.MinValue and < long.MaxValue => (long)number,
            string text when long.TryParse(text, CultureInfo.InvariantCulture, out var parsed) => parsed,
            _ => null,
        };
        ts = result ?? 0;
        return result.HasValue;
    }
}
