using System.Globalization;
using System.Numerics;

namespace Emberhold.Framework.Values;

/// <summary>
/// A floating-point number. Integer conversion truncates toward zero and saturates, except that positive infinity gives
/// MinValue; narrower types take the low bits. Client and server must agree on this.
/// </summary>
public abstract class RealValue<T>(T value) : NumberValue<T>(value)
    where T : struct, IBinaryFloatingPointIeee754<T>
{
    public override bool AsBool() => T.Abs(Value) > T.Epsilon;

    public override byte AsByte() => (byte)int.CreateSaturating(Value);

    public override short AsShort() => (short)AsInt();

    public override int AsInt() => T.IsPositiveInfinity(Value) ? int.MinValue : int.CreateSaturating(Value);

    public override long AsLong() => T.IsPositiveInfinity(Value) ? long.MinValue : long.CreateSaturating(Value);

    // Adding zero normalizes negative zero.
    public override string AsString() => (Value + T.Zero).ToString(TextFormat, CultureInfo.InvariantCulture);

    protected abstract string TextFormat { get; }

    // Unlike Equals, this reports NaN and infinities as always changed.
    protected override bool IsEqual(T other) => T.Abs(Value - other) < T.Epsilon;
}

public sealed class FloatValue(float value) : RealValue<float>(value)
{
    internal const string Digits = "G7";

    public override void Write(IStream stream) => stream.Write(Value);

    protected override string TextFormat => Digits;
}

public sealed class DoubleValue(double value) : RealValue<double>(value)
{
    internal const string Digits = "G15";

    public override void Write(IStream stream) => stream.Write(Value);

    protected override string TextFormat => Digits;
}
