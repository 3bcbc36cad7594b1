using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Crafting;

/// <summary>The grid of all recipes.</summary>
public sealed class ResearchItemsController : ControllerBase
{
    public const int Columns = 5;

    readonly List<ResearchItemController> cards = [];
    readonly OrderedDictionary<RecipeDescription, ResearchItemController> items = [];
    CraftViewModel viewModel = null!;

    /// <summary>The recipes that were marked as new when the list was last opened.</summary>
    List<RecipeDescription> shownAsNew = [];

    public ScrollView ScrollRect { get; set; } = null!;

    public Template ItemTemplate { get; set; } = null!;

    public IReadOnlyDictionary<RecipeDescription, ResearchItemController> Items => items;

    public void Init(GameManager manager, CraftViewModel viewModel)
    {
        this.viewModel = viewModel;
        foreach (var recipe in manager.Player!.Researches.SortedRecipes)
        {
            if (items.Count == cards.Count)
                cards.Add(ItemTemplate.Create<ResearchItemController>(ScrollRect.Content.Object));
            var card = cards[items.Count];
            UntilDisposed.Add(card).Init(manager, recipe, viewModel.RecipeSelection);
            items.Add(recipe, card);
        }
        UntilDisposed.OnSelected(viewModel.RecipeSelection, OnRecipeSelected);
        CallInited();
        SelectFirst();
    }

    protected override void OnDispose() => items.Clear();

    public void UpdateItems()
    {
        foreach (var item in items.Values)
            item.UpdateItem();
    }

    public void ScrollToRecipe(RecipeDescription recipe)
    {
        var visible = items.Values.Where(item => item.Object.Active).ToList();
        var (row, lastRow) = (Math.Max(visible.IndexOf(items[recipe]), 0) / Columns, (visible.Count - 1) / Columns);
        World.Interface.ArrangeNow(ScrollRect.Content);
        ScrollRect.Position = new Vector2(0, lastRow > 0 ? 1 - (float)row / lastRow : 1);
    }

    /// <summary>Scrolls to the first recipe that has been marked as new since the last call, if there is one.</summary>
    public void ScrollToNewRecipe()
    {
        var marked = items
            .Where(static item => item.Value is { Object.Active: true, NewRecipeGo.Active: true })
            .Select(static item => item.Key)
            .ToList();
        if (marked.Except(shownAsNew).FirstOrDefault() is { } recipe)
            ScrollToRecipe(recipe);
        shownAsNew = marked;
    }

    void SelectFirst() => viewModel.RecipeSelection.Item = items.FirstOrDefault(item => item.Value.Object.Active).Key;

    void OnRecipeSelected(
        Selection<RecipeDescription> selection,
        RecipeDescription? previous,
        RecipeDescription? recipe
    )
    {
        if (previous is not null)
            items.GetValueOrDefault(previous)?.UpdateItem();
        if (recipe is not null)
            items[recipe].Select();
    }
}
