using Emberhold.Client.App.Telemetry;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Platform.Preferences;
using Xunit;

namespace Emberhold.Client.Tests.App.Telemetry;

public sealed class TrackingPromptTests : ITrackingPrompt
{
    string answer = "";

    public bool IsAvailable => answer != "";

    public Task<bool> Ask() =>
        answer == "fails" ? Task.FromException<bool>(new NotSupportedException()) : Task.FromResult(answer == "yes");

    /// <param name="inSave">Flags set in the save, which does not define all of them.</param>
    [Theory]
    [InlineData("", "", "")]
    [InlineData("yes", "shown", "shown accepted")]
    [InlineData("no", "shown rejected", "shown rejected")]
    [InlineData("fails", "shown rejected", "shown rejected")]
    public async Task AnswerIsStoredInSaveAndPreferences(string response, string inSave, string onDevice)
    {
        answer = response;
        var preferences = new PreferenceStore();
        var node = JsonReader.ReadNode("""{ "flags": ["native_idfa_shown", "native_idfa_rejected"] }""");
        var flags = new BoolFlags(new BoolFlagsDescription("0", node), []);
        await Record.ExceptionAsync(new IdfaController(preferences, flags, this).ShowNativeWindow);
        Assert.Equal(
            inSave,
            string.Join(' ', flags.Where(flag => flag.Value.IsActive).Select(flag => flag.Key["native_idfa_".Length..]))
        );
        string[] all = ["shown", "accepted", "rejected"];
        Assert.Equal(onDevice, string.Join(' ', all.Where(what => preferences.Has($"native_idfa_{what}_prefs"))));
    }
}
