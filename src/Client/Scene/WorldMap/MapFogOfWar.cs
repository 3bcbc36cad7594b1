/*
 * Keeps a low-resolution mask of the revealed regions in step with the map camera, so that shaders
 * can look up any world point in it. While enabled it listens to the graphics system's camera
 * event; RenderMask ignores other cameras, sizes the mask, draws it with a helper camera and then
 * publishes matrix and texture. Disabling undoes this in reverse and switches the shaders to their
 * no-mask keyword.
 */
using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.WorldMap;

/// <summary>
/// Renders the shapes of the revealed regions into a quarter-size screen-space mask before each frame of the map camera, and
/// publishes it to the shaders as "_GlobalMapMask" with the world-to-mask matrix "_GlobalMapFogMatrix".
/// </summary>
public sealed class MapFogOfWar : Component
{
    const string DisabledKeyword = "FOGMASKDISABLED";

    static readonly int MaskId = ShaderValues.Id("_GlobalMapMask");
    static readonly int MatrixId = ShaderValues.Id("_GlobalMapFogMatrix");
    /// <summary>
    /// Maps clip coordinates from -1..1 to 0..1: -1 gives -0.5 + 0.5 = 0, and 1 gives 1.
    /// </summary>
    static readonly Matrix4x4 ClipToTexture =
        Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(new Vector3(0.5f));

    readonly RenderTexture mask = new("fog of war", 1, 1) { Repeats = false };
    Camera? fogCamera;

    public required Camera ViewCamera { get; init; }

    /// <summary>Layer mask of the revealed shapes.</summary>
    public int FogOfWarLayers { get; init; }

    protected override void OnEnabled()
    {
        World.Graphics.SetKeyword(DisabledKeyword, false);
        World.Graphics.CameraRendering += RenderMask;
    }

    protected override void OnDisabled()
    {
        World.Graphics.CameraRendering -= RenderMask;
        World.Graphics.SetKeyword(DisabledKeyword, true);
        World.Graphics.Values.Set(MaskId, null);
        mask.Release();
    }

    void RenderMask(Camera camera)
    {
        if (camera != ViewCamera)
            return;
        // Created once, on the first matching frame. It is disabled, so it renders only through
        // the explicit Draw call below.
        fogCamera ??= new SceneObject("_Fog Camera", Object).AddComponent(
            new Camera
            {
                Enabled = false,
                Backdrop = Backdrop.Color,
                Mask = FogOfWarLayers,
                ShowsShadows = false,
                Light = new StudioLight(),
                Target = mask,
            }
        );
        // Shifting by 2 divides by four, so 1920 x 1080 gives 480 x 270; the minimum of 1 covers
        // views under four pixels.
        var (width, height) = (Math.Max(1, (int)camera.PixelSize.X >> 2), Math.Max(1, (int)camera.PixelSize.Y >> 2));
        if (mask.Width != width || mask.Height != height)
            mask.Resize(width, height);
        (fogCamera.ViewOverride, fogCamera.ProjectionOverride) = (camera.View, camera.Projection);
        fogCamera.Draw();
        World.Graphics.Values.Set(MatrixId, camera.View * camera.Projection * ClipToTexture);
        World.Graphics.Values.Set(MaskId, mask);
    }
}
