using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Stations;

/// <summary>Lists what a workbench or the mechanic can make, and from what.</summary>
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

    public void Setup(IEnumerable<WorkbenchRecipeDescription> recipes) =>
        Fill([
            .. from recipe in recipes where recipe.RewardStack.StackId != "" select (recipe.RewardStack, recipe.Price),
        ]);

    public void Setup(IEnumerable<MechanicRecipeDescription> recipes) =>
        Fill([
            .. from recipe in recipes
            let price = recipe.Price.Select(static item => new InventoryStackAmountPair(item.Key, item.Value))
            select (new InventoryStackAmountPair(recipe.Id, recipe.RewardAmount), price.ToList()),
        ]);

    void Fill(List<(InventoryStackAmountPair Product, List<InventoryStackAmountPair> Price)> shown)
    {
        while (rows.Count < shown.Count)
            rows.Add(AddRow());
        foreach (var (index, row) in rows.Index())
        {
            row.Object.Active = index < shown.Count;
            if (index < shown.Count)
                row.Show(shown[index].Product, shown[index].Price);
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

    public required ItemAmountView Result { get; set; }

    public required CustomText ResultName { get; set; }

    public void Show(InventoryStackAmountPair product, List<InventoryStackAmountPair> price)
    {
        Result.Show(product.StackId, product.Amount);
        ResultName.Text = World.Texts.Translate(GameRoot.Current.References.InventoryStackViews[product.StackId].Name);
        foreach (var (index, slot) in Materials.Index())
        {
            slot.Object.Active = index < price.Count;
            if (index < price.Count)
                slot.Show(price[index].StackId, price[index].Amount);
        }
    }
}
