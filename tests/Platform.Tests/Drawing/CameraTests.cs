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
    public void PointsGoToTheScreenAndBack(bool orthographic)
    {
        using var test = new TestWorld();
        test.World.Screen.Resize(new Vector2(1000, 500));
        var camera = test.World.Scene.Create("camera").AddComponent<Camera>();
        camera.IsOrthographic = orthographic;
        camera.Transform.Position = new Vector3(5, 2, 1);
        camera.Transform.Yaw = 90;

        var middle = camera.WorldToScreen(new Vector3(15, 2, 1));
        Assert.True(Vector3.Distance(new Vector3(500, 250, 10), middle) < 0.01f, $"{middle}");
        // Looking along +x, -z lies to the right.
        Assert.True(camera.WorldToScreen(new Vector3(15, 2, 0)).X > 500);
        Assert.True(camera.WorldToScreen(new Vector3(15, 3, 1)).Y > 250);
        Assert.True(camera.WorldToScreen(new Vector3(0, 2, 1)).Z < 0);

        var point = new Vector3(12, 1, 2.5f);
        var back = camera.ScreenToWorld(camera.WorldToScreen(point));
        Assert.True(Vector3.Distance(point, back) < 0.01f, $"{back}");
        var (origin, way) = camera.ScreenToRay(new Vector2(500, 250));
        Assert.True(Vector3.Distance(new Vector3(5 + camera.Near, 2, 1), origin) < 0.01f, $"{origin}");
        Assert.True(Vector3.Distance(Vector3.UnitX, way) < 0.001f, $"{way}");
        Assert.True(camera.Sees(new Bounds(point, Vector3.One)));
        Assert.False(camera.Sees(new Bounds(new Vector3(-5, 2, 1), Vector3.One)));
    }
}
