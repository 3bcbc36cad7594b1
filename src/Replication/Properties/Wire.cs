using Emberhold.Framework.Codecs;
using Emberhold.Framework.Values;

namespace Emberhold.Replication.Properties;

/// <summary>Building blocks of the keyed wire forms.</summary>
static class Wire
{
    public static DictionaryValue ToValue(this IEnumerable<(string Key, IValue Value)> entries) =>
        new(new(entries.Select(entry => KeyValuePair.Create(entry.Key, entry.Value))));

    /// <summary>Omits null values, and returns <paramref name="empty"/> if nothing remains.</summary>
    public static IValue ToSparseValue(this IEnumerable<(string Key, IValue Value)> entries, IValue empty) =>
        entries.Where(entry => !entry.Value.IsNull).ToValue() is { Count: > 0 } value ? value : empty;

    /// <summary>
    /// Replaces a value that codecs write as null by an empty dictionary, because null marks a removal in a delta.
    /// Strings and byte arrays read it back as null.
    /// </summary>
    public static IValue NotNull(this IValue value) =>
        value is NullValue or StringValue { Value: null } or ByteArrayValue { Value: null }
            ? new DictionaryValue([])
            : value;

    /// <summary>Writes a count, then each key followed by its optional payload.</summary>
    public static void WriteKeys(
        this BinaryWriteStream stream,
        ICollection<string> keys,
        Action<string>? writeItem = null
    )
    {
        stream.WriteInt(keys.Count);
        foreach (var key in keys)
        {
            stream.WriteString(key);
            writeItem?.Invoke(key);
        }
    }

    /// <summary>Yields the keys from <see cref="WriteKeys"/>. The caller reads each payload.</summary>
    public static IEnumerable<string> ReadKeys(this BinaryReadStream stream)
    {
        foreach (var _ in stream.ReadEntries())
            if (stream.TryReadString(out var key, null))
                yield return key!;
    }
}
