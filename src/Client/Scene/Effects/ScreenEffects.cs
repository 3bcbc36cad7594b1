using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <summary>A camera that draws a screen-space quad over another camera's image, textured with a copy of that image.</summary>
sealed class ScreenOverlay : IDisposable
{
    readonly Camera view;
    readonly Camera camera;
    readonly Action prepare;

    /// <param name="prepare">Sizes <see cref="Copy"/> and places the quad before each frame.</param>
    public ScreenOverlay(Camera view, Material material, Action prepare)
    {
        (this.view, this.prepare) = (view, prepare);
        // The tag is unique, so that each overlay camera draws only its own quad.
        var tag = $"overlay {material.Id}";
        material.SetTag(tag, "");
        (material.Texture, material.TestsDepth) = (Copy, false);
        camera = new SceneObject("screen overlay", view.Object).AddComponent(
            new Camera
            {
                Backdrop = Backdrop.Nothing,
                Order = view.Order,
                Mask = Layers.Mask(Layers.ScreenOverlay),
                OnlyTag = tag,
                ShowsShadows = false,
                Light = new StudioLight(),
            }
        );
        Quad = new SceneObject("quad", camera.Object) { Layer = Layers.ScreenOverlay }.AddComponent(
            new MeshRenderer(Mesh.Square, material) { CastsShadow = false }
        );
        view.World.Graphics.CameraRendering += OnCameraRendering;
    }

    public RenderTexture Copy { get; } = new("screen copy", 1, 1);

    public MeshRenderer Quad { get; }

    /// <summary>Covers a rectangle, given in fractions of the screen, with the same part of the copy.</summary>
    public void Place(Vector2 min, Vector2 max)
    {
        var center = (min + max) / 2 - new Vector2(0.5f);
        Quad.Transform.LocalPosition = new Vector3(center, 1);
        Quad.Transform.LocalScale = new Vector3(max - min, 1);
        Quad.Material!.Values.Set("_MainTex_ST", new Vector4(max - min, min.X, min.Y));
    }

    public void Dispose()
    {
        view.World.Graphics.CameraRendering -= OnCameraRendering;
        Copy.Release();
        camera.Object.Destroy();
    }

    void OnCameraRendering(Camera rendering)
    {
        if (rendering != camera)
            return;
        camera.ProjectionOverride = Camera.Orthographic(1, 1, 0, 2);
        prepare();
        view.World.Graphics.CopyScreen(Copy);
    }
}

/// <summary>Pixelates a block of the screen around a point of a character, while enabled.</summary>
public sealed class CommandBufferPixelate : ControllerBase
{
    const int PixelsInHeight = 64;

    ScreenOverlay? overlay;

    public required Transform GenTransform { get; init; }

    /// <summary>The block of 5 by 3 cells around a screen point, in cells.</summary>
    public static (Vector2 Min, Vector2 Max) BlockAround(Vector2 point, int cellSize)
    {
        var cell = Vector2.Round(point / cellSize);
        return (cell - new Vector2(3, 2), cell + new Vector2(2, 1));
    }

    public void Init(Camera gameCamera)
    {
        Dispose();
        overlay = new ScreenOverlay(gameCamera, new Material("overlay", "censor"), () => Prepare(gameCamera));
        overlay.Copy.Smooth = false;
    }

    protected override void OnDispose()
    {
        overlay?.Dispose();
        overlay = null;
    }

    protected override void OnDisabled() => Dispose();

    void Prepare(Camera camera)
    {
        var cellSize = Math.Max((int)camera.PixelSize.Y / PixelsInHeight, 1);
        overlay!.Copy.Resize((int)camera.PixelSize.X / cellSize, (int)camera.PixelSize.Y / cellSize);
        var point = camera.WorldToScreen(GenTransform.Position);
        var (min, max) = BlockAround(new Vector2(point.X, point.Y), cellSize);
        var cells = new Vector2(overlay.Copy.Width, overlay.Copy.Height);
        overlay.Place(min / cells, max / cells);
    }
}
