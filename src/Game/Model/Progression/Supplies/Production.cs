using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Progression.Crafting;

namespace Emberhold.Game.Model.Progression.Supplies;

/// <summary>Finds out how an item is made.</summary>
public static class Production
{
    /// <summary>Returns the recipe by which the item is crafted by hand, or null.</summary>
    public static RecipeDescription? FindRecipe(this References references, string itemId) =>
        references.RecipesView.Values.FirstOrDefault(view => view.StackViewDescription.Id == itemId) is { } view
            ? references.Recipes[view.Id]
            : null;

    /// <summary>Returns the station that makes the item out of others, or null.</summary>
    public static (string FurnitureId, WorkbenchRecipeDescription Recipe)? FindStation(
        this References references,
        string itemId
    )
    {
        foreach (var workbench in references.Workbenches.Values)
        foreach (var id in workbench.Recipes.Keys)
        {
            var recipe = references.WorkbenchRecipes[id];
            if (recipe.RewardStack.StackId == itemId && !recipe.Price.Exists(price => price.StackId == itemId))
                return (references.WorkbenchesView[workbench.Id].FurnitureId, recipe);
        }
        return null;
    }

    /// <summary>Returns how often the station has to work for an amount of its product.</summary>
    public static int CountRounds(this WorkbenchRecipeDescription recipe, int amount) =>
        (amount + recipe.RewardStack.Amount - 1) / recipe.RewardStack.Amount;
}
