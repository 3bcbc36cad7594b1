using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Ui.Prices;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Crafting;

/// <summary>Shows the selected recipe: its product, its cost, and the learn or craft button.</summary>
public sealed class DescriptionPanelController : ControllerBase
{
    Player player = null!;
    IPriceView? priceView;

    public ItemDetailsPanel Details { get; set; } = null!;

    public ItemTooltipTrigger? IconTooltip { get; set; }

    public SceneObject ComingSoon { get; set; } = null!;

    public DescriptionResourceCostsContainer ResourceCosts { get; set; } = null!;

    public DescriptionLearnButtonController LearnButtonController { get; set; } = null!;

    public DescriptionCraftButtonController CraftButtonController { get; set; } = null!;

    public void Init(GameManager manager, CraftViewModel viewModel)
    {
        player = manager.Player!;
        UntilDisposed.OnSelected(viewModel.RecipeSelection, OnRecipeSelected);
        UntilDisposed.OnSelected(viewModel.UpdateSelection, OnLearned);
        UntilDisposed.Add(LearnButtonController).Init(manager, viewModel);
        UntilDisposed.Add(CraftButtonController).Init(manager, viewModel);
        CallInited();
    }

    protected override void OnDispose() => DestroyPriceView();

    /// <summary>Presses whichever of the two buttons is available.</summary>
    public bool Submit() => CraftButtonController.Submit() || LearnButtonController.Submit();

    void OnRecipeSelected(
        Selection<RecipeDescription> selection,
        RecipeDescription? previous,
        RecipeDescription? recipe
    )
    {
        DestroyPriceView();
        if (recipe is null)
        {
            Details.Clear();
            return;
        }
        var view = player.References.RecipesView[recipe.Id];
        ComingSoon.Active = view.ComingSoon;
        ShowDetails(recipe);
        IconTooltip?.ItemId = view.ItemDescription.Id;
        priceView = FactoryManager.Factory.Build<IPriceView>(recipe.Price.Type, player, recipe.Price, ResourceCosts);
        priceView.Init();
    }

    void OnLearned(Selection<RecipeDescription> selection, RecipeDescription? previous, RecipeDescription? recipe)
    {
        if (recipe is not null)
            ShowDetails(recipe);
    }

    void ShowDetails(RecipeDescription recipe)
    {
        var view = player.References.RecipesView[recipe.Id];
        Details.Show(player, view.ItemDescription.Id);
        if (player.Researches.TryGetResearchByRecipe(recipe, out var research) && !research.IsBought)
            Details.TextLabel.Text =
                $"{Details.TextLabel.Text}\n{RecipeTexts.DescribeOthers(player.References, view)}".TrimEnd();
    }

    void DestroyPriceView()
    {
        priceView?.Destroy();
        priceView = null;
    }
}
