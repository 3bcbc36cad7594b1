/*
 * Samples the noise along a line to check that it stays between 0 and 1, covers most of that
 * range, averages one half and moves without jumps.
 */
using Emberhold.Framework.Numbers;
using Xunit;

namespace Emberhold.Framework.Tests.Numbers;

public class SmoothNoiseTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ItWandersBetweenItsBoundsWithoutLeaps(bool upwards)
    {
        // One coordinate stays at 0.5 while the other runs from -500 to 500 in steps of 0.01, so
        // negative positions are covered too.
        float At(int step) => upwards ? SmoothNoise.At(0.5f, step * 0.01f) : SmoothNoise.At(step * 0.01f, 0.5f);
        var (least, most, sum, leap) = (1f, 0f, 0f, 0f);
        const int steps = 100_000;
        for (var i = -steps / 2; i < steps / 2; i++)
        {
            var value = At(i);
            (least, most, sum) = (Math.Min(least, value), Math.Max(most, value), sum + value);
            // Compares neighbours 0.01 apart; a seam between noise cells would show here as a
            // large difference.
            leap = Math.Max(leap, MathF.Abs(value - At(i + 1)));
        }
        Assert.InRange(least, 0, 0.25f);
        Assert.InRange(most, 0.75f, 1);
        Assert.Equal(0.5f, sum / steps, 0.02f);
        Assert.True(leap < 0.03f, $"{leap}");
    }
}
