/*
 * Declares traders, their recipes and the recipes' views as three families filled record by
 * record, so one bad recipe leaves the traders and the views in place.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Traders;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<TraderDescription> Traders { get; } = Family.Records<TraderDescription>("traders");

    public Descriptions<TraderRecipeDescription> TraderRecipes { get; } =
        Family.Records<TraderRecipeDescription>("trader_recipes");

    public Descriptions<TraderRecipeView> TraderRecipesView { get; } =
        Family.Records<TraderRecipeView>("trader_recipes_view");
}
