/*
 * Implements the ordered containers of the value tree. The base class does lookup, comparison and
 * item writing, while the subclasses frame the items with their own Begin and End calls.
 * Collections are not patched item by item: a delta is the newer value whole.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Values;

/// <summary>Ordered values. Wraps the list without copying it.</summary>
public abstract class CollectionValue(List<IValue> items) : Value, IEnumerable<IValue>
{
    public override IEnumerable<IValue> AsList() => items;

    public override IEnumerable<IValue> TryAsList() => items;

    /// <summary>Reads the items as alternating keys and values.</summary>
    public override IEnumerable<KeyValuePair<IValue, IValue>> AsMap()
    {
        // Needs an even count: the items a, 1, b, 2 give the pairs a-1 and b-2. The work is
        // deferred until the result is enumerated.
        for (var i = 0; i < items.Count; i += 2)
            yield return new(items[i], items[i + 1]);
    }

    public override IEnumerable<KeyValuePair<IValue, IValue>> TryAsMap() => AsMap();

    public override IValue this[int index] => items[index];

    public override IValue TryGetNode(int index) => index >= 0 && index < items.Count ? items[index] : new NullValue();

    public override int Count => items.Count;

    public override bool Diff(IValue newer, [NotNullWhen(true)] out IValue? diff)
    {
        diff = newer is CollectionValue other && HasSameItems(other) ? null : newer;
        return diff is not null;
    }

    public IEnumerator<IValue> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// Call it between the subclass's Begin and End calls; nested containers recurse through their
    /// own Write.
    /// </summary>
    protected void WriteItems(IStream stream)
    {
        for (var i = 0; i < items.Count; i++)
            items[i].Write(stream);
    }

    bool HasSameItems(CollectionValue other)
    {
        // Also keeps the index into the other collection in range below.
        if (other.Count != items.Count)
            return false;
        // Only whether an item differs matters here, so its delta is discarded.
        for (var i = 0; i < items.Count; i++)
            if (items[i].Diff(other[i], out _))
                return false;
        return true;
    }
}

public sealed class ListValue(List<IValue> items) : CollectionValue(items)
{
    public override void Write(IStream stream)
    {
        stream.BeginList((uint)Count);
        WriteItems(stream);
        stream.EndList();
    }

    public override string ToString() => $"[{string.Join(',', this)}]";
}

public sealed class TupleValue(List<IValue> items) : CollectionValue(items)
{
    public override void Write(IStream stream)
    {
        stream.BeginTuple((uint)Count);
        WriteItems(stream);
        stream.EndTuple();
    }

    public override string ToString() => $"({string.Join(',', this)})";
}
