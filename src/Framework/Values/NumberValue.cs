using System.Globalization;
using System.Numerics;

namespace Emberhold.Framework.Values;

/// <summary>
/// A number readable as any numeric type, whichever the decoder chose. Narrowing an integer keeps the low bits,
/// unchecked.
/// </summary>
public abstract class NumberValue<T>(T value) : SingleValue<T>(value)
    where T : struct, INumber<T>
{
    public override bool AsBool() => !T.IsZero(Value);

    public override byte AsByte() => byte.CreateTruncating(Value);

    public override short AsShort() => short.CreateTruncating(Value);

    public override int AsInt() => int.CreateTruncating(Value);

    public override long AsLong() => long.CreateTruncating(Value);

    public override float AsFloat() => float.CreateTruncating(Value);

    public override double AsDouble() => double.CreateTruncating(Value);

    public override string AsString() => Value.ToString(null, CultureInfo.InvariantCulture);

    public override string ToString() => AsString();
}

public sealed class ByteValue(byte value) : NumberValue<byte>(value)
{
    public override void Write(IStream stream) => stream.Write(Value);
}

public sealed class ShortValue(short value) : NumberValue<short>(value)
{
    public override void Write(IStream stream) => stream.Write(Value);
}

public sealed class IntValue(int value) : NumberValue<int>(value)
{
    public override void Write(IStream stream) => stream.Write(Value);
}

public sealed class LongValue(long value) : NumberValue<long>(value)
{
    public override void Write(IStream stream) => stream.Write(Value);
}
