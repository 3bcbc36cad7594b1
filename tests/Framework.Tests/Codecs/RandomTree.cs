/*
 * Builds random value trees for comparing encoders. Next picks a kind of value and calls itself
 * through Items or the dictionary and map cases with a depth one lower, until only leaves are
 * allowed. Everything is drawn from the caller's Random, so the same seed and the same order of
 * calls give the same tree.
 */
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Tests.Codecs;

/// <summary>Generates random value trees, with lengths and numbers near the formats' boundaries.</summary>
static class RandomTree
{
    /// <summary>
    /// Pairs on either side of the points where MessagePack moves to a longer header: 15/16 for
    /// containers, 31/32 for strings, then 255/256 and 65535/65536.
    /// </summary>
    static readonly int[] Lengths = [0, 1, 2, 15, 16, 31, 32, 255, 256, 65535, 65536];

    /// <summary>
    /// At depth 0 only cases 0 to 10 can be drawn, all of them leaves, which ends the recursion.
    /// Floats and doubles are made from random bits, so NaN and tiny values occur, but the sign bit
    /// stays clear.
    /// </summary>
    public static IValue Next(Random random, int depth = 4) =>
        random.Next(depth > 0 ? 15 : 11) switch
        {
            0 => new NullValue(),
            1 => new BoolValue(random.Next(2) == 0),
            2 => new ByteValue((byte)random.Next(256)),
            3 => new ShortValue((short)Integer(random)),
            4 => new IntValue((int)Integer(random)),
            5 or 6 => new LongValue(Integer(random)),
            7 => new FloatValue(BitConverter.Int32BitsToSingle(random.Next())),
            8 => new DoubleValue(BitConverter.Int64BitsToDouble(random.NextInt64())),
            9 => new StringValue(Text(random, Length(random, depth))),
            10 => new ByteArrayValue(Bytes(random, Length(random, depth))),
            11 => new ListValue(Items(random, depth)),
            12 => new TupleValue(Items(random, depth)),
            13 => new DictionaryValue(
                new(Keys(random).Select(key => KeyValuePair.Create(key, Next(random, depth - 1))))
            ),
            _ => new MapValue(
                new(
                    Keys(random)
                        .Select(key => KeyValuePair.Create<IValue, IValue>(new AtomValue(key), Next(random, depth - 1)))
                )
            ),
        };

    /// <summary>
    /// A power of two, shifted by -2 to 2, with a random sign: 256 - 1 gives 255 or -255. Near 2^63
    /// the sum wraps, and the casts to short and int keep just the low bits.
    /// </summary>
    static long Integer(Random random) => (random.Next(2) * 2 - 1) * ((1L << random.Next(64)) + random.Next(-2, 3));

    /// <summary>
    /// Lengths above 255 are drawn only at the default starting depth of 4, so nested values cannot
    /// make a tree huge.
    /// </summary>
    static int Length(Random random, int depth) => Lengths[random.Next(depth == 4 ? Lengths.Length : 8)];

    /// <summary>
    /// The length counts UTF-16 units; é and 漢 take two and three bytes in UTF-8, so byte lengths
    /// differ. No surrogates are included, so the text survives decoding.
    /// </summary>
    static string Text(Random random, int length) =>
        string.Create(length, random, (span, r) => r.GetItems("az\"\\\n é漢", span));

    static byte[] Bytes(Random random, int length)
    {
        var bytes = new byte[length];
        random.NextBytes(bytes);
        return bytes;
    }

    static List<IValue> Items(Random random, int depth) =>
        [.. Enumerable.Range(0, random.Next(20)).Select(_ => Next(random, depth - 1))];

    /// <summary>
    /// Numbered keys are distinct, which the dictionary constructors require.
    /// </summary>
    static IEnumerable<string> Keys(Random random) => Enumerable.Range(0, random.Next(20)).Select(i => $"key {i}");
}
