/*
 * Checks how canvases are scaled to a camera's view and how sorting layers translate into a
 * renderer's draw order. Each test uses a plain World and reads its results straight after the
 * calls, without running a frame.
 */
using System.Numerics;
using Emberhold.Client.Unused;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.Scene;

public sealed class ScreenOutputTests
{
    [Fact]
    public void CanvasScaleFillsViewOfOffsetCamera()
    {
        using var world = new World();
        var camera = world.Permanent.Create("camera").AddComponent<Camera>();
        camera.ProjectionOverride = Camera.Orthographic(16, 9, 0.1f, 100);
        // The camera is moved off the origin to show that the scale depends on the size of the
        // view alone: 16 / 1600 = 0.01 by width and 9 / 450 = 0.02 by height.
        camera.Transform.Position = new Vector3(5, -3, 2);
        Assert.Equal(0.01f, ScreenScaler.GetCanvasScaleX(camera, 1600), 1e-5f);
        Assert.Equal(0.02f, ScreenScaler.GetCanvasScale(camera, 450).X, 1e-5f);

        var canvas = SceneObject.Rectangle("canvas", camera.Object).Rect;
        canvas.Size = new Vector2(1600, 100);
        ScreenScaler.RescaleCanvas(camera, canvas);
        Assert.Equal(0.01f, canvas.LocalScale.Y, 1e-5f);
        // The width of 1600 is kept, while the height of 100 is replaced to match the camera's
        // aspect.
        Assert.Equal(1600 / camera.Aspect, canvas.Size.Y, 1e-2f);
    }

    [Fact]
    public void LaterSortingLayerWinsOverAnyOrder()
    {
        using var world = new World();
        // Even the lowest order in the later layer must beat the highest in the earlier one. An
        // unknown layer adds nothing, so the order 7 comes through as it is.
        Assert.True(OrderOf("Effects", short.MinValue) > OrderOf("Default", short.MaxValue));
        Assert.Equal(7, OrderOf("missing", 7));

        int OrderOf(string layer, short order)
        {
            var renderer = world.Permanent.Create(layer).AddComponent<MeshRenderer>();
            renderer.Object.AddComponent(
                new SortingLayerController
                {
                    Renderer = renderer,
                    SortingLayer = layer,
                    SortingOrder = order,
                }
            );
            return renderer.Order;
        }
    }
}
