/*
 * Applies the selected graphics quality to shadows, render resolution, shader keywords and fog,
 * and swaps a scene's light for a neutral one while the interface asks for it. The base class
 * subscribes to the quality selection and to the interface light events in Init, applies the
 * current quality once and marks itself as initialised. Subclasses extend QualitySet, calling the
 * base first, and supply SetUiLight. The world map variant also remembers its original sun and sky
 * colours, which it needs to undo the neutral light.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Lighting;

/// <summary>Base of a scene's lighting: follows the graphics quality and the interface light.</summary>
public abstract class QualitySetter : ControllerBase
{
    /// <summary>
    /// Lower resolution applies only above 350 pixels per inch, so that a screen slightly denser
    /// than 300 is not rescaled for a tiny gain.
    /// </summary>
    const float UltraLowDpi = 300;
    const float DpiThreshold = 50;

    /// <summary>
    /// Holds what the caller asked for, apart from what the quality allows. Fog requested at low
    /// quality stays off, but QualitySet can turn it on once the quality rises.
    /// </summary>
    bool wantsFog = true;

    public required MobileShadow MobileShadow { get; init; }

    protected GameManager Manager { get; private set; } = null!;

    protected SunLight Sun => MobileShadow.SunLight;

    public virtual void Init(GameManager manager)
    {
        // Must be set first: SetFogEnabled and the subclasses read it, and the handlers added
        // below may lead to them.
        Manager = manager;
        UntilDisposed.OnSelected(manager.CurrentQuality, OnQualitySelected);
        manager.ModelView.UiFrameModelView.OnSetUiLight += OnSetUiLight;
        UntilDisposed.Add(() => manager.ModelView.UiFrameModelView.OnSetUiLight -= OnSetUiLight);
        manager.ModelView.UiFrameModelView.OnResetUiLight += OnResetUiLight;
        UntilDisposed.Add(() => manager.ModelView.UiFrameModelView.OnResetUiLight -= OnResetUiLight);
        QualitySet(manager.CurrentQuality.Item);
        CallInited();
    }

    public virtual void QualitySet(GraphicsQuality quality)
    {
        var (graphics, dpi) = (World.Graphics, World.Screen.PixelsPerInch);
        // At ultra low the shadows are off altogether, so SoftShadow just keeps its last value.
        MobileShadow.SetShadowEnabled(quality != GraphicsQuality.UltraLow);
        if (quality != GraphicsQuality.UltraLow)
            MobileShadow.SoftShadow = quality == GraphicsQuality.Ultra;
        // Scales a dense screen down to about 300 pixels per inch: 400 gives 300 / 400 = 0.75,
        // while 350 or less keeps 1. Other qualities go back to 1.
        var scale = quality == GraphicsQuality.UltraLow && dpi > UltraLowDpi + DpiThreshold ? UltraLowDpi / dpi : 1;
        if (scale != graphics.Resolution)
        {
            var size = World.Screen.Size * (graphics.Resolution = scale);
            Log.Debug($"Set {(int)size.X}x{(int)size.Y} resolution");
        }
        // The >= comparisons here rely on GraphicsQuality being ordered from low to high.
        graphics.SetKeyword("HIGH", quality >= GraphicsQuality.High);
        graphics.SetKeyword("ULTRA", quality == GraphicsQuality.Ultra);
        graphics.Fog.Enabled = wantsFog && quality >= GraphicsQuality.High;
    }

    /// <summary>Fog stays off below high quality.</summary>
    public virtual void SetFogEnabled(bool enabled)
    {
        wantsFog = enabled;
        World.Graphics.Fog.Enabled = enabled && Manager.CurrentQuality.Item >= GraphicsQuality.High;
    }

    /// <summary>Switches to neutral light while a full-screen dialog is open.</summary>
    public abstract void SetUiLight(bool on);

    protected void SetAmbient(Color sky)
    {
        // The light from below is the sky colour with blue reduced most, which makes it warmer: a
        // white sky gives (0.62, 0.55, 0.44).
        World.Graphics.Sky.LightFromAbove = sky;
        World.Graphics.Sky.LightFromBelow = sky * new Color(0.62f, 0.55f, 0.44f);
    }

    void OnQualitySelected(Selection<GraphicsQuality> selection, GraphicsQuality old, GraphicsQuality quality) =>
        QualitySet(quality);

    void OnSetUiLight() => SetUiLight(true);

    void OnResetUiLight() => SetUiLight(false);
}

/// <summary>Quality, fog and interface light of the world map.</summary>
public sealed class QualitySetterGlobalMap : QualitySetter
{
    Color sunColor;
    Color skyColor;

    public Color FogColor { get; set; } = new(0.46f, 0.56f, 1);

    /// <summary>Fog start and end.</summary>
    public Vector2 FogDistance { get; set; } = new(29, 50);

    /// <summary>Shown from high quality up, as are <see cref="WallLinesObjects"/>.</summary>
    public SceneObject? Clouds { get; init; }

    public List<SceneObject> WallLinesObjects { get; init; } = [];

    public Texture? CloudTexture { get; init; }

    public Vector4 CloudTileOffset { get; init; } = new(0.01f, 0.01f, 0.1f, 0.25f);

    public override void Init(GameManager manager)
    {
        // The base applies the quality but leaves the sun and sky colours alone, so the next line
        // still captures the scene's own colours for SetUiLight to restore.
        base.Init(manager);
        (sunColor, skyColor) = (Sun.Color, World.Graphics.Sky.LightFromAbove);
        SetGlobalMapFog(FogColor, FogDistance.X, FogDistance.Y);
        World.Graphics.Values.Set("_CloudShadowTex", CloudTexture);
        World.Graphics.Values.Set("_CloudShadowTex_ST", CloudTileOffset);
    }

    public override void QualitySet(GraphicsQuality quality)
    {
        base.QualitySet(quality);
        var isHigh = quality >= GraphicsQuality.High;
        MobileShadow.TextureSize = isHigh ? Dimension.x1024 : Dimension.x512;
        Clouds?.Active = isHigh;
        foreach (var line in WallLinesObjects)
            line.Active = isHigh;
    }

    public void SetGlobalMapFog(Color color, float near, float far)
    {
        (FogColor, FogDistance) = (color, new Vector2(near, far));
        // Sets colour and range only. Whether fog is drawn at all is decided by QualitySet and
        // SetFogEnabled in the base.
        var fog = World.Graphics.Fog;
        (fog.Color, fog.Start, fog.End) = (color, near, far);
    }

    public override void SetUiLight(bool on)
    {
        Sun.Color = on ? Color.White : sunColor;
        SetAmbient(on ? new Color(0.5f, 0.5f, 0.5f) : skyColor);
    }
}
