using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Renders live 3D models into a widget through its own camera. Parent the models to <see cref="ModelRoot"/> (in metres);
/// they are shown and hidden with the widget. Created by <see cref="Widgets.Model"/>.
/// </summary>
public sealed class ModelView : Graphic
{
    /// <summary>Depth offset that puts the models beyond the range of every other camera.</summary>
    const float DepthOffset = 2000;

    /// <summary>Depth spacing that keeps the models of overlapping views apart.</summary>
    const float DepthSpacing = 60;

    readonly RenderTexture target = new("model", 1, 1);

    /// <param name="widget">The object that the component will be added to.</param>
    internal ModelView(SceneObject widget)
    {
        var room = new SceneObject("room", widget);
        room.Transform.LocalPosition = new Vector3(0, 0, DepthOffset + Created % 32 * DepthSpacing);
        ModelRoot = new SceneObject("place", room);
        Camera = new SceneObject("eye", room).AddComponent(
            new Camera
            {
                Target = target,
                Mask = Layers.All,
                Backdrop = Backdrop.Color,
                Background = Framework.Numbers.Color.Clear,
                FieldOfView = 24,
                Near = 0.1f,
                Far = DepthSpacing / 2,
            }
        );
        ShowHeight(2);
    }

    /// <summary>Ground-level parent of the models, centred in the view. Rotate it to rotate them.</summary>
    public SceneObject ModelRoot { get; }

    /// <summary>Looks along +z by default; may be moved.</summary>
    public Camera Camera { get; }

    /// <summary>Null uses the light that all models in the interface share.</summary>
    public StudioLight? Light { get; set; }

    /// <summary>Frames the range from the ground to this height in metres, with a small margin.</summary>
    public void ShowHeight(float height)
    {
        var distance = height * 0.54f / MathF.Tan(Camera.FieldOfView * MathF.PI / 360);
        Camera.Transform.SetLocalPose(new Vector3(0, height / 2, -distance), Quaternion.Identity);
    }

    protected override void Paint(WidgetPainter painter)
    {
        // Skip rendering while scrolled out of view.
        Camera.Enabled = !painter.IsHidden(Rect.Min, Rect.Max);
        painter.Draw(target, Rect.Min, Rect.Max, Color);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Camera.Light = Light ?? World.Interface.ModelLight;
        World.Graphics.CameraRendering += Fit;
    }

    protected override void OnDisabled()
    {
        World.Graphics.CameraRendering -= Fit;
        target.Release();
        base.OnDisabled();
    }

    /// <summary>Resizes the render texture; runs after layout.</summary>
    void Fit(Camera camera)
    {
        if (camera != Camera)
            return;
        target.Samples = World.Graphics.MsaaSamples;
        var size = Rect.Size * (Canvas.Above(Object)?.ScaleFactor ?? 1);
        var (width, height) = ((int)MathF.Round(size.X), (int)MathF.Round(size.Y));
        if ((width, height) != (target.Width, target.Height))
            target.Resize(width, height);
    }
}
