/*
 * Checks at which angles RadialGrid places its children around a centre. The expected angles also
 * set how many children are created, and each child's angle is worked out again from its position
 * after Reposition.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public sealed class RadialGridTests
{
    /// <summary>
    /// Non-linear order starts in the middle and alternates outwards. An even count has no middle,
    /// so four children start half a step off: 90 + 15, 90 - 15, then 135 and 45.
    /// </summary>
    [Theory]
    [InlineData(false, false, new[] { 90, 60, 120 })]
    [InlineData(true, false, new[] { 60, 90, 120 })]
    [InlineData(false, false, new[] { 105, 75, 135, 45 })]
    [InlineData(true, true, new[] { 135, 105, 75, 45 })]
    public void SpreadsActiveChildrenAroundStartAngle(bool isLinear, bool isClockwise, int[] angles)
    {
        var root = new SceneObject("grid");
        // An inactive child must take no slot, or the others would shift.
        new SceneObject("hidden", root).Active = false;
        var children = angles.Select(_ => new SceneObject("child", root).Transform).ToList();
        root.AddComponent(
                new RadialGrid
                {
                    StartAngle = 90,
                    SplitAngle = 30,
                    Offset = 10,
                    IsLinar = isLinear,
                    Clockwise = isClockwise,
                }
            )
            .Reposition();
        Assert.Equal(
            angles,
            children.Select(static child =>
                (int)MathF.Round(float.RadiansToDegrees(MathF.Atan2(child.Position.Y, child.Position.X)))
            )
        );
    }
}
