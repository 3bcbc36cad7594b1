using Emberhold.Client.App.Telemetry.Frames;
using Emberhold.Client.Common;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

// Per-device settings: graphics quality, frame rate and language.
public sealed partial class GameManager
{
    const string QualityPreference = "quality";
    const string FrameRatePreference = "fps60";
    const string LanguagePreference = "language";

    /// <summary>Change it with <see cref="SetQuality"/>, which also applies and stores it.</summary>
    public Selection<GraphicsQuality> CurrentQuality { get; } = new();

    public bool Is60FpsEnabled => World.Application.TargetFrameRate == 60;

    public QualityProvenance QualityProvenance { get; private set; }

    /// <summary>Sets the quality and records it as the player's own choice.</summary>
    public void SetQualityFromPlayer(GraphicsQuality quality)
    {
        QualityProvenance = new QualityProvenanceStore(World.Preferences).MarkPlayerSelected();
        SetQuality(quality);
    }

    public void SetQuality(GraphicsQuality quality)
    {
        World.Graphics.MsaaSamples = quality switch
        {
            GraphicsQuality.Ultra => 4,
            GraphicsQuality.High => 2,
            _ => 1,
        };
        World.Preferences.SetInt(QualityPreference, (int)quality);
        World.Preferences.Save();
        CurrentQuality.Item = quality;
    }

    public void SetUse60Fps(bool use60Fps)
    {
        World.Application.TargetFrameRate = use60Fps ? 60 : 30;
        World.Preferences.SetInt(FrameRatePreference, use60Fps ? 1 : 0);
        World.Preferences.Save();
    }

    /// <summary>Sets the language of a world whose game has not been created yet.</summary>
    public static void PresetLanguage(World world, string language)
    {
        world.Texts.Language = language;
        world.Preferences.SetText(LanguagePreference, language);
    }

    void ReadSettings()
    {
        var (preferences, system, texts) = (World.Preferences, SystemInfo, World.Texts);
        texts.Language = preferences.GetText(LanguagePreference, system.Language);
        texts.LanguageChanged += () =>
        {
            preferences.SetText(LanguagePreference, texts.Language);
            preferences.Save();
        };
        var use60Fps = preferences.GetInt(FrameRatePreference, system.ShouldUse60Fps ? 1 : 0) == 1;
        World.Application.TargetFrameRate = use60Fps ? 60 : 30;
        QualityProvenance = new QualityProvenanceStore(preferences).ClassifyOnStartup(
            system.HasLowMemory,
            wasChosen: preferences.Has(QualityPreference)
        );
        var quality = preferences.GetInt(
            QualityPreference,
            (int)(
                system.SystemMemorySize < 2001 ? GraphicsQuality.UltraLow
                : World.Graphics.IsSoftware ? GraphicsQuality.Low
                : GpuSeries.IsProvenWeak(World.Graphics.DeviceName) ? GraphicsQuality.High
                : GraphicsQuality.Ultra
            )
        );
        SetQuality(
            system.HasLowMemory ? GraphicsQuality.UltraLow
            : quality is >= -1 and <= 2 ? (GraphicsQuality)quality
            : GraphicsQuality.Ultra
        );
    }
}
