/*
 * Checks the vector helpers against known directions and unusual floats. Angles are in degrees,
 * with up as 0 and right as 90, and the tolerances absorb trigonometric rounding.
 */
using Emberhold.Framework.Numbers;
using Xunit;

namespace Emberhold.Framework.Tests.Numbers;

public class Vector2DTests
{
    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(1, 0, 90)]
    [InlineData(0, -1, 180)]
    [InlineData(-1, 0, -90)]
    [InlineData(1, 1, 45)]
    public void DirectionsGrowClockwiseFromUp(float x, float y, float angle)
    {
        var direction = new Vector2D(x, y);
        Assert.Equal(angle, Vector2D.DirectionAngle(direction), 1e-4f);
        // AngleToDirection yields a unit vector, so (1, 1) has to be normalized before its
        // distance to that vector can be 0.
        Assert.Equal(0, Vector2D.Distance(direction.Normalized, Vector2D.AngleToDirection(angle)), 1e-6f);
        Assert.Equal(90, Vector2D.Angle(direction, Vector2D.Rotation90Clockwise(direction)), 1e-4f);
        Assert.Equal(-90, Vector2D.Angle(direction, Vector2D.Rotation90CounterClockwise(direction)), 1e-4f);
    }

    [Fact]
    public void OddOnesKeepTheirRules()
    {
        Assert.True(Vector2D.Zero.Normalized == Vector2D.Zero);
        Assert.True(new Vector2D(float.NaN, 1).Normalized == Vector2D.Zero);
        var endless = new Vector2D(float.PositiveInfinity, 0);
        // Two equal infinities differ under == but match under Assert.Equal, which relies on
        // Equals.
        Assert.False(endless == new Vector2D(float.PositiveInfinity, 0));
        Assert.Equal(endless, new Vector2D(float.PositiveInfinity, 0));
        Assert.Equal("(1.5, -2)", new Vector2D(1.5f, -2).ToString());
        Assert.True(new Vector2D(3, 5) - 1 == new Vector2D(1, 2) * 2);
    }
}
