using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Confirmations;

/// <summary>Announces a recipe that the player has just learned.</summary>
public sealed class ConfirmRecipeLearnedDialog : OkNotifyDialog
{
    string nameTerm = "";
    List<string> otherTerms = [];

    public CustomText ItemName { get; set; } = null!;

    public CustomText ItemDescription { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    public void SetRecipe(string recipeId)
    {
        var recipe = Manager.References.RecipesView[recipeId];
        var view = recipe.StackViewDescription;
        (Icon.Sprite, nameTerm) = (ItemIcons.Of(view.Id), view.Name);
        otherTerms =
        [
            .. Manager
                .References.RecipesView.Values.Where(other =>
                    other.Research == recipe.Research && other != recipe && !other.ComingSoon
                )
                .OrderBy(static other => other.Order)
                .Select(static other => other.StackViewDescription.Name),
        ];
    }

    protected override void OnShow() => Manager.PlaySound("sounds_interface_blueprint_study");

    protected override void Localize()
    {
        ItemName.Text = World.Texts.Translate(nameTerm);
        ItemDescription.Text = World.Texts.Translate("ui_recipe_learned_dialog_text", ItemName.Text);
        if (otherTerms.Count > 0)
            ItemDescription.Text +=
                "\n"
                + World.Texts.Translate(
                    "ui_recipe_learned_others",
                    string.Join(", ", otherTerms.Select(term => World.Texts.Translate(term)))
                );
    }
}
