using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Client.Ui.Crafting;

/// <summary>Unlearns every bought research, for a fee, and refunds the points.</summary>
public sealed class ResetButtonController : ControllerBase
{
    const string ActionId = "clear_recipes";

    GameManager manager = null!;
    CraftViewModel viewModel = null!;

    public ButtonContainer ResetButton { get; set; } = null!;

    public LabelNotifyController Notice { get; set; } = null!;

    ActionDescription Action => manager.References.Actions[ActionId];

    ResourcePrice Price => (ResourcePrice)Action.Price;

    public void Init(GameManager manager, CraftViewModel viewModel)
    {
        (this.manager, this.viewModel) = (manager, viewModel);
        UntilDisposed.OnClick(ResetButton.Button, Ask);
        UntilDisposed.OnSelected(viewModel.UpdateSelection, OnLearned);
        UpdateButton();
        CallInited();
    }

    public void UpdateButton() => ResetButton.ChangeInteractable(manager.Player!.Researches.CheckClear());

    void OnLearned(Selection<RecipeDescription> selection, RecipeDescription? previous, RecipeDescription? recipe) =>
        UpdateButton();

    void Ask()
    {
        if (manager.OverlayDialogs?.ConfirmResetDialog is not { CanBeUsed: true } dialog)
            return;
        manager.PlaySound(UiSounds.Click);
        dialog.SetText("ui_reset_dialog_question", $"{Price.Amount}");
        dialog.AddOnConfirm(OnAnswer);
        dialog.Show();
    }

    void OnAnswer(bool confirmed)
    {
        var player = manager.Player!;
        if (!confirmed || !InitedController)
            return;
        if (!Action.Check(player, Arguments.None))
        {
            manager.OfferCurrency(Notice);
            return;
        }
        Action.Make(player, Arguments.None);
        manager.PlaySound(UiSounds.Coin);
        manager.AnalyticsManager.SendSpendVirtualCurrency(ActionId, Price.ResourceId, Price.Amount);
        viewModel.RecipeSelection.Item = player.Researches.SortedRecipes[0];
        UpdateButton();
    }
}
