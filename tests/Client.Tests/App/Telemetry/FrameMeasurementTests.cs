/*
 * Checks how frames are counted against a budget, how their CPU cost is summed up and how names of
 * graphics cards are cleaned for the report. The sampler is started with a budget, fed one frame
 * length at a time in seconds, and then asked for either a result or the reason why there is none.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.App.Telemetry;
using Xunit;

namespace Emberhold.Client.Tests.App.Telemetry;

public sealed class FrameMeasurementTests
{
    static readonly FrameBudget Budget = new(60, GraphicsQuality.High, new Vector2(1920, 1080));

    /// <param name="late">Lengths of single frames in the midst of smooth ones, in milliseconds.</param>
    [Theory]
    [InlineData(4, "", "too_short")]
    [InlineData(8, "", "v1,1,60,Card 640,opengl,390,0,0,0")]
    [InlineData(8, "20 30 40 3000 16.8", "v1,1,60,Card 640,opengl,394,1,1,1")]
    public void CountsFramesThatCameLate(int seconds, string late, string expected)
    {
        var sampler = new LocationFrameSampler();
        sampler.Start(Budget);
        // Eight seconds are 480 frames, of which 390 count, so the first 90 are left out. Four
        // seconds leave only 150, which is too short. Of the five extra frames in the last row one
        // is dropped, giving 394.
        for (var frame = 0; frame < seconds * 60; frame++)
            sampler.Sample(1 / 60.0, Budget);
        foreach (var length in late.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            sampler.Sample(double.Parse(length) / 1000, Budget);
        Assert.Equal(expected, sampler.GetResult("Card (TM) 640", out var skipReason) ?? skipReason);
        // Half the frames from now on: what was counted before says nothing about them.
        sampler.Sample(1 / 30.0, Budget with { FramesPerSecond = 30 });
        Assert.Null(sampler.GetResult("", out skipReason));
        Assert.Equal("too_short", skipReason);
    }

    [Fact]
    public void SortsFramesByWhatTheyCost()
    {
        var work = new FrameCpuWork();
        // Costs go in as milliseconds and come out as nanoseconds: they add up to 137 ms, hence
        // 137000000, and nine times 1 ms gives 9000000.
        foreach (var cost in (double[])[13, 14, 15, 16, 17, 19.9, 20.1, 5, 17])
            work.Observe(cost, 1, 17);
        Assert.Equal(
            "9 2 1 2 3 1 1 2 1 1 137000000 9000000",
            string.Join(' ', work.ComposeFields().Select(field => field.Value))
        );
    }

    /// <summary>
    /// The name becomes one column of a comma-separated result, so a comma in it would shift the
    /// columns after it. Long names are cut, here before the space that would be the fortieth
    /// character.
    /// </summary>
    [Theory]
    [InlineData("Adreno (TM) 640, rev 2", "Adreno 640 rev 2")]
    [InlineData("  ) [x [y] z] A;B ", "AB")]
    [InlineData("   ", "unknown")]
    [InlineData("123456789 123456789 123456789 123456789 123456789", "123456789 123456789 123456789 123456789")]
    public void NamesOfGraphicsCardsFitIntoAList(string name, string expected) =>
        Assert.Equal(expected, GpuModelSanitizer.Sanitize(name));
}
