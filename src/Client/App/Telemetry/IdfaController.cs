using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Platform.Preferences;

namespace Emberhold.Client.App.Telemetry;

/// <summary>Shows the tracking prompt and stores the answer in the preferences and the save.</summary>
public sealed class IdfaController(PreferenceStore preferences, BoolFlags flags, ITrackingPrompt prompt)
{
    public async Task ShowNativeWindow()
    {
        if (!prompt.IsAvailable)
        {
            AnalyticsService.TrackClientLog("IDFA: not available");
            return;
        }
        StoreFlag("shown");
        var isAccepted = false;
        try
        {
            isAccepted = await prompt.Ask();
        }
        finally
        {
            // A failed prompt counts as a refusal.
            StoreFlag(isAccepted ? "accepted" : "rejected");
        }
    }

    void StoreFlag(string state)
    {
        preferences.SetInt($"native_idfa_{state}_prefs", 1);
        if (flags.TryGetValue($"native_idfa_{state}", out var flag))
            flag.SetActive(true);
    }
}
