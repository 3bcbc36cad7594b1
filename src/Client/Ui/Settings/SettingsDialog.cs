/*
 * Fills the settings screen from the current state of the game on opening and applies each change
 * at once. The sound, frame rate and quality toggles share one path, Bind, which applies the
 * value, plays a click and shows a note; the language list has its own handler. Subscriptions made
 * in OnOpen are undone through UntilClosed, so the screen can be opened repeatedly. The account
 * button depends on the social service: its look is recomputed on opening and after each sign-in
 * or unbind request finishes.
 */
using Emberhold.Client.App.Boot;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Social;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Languages;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Client.Ui.Settings;

public sealed class SettingsDialogContainer : Component
{
    public required ToggleController MusicToggle { get; init; }

    public required ToggleController SoundToggle { get; init; }

    public required ToggleController FpsToggle { get; init; }

    public required GraphicStateToggleController QualityToggle { get; init; }

    /// <summary>The language list.</summary>
    public required Dropdown Dropdown { get; init; }

    public required SceneObject NotificationsRow { get; init; }

    public required Button NotificationsButton { get; init; }

    public required Button ConnectButton { get; init; }

    public required TermText ConnectButtonLocalize { get; init; }

    public required Button UIDButton { get; init; }

    public required CustomText UIDLabel { get; init; }

    public required CustomText ServerNameLabel { get; init; }

    public required CustomText GameVersionText { get; init; }

    public required Button LicenseButton { get; init; }

    /// <summary>Buttons that open web pages, by the key of their address in the base data.</summary>
    public required IReadOnlyDictionary<string, Button> LinkButtons { get; init; }
}

/// <summary>The settings screen. Every change takes effect and is stored immediately.</summary>
public sealed class SettingsDialog : FramedDialog
{
    public const string Id = "settings";

    public required SettingsDialogContainer Container { get; init; }

    public override string DialogId => Id;

    ISoundManager Sounds => Manager.SoundManager!;

    /// <summary>
    /// Null where there are no social services, so callers test it together with IsAvailable before
    /// use.
    /// </summary>
    SocialServices? Social => Manager.SocialServices;

    protected override void OnOpen()
    {
        // The ids stay blank until the player clicks the button, which runs ShowAccountIds.
        Container.UIDLabel.Text = "";
        Container.GameVersionText.Text = Manager.GameVersionText;
        // Runs before the selected index is set, because it creates the options that the index
        // points into.
        Localize();
        Container.Dropdown.Value = Array.IndexOf(TextService.Languages, World.Texts.Language);
        UpdateConnectButton();
        var input = Manager.InputController;
        // Called once by hand, since the event reports only changes that come after the
        // subscription.
        OnKeyboardFounded(input.KeyboardFounded);
        input.OnKeyboardFounded += OnKeyboardFounded;
        UntilClosed.Add(() => input.OnKeyboardFounded -= OnKeyboardFounded);

        UntilClosed.OnClick(Container.UIDButton, ShowAccountIds);
        UntilClosed.OnClick(Container.ConnectButton, OnConnectClick);
        // The pattern is false for a null manager too, so the row is hidden both without a manager
        // and when notifications are unavailable.
        Container.NotificationsRow.Active = Manager.NotificationsManager is { IsAvailable: true };
        UntilClosed.OnClick(Container.NotificationsButton, ShowNotifications);
        BindLink(
            Container.LicenseButton,
            Manager.BaseRawData.GetNode("license").GetNode(Manager.Build.Platform).GetString("url")
        );
        foreach (var (key, button) in Container.LinkButtons)
            BindLink(button, Manager.BaseRawData.GetString(key));
        // The toggles show "on" while the game stores "muted", so the value is inverted both ways.
        // Switching music on passes isOn = true, which calls SetMuted with false and stores 0.
        Bind(
            Container.MusicToggle,
            !Sounds.IsMuteBattle,
            isOn => SetMuted(SoundManager.MusicMutePreference, Sounds.SetMusicMute, !isOn)
        );
        Bind(
            Container.SoundToggle,
            !Sounds.IsMute,
            isOn => SetMuted(SoundManager.SoundMutePreference, Sounds.SetSoundMute, !isOn)
        );
        Bind(Container.FpsToggle, Manager.Is60FpsEnabled, Manager.SetUse60Fps);
        Bind(Container.QualityToggle, Manager.CurrentQuality.Item, Manager.SetQualityFromPlayer);
        // Subscribed after the current language was selected above, so that opening the screen
        // does not count as a choice.
        Container.Dropdown.Changed += OnLanguageChosen;
        UntilClosed.Add(() => Container.Dropdown.Changed -= OnLanguageChosen);
    }

    protected override void OnClose() => Container.Dropdown.Close();

    /// <summary>A link without an address is hidden.</summary>
    void BindLink(Button button, string url)
    {
        button.Object.Active = url != "";
        UntilClosed.OnClick(button, () => World.Application.OpenPage(url));
    }

    void Bind<T>(SlideToggle<T> toggle, T current, Action<T> apply)
        where T : struct
    {
        // The toggle gets its current value before ChangeState is assigned, so initialising it
        // cannot apply the setting or show the note.
        UntilClosed.Add(toggle).Init(current);
        toggle.ChangeState = state =>
        {
            apply(state);
            Manager.PlaySound(ModalDialogController.ClickSound);
            ShowChangedNote();
        };
    }

    /// <summary>
    /// Writes the preference as 1 for muted and 0 for audible and saves it before the sound manager
    /// is told, so the choice is already stored when it takes effect.
    /// </summary>
    void SetMuted(string preference, Action<bool> apply, bool isMuted)
    {
        World.Preferences.SetInt(preference, isMuted ? 1 : 0);
        World.Preferences.Save();
        apply(isMuted);
    }

    void OnLanguageChosen(int index)
    {
        // Choosing the current language again does nothing and shows no note.
        if (TextService.Languages[index] == World.Texts.Language)
            return;
        World.Texts.Language = TextService.Languages[index];
        ShowChangedNote();
    }

    /// <summary>
    /// Rebuilds the texts that depend on the language and are set from code: the language names and
    /// the server line.
    /// </summary>
    protected override void Localize()
    {
        Container.Dropdown.Options = Array.ConvertAll(
            TextService.Languages,
            language => World.Texts.Translate(language)
        );
        // A missing or empty name gets a fixed label. The first server's name doubles as a
        // translation key. Any other name is shown as it is, escaped so that markup characters in
        // it appear literally.
        var serverName = Manager.Player?.ServerName switch
        {
            null or "" => "Server 1",
            StartSceneInitializationStep.FirstServer => World.Texts.Translate(StartSceneInitializationStep.FirstServer),
            var name => Markup.Escape(name),
        };
        Container.ServerNameLabel.Text = World.Texts.Translate("ui_settings_dialog_server_name", serverName);
    }

    void ShowChangedNote() => Frame.Notice.Show(World.Texts.Translate("ui_settings_changed"));

    /// <summary>
    /// Does nothing if the overlay controller is of another type or has no notifications dialog.
    /// </summary>
    void ShowNotifications() =>
        (
            Manager.ModelView.DialogsModel.OverlayDialogsController as OverlayDialogsController
        )?.NotificationsDialog?.Show();

    void OnKeyboardFounded(bool isFound)
    {
        // Losing the keyboard switches keyboard control off; finding one does not switch it on.
        if (!isFound)
            Manager.InputController.SetKeyboardEnable(false);
    }

    void ShowAccountIds()
    {
        var login = Manager.AuthenticationManager;
        // With UidSocket "12" and ObsoleteUid "7" the text is "ws:12/7"; missing ids leave their
        // place empty. A second line follows when the social service is available.
        var text = $"ws:{login?.UidSocket}/{login?.ObsoleteUid}";
        if (Social is { IsAvailable: true } social)
            text += $"\n{social.GetSocialIdForDisplay()}/{social.GetOldSocialId()}";
        Container.UIDLabel.Text = Markup.Escape(text);
        // Only the socket id goes to the clipboard, not the whole text, and without one there is
        // neither a copy nor a notice.
        if (login?.UidSocket is { Length: > 0 } uid)
        {
            World.Application.Clipboard = uid;
            Frame.Notice.Show(World.Texts.Translate("ui_settings_id_copied"));
        }
        Manager.PlaySound(ModalDialogController.ClickSound);
    }

    /// <summary>Hidden in beta mode, and where the platform has no sign-in service.</summary>
    void UpdateConnectButton()
    {
        Container.ConnectButton.Object.Active = Social is { IsAvailable: true } && !BetaMode.IsActive;
        // A null service and any status not listed fall through to the ordinary connect caption.
        Container.ConnectButtonLocalize.Term = Social?.GetConnectionStatus() switch
        {
            SocialConnectionStatus.RestorePending => "ui_game_progress_dialog_restore_button",
            SocialConnectionStatus.Connected => "ui_settings_dialog_google_play_button_2",
            _ => "ui_settings_dialog_google_play_button_1",
        };
    }

    void OnConnectClick()
    {
        // Social can be taken as non-null because UpdateConnectButton hides the button when there
        // is no available service.
        var (social, question) = (Social!, Manager.ModalDialogsManager!.ResetGameProgressDialog);
        if (!social.IsConnected)
        {
            UpdateAfter(social.BindAndLogin(isManual: true)).Forget();
        }
        else if (question.CanBeUsed)
        {
            // The handler is added before the question is shown, and the account is unbound only
            // on a positive answer.
            question.AddOnConfirm(isConfirmed =>
            {
                if (isConfirmed)
                    UpdateAfter(social.UnbindService()).Forget();
            });
            question.Show();
        }
    }

    /// <summary>
    /// Refreshes the button once the request completes. The screen may be gone by then, hence the
    /// check after the wait; if the request throws, the refresh is skipped.
    /// </summary>
    async Task UpdateAfter(Task request)
    {
        await request;
        if (InitedController)
            UpdateConnectButton();
    }
}
