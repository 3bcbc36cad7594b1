using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Core.Geometry;

public class BoundsExtensionsTests
{
    [Theory]
    [InlineData(10, 0, 2.5, 0)]
    [InlineData(0, 0, 0, 1.5)]
    [InlineData(0, -10, 0, -1.5)]
    [InlineData(8, 8, 1.35355, 1.35355)]
    public void ApproachPointIsOutsideTheFacingEdge(float x, float z, float standX, float standZ)
    {
        var box = new Bounds(new Vector3(0, 5, 0), new Vector3(2, 1, 1));
        var stand = box.GetXZApproachPoint(new Vector3(x, 3, z), 0.5f);
        Assert.True((stand - new Vector3(standX, 0, standZ)).Length() < 1e-4f, $"{stand}");
    }
}
