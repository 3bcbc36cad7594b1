using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Values;

/// <summary>
/// A node of an immutable, dynamically typed value tree, as exchanged between client and server. Plain accessors throw
/// <see cref="InvalidCastException"/> if the value cannot be converted; accessors with a default, the <c>Try</c> views
/// and <see cref="TryGetNode(int)"/> do not. <c>ToString</c> includes credentials, so never log a whole message.
/// </summary>
public interface IValue
{
    bool AsBool();
    byte AsByte();
    short AsShort();
    int AsInt();
    long AsLong();
    float AsFloat();
    double AsDouble();

    /// <summary>Null only for a locally constructed null string, never for decoded data.</summary>
    string AsString();

    bool AsBool(bool defaultValue);
    byte AsByte(byte defaultValue);
    short AsShort(short defaultValue);
    int AsInt(int defaultValue);
    long AsLong(long defaultValue);
    float AsFloat(float defaultValue);
    double AsDouble(double defaultValue);

    [return: NotNullIfNotNull(nameof(defaultValue))]
    string? AsString(string? defaultValue);

    byte[] AsByteArray();
    bool TryAsByteArray([NotNullWhen(true)] out byte[]? bytes);

    IEnumerable<IValue> AsList();
    IEnumerable<IValue> TryAsList();
    IEnumerable<KeyValuePair<string, IValue>> AsDictionary();
    IEnumerable<KeyValuePair<string, IValue>> TryAsDictionary();
    IEnumerable<KeyValuePair<IValue, IValue>> AsMap();
    IEnumerable<KeyValuePair<IValue, IValue>> TryAsMap();

    IValue this[int index] { get; }
    IValue this[string key] { get; }
    IValue this[IValue key] { get; }

    /// <summary>Returns the item, or a <see cref="NullValue"/> if there is none.</summary>
    IValue TryGetNode(int index);
    IValue TryGetNode(string key);
    IValue TryGetNode(IValue key);

    bool TryGetValue(string key, [NotNullWhen(true)] out IValue? value);
    bool TryGetValue(IValue key, [NotNullWhen(true)] out IValue? value);
    bool Contains(string key);
    bool Contains(IValue key);

    IEnumerable<string> Keys { get; }
    int Count { get; }
    bool IsNull { get; }

    void Write(IStream stream);

    /// <summary>
    /// Returns this tree overlaid with a newer tree or a result of <see cref="Diff"/>. A removed key remains, with a
    /// null value.
    /// </summary>
    IValue Merge(IValue newer);

    /// <summary>Returns whether the newer tree differs, and outputs the delta for <see cref="Merge"/>.</summary>
    bool Diff(IValue newer, [NotNullWhen(true)] out IValue? diff);
}
