using System.Numerics;

namespace Emberhold.Framework.Data;

/// <summary>
/// Where saved objects write themselves. Keys and values are written one after another; the commas between them come by
/// themselves. Pairs and collections are in <see cref="SerializeWriterExtension"/>.
/// </summary>
public interface ISerializeWriter
{
    SaveSerializationContext Context { get; }

    void WriteDictionaryStart();
    void WriteDictionaryEnd();
    void WriteArrayStart();
    void WriteArrayEnd();

    /// <summary>Writes the key of the value that comes next, and gives the writer back for it.</summary>
    ISerializeWriter WriteKey(string key);

    void WriteValue(int value);
    void WriteValue(long value);
    void WriteValue(float value);
    void WriteValue(double value);
    void WriteValue(bool value);
    void WriteValue(string value);
    void WriteValue(Vector3 value);

    /// <summary>Writes a ready piece of JSON as it is.</summary>
    void WriteValue(char[] json);

    void WriteValue(ISerializableObject value);

    /// <summary>The whole text so far.</summary>
    string GetString();
}
