using System.Numerics;

namespace Emberhold.Framework.Data;

public static class SerializeWriterExtension
{
    /// <summary>Writes the pair, or nothing at all without a value.</summary>
    public static void WriteKeyValue(this ISerializeWriter writer, string key, ISerializableObject? value)
    {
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

    public static void WriteKeyValue(this ISerializeWriter writer, string key, char[] json) =>
        writer.WriteKey(key).WriteValue(json);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, IEnumerable<int> values) =>
        writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, IEnumerable<string> values) =>
        writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, IEnumerable<float> values) =>
        writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, IEnumerable<double> values) =>
        writer.WriteKey(key).WriteValue(values);

    public static void WriteKeyValue(this ISerializeWriter writer, string key, IEnumerable<char[]> values) =>
        writer.WriteKey(key).WriteValue(values);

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

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<int> values)
    {
        writer.WriteArrayStart();
        foreach (var value in values)
            writer.WriteValue(value);
        writer.WriteArrayEnd();
    }

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<string> values)
    {
        writer.WriteArrayStart();
        foreach (var value in values)
            writer.WriteValue(value);
        writer.WriteArrayEnd();
    }

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<float> values)
    {
        writer.WriteArrayStart();
        foreach (var value in values)
            writer.WriteValue(value);
        writer.WriteArrayEnd();
    }

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<double> values)
    {
        writer.WriteArrayStart();
        foreach (var value in values)
            writer.WriteValue(value);
        writer.WriteArrayEnd();
    }

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<char[]> values)
    {
        writer.WriteArrayStart();
        foreach (var value in values)
            writer.WriteValue(value);
        writer.WriteArrayEnd();
    }

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, string>> values)
    {
        writer.WriteDictionaryStart();
        foreach (var (key, value) in values)
            writer.WriteKeyValue(key, value);
        writer.WriteDictionaryEnd();
    }

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, int>> values)
    {
        writer.WriteDictionaryStart();
        foreach (var (key, value) in values)
            writer.WriteKeyValue(key, value);
        writer.WriteDictionaryEnd();
    }

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, Vector3>> values)
    {
        writer.WriteDictionaryStart();
        foreach (var (key, value) in values)
            writer.WriteKeyValue(key, value);
        writer.WriteDictionaryEnd();
    }

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, bool>> values)
    {
        writer.WriteDictionaryStart();
        foreach (var (key, value) in values)
            writer.WriteKeyValue(key, value);
        writer.WriteDictionaryEnd();
    }

    public static void WriteValue(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, double>> values)
    {
        writer.WriteDictionaryStart();
        foreach (var (key, value) in values)
            writer.WriteKeyValue(key, value);
        writer.WriteDictionaryEnd();
    }
}
