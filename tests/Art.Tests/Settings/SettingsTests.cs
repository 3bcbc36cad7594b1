using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.App.Boot;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Ui.Settings;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Xunit;

namespace Emberhold.Art.Tests.Settings;

public sealed class SettingsTests : ScreenFixture
{
    public SettingsTests() => Open(SettingsDialog.Id);

    SettingsDialogContainer Widgets => Scene.Dialogs.GetDialogController<SettingsDialog>(SettingsDialog.Id).Container;

    [Theory]
    [InlineData(true, SoundManager.MusicMutePreference)]
    [InlineData(false, SoundManager.SoundMutePreference)]
    public void MutingAppliesAtOnceAndShowsOnReopening(bool isMusic, string preference)
    {
        var (toggle, sounds) = (isMusic ? Widgets.MusicToggle : Widgets.SoundToggle, Scene.Game.SoundManager!);
        Click(toggle);
        Run(0.5);
        Assert.Equal((isMusic, !isMusic), (sounds.IsMuteBattle, sounds.IsMute));
        Assert.Equal(1, World.Preferences.GetInt(preference));

        Press(Key.Escape);
        Assert.Null(OpenDialog);
        Open(SettingsDialog.Id);
        Click(toggle);
        Run(0.5);
        Assert.Equal((false, false), (sounds.IsMuteBattle, sounds.IsMute));
    }

    [Fact]
    public async Task SignInIsHiddenWhereThePlatformHasNone()
    {
        await new SocialServicesInitializationStep(Scene.Game).ExecuteAsync(TestContext.Current.CancellationToken);
        Press(Key.Escape);
        Open(SettingsDialog.Id);
        Assert.Equal((true, false), (Scene.Game.SocialServices is not null, Widgets.ConnectButton.Object.Active));
    }

    [Fact]
    public void NotificationsAreHiddenWhereThePlayerWouldNotSeeThem() => Assert.False(Widgets.NotificationsRow.Active);

    [Fact]
    public void ChoosingALanguageTranslatesTheOpenScreen()
    {
        Click(Widgets.Dropdown);
        Run(0.3);
        Click(
            World
                .Scenes.SelectMany(static scene => scene.Objects)
                .SelectMany(static root => root.GetComponentsInChildren<Label>())
                .First(static label => label.Text == "Deutsch")
        );
        Assert.Equal("German", World.Texts.Language);
        Assert.StartsWith("Du spielst", Widgets.ServerNameLabel.Text);
    }

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.Backspace)]
    public void BackKeyClosesTheLanguageListBeforeTheScreen(Key key)
    {
        Click(Widgets.Dropdown);
        Press(key);
        Assert.Equal((false, SettingsDialog.Id), (Widgets.Dropdown.IsOpen, OpenDialog));
        Press(key);
        Assert.Null(OpenDialog);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void NotificationChangesApplyOnlyOnConfirm(bool confirm, bool expected)
    {
        var dialog = Scene.Overlays.NotificationsDialog!;
        dialog.Show();
        Run(0.6);
        Assert.All(
            dialog.Items.Where(static item => item.Object.Active),
            static item => Assert.NotEmpty(item.Description.Term)
        );
        Click(dialog.Items[0].Toggle);
        Answer(confirm ? dialog.ConfirmButton : dialog.CancelButton);
        Assert.Equal(expected, Scene.Game.NotificationsManager!.CheckNotificationCategoryEnabled("bunker"));
        Assert.Equal(SettingsDialog.Id, OpenDialog);
    }
}
