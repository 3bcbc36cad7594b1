using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Shows things of the world on a panel, alive: the survivor, a wolf, a weapon to turn about. They hang below
/// <see cref="Place"/>, measured in metres, and come, go and rest with the panel. <see cref="Widgets.Model"/> makes one.
/// </summary>
public sealed class ModelView : Graphic
{
    /// <summary>No other camera looks so far behind the interface.</summary>
    const float Behind = 2000;

    /// <summary>Panels lie on top of each other; what they show must not.</summary>
    const float Apart = 60;

    readonly RenderTexture picture = new("model", 1, 1);

    /// <param name="widget">The object that it will be put on.</param>
    internal ModelView(SceneObject widget)
    {
        var room = new SceneObject("room", widget);
        room.Transform.LocalPosition = new Vector3(0, 0, Behind + Created % 32 * Apart);
        Place = new SceneObject("place", room);
        Eye = new SceneObject("eye", room).AddComponent(
            new Camera
            {
                Target = picture,
                Mask = Layers.All,
                Backdrop = Backdrop.Color,
                Background = Framework.Numbers.Color.Clear,
                FieldOfView = 24,
                Near = 0.1f,
                Far = Apart / 2,
            }
        );
        ShowHeight(2);
    }

    /// <summary>The ground in the middle of the picture: turn it, and what stands there turns.</summary>
    public SceneObject Place { get; }

    /// <summary>Looks along +z; may stand and look elsewhere.</summary>
    public Camera Eye { get; }

    /// <summary>Has the picture reach from the ground to this height, in metres, with a little air below and above.</summary>
    public void ShowHeight(float height)
    {
        var distance = height * 0.54f / MathF.Tan(Eye.FieldOfView * MathF.PI / 360);
        Eye.Transform.SetLocalPose(new Vector3(0, height / 2, -distance), Quaternion.Identity);
    }

    protected override void Paint(WidgetPainter painter)
    {
        // A long list of them costs no more than those that are seen.
        Eye.Enabled = !painter.IsHidden(Rect.Min, Rect.Max);
        painter.Draw(picture, Rect.Min, Rect.Max, Color);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Eye.Light = World.Interface.ModelLight;
        World.Graphics.Looking += Fit;
    }

    protected override void OnDisabled()
    {
        World.Graphics.Looking -= Fit;
        picture.Release();
        base.OnDisabled();
    }

    /// <summary>By now everything is laid out.</summary>
    void Fit(Camera camera)
    {
        if (camera != Eye)
            return;
        picture.Samples = World.Graphics.Smoothing;
        var size = Rect.Size * (Canvas.Above(Object)?.ScaleFactor ?? 1);
        var (width, height) = ((int)MathF.Round(size.X), (int)MathF.Round(size.Y));
        if ((width, height) != (picture.Width, picture.Height))
            picture.Resize(width, height);
    }
}
