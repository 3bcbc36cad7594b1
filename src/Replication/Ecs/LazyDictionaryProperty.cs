/*
 * Replicates a fixed set of members whose keys and order come from the descriptions. Lookups,
 * received deltas and binary snapshots go through the indexer, which calls Build for a missing
 * member; From and To leave missing members unbuilt and use the raw store instead. A change in a
 * member reaches OnChanged, which records it in changed for Diff and in mask for DiffBinary, until
 * CompleteChanges ends the cycle. The binary forms carry no keys, so both peers need the same
 * descriptions in the same order and the same visibility.
 */
using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Replication.Properties;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Ecs;

/// <summary>
/// A composite with one member per description, each built on first use. A snapshot value for a member that does not
/// exist yet is parked until then.
/// </summary>
public abstract class LazyDictionaryProperty<TDescription, TModel>(
    string id,
    IStrategy strategy,
    IDescriptions descriptions
) : Property(id), IDictionaryCollection<TModel>
    where TDescription : IIdentified
    where TModel : IProperty
{
    readonly IValue nullValue = new NullValue();
    readonly Dictionary<string, TModel> items = [];
    /// <summary>
    /// Holds only keys whose member is not built; Build takes the entry out.
    /// </summary>
    readonly Dictionary<string, IValue> raw = [];
    readonly List<string> changed = [];
    readonly PropertyMask mask = new(descriptions.Count);

    public IEnumerable<string> Keys => descriptions.Keys;

    public int Count => descriptions.Count;

    public TModel this[string key] => items.TryGetValue(key, out var model) ? model : Build(key);

    public TModel this[int index] => this[GetKeyByIndex(index)];

    public TResult Get<TResult>(string key) => (TResult)(object)this[key];

    public bool Contains(string key) => descriptions.Contains(key);

    public int GetIndex(string key) => descriptions.GetIndex(key);

    public bool TryGetValue(string key, [MaybeNullWhen(false)] out TModel value)
    {
        value = Contains(key) ? this[key] : default;
        return value is not null;
    }

    /// <summary>
    /// Passes a parked snapshot on as it was received, so this builds no member, unlike ToBinary.
    /// </summary>
    public override IValue To(ReplicationSettings settings) =>
        Visible(Keys, settings)
            .Select(key =>
                (
                    key,
                    items.TryGetValue(key, out var model) ? model.To(settings) : raw.GetValueOrDefault(key, nullValue)
                )
            )
            .ToSparseValue(nullValue);

    /// <summary>
    /// Only a built member can raise Changed, so items holds each of these keys.
    /// </summary>
    public override IValue Diff(ReplicationSettings settings) =>
        Visible(changed, settings).Select(key => (key, items[key].Diff(settings))).ToSparseValue(nullValue);

    public override void From(IValue value)
    {
        // Goes over all keys rather than those in the snapshot, so that null nodes count too: a
        // built member reads the null, and an unbuilt one loses its older parked value.
        foreach (var key in Keys)
        {
            var node = value.TryGetNode(key);
            if (items.TryGetValue(key, out var model))
                model.From(node);
            else if (node.IsNull)
                raw.Remove(key);
            else
                raw[key] = node;
        }
    }

    public override void Update(IValue value)
    {
        // Diff returns null when nothing changed.
        if (value.IsNull)
            return;
        foreach (var (key, diff) in value.AsDictionary())
            this[key].Update(diff);
    }

    public override void ToBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        // Builds each visible member, since the reader takes bytes for every one of them in this
        // order.
        foreach (var key in Visible(Keys, settings))
            this[key].ToBinary(settings, stream);
    }

    public override void FromBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        foreach (var key in Visible(Keys, settings))
            this[key].FromBinary(settings, stream);
    }

    public override bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        // Goes out unfiltered, and the reader applies the filter to the same indexes. With bits 0
        // and 2 set and member 2 hidden, only member 0 writes bytes and only member 0 reads them.
        mask.Write(stream);
        var keys = Visible(mask.GetIndexes().Select(GetKeyByIndex), settings).ToList();
        foreach (var key in keys)
            this[key].DiffBinary(settings, stream);
        return keys.Count > 0;
    }

    public override void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        foreach (var key in Visible(mask.ReadIndexes(stream).Select(GetKeyByIndex), settings))
            this[key].UpdateBinary(settings, stream);
    }

    public override void CompleteChanges()
    {
        base.CompleteChanges();
        // Walks the mask rather than changed, because a received binary delta leaves bits there
        // without a local change.
        foreach (var model in mask)
            model.CompleteChanges();
        changed.Clear();
        mask.Clear();
    }

    /// <summary>Creates a member whose id is the key.</summary>
    protected abstract TModel Factory(string key, TDescription description);

    string GetKeyByIndex(int index) => descriptions.GetItem<TDescription>(index).Id;

    IEnumerable<string> Visible(IEnumerable<string> keys, ReplicationSettings settings) =>
        keys.Where(key => strategy.Contains(key, settings));

    TModel Build(string key)
    {
        var model = Factory(key, descriptions.GetItem<TDescription>(key));
        items.Add(key, model);
        // The mask must know the model before OnChanged can set its bit.
        mask.AddProperty(model, GetIndex(key));
        model.Changed += OnChanged;
        // Catches a change made during construction, before the subscription.
        if (model.IsChanged)
            OnChanged(model);
        // Runs before the caller gets the model, so a delta for a parked member is applied on top
        // of its snapshot.
        if (raw.Remove(key, out var parked))
            model.From(parked);
        return model;
    }

    void OnChanged(IProperty property)
    {
        changed.Add(property.Id);
        mask.Set(property);
        MarkChanges();
    }
}
