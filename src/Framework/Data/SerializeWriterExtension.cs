/*
 * Adds shorthand to the save writer for writing a key with its value in one call, and for writing
 * whole collections. Each WriteKeyValue overload writes the key and then calls WriteValue on the
 * writer that WriteKey returns. For collections that call lands on the WriteValue overloads here,
 * which go through one of the two WriteEach helpers: plain sequences become arrays, and sequences
 * of string-keyed pairs become dictionaries. The overload is chosen at compile time from the
 * static type of the value, so a value typed as object needs WriteAny instead.
 */
using System.Numerics;

namespace Emberhold.Framework.Data;

public static class SerializeWriterExtension
{
    /// <summary>Writes the pair, or nothing if the value is null.</summary>
    public static void WriteKeyValue(this ISerializeWriter writer, string key, ISerializableObject? value)
    {
        // The test comes before WriteKey because a key that has been written must be followed by a
        // value. This is the only overload that leaves out a null.
        if (value is not null)
            writer.WriteKey(key).WriteValue(value);
    }

    public static void WriteKeyValue(this ISerializeWriter writer, string key, int value) =>
        writer.WriteKey(key).WriteValue(value);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, long value) =>
        writer.WriteKey(key).WriteValue(value);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, float value) =>
        writer.WriteKey(key).WriteValue(value);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, double value) =>
        writer.WriteKey(key).WriteValue(value);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, bool value) =>
        writer.WriteKey(key).WriteValue(value);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, string value) =>
        writer.WriteKey(key).WriteValue(value);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, Vector3 value) =>
        writer.WriteKey(key).WriteValue(value);

    /// <summary>
    /// The chars are one piece of ready JSON and are passed on as a single value, not as an array
    /// of characters.
    /// </summary>
    public static void WriteKeyValue(this ISerializeWriter writer, string key, char[] json) =>
        writer.WriteKey(key).WriteValue(json);

    /// <summary>
    /// The sequence must not be null: the key and the start of the array are written before it is
    /// enumerated, so the exception would come halfway through the pair.
    /// </summary>
    public static void WriteKeyValue(this ISerializeWriter writer, string key, IEnumerable<int> values) =>
        writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, IEnumerable<string> values) =>
        writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, IEnumerable<float> values) =>
        writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, IEnumerable<double> values) =>
        writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, IEnumerable<char[]> fragments) =>
        writer.WriteKey(key).WriteValue(fragments);

    /// <summary>
    /// Writes a nested dictionary. For the key "names" and the pair "a", "x" the calls are
    /// WriteKey("names"), WriteDictionaryStart, WriteKey("a"), WriteValue("x") and
    /// WriteDictionaryEnd.
    /// </summary>
    public static void WriteKeyValue(
        this ISerializeWriter writer,
        string key,
        IEnumerable<KeyValuePair<string, string>> values
    ) => writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(
        this ISerializeWriter writer,
        string key,
        IEnumerable<KeyValuePair<string, int>> values
    ) => writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(
        this ISerializeWriter writer,
        string key,
        IEnumerable<KeyValuePair<string, Vector3>> values
    ) => writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(
        this ISerializeWriter writer,
        string key,
        IEnumerable<KeyValuePair<string, bool>> values
    ) => writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(
        this ISerializeWriter writer,
        string key,
        IEnumerable<KeyValuePair<string, double>> values
    ) => writer.WriteKey(key).WriteValue(values);

    /// <summary>
    /// The lambda is where the WriteValue overload for int gets chosen, since the generic WriteEach
    /// cannot pick one for an open T. It receives the writer as an argument and so captures
    /// nothing.
    /// </summary>
    public static void WriteValue(this ISerializeWriter writer, IEnumerable<int> values) =>
        writer.WriteEach(values, static (to, value) => to.WriteValue(value));

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<string> values) =>
        writer.WriteEach(values, static (to, value) => to.WriteValue(value));

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<float> values) =>
        writer.WriteEach(values, static (to, value) => to.WriteValue(value));

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<double> values) =>
        writer.WriteEach(values, static (to, value) => to.WriteValue(value));

    /// <summary>Writes an array of ready JSON fragments.</summary>
    public static void WriteValue(this ISerializeWriter writer, IEnumerable<char[]> fragments) =>
        writer.WriteEach(fragments, static (to, fragment) => to.WriteValue(fragment));

    /// <summary>
    /// Pairs select the dictionary form of WriteEach with T as string, so the lambda sees just the
    /// value; the key has been written by then.
    /// </summary>
    public static void WriteValue(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, string>> values) =>
        writer.WriteEach(values, static (to, value) => to.WriteValue(value));

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, int>> values) =>
        writer.WriteEach(values, static (to, value) => to.WriteValue(value));

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, Vector3>> values) =>
        writer.WriteEach(values, static (to, value) => to.WriteValue(value));

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, bool>> values) =>
        writer.WriteEach(values, static (to, value) => to.WriteValue(value));

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, double>> values) =>
        writer.WriteEach(values, static (to, value) => to.WriteValue(value));

    /// <summary>
    /// Elements are written in enumeration order, and an empty sequence still gives an empty array.
    /// </summary>
    static void WriteEach<T>(this ISerializeWriter writer, IEnumerable<T> values, Action<ISerializeWriter, T> write)
    {
        writer.WriteArrayStart();
        foreach (var value in values)
            write(writer, value);
        writer.WriteArrayEnd();
    }

    /// <summary>
    /// Keys are written as they come, with no check for duplicates, so the source must supply
    /// unique ones.
    /// </summary>
    static void WriteEach<T>(
        this ISerializeWriter writer,
        IEnumerable<KeyValuePair<string, T>> values,
        Action<ISerializeWriter, T> write
    )
    {
        writer.WriteDictionaryStart();
        // The key has to go out first: WriteKey runs while the arguments are evaluated, before the
        // callback writes the value.
        foreach (var (key, value) in values)
            write(writer.WriteKey(key), value);
        writer.WriteDictionaryEnd();
    }
}
