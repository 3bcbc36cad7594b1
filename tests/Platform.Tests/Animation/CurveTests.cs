/*
 * Checks curve evaluation against hand-computed points, then checks that curves with slopes chosen
 * by Curve.Smooth stay within their keys and join up when they repeat.
 */
using Emberhold.Platform.Animation;
using Xunit;

namespace Emberhold.Platform.Tests.Animation;

public class CurveTests
{
    /// <summary>
    /// The arguments are time, value, incoming slope and outgoing slope. Halfway between two keys
    /// the cubic gives the mean value plus span / 8 × (outgoing − incoming slope): at time 2 that
    /// is 2 + 2/8 × 2 = 2.5. The keys span 4, so with Repeat the times 6 and -2 both wrap to 2.
    /// </summary>
    static readonly CurveKey[] Hill = [new(1, 0, 0, 2), new(3, 4, 0, 0), new(5, 1, -1, 0)];

    [Theory]
    [InlineData(CurveEnds.Hold, 0, 0)]
    [InlineData(CurveEnds.Hold, 1, 0)]
    [InlineData(CurveEnds.Hold, 2, 2.5)]
    [InlineData(CurveEnds.Hold, 3, 4)]
    [InlineData(CurveEnds.Hold, 4, 2.75)]
    [InlineData(CurveEnds.Hold, 9, 1)]
    [InlineData(CurveEnds.Hold, float.NaN, 0)]
    [InlineData(CurveEnds.Repeat, 6, 2.5)]
    [InlineData(CurveEnds.Repeat, -2, 2.5)]
    [InlineData(CurveEnds.Repeat, 11, 4)]
    public void EvaluateInterpolatesAndWraps(CurveEnds ends, float time, float value) =>
        Assert.Equal(value, new Curve(Hill, ends).Evaluate(time), 1e-5f);

    [Fact]
    public void SmoothCurveDoesNotOvershoot()
    {
        var curve = Curve.Smooth([(0, 0), (0.1f, 1), (0.5f, 1), (0.55f, 0.9f), (1, 0)]);
        for (var time = 0f; time <= 1; time += 0.01f)
            Assert.InRange(curve.Evaluate(time), -1e-5f, 1 + 1e-5f);
        // Two neighbouring keys have the value 1, so the stretch between them must stay flat.
        Assert.Equal(1, curve.Evaluate(0.3f), 1e-5f);
    }

    [Fact]
    public void RepeatingCurveHasContinuousSlopeAtSeam()
    {
        var curve = Curve.Smooth([(0, 0), (0.25f, 1), (0.75f, -1), (1, 0)], CurveEnds.Repeat);
        // The first and last keys share the value 0, so these two small steps measure the slope on
        // either side of the seam.
        var before = curve.Evaluate(1) - curve.Evaluate(0.999f);
        var after = curve.Evaluate(0.001f) - curve.Evaluate(0);
        Assert.Equal(before, after, 1e-4f);
    }
}
