/*
 * Steers a walker from near the middle of the clearing along nine headings and records its
 * greatest distance from the origin, which must show that it gets far but not out.
 */
using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Clearing;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Clearing;

public class ForestClearingTests
{
    [Fact]
    public void WalkerCannotLeaveTheClearing()
    {
        using var test = new TestWorld();
        AllAssets.Register(test.World.Assets);
        // Build does its work step by step as it is enumerated, so the empty loop is what builds
        // the clearing.
        foreach (var _ in ForestClearing.Build(test.World.Scene)) { }
        var walker = Walker.Create(test.World, new Vector3(-1.9f, 0, -1), yaw: 0);
        var furthest = 0f;
        for (var yaw = 0; yaw < 360; yaw += 40)
        {
            // Vary the direction to slide past trees.
            for (var i = 0; i < 8; i++)
            {
                // The offsets cycle through -30, 0 and 30 degrees: a yaw of 40 steers along 10, 40
                // and 70.
                walker.Steer(Angles.Direction(yaw + i % 3 * 30 - 30));
                test.Run(1);
            }
            furthest = MathF.Max(furthest, walker.Transform.Position.Length());
        }
        Assert.InRange(furthest, 11, 18);
    }
}
