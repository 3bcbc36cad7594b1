using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using Xunit;

namespace Emberhold.Game.Tests.Core;

public class TextHelperTests
{
    [Theory]
    [InlineData(3725, "01:02", "01:02")]
    [InlineData(65, "01:05", "01:05")]
    [InlineData(90061, "01:01", "25:01")]
    [InlineData(0, "00:00", "00:00")]
    [InlineData(59.9996, "01:00", "01:00")]
    [InlineData(183840, "02:03", "51:04")]
    public void DigitsShowTheTwoLargestUnits(double seconds, string digits, string hours)
    {
        Assert.Equal(digits, TextHelper.ParsTimeDigits(seconds));
        Assert.Equal(hours, TextHelper.ParsTimeDigitsDaysInHours(seconds));
    }

    [Theory]
    [InlineData(90061, "01:01:01:01", "01d 01h 01m 01s")]
    [InlineData(3605, "01:00:05", "01h 00m 05s")]
    [InlineData(0, "00:00", "00s")]
    public void FullDurationsStartAtTheLargestUnit(double seconds, string digits, string text)
    {
        using var world = new World();
        Assert.Equal(digits, TextHelper.ParsTimeDigitsFull(seconds));
        Assert.Equal(text, TextHelper.ParsTimeFull(seconds));
    }

    [Theory]
    [InlineData(90061, "1d 1h", "1d 1h 1m", "1d 1h")]
    [InlineData(86400, "1d", "1d 0m", "1d")]
    [InlineData(3600, "1h", "1h", "1h")]
    [InlineData(3661, "1h 1m", "1h 1m", "1h 1m")]
    [InlineData(61, "1m 1s", "1m 1s", "1m")]
    [InlineData(0, "0s", "0s", "0s")]
    public void DurationsAreLocalized(double seconds, string text, string withMinutes, string withoutSeconds)
    {
        using var world = new World();
        Assert.Equal(text, TextHelper.ParsTime(seconds));
        Assert.Equal(withMinutes, TextHelper.ParsTime(seconds, minutesRequired: true));
        Assert.Equal(withoutSeconds, TextHelper.ParsTimeWithoutSeconds(seconds));
        world.Texts.Language = "German";
        Assert.Equal(world.Texts.Translate("time_seconds", 0, 0, 0, 0), TextHelper.ParsTime(0));
    }

    [Theory]
    [InlineData("English", "1.1")]
    [InlineData("German", "1,1")]
    public void NumbersHaveTheLanguagesDecimalSeparator(string language, string expected)
    {
        using var world = new World();
        world.Texts.Language = language;
        Assert.Equal(expected, TextHelper.FormatNumber(1.1, "F1"));
    }

    [Theory]
    [InlineData("aGk", "hi")]
    [InlineData("w6k_", "\u00e9?")]
    [InlineData("", null)]
    [InlineData("aGkaa", null)]
    [InlineData("a*k=", null)]
    public void Base64UrlDecodeReturnsNullForInvalidInput(string text, string? expected) =>
        Assert.Equal(expected, TextHelper.Base64UrlDecodeToString(text));

    [Theory]
    [InlineData("Runa  ", "Runa")]
    [InlineData("Ru\tna\n", "Runa")]
    [InlineData("Ru\\\\nnna", "Runa")]
    [InlineData("\u6F22Runa\uD83D", "Runa")]
    [InlineData(null, "")]
    public void CorrectNameStripsLineBreaksAndMissingGlyphs(string? name, string expected) =>
        Assert.Equal(expected, TextHelper.CorrectName(Font.Body, name));

    [Theory]
    [InlineData(0, "")]
    [InlineData(1994, "MCMXCIV")]
    [InlineData(3999, "MMMCMXCIX")]
    [InlineData(4000, "(IV)")]
    [InlineData(12345, "(XII)CCCXLV")]
    public void ConvertsToRomanNumerals(int number, string expected) =>
        Assert.Equal(expected, TextHelper.ArabicToRoman(number));
}
