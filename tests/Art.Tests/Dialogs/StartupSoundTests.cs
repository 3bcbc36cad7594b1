using Emberhold.Art.Stages;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Data;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Dialogs;

public class StartupSoundTests
{
    /// <summary>The sound manager starts at the first login, after the licence.</summary>
    [Fact]
    public void LicenceHasAClickAndAFireThatBurnsUntilThereIsMusic()
    {
        using var test = new TestWorld();
        AllAssets.Register(test.World.Assets);
        var game = StageGame.Begin(test.World);
        game.BaseRawData = JsonReader.ReadNode(Content.ReadText("base", ".json")!);
        var startup = game.ModalDialogsManager!.StartupSounds!;
        game.ModalDialogsManager.Init(game);
        game.ModalDialogsManager.LicenseDialogController.Show();
        game.PlaySound(UiSounds.Click);
        Assert.True(startup.Click.IsPlaying);
        test.Run(5);
        Assert.Equal((true, 1), (startup.Fire.IsPlaying, startup.Fire.Volume));

        game.SoundManager!.Init(game);
        game.SoundManager.ChangeMusic("music_home", 2);
        test.Run(1);
        Assert.Equal(0.5f, startup.Fire.Volume, 0.05f);
        test.Run(1.1);
        Assert.False(startup.Fire.IsPlaying);
    }
}
