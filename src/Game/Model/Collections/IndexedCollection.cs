using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Collections;

/// <summary>What can stand in an <see cref="IndexedCollection{T}"/>.</summary>
public interface IIndexed : ISerializableObject
{
    string UId { get; }

    /// <summary>Takes the index under which it stands; it may be kept in another form.</summary>
    void SetUId(string uid);

    /// <summary>Called when it has joined the location, also when that is loaded.</summary>
    void InitCacheComponent(IEntity location) { }

    /// <summary>Called when it has left the location.</summary>
    void ClearCacheComponent(IEntity location) { }
}

/// <summary>
/// Things of one sort in a location, such as its bushes, each under an index that is never used twice: whoever remembers one
/// finds that thing or nothing. Things are also found by the id of their kind.
/// </summary>
public abstract class IndexedCollection<T> : IModel, IReadOnlyCollection<T>
    where T : class, IIndexed
{
    readonly Dictionary<string, T> items = [];
    readonly Dictionary<T, string> indexes = new(ReferenceEqualityComparer.Instance);
    readonly Dictionary<string, List<T>> itemsById = [];

    readonly KeptEntries unknown;
    int index;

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
                Join(item, uid);
            else
                AnalyticsService.TrackClientError(
                    $"{GetType().Name}. Unknown description ID: '{descriptionId}' for UID: '{uid}'"
                );
            if (int.TryParse(uid, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number >= index)
                index = number + 1;
        }
        unknown = new KeptEntries(savedItems, items.ContainsKey);
    }

    public event Action<T>? Added;

    public event Action<T>? Removed;

    public int Count => items.Count;

    public IReadOnlyCollection<T> Values => items.Values;

    protected IEntity Location { get; }

    /// <summary>All things with that item id, in the order in which they came.</summary>
    public IReadOnlyList<T> this[string itemId] => itemsById.TryGetValue(itemId, out var group) ? group : [];

    public bool ContainsKey(string itemId) => itemsById.ContainsKey(itemId);

    public T? GetItem(string uid) => items.GetValueOrDefault(uid);

    public string GetIndex(T item) => indexes[item];

    public bool TryGetIndex(T item, [MaybeNullWhen(false)] out string uid) => indexes.TryGetValue(item, out uid);

    /// <summary>The index that the next addition gets.</summary>
    public string GetNextStringIndex() => index.ToString(CultureInfo.InvariantCulture);

    /// <summary>Adds a new thing and gives its index; null when there is no such description.</summary>
    public string? AddItem(string descriptionId) =>
        BuildItem(GetNextStringIndex(), descriptionId, EmptyRaw.Default) is { } item ? AddItem(item) : null;

    /// <summary>Adds a thing that was built by the caller and gives its index.</summary>
    public string AddItem(T item)
    {
        var uid = GetNextStringIndex();
        Join(item, uid);
        index++;
        Added?.Invoke(item);
        CryptoManager.MarkDirtyAndBumpVersion();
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
        indexes.Remove(item);
        var itemId = GetItemId(item);
        itemsById[itemId].Remove(item);
        if (itemsById[itemId].Count == 0)
            itemsById.Remove(itemId);
        item.ClearCacheComponent(Location);
        Removed?.Invoke(item);
        CryptoManager.MarkDirtyAndBumpVersion();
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
    /// The thing that will stand under the index; null when there is no such description. Called while the collection is
    /// still being constructed.
    /// </summary>
    /// <param name="saved">What it wrote about itself; empty for a new one.</param>
    protected abstract T? BuildItem(string uid, string descriptionId, DataNode saved);

    /// <summary>The id by which things of its kind are found. It must not change while the thing is here.</summary>
    protected abstract string GetItemId(T item);

    /// <summary>The description from which it can be built again.</summary>
    protected abstract string GetDescriptionId(T item);

    void Join(T item, string uid)
    {
        item.SetUId(uid);
        item.InitCacheComponent(Location);
        items.Add(uid, item);
        indexes.Add(item, uid);
        var itemId = GetItemId(item);
        if (!itemsById.TryGetValue(itemId, out var group))
            itemsById[itemId] = group = [];
        group.Add(item);
    }
}
