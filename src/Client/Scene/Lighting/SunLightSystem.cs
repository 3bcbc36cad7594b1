/*
 * Drives a location's sun, ambient light, fog, shadows and player glow from the game clock, or
 * holds them fixed in dungeon mode. Update calls UpdateLightColor each frame, which does nothing
 * in dungeon mode or while the clock is in interface mode, so values set by SetFixedSunLight or
 * SetUiLight then persist. Leaving the interface light restores whichever of the two lightings
 * applies. SunLightSwitch is independent of this: it polls the same clock through the game manager
 * and toggles lamps and the glow of their materials.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Lighting;

/// <summary>Lights a location by the time of day, or with a fixed lighting indoors.</summary>
public sealed class SunLightSystem : QualitySetter, IUpdate
{
    const float NightShadowOpacity = 0.5f;
    const float SunIntensity = 1.7f;

    FixedSunLightSystemData? fixedData;
    Vector2 fogDistance = new(25, 35);
    /// <summary>
    /// Kept because UpdateLightColor recomputes the fog range on every call and must reapply the
    /// camera's scale.
    /// </summary>
    float fogScale = 1;

    /// <summary>Glows around the player at night. The camera moves it.</summary>
    public required PointLight PointLight { get; init; }

    public MobileAO? MobileAO { get; init; }

    /// <summary>Edge length of the location in metres.</summary>
    public float LocationSize { get; set; }

    public SunLightSystemData SunLightSystemData { get; set; } = new();

    /// <summary>A second lighting, blended in by <see cref="LightLerpValue"/> while <see cref="NeedLightLerp"/> is set.</summary>
    public SunLightSystemData? SunLightSystemDataToLerp { get; set; }

    public bool NeedLightLerp { get; set; }

    public float LightLerpValue { get; set; }

    public bool IsDungeonMode { get; private set; }

    protected override void OnDispose() => MobileAO?.Dispose();

    public void Update()
    {
        if (InitedController)
            UpdateLightColor(Manager.DayNightTimeManager.CurrentTime);
    }

    /// <summary>
    /// Phase, fog tint and fog distance are blended between the two lightings, while rotation and
    /// glow come from the first alone. Glow intensity and shadow opacity follow the hour, and their
    /// pieces meet at each full hour. At 18.5 they are 0.75 and 0.5; at 19 the glow peaks at 1.5
    /// with no shadow; at 19.5 they are 1 and 0.25; from 20 both stay at 0.5.
    /// </summary>
    public void UpdateLightColor(float hour)
    {
        if (IsDungeonMode || Manager.DayNightTimeManager.UiMode)
            return;
        // With blending on but no second lighting, the first is blended with itself, which changes
        // nothing.
        var data = SunLightSystemData;
        var (other, blend) = NeedLightLerp
            ? (SunLightSystemDataToLerp ?? data, Math.Clamp(LightLerpValue, 0, 1))
            : (data, 0);
        var phase = LightPhase.Lerp(data.PhaseAt(hour), other.PhaseAt(hour), blend);
        SetSun(phase.Light, SunIntensity, data.RotationAt(hour), phase.Ambient);
        World.Graphics.Fog.Color = phase.Ambient * Color.Lerp(data.FogTint, other.FogTint, blend);
        fogDistance = Vector2.Lerp(data.FogDistance, other.FogDistance, blend);
        SetFogDistanceScale(fogScale);

        // Shadows fade out at dawn and dusk, while the light moves between the moon's and the sun's position.
        var u = hour - MathF.Floor(hour);
        (PointLight.Intensity, MobileShadow.ShadowOpacity) = hour switch
        {
            < 5 or >= 20 => (0.5f, NightShadowOpacity),
            < 6 => (0.5f, NightShadowOpacity * (1 - u)),
            < 7 => (0.5f - 0.5f * u, u),
            < 18 => (0, 1),
            < 19 => (1.5f * u, 1 - u),
            _ => (1.5f - u, NightShadowOpacity * u),
        };
        (PointLight.Color, PointLight.Range) = (data.Glow.Color, data.Glow.Range);
        // Matches the hours above: from 7 to 18 the intensity is 0, so the light is switched off
        // entirely.
        PointLight.Enabled = hour is < 7 or >= 18;
        // From 5 to 6 the shadows keep their 5 o'clock direction while the night shadow fades out.
        // The opacity reaches 0 at 6, so the jump to the sun's own rotation is not visible.
        MobileShadow.OverrideSunRotation = hour is >= 5 and < 6 ? data.RotationAt(5) : null;
    }

    public override void QualitySet(GraphicsQuality quality)
    {
        base.QualitySet(quality);
        MobileShadow.BlurSize = 1.2f;
        MobileShadow.TextureSize = quality switch
        {
            GraphicsQuality.Ultra => Dimension.x1024,
            GraphicsQuality.High => Dimension.x512,
            _ => Dimension.x256,
        };
        // Runs for each applied quality, including the first one from Init, so an occlusion
        // texture baked earlier does not survive it.
        MobileAO?.Dispose();
    }

    /// <summary>
    /// In dungeon mode fog also needs the fixed lighting's consent. The base stores the combined
    /// result, so this has to be called again whenever the mode changes.
    /// </summary>
    public override void SetFogEnabled(bool enabled) =>
        base.SetFogEnabled(enabled && (!IsDungeonMode || fixedData is { FogEnabled: true }));

    /// <param name="scale">The camera's distance relative to its default.</param>
    public void SetFogDistanceScale(float scale)
    {
        // A fog range of 25 to 35 at scale 1.2 becomes 30 to 42.
        fogScale = scale;
        (World.Graphics.Fog.Start, World.Graphics.Fog.End) = (fogDistance.X * scale, fogDistance.Y * scale);
    }

    /// <summary>Loads a fixed lighting and enters dungeon mode. An unknown name is reported and keeps the day cycle.</summary>
    public void SetFixedSunLight(string name)
    {
        fixedData = World.Assets.Find<FixedSunLightSystemData>($"FixedSunLightSystemData/{name}");
        if (fixedData is null)
            AnalyticsService.TrackClientError($"Unknown fixed sun light '{name}'");
        SetDungeonMode(fixedData is not null);
    }

    /// <summary>
    /// Applies the values once without entering dungeon mode; outside that mode the next Update
    /// puts the day cycle's light back.
    /// </summary>
    public void SetFixedSunLight(FixedSunLightSystemData data)
    {
        SetSun(
            data.SunLightColor,
            data.SunLightIntensity,
            Angles.ToRotation(data.SunLightRotation),
            data.AmbientSkyColor
        );
        World.Graphics.Fog.Color = Color.Black;
        (PointLight.Color, PointLight.Range) = (data.Glow.Color, data.Glow.Range);
        (PointLight.Enabled, PointLight.Intensity) = (data.EnablePointLight, 1);
        (MobileShadow.ShadowOpacity, MobileShadow.OverrideSunRotation) = (data.ShadowOpacity, null);
    }

    public void SetDungeonMode(bool on)
    {
        // Set before SetFogEnabled, which reads it. Without loaded data the mode turns fog off and
        // freezes the light as it is.
        IsDungeonMode = on;
        SetFogEnabled(true);
        if (on && fixedData is not null)
            SetFixedSunLight(fixedData);
    }

    public override void SetUiLight(bool on)
    {
        // Goes first, because UpdateLightColor returns early while the clock is in interface mode
        // and could not restore the daylight below.
        Manager.DayNightTimeManager.SetUiMode(on);
        if (on)
        {
            SetSun(
                new Color(0.9f, 0.9f, 0.9f),
                1.2f,
                Angles.ToRotation(30.6f, -16.4f, 5.98f),
                new Color(0.5f, 0.5f, 0.5f)
            );
            (PointLight.Enabled, PointLight.Intensity) = (false, 0);
            (MobileShadow.ShadowOpacity, MobileShadow.OverrideSunRotation) = (0, null);
        }
        else if (IsDungeonMode)
            SetDungeonMode(true);
        else
            UpdateLightColor(Manager.DayNightTimeManager.CurrentTime);
        // Pushes the new shadow values to the renderer at once instead of waiting for LateUpdate.
        MobileShadow.UpdateShadow();
    }

    void SetSun(Color color, float intensity, Quaternion rotation, Color ambient)
    {
        (Sun.Color, Sun.Intensity, Sun.Transform.Rotation) = (color, intensity, rotation);
        SetAmbient(ambient);
    }
}

/// <summary>Turns lamps on at night.</summary>
public sealed class SunLightSwitch : Component, IFixedStep
{
    bool isLit;

    public List<PointLight> Lights { get; init; } = [];

    public List<Renderer> Renderers { get; init; } = [];

    public void FixedStep(float seconds)
    {
        if (GameManager.Instance?.DayNightTimeManager is not { } clock)
            return;
        // Lamps burn before 6:30 and after 18:30. The && binds tighter than the ||, so interface
        // mode only keeps lit lamps burning; it does not light dark ones.
        var wanted = clock.CurrentTime is < 6.5f or > 18.5f || isLit && clock.UiMode;
        if (wanted != isLit)
            SetLights(wanted);
    }

    public void SetLights(bool on)
    {
        isLit = on;
        foreach (var light in Lights)
            light.Enabled = on;
        foreach (var renderer in Renderers)
            renderer.OwnMaterial().Glow = on ? 1 : 0;
    }

    /// <summary>
    /// Brings lamps, materials and isLit into agreement, since FixedStep acts only on a change of
    /// state.
    /// </summary>
    protected override void OnAwake() => SetLights(false);
}
