using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Crafting;

static class RecipeTexts
{
    /// <summary>Names the recipes that are learned together with this one. Empty if there are none.</summary>
    public static string DescribeOthers(References references, RecipeViewDescription recipe)
    {
        var others = string.Join(
            ", ",
            references
                .RecipesView.Values.Where(other =>
                    other.Research == recipe.Research && other != recipe && !other.ComingSoon
                )
                .OrderBy(static other => other.Order)
                .Select(static other => TextHelper.Translate(other.StackViewDescription.Name))
        );
        return others == "" ? "" : World.Current.Texts.Translate("ui_recipe_learned_others", others);
    }
}
