using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Entities.Collections;

/// <summary>An item of an <see cref="IndexedCollection{T}"/>.</summary>
public interface IIndexed : ISerializableObject
{
    string UId { get; }

    /// <summary>Assigns the collection index. The item may add a prefix to it.</summary>
    void SetUId(string uid);

    /// <summary>Called when the item is added to the location, including on load.</summary>
    void InitCacheComponent(IEntity location) { }

    /// <summary>Called when the item is removed from the location.</summary>
    void ClearCacheComponent(IEntity location) { }
}

/// <summary>
/// A location's objects of one category, such as bushes. Indexes are never reused, so a stale index resolves to null.
/// Items can also be looked up by description id. They are enumerated and saved in insertion order.
/// </summary>
public abstract class IndexedCollection<T> : IModel, IReadOnlyCollection<T>
    where T : class, IIndexed
{
    Dictionary<string, T> items = [];
    readonly Dictionary<T, string> indexes = new(ReferenceEqualityComparer.Instance);
    readonly Dictionary<string, List<T>> itemsById = [];

    readonly PreservedEntries unknown;
    int index;
    bool hasFreeSlots;

    protected IndexedCollection(IEntity location, DataNode saved)
    {
        Location = location;
        index = saved.GetInt("index");
        var savedItems = saved.TryGetNode("items");
        foreach (var (uid, _) in savedItems)
        {
            var entry = savedItems.GetNode(uid);
            var descriptionId = entry.GetString("description_id");
            if (BuildItem(uid, descriptionId, entry.GetNode("item")) is { } item)
                Register(item, uid);
            else
                AnalyticsService.TrackClientError(
                    $"{GetType().Name}. Unknown description ID: '{descriptionId}' for UID: '{uid}'"
                );
            Reserve(uid);
        }
        unknown = new PreservedEntries(savedItems, items.ContainsKey);
    }

    public event Action<T>? Added;

    public event Action<T>? Removed;

    public int Count => items.Count;

    public IReadOnlyCollection<T> Values => items.Values;

    protected IEntity Location { get; }

    /// <summary>Returns the items with this item id, in insertion order.</summary>
    public IReadOnlyList<T> this[string itemId] => itemsById.TryGetValue(itemId, out var group) ? group : [];

    public bool ContainsKey(string itemId) => itemsById.ContainsKey(itemId);

    public T? GetItem(string uid) => items.GetValueOrDefault(uid);

    public string GetIndex(T item) => indexes[item];

    public bool TryGetIndex(T item, [MaybeNullWhen(false)] out string uid) => indexes.TryGetValue(item, out uid);

    /// <summary>Returns the index that the next added item will get.</summary>
    public string GetNextStringIndex() => index.ToString(CultureInfo.InvariantCulture);

    /// <summary>Builds and adds an item. Returns its index, or null if the description is unknown.</summary>
    public string? AddItem(string descriptionId) =>
        BuildItem(GetNextStringIndex(), descriptionId, EmptyRaw.Default) is { } item ? AddItem(item) : null;

    /// <summary>Adds an existing item and returns its index.</summary>
    /// <param name="uid">Empty for the next index.</param>
    public string AddItem(T item, string uid = "")
    {
        if (uid == "")
            uid = GetNextStringIndex();
        Register(item, uid);
        index++;
        Reserve(uid);
        Added?.Invoke(item);
        SavedFields.MarkChanged();
        return uid;
    }

    public void RemoveItem(T item) => RemoveItem(GetIndex(item));

    public void RemoveItem(string uid)
    {
        if (!items.Remove(uid, out var item))
        {
            AnalyticsService.TrackClientError(
                $"IndexedCollection::RemoveFromCollectionsByIndex Index '{uid}' not found."
            );
            return;
        }
        hasFreeSlots = true;
        indexes.Remove(item);
        var itemId = GetItemId(item);
        itemsById[itemId].Remove(item);
        if (itemsById[itemId].Count == 0)
            itemsById.Remove(itemId);
        item.ClearCacheComponent(Location);
        Removed?.Invoke(item);
        SavedFields.MarkChanged();
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("index", index);
        writer.WriteKey("items").WriteDictionaryStart();
        foreach (var (uid, item) in items)
        {
            writer.WriteKey(uid).WriteDictionaryStart();
            writer.WriteKeyValue("description_id", GetDescriptionId(item));
            writer.WriteKeyValue("item", item);
            writer.WriteDictionaryEnd();
        }
        unknown.WriteAll(writer);
        writer.WriteDictionaryEnd();
        writer.WriteDictionaryEnd();
    }

    public Dictionary<string, T>.ValueCollection.Enumerator GetEnumerator() => items.Values.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// Builds an item, or returns null if the description is unknown. Called from the base constructor.
    /// </summary>
    /// <param name="saved">The item's saved state; empty for a new item.</param>
    protected abstract T? BuildItem(string uid, string descriptionId, DataNode saved);

    /// <summary>Returns the item's lookup id, which must not change while it is in the collection.</summary>
    protected abstract string GetItemId(T item);

    /// <summary>Returns the description id used to rebuild the item on load.</summary>
    protected abstract string GetDescriptionId(T item);

    /// <summary>Keeps later items from getting an index that is in use.</summary>
    void Reserve(string uid)
    {
        if (int.TryParse(uid, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number >= index)
            index = number + 1;
    }

    void Register(T item, string uid)
    {
        item.SetUId(uid);
        item.InitCacheComponent(Location);
        if (hasFreeSlots)
        {
            // A dictionary puts new items into the slots of removed ones. A copy has none, which keeps the insertion order.
            items = new Dictionary<string, T>(items);
            hasFreeSlots = false;
        }
        items.Add(uid, item);
        indexes.Add(item, uid);
        var itemId = GetItemId(item);
        if (!itemsById.TryGetValue(itemId, out var group))
            itemsById[itemId] = group = [];
        group.Add(item);
    }
}
