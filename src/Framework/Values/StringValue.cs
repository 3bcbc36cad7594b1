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
    const NumberStyles IntegerStyle = NumberStyles.Integer;
    const NumberStyles FloatStyle = NumberStyles.Float | NumberStyles.AllowThousands;

    public override bool AsBool() => bool.Parse(Value!);

    public override byte AsByte() => Parse<byte>(IntegerStyle);

    public override short AsShort() => Parse<short>(IntegerStyle);

    public override int AsInt() => Parse<int>(IntegerStyle);

    public override long AsLong() => Parse<long>(IntegerStyle);

    public override float AsFloat() => Parse<float>(FloatStyle);

    public override double AsDouble() => Parse<double>(FloatStyle);

    public override string AsString() => Value!;

    public override bool AsBool(bool defaultValue) => bool.TryParse(Value, out var result) ? result : defaultValue;

    public override byte AsByte(byte defaultValue) => Parse(IntegerStyle, defaultValue);

    public override short AsShort(short defaultValue) => Parse(IntegerStyle, defaultValue);

    public override int AsInt(int defaultValue) => Parse(IntegerStyle, defaultValue);

    public override long AsLong(long defaultValue) => Parse(IntegerStyle, defaultValue);

    public override float AsFloat(float defaultValue) => Parse(FloatStyle, defaultValue);

    public override double AsDouble(double defaultValue) => Parse(FloatStyle, defaultValue);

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
