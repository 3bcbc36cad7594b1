/*
 * Presents a boolean as a node of the value tree: numeric accessors give 1 or 0, the wider ones by
 * way of AsByte, and text is "True" or "False".
 */
namespace Emberhold.Framework.Values;

public sealed class BoolValue(bool value) : SingleValue<bool>(value)
{
    public override bool AsBool() => Value;

    public override byte AsByte() => Value ? (byte)1 : (byte)0;

    public override short AsShort() => AsByte();

    public override int AsInt() => AsByte();

    public override long AsLong() => AsByte();

    public override float AsFloat() => AsByte();

    public override double AsDouble() => AsByte();

    public override string AsString() => Value.ToString();

    public override void Write(IStream stream) => stream.Write(Value);

    public override string ToString() => AsString();
}
