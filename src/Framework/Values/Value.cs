using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Values;

/// <summary>
/// Base class whose accessors throw or return the default. Subclasses override the conversions they support.
/// </summary>
public abstract class Value : IValue
{
    public virtual bool AsBool() => throw new InvalidCastException();

    public virtual byte AsByte() => throw new InvalidCastException();

    public virtual short AsShort() => throw new InvalidCastException();

    public virtual int AsInt() => throw new InvalidCastException();

    public virtual long AsLong() => throw new InvalidCastException();

    public virtual float AsFloat() => throw new InvalidCastException();

    public virtual double AsDouble() => throw new InvalidCastException();

    public virtual string AsString() => throw new InvalidCastException();

    public virtual bool AsBool(bool defaultValue) => defaultValue;

    public virtual byte AsByte(byte defaultValue) => defaultValue;

    public virtual short AsShort(short defaultValue) => defaultValue;

    public virtual int AsInt(int defaultValue) => defaultValue;

    public virtual long AsLong(long defaultValue) => defaultValue;

    public virtual float AsFloat(float defaultValue) => defaultValue;

    public virtual double AsDouble(double defaultValue) => defaultValue;

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public virtual string? AsString(string? defaultValue) => defaultValue;

    public virtual byte[] AsByteArray() => throw new InvalidCastException();

    public virtual bool TryAsByteArray([NotNullWhen(true)] out byte[]? bytes)
    {
        bytes = null;
        return false;
    }

    public virtual IEnumerable<IValue> AsList() => throw new InvalidCastException();

    public virtual IEnumerable<IValue> TryAsList() => [];

    public virtual IEnumerable<KeyValuePair<string, IValue>> AsDictionary() => throw new InvalidCastException();

    public virtual IEnumerable<KeyValuePair<string, IValue>> TryAsDictionary() => [];

    public virtual IEnumerable<KeyValuePair<IValue, IValue>> AsMap() => throw new InvalidCastException();

    public virtual IEnumerable<KeyValuePair<IValue, IValue>> TryAsMap() => [];

    public virtual IValue this[int index] => throw new InvalidCastException();

    public virtual IValue this[string key] => throw new InvalidCastException();

    public virtual IValue this[IValue key] => throw new InvalidCastException();

    public virtual IValue TryGetNode(int index) => new NullValue();

    public virtual IValue TryGetNode(string key) => new NullValue();

    public virtual IValue TryGetNode(IValue key) => new NullValue();

    public virtual bool TryGetValue(string key, [NotNullWhen(true)] out IValue? value) =>
        throw new InvalidCastException();

    public virtual bool TryGetValue(IValue key, [NotNullWhen(true)] out IValue? value) =>
        throw new InvalidCastException();

    public virtual bool Contains(string key) => throw new InvalidCastException();

    public virtual bool Contains(IValue key) => throw new InvalidCastException();

    public virtual IEnumerable<string> Keys => throw new InvalidCastException();

    public virtual int Count => throw new InvalidCastException();

    public virtual bool IsNull => false;

    public abstract void Write(IStream stream);

    public virtual IValue Merge(IValue newer) => newer;

    public abstract bool Diff(IValue newer, [NotNullWhen(true)] out IValue? diff);

    public abstract override string ToString();
}
