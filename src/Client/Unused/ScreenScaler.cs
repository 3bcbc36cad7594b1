using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>World units per canvas unit at which a canvas fills the view of an unrotated orthographic camera.</summary>
public static class ScreenScaler
{
    public static float GetCanvasScaleX(Camera camera, int canvasWidth) =>
        OffsetOf(camera, new Vector3(camera.PixelSize.X, 0, 0)).X * 2 / canvasWidth;

    public static float GetCanvasScaleY(Camera camera, int canvasHeight) =>
        OffsetOf(camera, new Vector3(0, camera.PixelSize.Y, 0)).Y * 2 / canvasHeight;

    /// <summary>Uniform scale that fits <paramref name="canvasSize"/> units into the view's height.</summary>
    public static Vector3 GetCanvasScale(Camera camera, int canvasSize) => new(GetCanvasScaleY(camera, canvasSize));

    /// <summary>Scales a world-space canvas to the view's width and gives it the view's proportions.</summary>
    public static void RescaleCanvas(Camera camera, RectTransform canvas)
    {
        canvas.LocalScale = new Vector3(GetCanvasScaleX(camera, (int)canvas.Size.X));
        canvas.SetHeight(canvas.Size.X / camera.Aspect);
    }

    static Vector3 OffsetOf(Camera camera, Vector3 screenPoint) =>
        camera.ScreenToWorld(screenPoint) - camera.Transform.Position;
}
