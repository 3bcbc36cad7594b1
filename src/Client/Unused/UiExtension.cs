using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Helpers for widget sizes, positions and colours.</summary>
public static class UiExtension
{
    /// <summary>Resizes the rectangle around its pivot, whatever its anchors.</summary>
    public static void SetSize(this RectTransform rect, Vector2 size) => rect.SizeDelta += size - rect.Size;

    public static void SetWidth(this RectTransform rect, float width) => rect.SetSize(rect.Size with { X = width });

    public static void SetHeight(this RectTransform rect, float height) => rect.SetSize(rect.Size with { Y = height });

    /// <summary>Returns the interface position over a world position; zero on a world canvas.</summary>
    public static Vector3 PositionFromTransfToRectTransf(this Canvas canvas, Vector3 position, Camera camera) =>
        canvas.FromScreen(camera.WorldToScreen(position).AsVector2());

    /// <summary>Returns the interface position under the mouse; zero on a world canvas.</summary>
    public static Vector3 PositionFromMouseToRectTransform(this Canvas canvas) =>
        canvas.FromScreen(canvas.World.Input.Position);

    /// <summary>Converts a screen point to the canvas's local space.</summary>
    public static Vector2 PositionFromMouseToRectTransform(this Canvas canvas, Vector2 screenPoint) =>
        canvas.World.Interface.PointOn(canvas.Rect, screenPoint);

    /// <summary>Returns the world point behind an interface position, z metres from the camera; zero on a world canvas.</summary>
    public static Vector3 PositionFromRectTransformToTransform(this Canvas canvas, Vector3 position, Camera camera) =>
        canvas.Kind == CanvasKind.World
            ? Vector3.Zero
            : camera.ScreenToWorld(new Vector3(canvas.World.Interface.WorldToScreen(position), position.Z));

    /// <summary>Returns the anchored position that puts the pivot of <paramref name="to"/> on that of <paramref name="from"/>.</summary>
    public static Vector2 PositionFromRectTransformToRectTransform(this RectTransform from, RectTransform to)
    {
        var ui = World.Current.Interface;
        return to.AnchoredPosition + ui.PointOn(to, ui.WorldToScreen(from.Position));
    }

    public static void SetAlpha(this Graphic graphic, float alpha) =>
        graphic.Color = graphic.Color.WithAlpha(Math.Clamp(alpha, 0, 1));

    /// <summary>Sets a colour that marks no channel; see <see cref="GetPreparedColor(Color, int)"/>.</summary>
    public static void SetNotEvenColor(this Graphic graphic, Color color) => graphic.Color = color.GetPreparedColor(-1);

    /// <summary>
    /// Marks one channel (0 red, 1 green, 2 blue) by byte parity: it becomes even and the other two odd.
    /// </summary>
    public static Color GetPreparedColor(this Color color, int channel)
    {
        var bytes = (Color32)color;
        return new Color32(Mark(bytes.R, 0), Mark(bytes.G, 1), Mark(bytes.B, 2), bytes.A);

        byte Mark(byte value, int index) => (byte)(index == channel ? value & ~1 : value | 1);
    }

    /// <summary>Marks the channel that the mask names by being opaque red, green or blue.</summary>
    public static Color GetPreparedColor(this Color color, Color mask) =>
        color.GetPreparedColor(
            mask switch
            {
                (1, 0, 0, 1) => 0,
                (0, 1, 0, 1) => 1,
                (0, 0, 1, 1) => 2,
                _ => -1,
            }
        );

    /// <summary>Returns the truncated value times the accuracy, with common trailing zeros removed from both.</summary>
    public static int GetClearColorChannel(float value, int startAccuracy, out int accuracy)
    {
        var scaled = (int)value * startAccuracy;
        for (accuracy = startAccuracy; scaled != 0 && scaled % 10 == 0; accuracy /= 10)
            scaled /= 10;
        return scaled;
    }

    static Vector3 FromScreen(this Canvas canvas, Vector2 point) =>
        canvas.Kind == CanvasKind.World ? Vector3.Zero : canvas.World.Interface.ScreenToWorld(point);
}
