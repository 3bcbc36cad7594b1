using Emberhold.Client.Ui.Customization;
using Emberhold.Game.Model;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Boot;

/// <summary>
/// Runs a new player's first character customization, either during loading or before the first scene.
/// </summary>
public sealed class InitialCustomization(GameManager manager)
{
    const string DialogId = CustomizationDialog.Id;
    const float MusicFadeTime = 2;

    CustomizationDraft? draft;

    /// <summary>NotApplicable until resolved, and on a device that has been played on before.</summary>
    public FtueDialogArm Arm { get; set; }

    bool IsDialogOpen => manager.DialogsManager.DialogsController.CurrentDialog?.DialogId == DialogId;

    /// <summary>Opens the dialog before the player exists; the choices are kept in a draft.</summary>
    public void ShowEarly()
    {
        manager.DialogsManager.Init(manager);
        ShowDialog(new CustomizationDraft { Name = Player.GenerateDefaultName() });
    }

    /// <summary>Completes when the dialog closes, or immediately if it is not to be shown.</summary>
    public async Task Finish(Player player)
    {
        var raw = manager.Context.ConnectionInfo.FtueDialog;
        if (Arm == FtueDialogArm.NotApplicable && raw != FtueDialogArmResolver.ConfigForceNone)
        {
            manager.AnalyticsManager.TrackFtueDialogGroup("fallback", raw);
            Arm = FtueDialogArm.Late;
        }
        if (Arm == FtueDialogArm.Late)
            ShowDialog(new CustomizationDraft());
        if (IsDialogOpen)
            manager.SoundManager?.ChangeMusic("music_home", MusicFadeTime);
        while (IsDialogOpen)
            await Frame.Next();
        draft?.ApplyTo(player);
        draft = null;
    }

    void ShowDialog(CustomizationDraft newDraft)
    {
        draft = newDraft;
        manager.ModelView.ModalDialogModelView.Open(
            DialogId,
            new Dictionary<string, object?> { [CustomizationDraft.ParamKey] = newDraft }
        );
        if (IsDialogOpen)
            manager.BootTimingReporter.MarkFirstInteractive();
    }
}
