/*
 * Replicates children by position in the value tree: snapshot and delta hold one entry per child
 * in the order they were added, changed or not, so no index is sent.
 */
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Properties;

/// <summary>Composite whose children are identified by index and serialized as a complete list.</summary>
public sealed class ArrayProperty(string id) : CompositeProperty(id)
{
    readonly IValue nullValue = new NullValue();

    public override IValue To(ReplicationSettings settings) =>
        Properties.Count == 0 ? nullValue : new ListValue([.. Properties.Select(property => property.To(settings))]);

    public override void From(IValue value)
    {
        // TryGetNode gives a NullValue to children beyond the end of a shorter list, whereas
        // Update indexes directly and needs an entry for each child.
        for (var i = 0; i < Properties.Count; i++)
            Properties[i].From(value.TryGetNode(i));
        CallUpdated();
    }

    public override IValue Diff(ReplicationSettings settings) =>
        new ListValue([.. Properties.Select(property => property.Diff(settings))]);

    public override void Update(IValue value)
    {
        for (var i = 0; i < Properties.Count; i++)
            Properties[i].Update(value[i]);
        CallUpdated();
    }
}
