using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Progression.Crafting;

/// <summary>
/// The player's researches and the recipes they unlock. Queries about an unknown recipe, or one without a research,
/// return false.
/// </summary>
public sealed class Researches : IModel
{
    readonly IEntity player;

    readonly PreservedEntries unknown;

    public Researches(IEntity player, Descriptions<ResearchDescription> descriptions, DataNode saved)
    {
        this.player = player;
        var researches = saved.TryGetNode("researches");
        foreach (var (id, description) in descriptions)
            ResearchDictionary.Add(id, new Research(description, researches.TryGetNode(id)));
        unknown = new PreservedEntries(researches, ResearchDictionary.ContainsKey);
        SortedRecipes = [.. References.Recipes.Values.OrderBy(recipe => References.RecipesView[recipe.Id].Order)];
    }

    public OrderedDictionary<string, Research> ResearchDictionary { get; } = [];

    /// <summary>All recipes in display order.</summary>
    public IReadOnlyList<RecipeDescription> SortedRecipes { get; }

    References References => player.Context.References;

    /// <summary>Grants a new player the starting researches.</summary>
    public void BuyStartResearches()
    {
        foreach (var research in ResearchDictionary.Values)
            if (research.Description.StartRequirement.Check(player))
                research.Buy(player);
    }

    /// <summary>Returns true if any research can be unlearned.</summary>
    public bool CheckClear() => ResearchDictionary.Values.Any(CanClear);

    /// <summary>Unlearns everything that can be unlearned.</summary>
    public void ClearAll()
    {
        foreach (var research in ResearchDictionary.Values.Where(CanClear))
            research.Clear(player);
    }

    public bool TryGetResearchByRecipeId(string recipeId, [MaybeNullWhen(false)] out Research research)
    {
        research = null;
        return References.Recipes.TryGetValue(recipeId, out var recipe) && TryGetResearchByRecipe(recipe, out research);
    }

    public bool TryGetResearchByRecipe(RecipeDescription recipe, [MaybeNullWhen(false)] out Research research)
    {
        research = null;
        return References.RecipesView.TryGetValue(recipe.Id, out var view)
            && ResearchDictionary.TryGetValue(view.Research, out research);
    }

    public bool IsRecipeLearnable(string recipeId) =>
        TryGetResearchByRecipeId(recipeId, out var research) && research.Check(player);

    public bool IsRecipeLearnable(RecipeDescription recipe) =>
        TryGetResearchByRecipe(recipe, out var research) && research.Check(player);

    public bool IsResearchRequirementMet(string recipeId) =>
        TryGetResearchByRecipeId(recipeId, out var research) && research.Description.Requirement.Check(player);

    public bool IsResearchPriceMet(string recipeId) =>
        TryGetResearchByRecipeId(recipeId, out var research)
        && research.Description.Price.Check(player, Arguments.None);

    public bool IsCraftRequirementMet(string recipeId) =>
        References.Recipes.TryGetValue(recipeId, out var recipe) && recipe.Requirement.Check(player);

    public bool IsCraftPriceMet(string recipeId) =>
        References.Recipes.TryGetValue(recipeId, out var recipe) && recipe.Price.Check(player, Arguments.None);

    public bool IsRecipeVisible(string recipeId) =>
        TryGetResearchByRecipeId(recipeId, out var research)
        && research.Discovered
        && research.Description.IsWithinShowWindow(player.Context.TsNow);

    public bool IsRecipeBought(string recipeId) =>
        TryGetResearchByRecipeId(recipeId, out var research) && research.IsBought;

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        unknown.Write(writer.WriteKey("researches"), ResearchDictionary);
        writer.WriteDictionaryEnd();
    }

    bool CanClear(Research research) => research.IsBought && !research.Description.StartRequirement.Check(player);
}
