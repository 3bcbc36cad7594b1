using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Values;

/// <summary>
/// A node of a dynamic value tree: what travels between client and server, in any of the wire formats. A reader asks
/// for what it needs without looking at kinds: plain reads refuse with <see cref="InvalidCastException"/> what a kind
/// cannot give; reads with a default, <c>Try</c> views and <see cref="TryGetNode(int)"/> never do. Trees do not change
/// once built. <c>ToString</c> shows everything, credentials too: never log a whole message.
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

    /// <summary>Null only for a text that was built here as absent; nothing decoded holds one.</summary>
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

    /// <summary>The item, or a null value when there is none.</summary>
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
    /// This tree with a newer one, or with a change from <see cref="Diff"/>, laid over it. A key that the change
    /// removes stays, holding a null value.
    /// </summary>
    IValue Merge(IValue newer);

    /// <summary>Whether the newer tree differs, and the change that <see cref="Merge"/> takes.</summary>
    bool Diff(IValue newer, [NotNullWhen(true)] out IValue? diff);
}
