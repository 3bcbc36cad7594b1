using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Values;

/// <summary>A leaf value.</summary>
public abstract class PrimitiveValue<T>(T value) : Value
{
    public T Value { get; } = value;

    public override bool Diff(IValue newer, [NotNullWhen(true)] out IValue? diff)
    {
        diff = newer is PrimitiveValue<T> other && IsEqual(other.Value) ? null : newer;
        return diff is not null;
    }

    protected virtual bool IsEqual(T other) => EqualityComparer<T>.Default.Equals(Value, other);
}

/// <summary>
/// A scalar or string. It has value equality, so it can be a key, and by default its accessors convert rather than fall
/// back to the caller's default.
/// </summary>
public abstract class SingleValue<T>(T value) : PrimitiveValue<T>(value)
{
    public override bool AsBool(bool defaultValue) => AsBool();

    public override byte AsByte(byte defaultValue) => AsByte();

    public override short AsShort(short defaultValue) => AsShort();

    public override int AsInt(int defaultValue) => AsInt();

    public override long AsLong(long defaultValue) => AsLong();

    public override float AsFloat(float defaultValue) => AsFloat();

    public override double AsDouble(double defaultValue) => AsDouble();

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public override string? AsString(string? defaultValue) => AsString();

    public override bool Equals(object? other) =>
        other is SingleValue<T> single && EqualityComparer<T>.Default.Equals(Value, single.Value);

    public override int GetHashCode() => Value?.GetHashCode() ?? 0;
}
