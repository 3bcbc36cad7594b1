using Emberhold.Platform.Drawing;

namespace Emberhold.Client.Ui.Kit;

/// <summary>
/// Dims or brightens the light on 3D models inside dialogs. The chosen intensity applies while at least one dialog holds the light.
/// </summary>
public sealed class UiLightController(StudioLight light) : IDisposable
{
    const float Bright = 1.1f;
    const float Dark = 0.3f;

    /// <summary>The light's own intensity counts as bright.</summary>
    readonly float scale = light.Intensity / Bright;
    float intensity = Bright;
    int users;

    public void Take() => Apply(users + 1, intensity);

    public void Release() => Apply(Math.Max(users - 1, 0), intensity);

    public void SetBright() => SetCustomIntensity(Bright);

    public void SetDark() => SetCustomIntensity(Dark);

    public void SetCustomIntensity(float value) => Apply(users, value);

    public void Dispose() => Apply(0, Bright);

    void Apply(int newUsers, float newIntensity)
    {
        (users, intensity) = (newUsers, newIntensity);
        light.Intensity = scale * (users > 0 ? intensity : Bright);
    }
}
