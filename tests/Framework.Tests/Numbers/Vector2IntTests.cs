/*
 * Pins down how integer vectors drop fractions when built from floats or normalized.
 */
using Emberhold.Framework.Numbers;
using Xunit;

namespace Emberhold.Framework.Tests.Numbers;

public class Vector2IntTests
{
    [Fact]
    public void TruncatesFloats() =>
        Assert.Equal(
            [new(1, -1), new(int.MinValue, 0)],
            (Vector2Int[])[new(1.9f, -1.9f), new(float.PositiveInfinity, 0f)]
        );

    /// <summary>
    /// (1, -10) has a length near 10.05, cut to 10, so 1 / 10 gives 0 and -10 / 10 gives -1.
    /// </summary>
    [Theory]
    [InlineData(7, 7, 0, 0)]
    [InlineData(10, 0, 1, 0)]
    [InlineData(1, -10, 0, -1)]
    [InlineData(0, 0, 0, 0)]
    public void NormalizesByIntegerDivision(int x, int y, int unitX, int unitY) =>
        Assert.Equal(new Vector2Int(unitX, unitY), new Vector2Int(x, y).Normalized);
}
