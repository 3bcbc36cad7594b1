/*
 * Adds access by index to the replicated collection. The concrete classes differ only in item type
 * and codec. Edits made by index still mark the whole property, so replacing one item of 100 sends
 * all 100.
 */
using Emberhold.Framework.Properties;

namespace Emberhold.Replication.Properties;

public abstract class ListProperty<T>(string id, PropertyItem<T> codec)
    : CollectionProperty<List<T>, T>(id, [], codec),
        IList<T>
{
    public T this[int index]
    {
        get => Collection[index];
        set
        {
            // An index out of range throws before MarkChanges, so a failed write does not cause a
            // delta. Insert and RemoveAt work in the same order.
            Collection[index] = value;
            MarkChanges();
        }
    }

    public int IndexOf(T item) => Collection.IndexOf(item);

    public void Insert(int index, T item)
    {
        // An index equal to Count appends the item.
        Collection.Insert(index, item);
        MarkChanges();
    }

    public void RemoveAt(int index)
    {
        Collection.RemoveAt(index);
        MarkChanges();
    }
}

public sealed class BoolListProperty(string id) : ListProperty<bool>(id, PropertyItem.Bool);

public sealed class ByteListProperty(string id) : ListProperty<byte>(id, PropertyItem.Byte);

public sealed class ShortListProperty(string id) : ListProperty<short>(id, PropertyItem.Short);

public sealed class IntListProperty(string id) : ListProperty<int>(id, PropertyItem.Int);

public sealed class LongListProperty(string id) : ListProperty<long>(id, PropertyItem.Long);

public sealed class FloatListProperty(string id) : ListProperty<float>(id, PropertyItem.Float);

public sealed class DoubleListProperty(string id) : ListProperty<double>(id, PropertyItem.Double);

/// <summary>
/// Items may be null, unlike in the numeric lists.
/// </summary>
public sealed class StringListProperty(string id) : ListProperty<string?>(id, PropertyItem.String);
