/*
 * Holds a single value and carries it through both formats by way of the PropertyItem passed to
 * the constructor, so a subclass only picks a type and its serializers. Local writes go through
 * Value, which marks the change for the parent. Received data goes through UpdateItem, which
 * leaves IsChanged alone and raises Updated. Deltas carry the value whole, as a leaf has no
 * smaller unit.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Properties;

/// <summary>
/// Leaf property. A snapshot writes null for the default value. Every assignment marks it changed, even with an equal
/// value; only remote updates raise <see cref="Updated"/>.
/// </summary>
public abstract class PrimitiveProperty<T>(string id, T defaultValue, PropertyItem<T> item) : Property(id)
{
    readonly IValue nullValue = new NullValue();
    readonly T defaultValue = defaultValue;
    T value = defaultValue;

    /// <summary>Raised with the old and the received value.</summary>
    public event Action<T, T>? Updated;

    public T Value
    {
        get => value;
        set
        {
            // Stored before the mark, so that handlers of Changed already read the new value. They
            // run only on the first assignment of a cycle.
            this.value = value;
            MarkChanges();
        }
    }

    /// <summary>
    /// An int with default 5 that holds 5 is written as null. The receiver falls back to its own
    /// default, so both sides must be built with the same one.
    /// </summary>
    public override IValue To(ReplicationSettings settings) =>
        EqualityComparer<T>.Default.Equals(value, defaultValue) ? nullValue : item.ToValue(value);

    public override void From(IValue value) => UpdateItem(item.FromValue(value, defaultValue));

    /// <summary>
    /// Does without the null shortcut of To, so a delta states the value even when it has returned
    /// to the default.
    /// </summary>
    public override IValue Diff(ReplicationSettings settings) => item.ToValue(value);

    public override void Update(IValue value) => From(value);

    public override void ToBinary(ReplicationSettings settings, BinaryWriteStream stream) => item.Write(stream, value);

    public override void FromBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        // When the item is missing, the reader still outputs a default or zero, which is then
        // applied and reported like received data.
        item.TryRead(stream, out var value, defaultValue);
        UpdateItem(value);
    }

    public override bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        ToBinary(settings, stream);
        return true;
    }

    public override void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream) =>
        FromBinary(settings, stream);

    void UpdateItem(T value)
    {
        // Kept for the event, as the field is overwritten before handlers run.
        var old = this.value;
        this.value = value;
        Updated?.Invoke(old, value);
    }
}

public sealed class BoolProperty(string id, bool defaultValue)
    : PrimitiveProperty<bool>(id, defaultValue, PropertyItem.Bool);

public sealed class ByteProperty(string id, byte defaultValue)
    : PrimitiveProperty<byte>(id, defaultValue, PropertyItem.Byte);

public sealed class ShortProperty(string id, short defaultValue)
    : PrimitiveProperty<short>(id, defaultValue, PropertyItem.Short);

public sealed class IntProperty(string id, int defaultValue)
    : PrimitiveProperty<int>(id, defaultValue, PropertyItem.Int);

public sealed class LongProperty(string id, long defaultValue)
    : PrimitiveProperty<long>(id, defaultValue, PropertyItem.Long);

public sealed class FloatProperty(string id, float defaultValue)
    : PrimitiveProperty<float>(id, defaultValue, PropertyItem.Float);

public sealed class DoubleProperty(string id, double defaultValue)
    : PrimitiveProperty<double>(id, defaultValue, PropertyItem.Double);

/// <summary>Defaults to null.</summary>
public sealed class StringProperty(string id) : PrimitiveProperty<string?>(id, null, PropertyItem.String);

/// <summary>Defaults to null.</summary>
public sealed class ByteArrayProperty(string id) : PrimitiveProperty<byte[]?>(id, null, PropertyItem.ByteArray);

/// <summary>Holds a value tree. Defaults to null.</summary>
public sealed class ValueProperty(string id) : PrimitiveProperty<IValue?>(id, null, PropertyItem.Value);
