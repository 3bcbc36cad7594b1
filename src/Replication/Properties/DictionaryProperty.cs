/*
 * Encodes a composite's children under their ids. From visits each child, passing on an absent
 * node when its id is missing, because a snapshot omits defaults. Update touches only the children
 * named in the delta.
 */
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;

namespace Emberhold.Replication.Properties;

/// <summary>Composite whose children are keyed by id. A snapshot omits children that are at their defaults.</summary>
public sealed class DictionaryProperty(string id) : CompositeProperty(id)
{
    readonly IValue nullValue = new NullValue();

    public override IValue To(ReplicationSettings settings) =>
        Properties.Select(property => (property.Id, property.To(settings))).ToSparseValue(nullValue);

    public override void From(IValue value)
    {
        foreach (var property in Properties)
            property.From(value.TryGetNode(property.Id));
        CallUpdated();
    }

    public override IValue Diff(ReplicationSettings settings) =>
        ChangedProperties.Select(property => (property.Id, property.Diff(settings))).ToValue();

    public override void Update(IValue value)
    {
        // An id with no matching child is ignored, so one unknown key does not stop the remaining
        // updates.
        foreach (var (key, diff) in value.AsDictionary())
            Properties.FirstOrDefault(property => property.Id == key)?.Update(diff);
        // Called once, after the whole delta is applied, so handlers do not see it half done.
        CallUpdated();
    }
}
