using Emberhold.Client.App;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Start;
using Xunit;

namespace Emberhold.Client.Tests.App;

public sealed class BetaLinkTests : IDisposable
{
    const string Salt = "autumn";
    const string Old = "of another test";

    static readonly string Token = BetaMode.ComputeExpectedToken(GameManager.ApplicationVersion, Salt);

    readonly TestGame game = new();
    readonly ModalDialogsManager dialogs;

    public BetaLinkTests()
    {
        game.Manager.ModalDialogsManager = dialogs = game.AddWithPlaceholders(new ModalDialogsManager());
        game.Manager.Context.ConnectionInfo = new ConnectionInfo(
            new DataNode { ["beta_data"] = Salt },
            "android",
            new ConnectionParams()
        );
        game.World.Preferences.SetText(BetaMode.PrefsKey, Old);
    }

    public void Dispose() => game.Dispose();

    /// <summary>In the link, TOKEN is replaced by the valid token.</summary>
    /// <param name="expected">The value stored for the next start.</param>
    [Theory]
    [InlineData("https://links.emberhold.example/beta?activate=TOKEN", "TOKEN")]
    [InlineData("https://links.emberhold.example/beta/?from=mail&activate=TOKEN", "TOKEN")]
    [InlineData("https://links.emberhold.example/beta?activate=0123", Old)]
    [InlineData("https://links.emberhold.example/beta?activate=&deactivate", "")]
    [InlineData("https://links.emberhold.example/beta/more?activate=TOKEN", Old)]
    [InlineData("https://links.emberhold.example.elsewhere.org/beta?deactivate", Old)]
    [InlineData("https://links.emberhold.example/beta", Old)]
    [InlineData("no link", Old)]
    public void LinkSetsBetaModeForNextStart(string link, string expected)
    {
        new BetaDeeplinkHandler(game.Manager).Handle(link.Replace("TOKEN", Token));
        Assert.Equal(expected.Replace("TOKEN", Token), game.World.Preferences.GetText(BetaMode.PrefsKey));
        Assert.Equal(expected != Old, dialogs.SystemNotificationDialog.MessageText.Text.Contains("Restart"));
    }

    [Fact]
    public void LinkThatStartedTheGameAsksForNoRestartWhenOpenedAgain()
    {
        var (links, link) = (
            new BetaDeeplinkHandler(game.Manager),
            $"https://links.emberhold.example/beta?activate={Token}"
        );
        links.HandleStart(link);
        links.Resolve();
        links.Handle(link);
        Assert.Equal(Token, game.World.Preferences.GetText(BetaMode.PrefsKey));
        Assert.DoesNotContain("Restart", dialogs.SystemNotificationDialog.MessageText.Text);
    }
}
