using System.Numerics;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Kit;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Stations;

/// <summary>Lists what a workbench can make, and from what.</summary>
public sealed class ConversionRecipesDialog : OkNotifyDialog
{
    public const float RowHeight = 102;
    const int MaxVisibleRows = 5;

    readonly List<RecipeItemContainer> rows = [];

    public ScrollView Scroll { get; set; } = null!;

    /// <summary>Sets the height of the scroll view.</summary>
    public LayoutElement ScrollSize { get; set; } = null!;

    /// <summary>Adds one more row to the list.</summary>
    public Func<RecipeItemContainer> AddRow { get; set; } = null!;

    public void Setup(IReadOnlyList<WorkbenchRecipeDescription> recipes)
    {
        var shown = recipes.Where(static recipe => recipe.RewardStack.StackId != "").ToList();
        while (rows.Count < shown.Count)
            rows.Add(AddRow());
        foreach (var (index, row) in rows.Index())
        {
            row.Object.Active = index < shown.Count;
            if (index < shown.Count)
                row.Show(shown[index]);
        }
        ScrollSize.MinHeight = ScrollSize.PreferredHeight = Math.Min(shown.Count, MaxVisibleRows) * RowHeight;
        Scroll.Position = new Vector2(0, 1);
    }
}

/// <summary>One row of a recipe list.</summary>
public sealed class RecipeItemContainer : Component
{
    /// <summary>Ingredients beyond the last slot are not shown.</summary>
    public List<ItemAmountView> Materials { get; set; } = [];

    public ItemAmountView Result { get; set; } = null!;

    public CustomText ResultName { get; set; } = null!;

    public void Show(WorkbenchRecipeDescription recipe)
    {
        var (product, amount) = recipe.RewardStack;
        Result.Show(product, amount);
        ResultName.Text = World.Texts.Translate(GameRoot.Current.References.InventoryStackViews[product].Name);
        foreach (var (index, slot) in Materials.Index())
        {
            slot.Object.Active = index < recipe.Price.Count;
            if (index < recipe.Price.Count)
                slot.Show(recipe.Price[index].StackId, recipe.Price[index].Amount);
        }
    }
}
