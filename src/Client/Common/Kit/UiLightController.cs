/*
 * Adds extra intensity on top of the light's starting value while the holder count is above zero.
 * Each change goes through Apply, which stores count and brightness together and rewrites the
 * light.
 */
using Emberhold.Platform.Drawing;

namespace Emberhold.Client.Common.Kit;

/// <summary>Extra light on the 3D models inside dialogs, on while at least one dialog holds it.</summary>
public sealed class UiLightController(StudioLight light) : IDisposable
{
    const float Bright = 1.1f;
    const float Dark = 0.3f;

    readonly float baseIntensity = light.Intensity;
    float intensity = Bright;
    int users;

    public void Take() => Apply(users + 1, intensity);

    /// <summary>
    /// Stops at zero, so a surplus release cannot cancel a later Take.
    /// </summary>
    public void Release() => Apply(Math.Max(users - 1, 0), intensity);

    public void SetBright() => SetCustomIntensity(Bright);

    public void SetDark() => SetCustomIntensity(Dark);

    public void SetCustomIntensity(float value) => Apply(users, value);

    public void Dispose() => Apply(0, Bright);

    void Apply(int newUsers, float newIntensity)
    {
        (users, intensity) = (newUsers, newIntensity);
        // Computed from the stored base, so changes never accumulate: base 0.5 gives 1.6 when
        // bright, 0.5 without users.
        light.Intensity = baseIntensity + (users > 0 ? intensity : 0);
    }
}
