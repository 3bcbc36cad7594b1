using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Numerics;
using System.Text;

namespace Emberhold.Framework.Values;

/// <summary>
/// A string, which may be null. Numbers are parsed in the invariant culture, so a comma is a group separator.
/// </summary>
public class StringValue(string? value) : SingleValue<string?>(value)
{
    const NumberStyles Whole = NumberStyles.Integer;
    const NumberStyles Real = NumberStyles.Float | NumberStyles.AllowThousands;

    public override bool AsBool() => bool.Parse(Value!);

    public override byte AsByte() => Parse<byte>(Whole);

    public override short AsShort() => Parse<short>(Whole);

    public override int AsInt() => Parse<int>(Whole);

    public override long AsLong() => Parse<long>(Whole);

    public override float AsFloat() => Parse<float>(Real);

    public override double AsDouble() => Parse<double>(Real);

    public override string AsString() => Value!;

    public override bool AsBool(bool defaultValue) => bool.TryParse(Value, out var result) ? result : defaultValue;

    public override byte AsByte(byte defaultValue) => Parse(Whole, defaultValue);

    public override short AsShort(short defaultValue) => Parse(Whole, defaultValue);

    public override int AsInt(int defaultValue) => Parse(Whole, defaultValue);

    public override long AsLong(long defaultValue) => Parse(Whole, defaultValue);

    public override float AsFloat(float defaultValue) => Parse(Real, defaultValue);

    public override double AsDouble(double defaultValue) => Parse(Real, defaultValue);

    public override byte[] AsByteArray() => Encoding.UTF8.GetBytes(Value!);

    public override bool TryAsByteArray([NotNullWhen(true)] out byte[]? bytes)
    {
        bytes = AsByteArray();
        return true;
    }

    public override void Write(IStream stream) => stream.Write(Value);

    public override string ToString() => Value is null ? "null" : $"\"{Value}\"";

    T Parse<T>(NumberStyles style)
        where T : INumberBase<T> => T.Parse(Value!, style, CultureInfo.InvariantCulture);

    T Parse<T>(NumberStyles style, T defaultValue)
        where T : INumberBase<T> =>
        T.TryParse(Value, style, CultureInfo.InvariantCulture, out var result) ? result : defaultValue;
}

/// <summary>A symbolic name. As a key it equals the string with the same characters.</summary>
public sealed class AtomValue(string value) : StringValue(value)
{
    public override void Write(IStream stream) => stream.WriteAtom(Value!);

    public override string ToString() => $"<{Value}>";
}
