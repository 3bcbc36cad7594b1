using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Telemetry;

/// <summary>Shows the tracking prompt and stores the answer in the preferences and the save.</summary>
public sealed class IdfaController : IDisposable
{
    readonly IdfaModelView modelView;
    readonly PreferenceStore preferences;
    readonly BoolFlags flags;
    readonly ITrackingPrompt prompt;

    public IdfaController(IdfaModelView modelView, PreferenceStore preferences, BoolFlags flags, ITrackingPrompt prompt)
    {
        (this.modelView, this.preferences, this.flags, this.prompt) = (modelView, preferences, flags, prompt);
        modelView.OnShow += OnShow;
    }

    /// <summary>A prompt that is already open still stores its answer.</summary>
    public void Dispose() => modelView.OnShow -= OnShow;

    void OnShow() => ShowNativeWindow().Forget();

    async Task ShowNativeWindow()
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
            isAccepted = await prompt.Show();
        }
        finally
        {
            // A failed prompt counts as a refusal.
            StoreFlag(isAccepted ? "accepted" : "rejected");
            if (!isAccepted)
                prompt.DisplayTrackingAccessAlert();
        }
    }

    void StoreFlag(string state)
    {
        preferences.SetInt($"native_idfa_{state}_prefs", 1);
        if (flags.TryGetValue($"native_idfa_{state}", out var flag))
            flag.SetActive(true);
    }
}
