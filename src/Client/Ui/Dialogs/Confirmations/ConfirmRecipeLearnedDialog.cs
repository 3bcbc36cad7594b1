using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Crafting;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Confirmations;

/// <summary>Announces a recipe that the player has just learned.</summary>
public sealed class ConfirmRecipeLearnedDialog : OkNotifyDialog
{
    RecipeViewDescription recipe = null!;

    public CustomText ItemName { get; set; } = null!;

    public CustomText ItemDescription { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    public void SetRecipe(string recipeId)
    {
        recipe = Manager.References.RecipesView[recipeId];
        Icon.Sprite = ItemIcons.Of(recipe.StackViewDescription.Id);
    }

    protected override void OnShow() => Manager.PlaySound("sounds_interface_blueprint_study");

    protected override void Localize()
    {
        ItemName.Text = World.Texts.Translate(recipe.StackViewDescription.Name);
        var text = World.Texts.Translate("ui_recipe_learned_dialog_text", ItemName.Text);
        ItemDescription.Text = $"{text}\n{RecipeTexts.DescribeOthers(Manager.References, recipe)}".TrimEnd();
    }
}
