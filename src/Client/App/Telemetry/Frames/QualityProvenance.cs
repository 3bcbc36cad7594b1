using Emberhold.Platform.Preferences;

namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>Who chose how the game looks.</summary>
public enum QualityProvenance
{
    Unknown,
    ResolverDefault,
    PlayerSelected,
    LowMemoryForced,

    /// <summary>Chosen when nobody asked yet by whom.</summary>
    UnknownExistingInstall,
}

/// <summary>Remembers it on this device.</summary>
public sealed class QualityProvenanceStore(PreferenceStore preferences)
{
    const string Key = "frame_stats_quality_provenance";

    /// <summary>By the numbers of <see cref="QualityProvenance"/>.</summary>
    static readonly string[] Tokens =
    [
        "unknown",
        "resolver_default",
        "player_selected",
        "low_memory_forced",
        "unknown_existing_install",
    ];

    public static string ToToken(QualityProvenance provenance) => Tokens[(int)provenance];

    /// <param name="lowMemoryForced">Whatever was chosen, this machine can only show the plainest look.</param>
    /// <param name="wasChosen">A quality is stored from before.</param>
    public QualityProvenance ClassifyOnStartup(bool lowMemoryForced, bool wasChosen)
    {
        if (lowMemoryForced)
            return QualityProvenance.LowMemoryForced;
        if (Array.IndexOf(Tokens, preferences.GetText(Key)) is > 0 and var known)
            return (QualityProvenance)known;
        return Store(wasChosen ? QualityProvenance.UnknownExistingInstall : QualityProvenance.ResolverDefault);
    }

    public QualityProvenance MarkPlayerSelected() => Store(QualityProvenance.PlayerSelected);

    QualityProvenance Store(QualityProvenance provenance)
    {
        preferences.SetText(Key, ToToken(provenance));
        return provenance;
    }
}
