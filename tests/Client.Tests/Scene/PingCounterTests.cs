/*
 * Checks both sides of each limit between ping colours: 200, 400 and 600 still belong to the lower
 * band, and one more moves to the next.
 */
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Xunit;

namespace Emberhold.Client.Tests.Scene;

public class PingCounterTests
{
    [Theory]
    [InlineData(200, "#00FF00")]
    [InlineData(201, "#FFFFFF")]
    [InlineData(400, "#FFFFFF")]
    [InlineData(401, "#FFEB04")]
    [InlineData(600, "#FFEB04")]
    [InlineData(601, "#FF0000")]
    public void ColorFollowsPingThresholds(long ping, string color) =>
        Assert.Equal((Color32)Color.FromHex(color), (Color32)PingCounter.SetColor(ping));
}
