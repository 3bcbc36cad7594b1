/*
 * Shows the tracking prompt through its controller, with this class as the platform's prompt, and
 * checks where the answer ends up. The save accepts just the flags its description defines, while
 * the preferences take all of them, so the two can differ for the same answer.
 */
using Emberhold.Client.App.Telemetry;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.App.Telemetry;

public sealed class TrackingPromptTests : ITrackingPrompt
{
    string answer = "";
    int alerts;

    /// <summary>
    /// An empty answer stands for a platform without the prompt, in which case nothing may be
    /// stored.
    /// </summary>
    public bool IsAvailable => answer != "";

    void ITrackingPrompt.DisplayTrackingAccessAlert() => alerts++;

    /// <summary>
    /// Both tasks are already completed, so awaiting them does not yield and the results can be
    /// checked right after Show.
    /// </summary>
    public Task<bool> Show() =>
        answer == "fails" ? Task.FromException<bool>(new NotSupportedException()) : Task.FromResult(answer == "yes");

    /// <param name="inSave">Flags set in the save, which does not define all of them.</param>
    [Theory]
    [InlineData("", "", "")]
    [InlineData("yes", "shown", "shown accepted")]
    [InlineData("no", "shown rejected", "shown rejected")]
    [InlineData("fails", "shown rejected", "shown rejected")]
    public void AnswerIsStoredInSaveAndPreferences(string response, string inSave, string onDevice)
    {
        using var world = new World();
        answer = response;
        var preferences = new PreferenceStore();
        // The accepted flag is left out on purpose of the check: "yes" then stores "shown" in the
        // save but "shown accepted" in the preferences.
        var node = JsonReader.ReadNode("""{ "flags": ["native_idfa_shown", "native_idfa_rejected"] }""");
        var flags = new BoolFlags(new BoolFlagsDescription("0", node), []);
        var model = new IdfaModelView();
        using (new IdfaController(model, preferences, flags, this))
            model.Show();
        // The disposed controller no longer reacts.
        model.Show();
        // A refusal and a failed prompt both lead to one alert. A controller still listening after
        // its disposal would raise a second.
        Assert.Equal(onDevice.EndsWith("rejected") ? 1 : 0, alerts);
        Assert.Equal(
            inSave,
            string.Join(' ', flags.Where(flag => flag.Value.IsActive).Select(flag => flag.Key["native_idfa_".Length..]))
        );
        // The fixed order of this array makes the joined text comparable, whatever order the
        // preferences were written in.
        string[] all = ["shown", "accepted", "rejected"];
        Assert.Equal(onDevice, string.Join(' ', all.Where(what => preferences.Has($"native_idfa_{what}_prefs"))));
    }
}
