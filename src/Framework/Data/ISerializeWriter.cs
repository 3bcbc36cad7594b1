using System.Numerics;

namespace Emberhold.Framework.Data;

/// <summary>
/// Streaming writer for saves. Commas are inserted automatically. <see cref="SerializeWriterExtension"/> adds key-value
/// pairs and collections.
/// </summary>
public interface ISerializeWriter
{
    SaveSerializationContext Context { get; }

    void WriteDictionaryStart();
    void WriteDictionaryEnd();
    void WriteArrayStart();
    void WriteArrayEnd();

    /// <summary>Writes a key and returns this writer for its value.</summary>
    ISerializeWriter WriteKey(string key);

    void WriteValue(int value);
    void WriteValue(long value);
    void WriteValue(float value);
    void WriteValue(double value);
    void WriteValue(bool value);
    void WriteValue(string value);
    void WriteValue(Vector3 value);

    /// <summary>Writes preformatted JSON verbatim.</summary>
    void WriteValue(char[] json);

    void WriteValue(ISerializableObject value);

    /// <summary>Returns everything written so far.</summary>
    string GetString();
}
