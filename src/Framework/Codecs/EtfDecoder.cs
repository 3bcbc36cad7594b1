using System.Text;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Codecs;

public sealed class EtfDecoder(int maxNodes = Decoder.DefaultMaxNodes) : Decoder(maxNodes)
{
    readonly IValue nullValue = new NullValue();
    readonly IValue nilValue = new ListValue([]);
    readonly IValue falseValue = new BoolValue(false);
    readonly IValue trueValue = new BoolValue(true);

    public override IValue Decode(ReadOnlySpan<byte> data)
    {
        var reader = new ByteReader(data, MaxNodes);
        if (reader.Byte() != EtfTag.Version)
            throw new FormatException();
        return Term(ref reader);
    }

    IValue Term(ref ByteReader reader) =>
        reader.Node() switch
        {
            EtfTag.NewFloat => new DoubleValue(reader.Double()),
            EtfTag.SmallInteger => new ByteValue(reader.Byte()),
            EtfTag.Integer => new IntValue(reader.Int()),
            EtfTag.Atom => Atom(Encoding.ASCII.GetString(reader.Take(reader.UShort()))),
            EtfTag.SmallTuple => new TupleValue(Terms(ref reader, reader.Byte())),
            EtfTag.LargeTuple => new TupleValue(Terms(ref reader, reader.UInt())),
            EtfTag.Nil => nilValue,
            EtfTag.String => new StringValue(Encoding.UTF8.GetString(reader.Take(reader.UShort()))),
            EtfTag.List => List(ref reader),
            EtfTag.Binary => new ByteArrayValue(reader.Take(reader.UInt()).ToArray()),
            EtfTag.SmallBig => SmallBig(ref reader),
            EtfTag.Map => Map(ref reader),
            _ => throw new FormatException(),
        };

    IValue Atom(string name) =>
        name switch
        {
            EtfTag.True => trueValue,
            EtfTag.False => falseValue,
            EtfTag.Undefined => nullValue,
            _ => new AtomValue(name),
        };

    static LongValue SmallBig(ref ByteReader reader)
    {
        var count = reader.Byte();
        var isNegative = reader.Byte() != 0;
        var digits = reader.Take(count);
        ulong magnitude = 0;
        for (var i = digits.Length - 1; i >= 0; i--)
        {
            if (magnitude >> 56 != 0)
                throw new FormatException();
            magnitude = (magnitude << 8) | digits[i];
        }

        return new LongValue(isNegative ? -(long)magnitude : (long)magnitude);
    }

    List<IValue> Terms(ref ByteReader reader, uint count)
    {
        reader.Enter();
        var items = new List<IValue>();
        for (uint i = 0; i < count; i++)
            items.Add(Term(ref reader));
        reader.Leave();
        return items;
    }

    ListValue List(ref ByteReader reader)
    {
        var items = Terms(ref reader, reader.UInt());
        if (reader.Byte() != EtfTag.Nil)
            throw new FormatException();
        return new ListValue(items);
    }

    DictionaryValue Map(ref ByteReader reader)
    {
        reader.Enter();
        var count = reader.UInt();
        var items = new OrderedDictionary<string, IValue>((int)Math.Min(count, InitialCapacity));
        for (; count > 0; count--)
        {
            var key = Term(ref reader).AsString();
            items.Add(key, Term(ref reader));
        }

        reader.Leave();
        return new DictionaryValue(items);
    }
}
