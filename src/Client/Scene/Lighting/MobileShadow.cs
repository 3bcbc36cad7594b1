using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Lighting;

/// <summary>Nominal shadow map sizes.</summary>
public enum Dimension
{
    x256 = 256,
    x512 = 512,
    x1024 = 1024,
    x2048 = 2048,
}

/// <summary>A scene's sun shadow settings, applied to the renderer's shadow pass before each frame is drawn.</summary>
public sealed class MobileShadow : Component, ILateUpdate
{
    /// <summary>The nominal sizes are too coarse for a desktop screen.</summary>
    const int TextureScale = 4;

    const int MaxTextureSize = 4096;

    /// <summary>The renderer measures along the frustum's corner rays, which are longer than its axis.</summary>
    const float CornerRayScale = 1.5f;

    public required SunLight SunLight { get; init; }

    public Dimension TextureSize { get; set; } = Dimension.x256;

    public int CastShadowLayers { get; set; } = ~Layers.Mask(Layers.MiniMapObjects);

    /// <summary>Metres from the camera.</summary>
    public float ShadowDistance { get; set; } = 25;

    public float ShadowOpacity { get; set; } = 0.7f;

    public bool SoftShadow { get; set; }

    public float BlurSize { get; set; } = 1;

    /// <summary>Casts shadows along this rotation instead of the sun's.</summary>
    public Quaternion? OverrideSunRotation { get; set; }

    public bool IsShadowEnabled { get; private set; } = true;

    public void SetShadowEnabled(bool enabled) => IsShadowEnabled = enabled;

    public void LateUpdate() => UpdateShadow();

    public void UpdateShadow()
    {
        var shadows = World.Graphics.Shadows;
        shadows.Enabled = IsShadowEnabled;
        shadows.Size = Math.Min((int)TextureSize * TextureScale, MaxTextureSize);
        shadows.Mask = CastShadowLayers;
        shadows.Distance = ShadowDistance * CornerRayScale;
        shadows.Opacity = ShadowOpacity;
        shadows.Soft = SoftShadow;
        shadows.Blur = BlurSize * TextureScale / 2;
        shadows.Rotation = OverrideSunRotation;
    }
}
