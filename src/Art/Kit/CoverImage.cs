using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>
/// Scales a texture to cover the screen at any aspect ratio and zooms in slowly. The texture is held only while visible.
/// </summary>
/// <param name="path">The texture's path in the asset library.</param>
sealed class CoverImage(string path) : Component, IUpdate
{
    const float MaxZoom = 1.08f;
    const float Seconds = 60;
    float progress;

    protected override void OnEnabled()
    {
        progress = 0;
        var texture = World.Assets.Find<Texture>(path)!;
        (texture.Repeats, texture.Mipmaps) = (false, false);
        GetComponent<Image>()!.Texture = texture;
        Fit();
    }

    protected override void OnDisabled() => GetComponent<Image>()!.Texture = null;

    public void Update()
    {
        progress = Math.Min(progress + World.Time.Delta / Seconds, 1);
        Fit();
    }

    void Fit()
    {
        var texture = GetComponent<Image>()!.Texture!;
        var size = new Vector2(texture.Width, texture.Height);
        var cover = Object.Parent!.Rect.Size / size;
        Object.Rect.Size = size * Math.Max(cover.X, cover.Y) * (1 + (MaxZoom - 1) * progress);
    }
}
