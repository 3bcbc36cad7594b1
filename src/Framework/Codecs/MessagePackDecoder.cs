/*
 * Turns MessagePack bytes into a tree of values. Value reads one format byte and selects the
 * payload to read; Array and Map call it again for each element. The ByteReader is passed by
 * reference throughout, so that each call continues where the previous one stopped.
 */
using System.Text;
using Emberhold.Framework.Values;
using static Emberhold.Framework.Codecs.MessagePackCode;

namespace Emberhold.Framework.Codecs;

public sealed class MessagePackDecoder(int maxNodes = Decoder.DefaultMaxNodes) : Decoder(maxNodes)
{
    public override IValue Decode(ReadOnlySpan<byte> data)
    {
        var reader = new ByteReader(data, MaxNodes);
        return Value(ref reader);
    }

    static IValue Value(ref ByteReader reader)
    {
        var code = reader.Node();
        // The order of the range arms matters, since each relies on the ones above it having taken
        // the lower codes. 0x93 falls to the array arm with a count of 3, and 0xFF becomes -1
        // through the sbyte cast. Unsigned codes get a wider type where needed: 40000 does not fit
        // a short, so UnsignedInt16 gives an IntValue.
        return code switch
        {
            < FixedMap => new ByteValue(code),
            < FixedArray => Map(ref reader, (uint)(code - FixedMap)),
            < FixedStr => Array(ref reader, (uint)(code - FixedArray)),
            < Nil => new StringValue(Str(ref reader, (uint)(code - FixedStr))),
            >= NegativeFixed => new IntValue((sbyte)code),
            Nil => new NullValue(),
            False => new BoolValue(false),
            True => new BoolValue(true),
            Bin8 => new ByteArrayValue(reader.Take(reader.Byte()).ToArray()),
            Bin16 => new ByteArrayValue(reader.Take(reader.UShort()).ToArray()),
            Bin32 => new ByteArrayValue(reader.Take(reader.UInt()).ToArray()),
            Real32 => new FloatValue(reader.Float()),
            Real64 => new DoubleValue(reader.Double()),
            UnsignedInt8 => new ByteValue(reader.Byte()),
            UnsignedInt16 => new IntValue(reader.UShort()),
            UnsignedInt32 => new LongValue(reader.UInt()),
            UnsignedInt64 or SignedInt64 => new LongValue(reader.Long()),
            SignedInt8 => new IntValue((sbyte)reader.Byte()),
            SignedInt16 => new ShortValue(reader.Short()),
            SignedInt32 => new IntValue(reader.Int()),
            Str8 => new StringValue(Str(ref reader, reader.Byte())),
            Str16 => new StringValue(Str(ref reader, reader.UShort())),
            Str32 => new StringValue(Str(ref reader, reader.UInt())),
            Array16 => Array(ref reader, reader.UShort()),
            Array32 => Array(ref reader, reader.UInt()),
            Map16 => Map(ref reader, reader.UShort()),
            Map32 => Map(ref reader, reader.UInt()),
            _ => throw new FormatException(),
        };
    }

    static string Str(ref ByteReader reader, uint length) => Encoding.UTF8.GetString(reader.Take(length));

    static ListValue Array(ref ByteReader reader, uint count)
    {
        reader.Enter();
        // The count comes from the input, so the list grows with the items actually read instead
        // of reserving room for what a header claims.
        var items = new List<IValue>();
        for (uint i = 0; i < count; i++)
            items.Add(Value(ref reader));
        reader.Leave();
        return new ListValue(items);
    }

    static DictionaryValue Map(ref ByteReader reader, uint count)
    {
        reader.Enter();
        // The claimed count is capped for the same reason; larger maps grow as entries arrive.
        var items = new OrderedDictionary<string, IValue>((int)Math.Min(count, InitialCapacity));
        for (uint i = 0; i < count; i++)
        {
            // A key can be any value that AsString converts, not only a string. Unlike in the JSON
            // decoder, a repeated key does not replace the earlier value: Add throws.
            var key = Value(ref reader).AsString();
            items.Add(key, Value(ref reader));
        }

        reader.Leave();
        return new DictionaryValue(items);
    }
}
