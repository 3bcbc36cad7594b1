/*
 * Shows the icon of the first recipe whose Research matches the given id, and hides itself after
 * three seconds. SetResearchId must come before the showing, because OnShow does the lookup.
 * Confirming opens the craft screen with the id of the recipe that was found.
 */
using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>Briefly shows the first item that a research unlocks. Confirming opens its recipe.</summary>
public sealed class RewardNotifyDialogContoller : ModalDialogController
{
    static readonly Wait Duration = Wait.Seconds(3);

    string researchId = "";
    string recipeId = "";
    Routine? hideRoutine;

    public Image Icon { get; set; } = null!;

    protected override string AppearAnimation => "RewardNotify_Show";

    protected override string HideAnimation => "RewardNotify_Hide";

    /// <summary>Takes effect at the next showing.</summary>
    public void SetResearchId(string id) => researchId = id;

    protected override void OnShow()
    {
        if (Manager.References.RecipesView.Values.FirstOrDefault(view => view.Research == researchId) is { } recipe)
            (recipeId, Icon.Sprite) = (recipe.Id, ItemIcons.Of(recipe.StackViewDescription.Id));
        hideRoutine = StartRoutine(HideLater());
    }

    /// <summary>
    /// Stops the timer when the dialog is closed early, so that it cannot cut short a later
    /// showing.
    /// </summary>
    protected override void OnHide() => hideRoutine?.Stop();

    protected override void OnConfirmButtonClick()
    {
        base.OnConfirmButtonClick();
        Manager.OpenScreen("craft", new Dictionary<string, object?> { ["recipe_id"] = recipeId });
    }

    /// <summary>
    /// The empty override leaves native return without effect; the timer still closes the dialog.
    /// </summary>
    protected override void OnNativeReturn() { }

    IEnumerator HideLater()
    {
        yield return Duration;
        Hide();
    }
}
