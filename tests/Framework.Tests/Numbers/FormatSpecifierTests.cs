/*
 * Checks how CustomStringBuilder formats numbers by specifier, independent of the machine's
 * culture, and that it rejects specifiers it does not support.
 */
using Emberhold.Framework.Data;
using Xunit;

namespace Emberhold.Framework.Tests.Numbers;

public class FormatSpecifierTests
{
    /// <summary>
    /// Hex width follows the type: -1 gives eight digits as an int but two as an sbyte. The double
    /// nearest to 1.005 lies slightly below it, yet "F" gives 1.01. A negative number that rounds
    /// to zero loses its sign.
    /// </summary>
    [Theory]
    [InlineData(255, "x4", "00ff")]
    [InlineData(-1, "X", "FFFFFFFF")]
    [InlineData((sbyte)-1, "X", "FF")]
    [InlineData(-42, "D5", "-00042")]
    [InlineData(12345, "G2", "1.2E+04")]
    [InlineData(12345.678, "E", "1.234568E+004")]
    [InlineData(1234.5, "N", "1,234.50")]
    [InlineData(-1234.5, "C", "(¤1,234.50)")]
    [InlineData(0.5, "P", "50.00 %")]
    [InlineData(1.005, "F", "1.01")]
    [InlineData(-0.001, "F", "0.00")]
    [InlineData(1e-300, "", "9.99999999999999E-301")]
    [InlineData(double.NaN, "R", "NaN")]
    [InlineData(double.NegativeInfinity, "F", "-Infinity")]
    public void FormatsInTheInvariantCulture(object value, string specifier, string expected)
    {
        var builder = new CustomStringBuilder(4);
        // The value arrives boxed, so its type picks the overload. Anything that is neither double
        // nor int must be an sbyte, or the cast throws.
        if (value is double number)
            builder.Append(number, specifier);
        else if (value is int whole)
            builder.Append(whole, specifier);
        else
            builder.Append((sbyte)value, specifier);
        Assert.Equal(expected, builder.GetString());
    }

    /// <summary>
    /// "R" is refused for 1.5, although NaN with "R" gives "NaN" above. A precision as large as in
    /// "G100" is reported as the letter '\0'.
    /// </summary>
    [Theory]
    [InlineData("R", 'R')]
    [InlineData("D", 'D')]
    [InlineData("G100", '\0')]
    public void UnknownSpecifierThrowsAndAppendsNothing(string specifier, char letter)
    {
        var builder = new CustomStringBuilder(4);
        var exception = Assert.Throws<FormatException>(() => builder.Append(1.5, specifier));
        Assert.Equal($"Unknown format specifier '{letter}'.", exception.Message);
        // A failed call must not leave half a number in the builder.
        Assert.Equal(0, builder.Length);
    }
}
