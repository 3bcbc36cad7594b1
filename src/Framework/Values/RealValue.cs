using System.Globalization;
using System.Numerics;

namespace Emberhold.Framework.Values;

/// <summary>
/// A floating-point number. Read as a whole one it is cut toward zero and held within the range, except that positive
/// infinity gives the lowest int and long; narrower reads take the low bits of that. Both ends of the wire agree on it.
/// </summary>
public abstract class RealValue<T>(T value) : NumberValue<T>(value)
    where T : struct, IBinaryFloatingPointIeee754<T>
{
    public override bool AsBool() => T.Abs(Value) > T.Epsilon;

    public override byte AsByte() => (byte)int.CreateSaturating(Value);

    public override short AsShort() => (short)AsInt();

    public override int AsInt() => T.IsPositiveInfinity(Value) ? int.MinValue : int.CreateSaturating(Value);

    public override long AsLong() => T.IsPositiveInfinity(Value) ? long.MinValue : long.CreateSaturating(Value);

    // Adding zero turns negative zero into zero, which is written without a sign.
    public override string AsString() => (Value + T.Zero).ToString(TextFormat, CultureInfo.InvariantCulture);

    protected abstract string TextFormat { get; }

    // Not a plain comparison: NaN and the infinities count as changed every time.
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
