/*
 * Runs the battle pass screen: rewards and quests tabs, level progress, season countdown, and
 * buttons to take rewards, buy the pass or skip a level. OnOpen resolves the season's
 * descriptions, subscribes for as long as the screen is open, fills both tabs and starts the
 * countdown. Refresh then redraws everything that depends on progress, and is called again when a
 * claimed-rewards counter changes, when the season ends and after a payment. Purchases go through
 * a shop dialog that calls back into OnPaid.
 */
using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Shop;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Shop.Passes;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.BattlePass;

public sealed class ShopQuestBoxDialogContainer
{
    public required CustomText Title { get; init; }
    public required CustomText Description { get; init; }
    public required CustomText RestTimeLabel { get; init; }
    public required LevelProgressView LevelPanel { get; init; }
    public required ButtonContainer TakeButton { get; init; }
    public required ButtonContainer BuyButton { get; init; }
    public required ButtonContainer SkipLevelButton { get; init; }

    /// <summary>Has the tabs <see cref="ShopQuestBoxDialogController.RewardsTab"/> and QuestsTab.</summary>
    public required TabBar Tabs { get; init; }

    /// <summary>The dot on the quests tab.</summary>
    public required SceneObject Notification { get; init; }
    public required ShopQuestBoxRewardsItemsController RewardsItemsController { get; init; }
    public required ShopQuestsController ShopQuestsController { get; init; }
}

/// <summary>
/// The battle pass screen. Its parameters "abonement", "buy_pack_view_id" and "skip_pack_view_id" default to those of
/// the season that the settings list.
/// </summary>
public sealed class ShopQuestBoxDialogController : FramedDialog
{
    public const string Id = "shop_quest_box";
    public const string RewardsTab = "rewards";
    public const string QuestsTab = "quests";

    ShopQuestsBoxDescription pass = null!;
    ShopQuestsBoxViewDescription view = null!;
    ShopPackViewDescription? buyPack;
    ShopPackViewDescription? skipPack;

    public override string DialogId => Id;

    public required ShopQuestBoxDialogContainer Container { get; init; }

    bool IsRunning => pass.ActiveRequirement.Check(Player);

    /// <summary>Opens the screen on the season in force.</summary>
    public static void Open(GameManager manager) => manager.OpenScreen(Id);

    protected override void OnOpen()
    {
        var settings = Manager.References.AbonementViewSettings;
        // An explicit parameter wins, so the screen can show a season other than the actual one.
        // Without it there must be an actual season.
        var id = GetParam<string?>("abonement", null) ?? settings.GetActualSetting(Player)!.AbonementId;
        // May be null for a season that the settings don't list; the pack ids then come from the
        // parameters alone.
        var season = settings.Items.Find(setting => setting.AbonementId == id);
        pass = Manager.References.ShopAbonementsDescriptions.Get<ShopQuestsBoxDescription>(id);
        view = Manager.References.ShopAbonementViewDescriptions.Get<ShopQuestsBoxViewDescription>(id);
        buyPack = FindPack(GetParam("buy_pack_view_id", season?.BuyPackViewId));
        skipPack = FindPack(GetParam("skip_pack_view_id", season?.SkipPackViewId));

        Container.Title.ShowTerm(view.Name);
        Container.Description.ShowTerm(view.Description);
        // Init stands first so that it runs whichever tab is selected. The dot is needless if the
        // quests tab is already open.
        Container.Notification.Active =
            Container.ShopQuestsController.Init(Manager, pass, view) && Container.Tabs.SelectedId != QuestsTab;
        Subscribe();
        ShowTab(Container.Tabs.SelectedId);
        // Must precede Refresh, which sets the states of the rows filled here.
        Container.RewardsItemsController.ShowRewards(Player, pass);
        Refresh();
        StartRoutine(CountDown());
    }

    /// <summary>
    /// Submitting acts as the take button and reports false when there is nothing to take.
    /// </summary>
    protected override bool OnSubmit()
    {
        if (!Container.TakeButton.Interactable)
            return false;
        OnTakeReward();
        return true;
    }

    /// <summary>
    /// Gives null if the shop view or the pack is missing, and Refresh then hides the matching
    /// button.
    /// </summary>
    ShopPackViewDescription? FindPack(string? id) =>
        Manager.References.ShopViews.GetValueOrDefault("0")?.PacksViewDescriptions.GetValueOrDefault(id ?? "");

    void Subscribe()
    {
        // Claiming rewards changes one of these two counters, which is how the screen learns that
        // it must redraw.
        foreach (var id in (string[])[view.FreeClaimedRewardsResourceId, view.PremiumClaimedRewardsResourceId])
            UntilClosed.OnAmount(Player.Resources[id], OnClaimed);
        Container.Tabs.Requested += OnTabRequested;
        UntilClosed.Add(() => Container.Tabs.Requested -= OnTabRequested);
        UntilClosed.OnClick(Container.TakeButton.Button, OnTakeReward);
        UntilClosed.OnClick(Container.BuyButton.Button, OnBuy);
        UntilClosed.OnClick(Container.SkipLevelButton.Button, OnSkip);
    }

    /// <summary>
    /// Updates the remaining time once a second while the season is active. The body runs at least
    /// once, so a season that is already over still gets its label hidden.
    /// </summary>
    IEnumerator CountDown()
    {
        do
        {
            var rest = view.EndTsAmount.Generate(Player) - Player.TimeNow;
            Container.RestTimeLabel.Object.Active = rest > 0;
            if (rest > 0)
                Container.RestTimeLabel.Text = TextHelper.ParsTime(rest);
            yield return Wait.Seconds(1);
        } while (IsRunning);
        Container.RestTimeLabel.Object.Active = false;
        // The end of the season disables level skipping, which no resource event would announce.
        Refresh();
    }

    /// <summary>
    /// Any tab request clears the dot, including one for the rewards tab.
    /// </summary>
    void OnTabRequested(string id)
    {
        Container.Notification.Active = false;
        ShowTab(id);
    }

    /// <summary>
    /// Also serves to refresh the tab that is already open: OnPaid calls it with the selected id to
    /// activate the quests again.
    /// </summary>
    void ShowTab(string id)
    {
        Container.Tabs.SelectedId = id;
        Container.RewardsItemsController.Object.Active = id == RewardsTab;
        if (id == QuestsTab)
            Container.ShopQuestsController.Activate();
        else
            Container.ShopQuestsController.Deactivate();
    }

    void OnClaimed(IResource counter, double oldAmount, double newAmount) => Refresh();

    void Refresh()
    {
        var (level, isLast) = (pass.GetLevel(Player), pass.IsLastLevel(Player));
        // A negative level leaves the level panel as it is.
        if (level >= 0)
        {
            var experience = Player.Resources.Get<ExperienceResource>(view.ExperienceResourceId);
            // Levels are counted from 0 and shown from 1, so level 4 reads as 5.
            Container.LevelPanel.LevelLabel.Text = World.Texts.Translate("ui_main_screen_spell_button_lock", level + 1);
            // The pass level can exceed the experience table, so the index is capped: with 10
            // entries, level 10 uses index 9.
            Container.LevelPanel.ShowProgress(experience, Math.Min(level, experience.Levels.Count - 1), isLast);
        }
        Container.RewardsItemsController.SetStates();
        var (isReady, isBought) = (pass.HaveReadyRewards(Player), pass.BoughtRequirement.Check(Player));
        Show(Container.TakeButton, isReady, "ui_pass_take", "ui_pass_nothing_to_take");
        Show(Container.BuyButton, !isBought, "ui_pass_buy", "ui_pass_bought");
        // Needs both a further level and a running season; when both are lacking, the last-level
        // text wins.
        Show(
            Container.SkipLevelButton,
            !isLast && IsRunning,
            "ui_pass_skip",
            isLast ? "ui_pass_last_level" : "ui_pass_over"
        );
        // A button without a pack must stay hidden, because its click handler assumes that the
        // pack exists.
        Container.BuyButton.Root.Active = buyPack is not null;
        Container.SkipLevelButton.Root.Active = skipPack is not null;

        static void Show(ButtonContainer button, bool isEnabled, string term, string reason)
        {
            button.ChangeInteractable(isEnabled);
            button.SetLocalizeTerm(isEnabled ? term : reason);
        }
    }

    void OnTakeReward()
    {
        var dialog = Manager.ShopDialogs().ShopAbonementGetRewardsDialogController;
        // Checks again at the moment of the click, since the dialog may be busy or the rewards may
        // be gone; an empty list opens nothing.
        if (!dialog.CanBeUsed || pass.GetReadyRewards(Player) is not { Count: > 0 } rewards)
            return;
        dialog.Setup(rewards, pass.GetRewardLevel(Player), view.ShowRewardAnimationName, view.HideRewardAnimationName);
        dialog.Show();
    }

    void OnBuy() => Offer(buyPack!);

    void OnSkip() => Offer(skipPack!);

    void Offer(ShopPackViewDescription pack)
    {
        var dialog = Manager.ShopDialogs().ShopPackDoubleDialogController;
        if (!dialog.CanBeUsed)
            return;
        // Captured before the purchase, so that OnPaid can tell whether the level rose.
        var level = pass.GetLevel(Player);
        // Registered before the dialog opens, so the callback is in place for the payment.
        dialog.AddPaymentAction(() => OnPaid(level));
        dialog.Open(pack);
    }

    /// <summary>Either pack can include levels, and a new level can open a part.</summary>
    void OnPaid(int oldLevel)
    {
        // Runs even if the screen has been closed meanwhile; only the display work after it needs
        // an open screen.
        pass.QuestsReward.Award(Player);
        if (!IsShow)
            return;
        if (pass.GetLevel(Player) > oldLevel)
            Manager.PlaySound("sounds_interface_battlepass_level_up");
        // The non-short-circuiting operator makes MarkNewParts run even if the dot is already lit,
        // and keeps a lit dot on.
        Container.Notification.Active |= Container.ShopQuestsController.MarkNewParts();
        ShowTab(Container.Tabs.SelectedId);
        Refresh();
    }
}
