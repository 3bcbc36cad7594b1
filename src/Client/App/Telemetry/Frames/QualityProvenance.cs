using Emberhold.Platform.Preferences;

namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>Source of the current graphics quality setting.</summary>
public enum QualityProvenance
{
    Unknown,
    ResolverDefault,
    PlayerSelected,
    LowMemoryForced,

    /// <summary>Set by a version that did not record the source.</summary>
    UnknownExistingInstall,
}

/// <summary>Stores the provenance in the preferences.</summary>
public sealed class QualityProvenanceStore(PreferenceStore preferences)
{
    const string Key = "frame_stats_quality_provenance";

    /// <summary>Indexed by <see cref="QualityProvenance"/>.</summary>
    static readonly string[] Tokens =
    [
        "unknown",
        "resolver_default",
        "player_selected",
        "low_memory_forced",
        "unknown_existing_install",
    ];

    public static string ToToken(QualityProvenance provenance) => Tokens[(int)provenance];

    /// <summary>Determines the provenance at startup.</summary>
    /// <param name="lowMemoryForced">Low memory forces the lowest quality, whatever was chosen.</param>
    /// <param name="wasChosen">A quality is already stored.</param>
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
