using Emberhold.Client.Ui.Dialogs;
using Emberhold.Game.Model.Players;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Frames;

namespace Emberhold.Client.App.Boot;

/// <summary>Asks a new player for the looks and the name of his survivor: while the game loads, or before the first scene.</summary>
public sealed class FirstLooks(GameManager manager)
{
    const string DialogId = "customization";

    CustomizationDraft? draft;

    /// <summary>None until it is decided, and when somebody has played here before.</summary>
    public FtueDialogArm Arm { get; set; }

    bool IsAsking => manager.DialogsManager.DialogsController.CurrentDialog?.DialogId == DialogId;

    /// <summary>There is no player yet: what he chooses waits for him.</summary>
    public void AskEarly()
    {
        manager.DialogsManager.Init(manager);
        Ask(new CustomizationDraft { Name = Player.GenerateDefaultName() });
    }

    /// <summary>Ends when he has chosen, or is not to be asked.</summary>
    public async Task Finish(Player player)
    {
        var raw = manager.Context.ConnectionInfo.FtueDialog;
        if (Arm == FtueDialogArm.NotApplicable && raw != FtueDialogArmResolver.ConfigForceNone)
        {
            manager.AnalyticsManager.TrackFtueDialogGroup("fallback", raw);
            Arm = FtueDialogArm.Late;
        }
        if (Arm == FtueDialogArm.Late)
            Ask(new CustomizationDraft());
        while (IsAsking)
            await Frame.Next();
        draft?.ApplyTo(player);
        draft = null;
    }

    void Ask(CustomizationDraft newDraft)
    {
        draft = newDraft;
        manager.ModelView.ModalDialogModelView.Selection.Item = new DialogParams(
            DialogId,
            new Dictionary<string, object?> { [CustomizationDraft.ParamKey] = newDraft }
        );
        if (IsAsking)
            manager.BootTimingReporter.MarkFirstInteractive();
    }
}
