using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <summary>Renders a planar reflection of the ground plane into "_ReflectionTex", at ultra quality only.</summary>
public sealed class ReflectionController : ControllerBase
{
    const float ClipPlaneOffset = 0.07f;

    static readonly Color NightColor = new Color32(203, 102, 37);

    GameManager manager = null!;
    Camera view = null!;
    bool heightFog;

    public int ReflectLayers { get; set; } = ~Layers.Mask(Layers.Water, Layers.MiniMapObjects, Layers.Interface);

    /// <summary>Null while no reflection is rendered.</summary>
    public Camera? ReflectionCamera { get; private set; }

    public static Color ColorAt(float hour, Color ambient) =>
        Color.Lerp(ambient, NightColor, hour < 12 ? Math.Clamp(7 - hour, 0, 1) : Math.Clamp((hour - 17) / 2, 0, 1));

    public void Init(GameManager manager, LocationViewDescription description, Camera view)
    {
        (this.manager, this.view, heightFog) = (manager, view, description.HeightFogReflection);
        World.Graphics.CameraRendering += OnCameraRendering;
        UntilDisposed.Add(() => World.Graphics.CameraRendering -= OnCameraRendering);
        CallInited();
    }

    protected override void OnDispose() => DisposeTexture();

    void OnCameraRendering(Camera camera)
    {
        if (camera != view)
            return;
        var color = ColorAt(manager.DayNightTimeManager.CurrentTime, World.Graphics.Sky.LightFromAbove);
        World.Graphics.Values.Set("_Ref_Ambient", color);
        if (manager.CurrentQuality.Item == GraphicsQuality.Ultra)
            Render(ReflectionCamera ??= CreateCamera(), color);
        else
            DisposeTexture();
    }

    Camera CreateCamera() =>
        new SceneObject("_Reflection Camera", Object).AddComponent(
            new Camera
            {
                Enabled = false,
                Backdrop = Backdrop.Color,
                ShowsShadows = false,
                Target = new RenderTexture("reflection", 1, 1),
            }
        );

    void Render(Camera camera, Color color)
    {
        var (graphics, plane) = (World.Graphics, new Plane(Vector3.UnitY, -ClipPlaneOffset));
        var mirror = Matrix4x4.CreateReflection(plane);
        camera.Target!.Resize((int)view.PixelSize.X / 2, (int)view.PixelSize.Y / 2);
        // Alpha 0 tells the water where it reflects only the sky.
        (camera.Mask, camera.Background) = (view.Mask & ReflectLayers, color.WithAlpha(0));
        camera.Transform.SetWorldPose(Vector3.Transform(view.Transform.Position, mirror), view.Transform.Rotation);
        camera.ViewOverride = mirror * view.View;
        camera.ProjectionOverride = Camera.ObliqueProjection(Plane.Transform(plane, camera.View), view.Projection);

        var (ambient, mist) = (graphics.Sky.LightFromAbove, graphics.Fog.Mist);
        (graphics.Sky.LightFromAbove, graphics.Fog.Mist) = (color, heightFog ? mist : 0);
        camera.Draw();
        (graphics.Sky.LightFromAbove, graphics.Fog.Mist) = (ambient, mist);
        Publish(camera.Target);
    }

    void DisposeTexture()
    {
        if (ReflectionCamera is not { } camera)
            return;
        Publish(null);
        camera.Target!.Release();
        camera.Object.Destroy();
        ReflectionCamera = null;
    }

    void Publish(Texture? texture)
    {
        World.Graphics.Values.Set("_ReflectionTex", texture);
        World.Graphics.SetKeyword("PLANAR_REFLECTION", texture is not null);
    }
}
