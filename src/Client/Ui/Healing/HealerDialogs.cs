/*
 * Takes the healer's offer from the choice of a remedy to its result. HealerDialog shows the
 * remedies with a countdown and passes the picked slot to PlayerHealerModel. HealerController
 * listens to that model, opening the dark screen on selection and the result window on completion.
 * The dark screen fades, waits and then triggers the healer's action, through a rewarded ad if one
 * is available. The windows do not call each other: the model's SelectedItem and Indices carry the
 * choice between them.
 */
using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Players.Healing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Healing;

/// <summary>Opens the healer's dark screen when a remedy is chosen, and the result when it has been given.</summary>
public sealed class HealerController : IDisposable
{
    readonly PlayerHealerModel healer;
    readonly OverlayDialogsController dialogs;

    public HealerController(PlayerHealerModel healer, OverlayDialogsController dialogs)
    {
        (this.healer, this.dialogs) = (healer, dialogs);
        // The model holds these handlers until Dispose removes them, so the controller must be
        // disposed when its dialogs go away.
        healer.OnSelected += OnSelected;
        healer.OnComplete += OnComplete;
    }

    public void Dispose()
    {
        healer.OnSelected -= OnSelected;
        healer.OnComplete -= OnComplete;
    }

    void OnSelected(int slot) => dialogs.HealerDialogDarkScreen?.Show();

    void OnComplete()
    {
        // -1 means that no remedy is selected, and the result window could not use it as an index.
        if (healer.SelectedItem != -1)
            dialogs.HealerItemRewardDialog?.Show();
    }
}

/// <summary>One remedy of the offer.</summary>
/// <param name="Selected">Shown while it is the player's pick.</param>
public sealed record HealerDialogItem(
    Button Button,
    SceneObject Selected,
    Image Image,
    CustomText Name,
    CustomText Text
);

/// <summary>The healer's offer, with the time that is left to choose.</summary>
public sealed class HealerDialog : ModalDialogController, IUpdate
{
    /// <summary>The offer closes this many seconds early.</summary>
    const double CloseMargin = 1;

    /// <summary>
    /// A slot in Items, or -1 for no pick. It is not an index into the view's items; Healer.Indices
    /// does that mapping.
    /// </summary>
    int selected = -1;
    long shownSeconds;

    public Button LaterButton { get; set; } = null!;

    public CustomText Timer { get; set; } = null!;

    public List<HealerDialogItem> Items { get; set; } = [];

    PlayerHealerModel Healer => Manager.Player!.Healer;

    HealerView View => Manager.References.HealerViews[HealerDescription.DefaultId];

    public void Update()
    {
        if (!IsShow)
            return;
        // With LastTs 1000, a duration of 60 and a current time of 1045, 15 seconds are left. Max
        // keeps an expired offer at 0.
        var seconds = Math.Max(0, Healer.LastTs + View.Duration - Manager.TsNow.Now).ToLong();
        // The text is rebuilt only when the whole second changes, not on each update.
        if (seconds != shownSeconds)
            Timer.Text = TextHelper.ParsTime(shownSeconds = seconds);
        // A whole number below the margin of 1 is 0. During an animation the hide is put off to a
        // later update.
        if (seconds < CloseMargin && !IsAnimate)
            Hide();
    }

    protected override void OnInit()
    {
        UntilDisposed.OnClick(LaterButton, CallCancelButtonClick);
        foreach (var (slot, item) in Items.Index())
            UntilDisposed.OnClick(
                item.Button,
                () =>
                {
                    Manager.PlaySound(ClickSound);
                    Select(slot);
                }
            );
    }

    protected override void OnShow()
    {
        // The clamped countdown is never -1, so the first update after showing always writes the
        // timer.
        shownSeconds = -1;
        Select(-1);
    }

    protected override void Localize()
    {
        // Indices says which view item each slot offers: with 4 in first place, slot 0 shows item
        // 4. An index outside the view's list gives null and hides that button.
        foreach (var (item, index) in Items.Zip(Healer.Indices))
        {
            var view = View.Items.ElementAtOrDefault(index);
            item.Button.Object.Active = view is not null;
            if (view is null)
                continue;
            item.Image.Sprite = Manager.LoadManager.GetSprite(view.Image);
            item.Name.Text = TextHelper.Translate(view.NameId);
            var duration = TextHelper.ParsTime(view.Duration.Generate(Manager.Player!));
            item.Text.Text =
                $"{TextHelper.Translate(view.TextId)}\n{World.Texts.Translate("ui_healer_lasts", duration)}";
        }
    }

    protected override void OnConfirmButtonClick()
    {
        if (selected == -1)
            return;
        base.OnConfirmButtonClick();
        // Uses the slot and not the mapped index. The model's OnSelected event is what opens the
        // dark screen.
        Healer.SelectItem(selected);
    }

    protected override void OnNativeReturn() => Hide();

    void Select(int slot)
    {
        selected = slot;
        ConfirmButton!.Interactable = slot != -1;
        foreach (var (index, item) in Items.Index())
            item.Selected.Active = index == slot;
    }
}

/// <summary>Fades to black while the remedy is taken, then gives it.</summary>
public sealed class HealerDialogDarkScreen : ModalDialogController
{
    const string Placement = "healervideo_rewardedpromo";
    const double DarkSeconds = 3;

    /// <summary>
    /// True from showing until GiveRemedy takes it, so the action is attempted at most once per
    /// showing.
    /// </summary>
    bool isRemedyDue;

    public Group CanvasGroup { get; set; } = null!;

    public SceneObject Text { get; set; } = null!;

    public override bool CanBeDismissedExternally => false;

    // Leaving the location ends the routine.
    protected override void OnInit() => UntilDisposed.Add(GiveRemedy);

    protected override void OnNativeReturn() { }

    /// <summary>
    /// Resets what the previous showing left behind, so that each fade starts transparent and
    /// without text.
    /// </summary>
    protected override void OnShow() =>
        (CanvasGroup.Alpha, Text.Active, IsFastClose, isRemedyDue) = (0, false, true, true);

    protected override void OnShown() => StartRoutine(Animate());

    IEnumerator Animate()
    {
        // Alpha moves by the frame's time towards 1, so the fade takes about one second at any
        // frame rate.
        for (; CanvasGroup.Alpha < 1; CanvasGroup.Alpha = CanvasGroup.Alpha.MoveTowards(1, World.Time.Delta))
            yield return null;
        Text.Active = true;
        yield return Wait.Seconds(DarkSeconds);
        Hide();
        GiveRemedy();
    }

    /// <summary>
    /// Runs at the end of the animation and again on disposal. If the scene closes during the fade,
    /// the second call still gives the remedy; after a normal end it finds the flag cleared and
    /// does nothing.
    /// </summary>
    void GiveRemedy()
    {
        var isDue = isRemedyDue;
        isRemedyDue = false;
        if (!isDue || Manager.Player?.Healer.GetActionId() is not { } actionId)
            return;
        // An available ad replaces the direct action. Without one the action is tried at once, and
        // analytics hears of it only if it succeeds.
        if (Manager.AdsManager is { } ads && ads.CheckAd(actionId))
            ads.ShowRewardedAd(actionId, Placement, "healer_fail", null).Forget();
        else if (Manager.References.Actions[actionId].TryMake(Manager.Player, Arguments.None))
            Manager.AnalyticsManager.SendActionAds(Placement, "drop");
    }
}

/// <summary>Tells the effect of the remedy and how long it lasts.</summary>
public sealed class HealerItemRewardDialog : OkNotifyDialog
{
    public CustomText Caption { get; set; } = null!;

    public CustomText Text { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    public SceneObject DurationPanel { get; set; } = null!;

    public CustomText Duration { get; set; } = null!;

    protected override void OnShow() => Manager.PlaySound("sounds_healer_tree_effect");

    protected override void Localize()
    {
        var healer = Manager.Player!.Healer;
        // SelectedItem is a slot, which Indices turns into the view's item. It must not be -1,
        // which HealerController checks before showing this dialog.
        var view = Manager.References.HealerViews[HealerDescription.DefaultId].Items[
            healer.Indices[healer.SelectedItem]
        ];
        (Caption.Text, Text.Text) = (
            TextHelper.Translate(view.EffectTextId),
            TextHelper.Translate(view.EffectDescriptionId)
        );
        Icon.Sprite = Manager.LoadManager.GetSprite(view.Image);
        // A remedy with no duration hides the whole panel.
        var seconds = view.Duration.Generate(Manager.Player);
        (DurationPanel.Active, Duration.Text) = (seconds > 0, TextHelper.ParsTime(seconds));
    }
}
