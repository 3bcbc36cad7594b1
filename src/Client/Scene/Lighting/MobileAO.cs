/*
 * Renders the tagged occluders into a square texture, blurs it and hands it to the shaders through
 * global values. Init creates the texture and the camera, then calls UpdateAO, which draws, blurs
 * and publishes, and which can be called again after the layers, opacity or blur size change.
 * Dispose, which also runs on disabling, withdraws the global values before it frees the texture
 * they refer to.
 */
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Lighting;

/// <summary>Bakes a top-down ambient occlusion texture of the location's static objects into "_AOTexture".</summary>
public sealed class MobileAO : ControllerBase
{
    /// <summary>Material tag of occluders.</summary>
    public const string Tag = "AOStatic";

    const int Size = 512;

    Camera? camera;
    RenderTexture? texture;

    public int CastShadowLayers { get; set; } = Layers.All;

    public float AOOpacity { get; set; } = 1;

    /// <summary>In texels.</summary>
    public float BlurSize { get; set; } = 0.6f;

    /// <summary>Call it after the location is built, which sets "_WorldSize".</summary>
    public void Init()
    {
        if (InitedController)
            return;
        texture = new RenderTexture("ambient occlusion", Size, Size);
        // The camera is disabled and so renders only when UpdateAO calls Draw. "_WorldSize" is
        // read once, here: a value of 80 gives an orthographic size of 40.
        camera = new SceneObject("_AO Camera", Object).AddComponent(
            new Camera
            {
                Enabled = false,
                Backdrop = Backdrop.Color,
                Background = Color.White,
                IsOrthographic = true,
                OrthographicSize = World.Graphics.Values.GetFloat("_WorldSize") / 2,
                ShowsShadows = false,
                OnlyTag = Tag,
                Replacement = new Material("Tarvex/Utility/AOBaker") { VisibleSides = Sides.Both },
                Target = texture,
            }
        );
        camera.Transform.SetWorldPose(-Vector3.UnitY, Angles.ToRotation(-90, 0, 0));
        CallInited();
        UpdateAO();
    }

    public void UpdateAO()
    {
        if (camera is null || texture is null)
            return;
        camera.Mask = CastShadowLayers;
        camera.Draw();
        // The blur runs in two passes, along X into the scratch texture and along Y back into the
        // baked one. The step is a fraction of the texture's edge: 0.6 texels of 512 are about
        // 0.0012.
        var (scratch, blur) = (new RenderTexture("blur", Size, Size), new Material("blur"));
        blur.Values.Set("_Step", new Vector4(BlurSize / Size, 0, 0, 0));
        World.Graphics.Copy(texture, scratch, blur);
        blur.Values.Set("_Step", new Vector4(0, BlurSize / Size, 0, 0));
        World.Graphics.Copy(scratch, texture, blur);
        scratch.Release();
        Publish(texture);
    }

    public override void Dispose()
    {
        // The shader values may belong to another instance.
        if (!InitedController)
            return;
        Publish(null);
        texture?.Release();
        camera?.Object.Destroy();
        (camera, texture) = (null, null);
        base.Dispose();
    }

    protected override void OnDisabled() => Dispose();

    void Publish(Texture? baked)
    {
        // The opacity is sent inverted: 1 arrives as 0, and 0.25 as 0.75. It is read only here, so
        // a changed AOOpacity shows after the next UpdateAO.
        World.Graphics.Values.Set("_AOTexture", baked);
        World.Graphics.Values.Set("_AOOpacity", 1 - AOOpacity);
        World.Graphics.SetKeyword("BAKED_AO", baked is not null);
    }
}
