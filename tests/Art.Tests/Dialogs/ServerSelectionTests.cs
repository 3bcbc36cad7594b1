using Emberhold.Art.Tests.Play;
using Emberhold.Client.App.Boot;
using Xunit;

namespace Emberhold.Art.Tests.Dialogs;

public sealed class ServerSelectionTests
{
    [Fact]
    public void ChosenServerIsStoredAndTheFirstSceneStarts()
    {
        using var play = new PlayFixture();
        play.Game.Player!.SetServerId("");
        new StartSceneInitializationStep(play.Game).ShowServerSelection();
        play.Run(0.6);

        play.Game.ModalDialogsManager!.ServerSelectionDialogController.ConfirmButton!.Click();

        Assert.Equal(("global_server", true), (play.Game.Player.ServerName, play.Game.GameSceneManager.IsSwitching));
    }
}
