/*
 * Drives the HUD button and the map invitation that lead to the battle pass screen. The button's
 * state update runs a costlier Refresh about once a second, which decides visibility,
 * interactability and the countdown, and then recolours the icon on each call. Both entry points
 * run a configured action before opening the screen, and both depend on the screen being
 * registered and on the same visibility requirement.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Drawing;

namespace Emberhold.Client.Ui.BattlePass;

public sealed class DiaryButtonContainer : PushButtonContainer
{
    public CustomText TimeText { get; set; } = null!;
}

/// <summary>Opens the battle pass. Its icon pulses until first pressed, and is greyed out between seasons.</summary>
public sealed class DiaryButtonController : UiPushButtonController
{
    public const string VisibleRequirement = "visible_shop_battle_pass_button";

    /// <summary>A season that lasts longer than this has no deadline worth showing.</summary>
    const double MaxCountdownSeconds = 365 * 86400;

    /// <summary>
    /// World time from which Refresh may run again; 0 forces it on the next state update.
    /// </summary>
    double nextRefreshTime;

    public override string KeyId => "diary_button";

    protected override void OnInit() => nextRefreshTime = 0;

    protected override void OnClick()
    {
        // Ends the pulse, since the colour code below reads this flag.
        Manager.ModelView.UiButtonsModelView.WasDiaryOpened = true;
        var action = Manager.References.Actions["diary_button_click"];
        // The action is optional: if its check fails, the screen still opens.
        if (action.Check(Player, Arguments.None))
            action.Make(Player, Arguments.None);
        nextRefreshTime = 0;
        ShopQuestBoxDialogController.Open(Manager);
    }

    protected override void OnUpdateState()
    {
        // The screen arrives with a child scene, after the HUD.
        if (!Manager.HasScreen(ShopQuestBoxDialogController.Id))
            Container.Root.Active = false;
        else if (World.Time.Now >= nextRefreshTime)
            Refresh();

        var isPulsing = Interactable && !Manager.ModelView.UiButtonsModelView.WasDiaryOpened;
        // A triangle wave with a period of two seconds: time 0 gives 0, 0.5 gives 0.5, 1 gives 1
        // and 1.5 gives 0.5 again.
        var pulse = isPulsing ? 1 - (float)Math.Abs(World.Time.Now % 2 - 1) : 0;
        Container.Icon.Color = Color.Lerp(Palette.Bone, Palette.Amber, pulse).WithAlpha(Interactable ? 1 : 0.5f);
    }

    void Refresh()
    {
        nextRefreshTime = World.Time.Now + 1;
        var references = Manager.References;
        // Null either when the requirement fails or when no season applies; both hide the button.
        var season = references.Requirements[VisibleRequirement].Check(Player)
            ? references.AbonementViewSettings.GetActualSetting(Player)
            : null;
        Container.Root.Active = season is not null;
        if (season is null)
            return;
        Interactable = season.IsRunning(Player);
        // Counts down to the end of a running season, or else to the start of the coming one.
        // Times that are not positive, or that reach the maximum, leave the label empty.
        var seconds = Interactable ? season.GetTimeToFinish(Player) : season.GetTimeToStart(Player);
        ((DiaryButtonContainer)Container).TimeText.Text = seconds is > 0 and < MaxCountdownSeconds
            ? TextHelper.ParsTime(seconds)
            : "";
    }
}

/// <summary>Invites the player to the battle pass when the map opens.</summary>
public sealed class DiaryNotifyDialog : YesNowNotifyDialog
{
    /// <summary>
    /// The screen test comes first, so no requirement is evaluated until the screen can be opened.
    /// </summary>
    public bool IsDue =>
        Manager.HasScreen(ShopQuestBoxDialogController.Id)
        && Manager.References.Requirements["show_diary_dialog"].Check(Manager.Player!)
        && Manager.References.Requirements[DiaryButtonController.VisibleRequirement].Check(Manager.Player!);

    protected override void OnConfirmButtonClick()
    {
        base.OnConfirmButtonClick();
        Manager.References.Actions["diary_dialog_click"].Make(Manager.Player!, Arguments.None);
        ShopQuestBoxDialogController.Open(Manager);
    }
}
