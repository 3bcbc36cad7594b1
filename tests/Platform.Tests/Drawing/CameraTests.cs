/*
 * Checks the camera's conversions between world and screen for both kinds of projection, and the
 * oblique projection that replaces the near plane with a plane of the caller's choice. Expected
 * values follow from a camera placed at a known point and turned to look along +x.
 */
using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Drawing;

public class CameraTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WorldToScreenRoundTrips(bool orthographic)
    {
        using var test = new TestWorld();
        test.World.Screen.Resize(new Vector2(1000, 500));
        var camera = test.World.Scene.Create("camera").AddComponent<Camera>();
        camera.IsOrthographic = orthographic;
        camera.Transform.Position = new Vector3(5, 2, 1);
        camera.Transform.Yaw = 90;

        var middle = camera.WorldToScreen(new Vector3(15, 2, 1));
        // Screen x and y are in pixels and z is the distance ahead of the camera: the point lies
        // 10 units in front, in the middle of a 1000 × 500 screen.
        Assert.True(Vector3.Distance(new Vector3(500, 250, 10), middle) < 0.01f, $"{middle}");
        // Looking along +x, -z lies to the right.
        Assert.True(camera.WorldToScreen(new Vector3(15, 2, 0)).X > 500);
        // Screen y grows upwards, so a higher point has a larger y.
        Assert.True(camera.WorldToScreen(new Vector3(15, 3, 1)).Y > 250);
        // A point behind the camera gets a negative depth, which is how callers can tell it from
        // one in front.
        Assert.True(camera.WorldToScreen(new Vector3(0, 2, 1)).Z < 0);

        var point = new Vector3(12, 1, 2.5f);
        var back = camera.ScreenToWorld(camera.WorldToScreen(point));
        Assert.True(Vector3.Distance(point, back) < 0.01f, $"{back}");
        var (origin, direction) = camera.ScreenToRay(new Vector2(500, 250));
        // Rays start on the near plane, not at the camera's own position.
        Assert.True(Vector3.Distance(new Vector3(5 + camera.Near, 2, 1), origin) < 0.01f, $"{origin}");
        Assert.True(Vector3.Distance(Vector3.UnitX, direction) < 0.001f, $"{direction}");
        Assert.True(camera.Sees(new Bounds(point, Vector3.One)));
        Assert.False(camera.Sees(new Bounds(new Vector3(-5, 2, 1), Vector3.One)));
    }

    [Fact]
    public void ObliqueProjectionClipsBelowThePlane()
    {
        var plain = Camera.Perspective(40, 1.5f, 0.3f, 100);
        // The plane is y = 1 with its normal up, so points above it are kept and points below are
        // clipped.
        var cut = Camera.ObliqueProjection(new Plane(Vector3.UnitY, -1), plain);
        Assert.True(See(new Vector3(0, 1.1f, 5)).IsSeen);
        Assert.True(See(new Vector3(3, 20, 60)).IsSeen);
        Assert.False(See(new Vector3(0, 0.9f, 5)).IsSeen);
        // Only depth may change: a point must land on the same spot of the screen with either
        // projection.
        Assert.Equal(See(new Vector3(1, 2, 8)).Position, See(new Vector3(1, 2, 8), plain).Position);

        (Vector2 Position, bool IsSeen) See(Vector3 point, Matrix4x4? projection = null)
        {
            var seen = Vector4.Transform(point, projection ?? cut);
            // A point is within the depth range when -w <= z <= w, and dividing by w gives its
            // place on the screen.
            return (new Vector2(seen.X, seen.Y) / seen.W, MathF.Abs(seen.Z) <= seen.W);
        }
    }
}
