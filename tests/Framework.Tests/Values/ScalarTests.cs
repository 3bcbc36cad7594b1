/*
 * Checks how single values convert to each basic type, with and without a default, while a foreign
 * number format is active. The Conversions table lists eight results per value in a fixed order.
 * The theory runs both sets of conversions through Read, which turns a result or a failure into
 * text, and compares them with the row. Whole numbers wrap, large doubles saturate, and texts that
 * can't be parsed fail.
 */
using System.Globalization;
using Emberhold.Framework.Values;
using Xunit;

namespace Emberhold.Framework.Tests.Values;

public class ScalarTests
{
    /// <summary>
    /// Marks a conversion that threw. Text fails where the target can't hold it: "4.2" has no
    /// integer form, and "-300" is out of range for a byte but fits a short.
    /// </summary>
    const string Fails = "?";

    // Each row: a value, then its conversions to bool, byte, short, int, long, float, double and string.
    public static TheoryData<IValue, string> Conversions =>
        new()
        {
            { new BoolValue(true), "True 1 1 1 1 1 1 True" },
            { new BoolValue(false), "False 0 0 0 0 0 0 False" },
            { new ByteValue(200), "True 200 200 200 200 200 200 200" },
            { new ShortValue(-1), "True 255 -1 -1 -1 -1 -1 -1" },
            { new IntValue(300), "True 44 300 300 300 300 300 300" },
            { new IntValue(70000), "True 112 4464 70000 70000 70000 70000 70000" },
            { new IntValue(16777217), "True 1 1 16777217 16777217 16777216 16777217 16777217" },
            { new LongValue((1L << 32) + 5), "True 5 5 5 4294967301 4.2949673E+09 4294967301 4294967301" },
            {
                new LongValue((1L << 53) + 1),
                "True 1 1 1 9007199254740993 9.007199E+15 9007199254740992 9007199254740993"
            },
            { new FloatValue(0.1f), "True 0 0 0 0 0.1 0.10000000149011612 0.1" },
            { new FloatValue(16777217), "True 0 0 16777216 16777216 16777216 16777216 1.677722E+07" },
            { new FloatValue(float.Epsilon), "False 0 0 0 0 1E-45 1.401298464324817E-45 1.401298E-45" },
            { new DoubleValue(2.9), "True 2 2 2 2 2.9 2.9 2.9" },
            { new DoubleValue(-2.9), "True 254 -2 -2 -2 -2.9 -2.9 -2.9" },
            { new DoubleValue(300.7), "True 44 300 300 300 300.7 300.7 300.7" },
            { new DoubleValue(32768.5), "True 0 -32768 32768 32768 32768.5 32768.5 32768.5" },
            { new DoubleValue(1e10), "True 255 -1 2147483647 10000000000 1E+10 10000000000 10000000000" },
            { new DoubleValue(-1e10), "True 0 0 -2147483648 -10000000000 -1E+10 -10000000000 -10000000000" },
            { new DoubleValue(1e300), "True 255 -1 2147483647 9223372036854775807 Infinity 1E+300 1E+300" },
            {
                new DoubleValue(double.PositiveInfinity),
                "True 255 0 -2147483648 -9223372036854775808 Infinity Infinity Infinity"
            },
            {
                new DoubleValue(double.NegativeInfinity),
                "True 0 0 -2147483648 -9223372036854775808 -Infinity -Infinity -Infinity"
            },
            { new DoubleValue(double.NaN), "False 0 0 0 0 NaN NaN NaN" },
            { new DoubleValue(-0.0), "False 0 0 0 0 -0 -0 0" },
            { new DoubleValue(double.Epsilon), "False 0 0 0 0 0 5E-324 4.94065645841247E-324" },
            { new DoubleValue(1e-300), "True 0 0 0 0 0 1E-300 1E-300" },
            { new DoubleValue(0.0001), "True 0 0 0 0 0.0001 0.0001 0.0001" },
            { new DoubleValue(-1.5e-7), "True 0 0 0 0 -1.5E-07 -1.5E-07 -1.5E-07" },
            { new DoubleValue(1e15), "True 255 -1 2147483647 1000000000000000 1E+15 1000000000000000 1E+15" },
            { new DoubleValue(1 / 3.0), "True 0 0 0 0 0.33333334 0.3333333333333333 0.333333333333333" },
            { new StringValue(" 42 "), "? 42 42 42 42 42 42  42 " },
            { new StringValue("TRUE"), "True ? ? ? ? ? ? TRUE" },
            { new StringValue("4.2"), "? ? ? ? ? 4.2 4.2 4.2" },
            { new StringValue("-300"), "? ? -300 -300 -300 -300 -300 -300" },
            { new StringValue("1e3"), "? ? ? ? ? 1000 1000 1e3" },
            { new StringValue("1,5"), "? ? ? ? ? 15 15 1,5" },
            { new StringValue(""), "? ? ? ? ? ? ? " },
        };

    /// <summary>
    /// Narrowing keeps the low bits: 70000 becomes 70000 - 65536 = 4464 as short and 112 as byte. A
    /// double goes through int first, so 32768.5 is 32768 as int and -32768 as short, and 1e10
    /// stops at 2147483647, whose low bits give -1 and 255. Infinity doesn't saturate that way and
    /// becomes the smallest int. As bool, the smallest positive double is still false, but 1e-300
    /// is true.
    /// </summary>
    [Theory]
    [MemberData(nameof(Conversions))]
    public void ConversionsIgnoreCurrentCulture(IValue value, string expected)
    {
        // Under this culture "1,5" would mean one and a half. The expected 15 shows that the comma
        // is read as the invariant group separator.
        using var comma = new CommaCulture();
        // The order has to match the columns of the table.
        string[] plain =
        [
            Read(() => value.AsBool()),
            Read(() => value.AsByte()),
            Read(() => value.AsShort()),
            Read(() => value.AsInt()),
            Read(() => value.AsLong()),
            Read(() => value.AsFloat()),
            Read(() => value.AsDouble()),
            Read(() => value.AsString()),
        ];
        // The defaults must be recognizable: no row converts to 7, and the bool default is true
        // only where the plain conversion failed, so a true result elsewhere comes from the value.
        string[] withDefault =
        [
            Read(() => value.AsBool(plain[0] == Fails)),
            Read(() => value.AsByte(7)),
            Read(() => value.AsShort(7)),
            Read(() => value.AsInt(7)),
            Read(() => value.AsLong(7)),
            Read(() => value.AsFloat(7)),
            Read(() => value.AsDouble(7)),
            Read(() => value.AsString("7")),
        ];

        Assert.Equal(expected, string.Join(' ', plain));
        // A default may replace failures only; a successful conversion has to give the same result
        // as before.
        Assert.Equal(
            plain.Select(
                (read, i) =>
                    read != Fails ? read
                    : i == 0 ? "True"
                    : "7"
            ),
            withDefault
        );
    }

    /// <summary>
    /// Takes a delegate so that one throwing conversion doesn't stop the rest of the row. Other
    /// exception types pass through and fail the test.
    /// </summary>
    static string Read<T>(Func<T> read)
    {
        try
        {
            // The invariant culture is passed here because CommaCulture is still active, and would
            // otherwise alter the text of the result itself.
            return Convert.ToString(read(), CultureInfo.InvariantCulture)!;
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            return Fails;
        }
    }
}
