/*
 * Bundles, for each supported value type, the conversions to and from a value tree node and to and
 * from the binary stream. PrimitiveProperty receives one such record and works without knowing its
 * type any further. Write and TryRead must mirror each other exactly, since nothing here writes a
 * name or type that a reader could check. Nullable strings and byte arrays go through Optional,
 * and Value borrows the ByteArray item for its binary form.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Properties;

/// <summary>Serializers for one value type, for both the value tree and the binary stream.</summary>
public sealed record PropertyItem<T>(
    Func<T, IValue> ToValue,
    Func<IValue, T, T> FromValue,
    Action<BinaryWriteStream, T> Write,
    PropertyItem<T>.Reader TryRead
)
{
    /// <summary>Returns false and outputs the default or zero if the item is missing.</summary>
    public delegate bool Reader(BinaryReadStream stream, out T item, T defaultValue);
}

public static class PropertyItem
{
    public static readonly PropertyItem<bool> Bool = new(
        item => new BoolValue(item),
        (value, defaultValue) => value.AsBool(defaultValue),
        (stream, item) => stream.WriteBool(item),
        (stream, out item, defaultValue) => stream.TryReadBool(out item, defaultValue)
    );

    public static readonly PropertyItem<byte> Byte = new(
        item => new ByteValue(item),
        (value, defaultValue) => value.AsByte(defaultValue),
        (stream, item) => stream.WriteByte(item),
        (stream, out item, defaultValue) => stream.TryReadByte(out item, defaultValue)
    );

    /// <summary>
    /// The default is passed over when reading binary: a missing short becomes 0 even if the
    /// property's default is 5, whereas FromValue does take that default into account. The other
    /// multi-byte numbers below do the same.
    /// </summary>
    public static readonly PropertyItem<short> Short = new(
        item => new ShortValue(item),
        (value, defaultValue) => value.AsShort(defaultValue),
        (stream, item) => stream.WriteShort(item),
        (stream, out item, _) => stream.TryReadShort(out item, 0)
    );

    public static readonly PropertyItem<int> Int = new(
        item => new IntValue(item),
        (value, defaultValue) => value.AsInt(defaultValue),
        (stream, item) => stream.WriteInt(item),
        (stream, out item, _) => stream.TryReadInt(out item, 0)
    );

    public static readonly PropertyItem<long> Long = new(
        item => new LongValue(item),
        (value, defaultValue) => value.AsLong(defaultValue),
        (stream, item) => stream.WriteLong(item),
        (stream, out item, _) => stream.TryReadLong(out item, 0)
    );

    public static readonly PropertyItem<float> Float = new(
        item => new FloatValue(item),
        (value, defaultValue) => value.AsFloat(defaultValue),
        (stream, item) => stream.WriteFloat(item),
        (stream, out item, _) => stream.TryReadFloat(out item, 0)
    );

    public static readonly PropertyItem<double> Double = new(
        item => new DoubleValue(item),
        (value, defaultValue) => value.AsDouble(defaultValue),
        (stream, item) => stream.WriteDouble(item),
        (stream, out item, _) => stream.TryReadDouble(out item, 0)
    );

    /// <summary>
    /// The presence flag added by Optional keeps a null string apart from an empty one in the
    /// binary stream.
    /// </summary>
    public static readonly PropertyItem<string?> String = Optional<string>(
        item => new StringValue(item),
        (value, defaultValue) => value.AsString(defaultValue),
        (stream, item) => stream.WriteString(item),
        (stream, out item, defaultValue) => stream.TryReadString(out item, defaultValue)
    );

    /// <summary>
    /// A value that cannot be viewed as bytes gives the default here instead of an exception.
    /// </summary>
    public static readonly PropertyItem<byte[]?> ByteArray = Optional<byte[]>(
        item => new ByteArrayValue(item),
        (value, defaultValue) => value.TryAsByteArray(out var bytes) ? bytes : defaultValue,
        (stream, item) => stream.WriteByteArray(item),
        (stream, out item, defaultValue) => stream.TryReadByteArray(out item, defaultValue)
    );

    /// <summary>Any value. The binary stream supports only strings and bytes, and reads both back as bytes.</summary>
    public static readonly PropertyItem<IValue?> Value = new(
        // Unlike a NullValue, a null string is not left out of a delta. Codecs write both alike.
        item => item ?? new StringValue(null),
        (value, _) => value is NullValue or StringValue { Value: null } ? null : value,
        (stream, item) => ByteArray.Write(stream, item?.AsByteArray()),
        (stream, out item, _) =>
        {
            // Bytes are null both for a written null and for a missing item; only the returned
            // flag tells the two apart.
            var isRead = ByteArray.TryRead(stream, out var bytes, null);
            // Null stays a plain null instead of a ByteArrayValue around null, which matches what
            // FromValue returns for null nodes.
            item = bytes is null ? null : new ByteArrayValue(bytes);
            return isRead;
        }
    );

    /// <summary>Nullable item, prefixed with a presence flag in the binary stream.</summary>
    public static PropertyItem<T?> Optional<T>(
        Func<T?, IValue> toValue,
        Func<IValue, T?, T?> fromValue,
        Action<BinaryWriteStream, T> write,
        PropertyItem<T?>.Reader tryRead
    )
        where T : class =>
        new(
            toValue,
            fromValue,
            (stream, item) =>
            {
                // The flag goes first, so the reader knows whether an item follows. Null costs
                // only the flag, and the write function is not called with it.
                stream.WriteBool(item is not null);
                if (item is not null)
                    write(stream, item);
            },
            (stream, out item, defaultValue) =>
            {
                // Covers the paths that do not reach tryRead. The string and byte array properties
                // have null as their default, so a written null comes back as null.
                item = defaultValue;
                // Three outcomes are possible: a missing flag returns false, a flag of false
                // returns true with the default, and a flag of true returns whatever tryRead
                // reports, so a cut-off item counts as missing.
                var isRead = stream.TryReadBool(out var isPresent, false);
                return isPresent ? tryRead(stream, out item, defaultValue) : isRead;
            }
        );
}
