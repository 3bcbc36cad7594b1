/*
 * Checks the conversion of doubles to int and long, and a text hash whose values must not change.
 */
using Emberhold.Framework.Numbers;
using Xunit;

namespace Emberhold.Framework.Tests.Numbers;

public class NumbersTests
{
    /// <summary>
    /// The fraction is cut off before the range counts: 2147483647.9 still fits an int, 2147483648
    /// does not and gives int.MinValue. NaN and infinity give MinValue as well.
    /// </summary>
    [Theory]
    [InlineData(2.9, 2, 2)]
    [InlineData(-2.9, -2, -2)]
    [InlineData(2147483647.9, int.MaxValue, int.MaxValue)]
    [InlineData(2147483648.0, int.MinValue, 2147483648)]
    [InlineData(-2147483648.9, int.MinValue, -2147483648)]
    [InlineData(9223372036854775808.0, int.MinValue, long.MinValue)]
    [InlineData(double.PositiveInfinity, int.MinValue, long.MinValue)]
    [InlineData(double.NaN, int.MinValue, long.MinValue)]
    public void ConversionTruncatesOrReturnsMinValue(double value, int expected, long expectedLong)
    {
        Assert.Equal(expected, value.ToInt());
        Assert.Equal(expectedLong, value.ToLong());
    }

    [Fact]
    public void TextHashIsStable()
    {
        Assert.Equal(0, TextHash.Of(""));
        // Unlike string.GetHashCode, which varies between processes, these values are fixed. The
        // constants exceed int.MaxValue, hence the unchecked casts.
        Assert.Equal(unchecked((int)0xE40C292C), TextHash.Of("a"));
        Assert.Equal(unchecked((int)0xBF9CF968), TextHash.Of("foobar"));
    }
}
