/*
 * Checks the transform maths with hand-computed poses: Euler angles, parent and child transforms,
 * stepping helpers, accumulated rotation and anchored rectangles. The expected values fix the
 * conventions, with z as forward, positive yaw turning z towards x and positive pitch turning it
 * down. Tests that need a scene create a TestWorld, whose disposal also fails the test on a
 * reported exception. Steps within a test build on each other, so each expected pose depends on
 * the changes before it.
 */
using System.Numerics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Scenes;

public class TransformTests
{
    /// <summary>
    /// The distance of the whole vector is limited, not each component, so errors on several axes
    /// add up.
    /// </summary>
    static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-3f, $"expected {expected}, got {actual}");

    /// <summary>
    /// In the last case forward is (sin 45 · cos 30, -sin 30, cos 45 · cos 30) = (0.6124, -0.5,
    /// 0.6124), and the roll of 20 has no effect on it.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 0, 1)]
    [InlineData(0, 90, 0, 1, 0, 0)]
    [InlineData(90, 0, 0, 0, -1, 0)]
    [InlineData(90, 90, 0, 0, -1, 0)]
    [InlineData(30, 45, 20, 0.6124f, -0.5f, 0.6124f)]
    public void EulerAnglesFollowConventionAndRoundTrip(float x, float y, float z, float fx, float fy, float fz)
    {
        var rotation = Angles.ToRotation(x, y, z);
        Near(new Vector3(fx, fy, fz), Vector3.Transform(Vector3.UnitZ, rotation));
        // The angles themselves are not compared, because at a pitch of 90 several triples
        // describe one rotation. Two turned axes determine it fully.
        var again = Angles.ToRotation(Angles.FromRotation(rotation));
        Near(Vector3.Transform(Vector3.UnitX, rotation), Vector3.Transform(Vector3.UnitX, again));
        Near(Vector3.Transform(Vector3.UnitZ, rotation), Vector3.Transform(Vector3.UnitZ, again));
    }

    [Fact]
    public void ChildrenFollowParentAndCanKeepWorldPose()
    {
        using var test = new TestWorld();
        var parent = test.World.Scene.Create("parent");
        var child = new SceneObject("child", parent);
        parent.Transform.Position = new Vector3(10, 0, 0);
        parent.Transform.Yaw = 90;
        child.Transform.LocalPosition = new Vector3(0, 0, 2);
        Near(new Vector3(12, 0, 0), child.Transform.Position);

        // The parent's scale also stretches the child's offset: 10 + 2 · 2 = 14.
        parent.Transform.LocalScale = new Vector3(2);
        Near(new Vector3(14, 0, 0), child.Transform.Position);

        child.MoveTo(test.World.Scene, keepWorldPose: true);
        Near(new Vector3(14, 0, 0), child.Transform.Position);
        Near(Vector3.UnitX, child.Transform.Forward);
        Near(new Vector3(2), child.Transform.LocalScale);

        // Without keepWorldPose the local values stay. Local (14, 0, 0) is doubled and turned by
        // yaw 90 onto -z, which gives z = -28 beside the parent's x = 10.
        child.SetParent(parent);
        Near(new Vector3(10, 0, -28), child.Transform.Position);
    }

    /// <summary>
    /// Length must not matter, and a zero vector gives 0 instead of NaN.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(0, 0, 3, 0)]
    [InlineData(0.1f, 0, 0.1f, 45)]
    [InlineData(0, -7, 0, 90)]
    [InlineData(0, 0, -1, 180)]
    public void AngleBetweenVectors(float x, float y, float z, float angle) =>
        Assert.Equal(angle, Angles.Between(new Vector3(0, 0, 2), new Vector3(x, y, z)), 1e-3f);

    [Theory]
    [InlineData(0, 0, 0, 1, 0, 0, 0)]
    [InlineData(9e-6f, 0, 0, 1, 0, 0, 0)]
    [InlineData(0, -5, 0, 2, 0, -2, 0)]
    [InlineData(3, 0, 4, 5, 3, 0, 4)]
    [InlineData(3, 0, 4, 6, 3, 0, 4)]
    [InlineData(3, 0, 4, 0, 0, 0, 0)]
    public void MoveTowardsDoesNotOvershoot(float x, float y, float z, float step, float ex, float ey, float ez)
    {
        var goal = new Vector3(x, y, z);
        Near(new Vector3(ex, ey, ez), Vector3.Zero.MoveTowards(goal, step));
        // The scalar overload has to cover the same distance as the vector one, in both
        // directions.
        Assert.Equal(new Vector3(ex, ey, ez).Length(), 0f.MoveTowards(goal.Length(), step), 1e-5f);
        Assert.Equal(-new Vector3(ex, ey, ez).Length(), 0f.MoveTowards(-goal.Length(), step), 1e-5f);
        // Vectors no longer than 1e-5 normalize to zero, which the 9e-6 case covers.
        Assert.Equal(goal.Length() > 1e-5f ? 1 : 0, goal.Normalized().Length(), 1e-5f);
    }

    [Fact]
    public void AccumulatedRotationStaysNormalized()
    {
        var wheel = new SceneObject("wheel").Transform;
        var rotation = Angles.ToRotation(3.3f, 6.1f, 1.7f);
        // Rounding errors multiply over the frames, so the length of 1 below holds only if the
        // rotation is kept at unit length.
        for (var frame = 0; frame < 500_000; frame++)
            wheel.LocalRotation = rotation * wheel.LocalRotation;
        Assert.Equal(1, wheel.PointToWorld(Vector3.UnitX).Length(), 1e-3f);
    }

    [Fact]
    public void RectTransformFollowsAnchors()
    {
        using var test = new TestWorld();
        var screen = SceneObject.Rectangle("screen");
        screen.MoveTo(test.World.Scene);
        screen.Rect.Size = new Vector2(1000, 500);
        var panel = SceneObject.Rectangle("panel", screen);
        // 1000 - 10 - 30 = 960 and 500 - 20 - 40 = 440. Corners are relative to the screen's
        // centre, so the left edge is at -500 + 10 = -490.
        panel.Rect.Stretch(left: 10, bottom: 20, right: 30, top: 40);
        Assert.Equal(new Vector2(960, 440), panel.Rect.Size);
        var corners = new Vector3[4];
        panel.Rect.GetWorldCorners(corners);
        Near(new Vector3(-490, -230, 0), corners[0]);
        Near(new Vector3(470, 210, 0), corners[2]);

        // The margins stay and the size follows: the right edge moves to 250 - 30 = 220.
        screen.Rect.Size = new Vector2(500, 500);
        panel.Rect.GetWorldCorners(corners);
        Near(new Vector3(220, 210, 0), corners[2]);

        var badge = SceneObject.Rectangle("badge", panel);
        // The badge's top right corner lies 5 inside the panel's: (220 - 5, 210 - 5).
        badge.Rect.Pin(Vector2.One, new Vector2(-5, -5), new Vector2(20, 10));
        badge.Rect.GetWorldCorners(corners);
        Near(new Vector3(215, 205, 0), corners[2]);
        badge.Transform.LocalPosition = Vector3.Zero;
        Near(panel.Transform.Position, badge.Transform.Position);
        // Both anchors are the same point after Pin, so the size is just the difference of the
        // offsets, -10 - -50 = 40.
        badge.Rect.OffsetMin = new Vector2(-50, -50);
        badge.Rect.OffsetMax = new Vector2(-10, -10);
        Assert.Equal(new Vector2(40, 40), badge.Rect.Size);
    }
}
