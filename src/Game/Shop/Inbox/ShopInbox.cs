using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Shop.Inbox;

public delegate void ShopInboxItemEventHandler(ShopInbox inbox, IShopInboxItem item);

public enum ShopInboxTakeStatus
{
    Success,
    NotOwnedByInbox,
    NotAvailable,
    Disposed,

    /// <summary>There was no item, or taking it threw.</summary>
    InvalidItem,
    UnsupportedItem,
}

/// <summary>A take into a full bag succeeds with equal counts.</summary>
public readonly record struct ShopInboxTakeResult(
    ShopInboxTakeStatus Status,
    string? ItemId,
    int OldCount,
    int NewCount,
    bool Removed
)
{
    public bool Success => Status == ShopInboxTakeStatus.Success;
}

/// <summary>Goods that the player has bought or been granted and has not taken yet.</summary>
public sealed class ShopInbox : IModel, IDisposable
{
    readonly List<IShopInboxItem> items = [];
    readonly Dictionary<IShopInboxItem, IDisposable> timers = [];
    readonly Player player;
    bool isDisposed;

    public ShopInbox(Player player, DataNode saved)
    {
        this.player = player;
        items.AddRange(saved.GetNodeList("items").Select(Load));
        foreach (var item in items.OfType<ShopInboxItem>().ToList())
            Refresh(item);
    }

    public event ShopInboxItemEventHandler? ItemAdded;
    public event ShopInboxItemEventHandler? ItemRemoved;
    public event ShopInboxItemEventHandler? ItemUpdated;

    /// <summary>Raised with an item's id, the amount that went into the bag, and the rest, which is in the inbox.</summary>
    public event Action<string, int, int>? Delivered;

    /// <summary>In the order received.</summary>
    public IReadOnlyList<IShopInboxItem> Items => items;

    ShopInboxItemsDescription Description => player.References.ShopInboxItemsDescription;

    public List<IShopInboxItem> GetItemsByIdOrderedByExpiry(string id) =>
        isDisposed
            ? []
            : [.. items.Where(item => item.Description.Id == id).OrderBy(item => (item.ExpiringTs, item.StartTs))];

    /// <summary>Returns the entry that expires first among those that can be taken now.</summary>
    public IShopInboxItem? FindFirstAvailable(string id) =>
        GetItemsByIdOrderedByExpiry(id).Find(item => item.Check(player));

    /// <summary>Returns how many of an item can be taken now.</summary>
    public int CountAvailable(string id) =>
        items.Where(item => item.Description.Id == id && item.Check(player)).Sum(static item => item.Count);

    /// <summary>Tops up existing entries, then adds new ones of at most the group's maximum each.</summary>
    /// <param name="type">Overrides the item class that the group selects.</param>
    public void Add(string id, int count, string? type = null)
    {
        var max = Description.GroupOf(id).MaxAmount;
        if (max < 1)
            throw new InvalidOperationException($"The group of the inbox item '{id}' has no capacity.");
        while (count > 0 && !isDisposed)
        {
            var target = GetItemsByIdOrderedByExpiry(id)
                .OfType<ShopInboxItem>()
                .FirstOrDefault(item => item.Count < max && item.Check(player));
            var added = Math.Min(count, max - (target?.Count ?? 0));
            count -= added;
            if (target is null)
            {
                Insert(Build(id, new DataNode { ["id"] = id, ["count"] = added }, type, isNew: true));
                continue;
            }
            target.Merge(added, player.TimeNow);
            Refresh(target);
        }
    }

    /// <summary>Gives items to the player's character. Those without room, and entries that are no items, go to the inbox.</summary>
    public void Deliver(string id, int count)
    {
        if (player.Character.IsDead || Description.GroupOf(id).Type is not ("stack" or "weapon_stack"))
        {
            Add(id, count);
            return;
        }
        var item = Description.Items[id];
        var rest = player.Character.Receive(item.StackId, count);
        Add(id, rest);
        if (rest < count)
            item.ReceivedReward.AwardIsolated(player, player.Context.Arguments);
        Delivered?.Invoke(item.StackId, count - rest, rest);
    }

    public void RemoveItem(IShopInboxItem item)
    {
        if (isDisposed || !items.Remove(item))
            return;
        StopTimer(item);
        Notify(ItemRemoved, item);
    }

    /// <summary>Takes once. The screens check <see cref="ShopInboxTakeAvailability"/> first.</summary>
    public bool TryTakeItem(IShopInboxItem? item, out ShopInboxTakeResult result) => TryOpen(item, null, out result);

    /// <summary>Takes a box and awards its contents. If that throws, the player keeps the box.</summary>
    public bool TryOpen(IShopInboxItem? item, Action? awardContents, out ShopInboxTakeResult result)
    {
        var (status, oldCount) = (GetStatus(item), 0);
        if (status == ShopInboxTakeStatus.Success)
        {
            oldCount = item!.Count;
            status = Take((ShopInboxItem)item, awardContents);
        }
        var isTaken = status == ShopInboxTakeStatus.Success;
        result = new(status, item?.Description.Id, oldCount, item?.Count ?? 0, isTaken && !items.Contains(item!));
        if (isTaken && result.NewCount < oldCount)
            item!.Description.ReceivedReward.AwardIsolated(player, player.Context.Arguments);
        return isTaken;
    }

    /// <summary>Takes a letter off the badges.</summary>
    public void Read(ShopInboxLetter letter)
    {
        letter.MarkRead(player.TimeNow);
        Refresh(letter);
    }

    public void Serialize(ISerializeWriter writer) => writer.WriteAny(new DataNode { ["items"] = items });

    public void Dispose()
    {
        isDisposed = true;
        items.ForEach(StopTimer);
    }

    IShopInboxItem Load(DataNode saved)
    {
        var id = saved.GetString(
            "id",
            saved.GetString(saved.GetString("type", "stack") == "stack" ? "stack" : "gacha")
        );
        return Build(id, saved);
    }

    /// <summary>
    /// Keeps goods that cannot be built as an unknown entry, which becomes the real one once it loads with repaired data.
    /// </summary>
    IShopInboxItem Build(string id, DataNode saved, string? type = null, bool isNew = false)
    {
        try
        {
            var item = Description.Items.ContainsKey(id)
                ? Description.Build(id, saved, type)
                : throw new KeyNotFoundException($"ShopInbox: Unknown item type '{id}' in inbox");
            if (isNew)
                item.Init(player);
            return item;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            return new ShopInboxUnknownItem(saved);
        }
    }

    ShopInboxTakeStatus GetStatus(IShopInboxItem? item) =>
        item switch
        {
            _ when isDisposed => ShopInboxTakeStatus.Disposed,
            null => ShopInboxTakeStatus.InvalidItem,
            _ when !items.Contains(item) => ShopInboxTakeStatus.NotOwnedByInbox,
            _ when !item.Check(player) => ShopInboxTakeStatus.NotAvailable,
            ShopInboxItem => ShopInboxTakeStatus.Success,
            _ => ShopInboxTakeStatus.UnsupportedItem,
        };

    ShopInboxTakeStatus Take(ShopInboxItem item, Action? awardContents)
    {
        var status = ShopInboxTakeStatus.Success;
        try
        {
            awardContents?.Invoke();
            item.Take(player);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            status = ShopInboxTakeStatus.InvalidItem;
        }
        Refresh(item);
        return status;
    }

    void Insert(IShopInboxItem item)
    {
        items.Add(item);
        if (item is ShopInboxItem known)
            StartTimer(known);
        Notify(ItemAdded, item);
    }

    void Refresh(ShopInboxItem item)
    {
        if (item.ShouldRemove(player))
        {
            RemoveItem(item);
        }
        else if (items.Contains(item))
        {
            StartTimer(item);
            Notify(ItemUpdated, item);
        }
    }

    void StartTimer(ShopInboxItem item)
    {
        StopTimer(item);
        var next = item.GetNextUpdateTs(player);
        if (next > player.TimeNow && player.Context.Timers is { } queue)
            timers[item] = queue.StartTimer((long)Math.Ceiling(next), item, Refresh);
    }

    void StopTimer(IShopInboxItem item)
    {
        if (timers.Remove(item, out var timer))
            timer.Dispose();
    }

    void Notify(ShopInboxItemEventHandler? handler, IShopInboxItem item)
    {
        CryptoManager.MarkDirtyAndBumpVersion();
        CryptoManager.ScheduleSendSaveToServer();
        handler?.Invoke(this, item);
    }
}

public enum ShopInboxTakeAvailabilityResult
{
    Available,
    ItemUnavailable,
    TakeRequirementUnavailable,
    TakeRequirementNotMet,
}

/// <summary>Checks the data-driven rule for where and when goods may be taken.</summary>
public static class ShopInboxTakeAvailability
{
    public static bool IsTakeAvailable(IShopInboxItem? item, Player player, LocationModel? location) =>
        GetTakeAvailability(item, player, location) == ShopInboxTakeAvailabilityResult.Available;

    public static ShopInboxTakeAvailabilityResult GetTakeAvailability(
        IShopInboxItem? item,
        Player player,
        LocationModel? location
    )
    {
        if (item?.Check(player) != true)
            return ShopInboxTakeAvailabilityResult.ItemUnavailable;
        var id = player
            .References.ContentViews.GetValueOrDefault("inbox_item")
            ?.ParamsNode.GetString("get_item_requirement_id");
        if (!player.References.Requirements.TryGetValue(id ?? "", out var requirement))
            return ShopInboxTakeAvailabilityResult.TakeRequirementUnavailable;
        var arguments = new Arguments { ["player"] = player, ["character"] = player.Character };
        if (location is not null)
            arguments["location"] = location;
        return requirement.Check(player, arguments)
            ? ShopInboxTakeAvailabilityResult.Available
            : ShopInboxTakeAvailabilityResult.TakeRequirementNotMet;
    }
}
