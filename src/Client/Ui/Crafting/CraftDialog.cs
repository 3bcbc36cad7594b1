/*
 * Joins the recipe list, the description panel, the research points and the reset button through
 * one shared CraftViewModel, whose selections report the chosen recipe, a learnt recipe and
 * notices. OnInit makes the subscriptions that last as long as the dialog, while OnOpen binds the
 * parts that are released on closing. A craft arrives as AnimateSelection, plays AnimateCraft and
 * ends with a text sent through Notify to the notice line. The keepsListPosition flag is shared by
 * the handlers and decides whether crafting guidance may scroll the list.
 */
using System.Collections;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Dialogs.Confirmations;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Crafting;

/// <summary>Lets the player browse, learn and craft recipes. The parameter "recipe_id" opens it on one recipe.</summary>
public sealed class CraftDialog : FramedDialog, IDialogSelectionProvider
{
    const float CraftAnimationSeconds = 1;

    /// <summary>
    /// Seconds between the submit key's last press and the first that crafts a recipe just learnt, so that hammering the key does not
    /// craft. About as long as the message takes to fade out.
    /// </summary>
    const double SubmitPauseSeconds = 0.35;

    /// <summary>
    /// Lives as long as the dialog rather than one opening, so the last selected recipe is still
    /// there when the dialog opens again.
    /// </summary>
    readonly CraftViewModel viewModel = new();

    /// <summary>Whether guidance leaves the list alone, because the player has chosen or learnt the selected recipe.</summary>
    bool keepsListPosition;
    /// <summary>
    /// The real time of the latest submit press, from which PauseSubmit measures its gap.
    /// </summary>
    double lastSubmit;

    public event Action<string?>? SelectionChanged;

    public override string DialogId => "craft";

    public string? SelectedId => viewModel.RecipeSelection.Item?.Id;

    public ResearchPointsController ResearchPointsController { get; set; } = null!;

    public ResearchItemsController ResearchItemsController { get; set; } = null!;

    public DescriptionPanelController DescriptionPanelController { get; set; } = null!;

    public ResetButtonController ResetButtonController { get; set; } = null!;

    /// <summary>The selected recipe's panel, which ignores the pointer during the craft animation.</summary>
    public Group ContentGroup { get; set; } = null!;

    public SceneObject CraftProgressBarGo { get; set; } = null!;

    public Image CraftBarImage { get; set; } = null!;

    protected override KeyboardUiButtonEventSource ToggleKey => Input.RecipesButtonUp;

    protected override (KeyboardUiButtonEventSource Key, string DialogId)? OtherTab =>
        (Input.InventoryButtonUp, "stats");

    protected override void OnInit()
    {
        UntilDisposed.OnSelected(viewModel.RecipeSelection, OnRecipeSelected);
        UntilDisposed.OnSelected(viewModel.UpdateSelection, OnLearned);
        UntilDisposed.OnSelected(viewModel.Notify, OnNotify);
        viewModel.AnimateSelection += OnCrafted;
        UntilDisposed.Add(() => viewModel.AnimateSelection -= OnCrafted);
        UntilDisposed.Add(ResearchItemsController).Init(Manager, viewModel);
    }

    protected override void OnOpen()
    {
        // Clears what a routine cut short by the last closing would leave behind: the blocked
        // panel here, and the ignored submit key below.
        SetBlocked(false);
        UntilClosed.OnKey(Input.SubmitButtonDown, _ => lastSubmit = World.Time.RealNow);
        DescriptionPanelController.CraftButtonController.IgnoresSubmit = false;
        UntilClosed.Add(ResearchPointsController).Init(Manager);
        UntilClosed.Add(DescriptionPanelController).Init(Manager, viewModel);
        UntilClosed.Add(ResetButtonController).Init(Manager, viewModel);
        ResearchItemsController.UpdateItems();
        var requested = FindRequestedRecipe();
        // A recipe named by the parameter comes first, then the one that guidance is leading to.
        // If both are missing, the earlier selection stays.
        var shown =
            requested ?? Manager.References.Recipes.GetValueOrDefault(Manager.CraftAssistRegistry.ActiveId ?? "");
        viewModel.RecipeSelection.Item = shown ?? viewModel.RecipeSelection.Item;
        ResearchItemsController.ScrollToNewRecipe();
        // Comes after ScrollToNewRecipe so that a requested or guided recipe has the last word on
        // the scroll position.
        if (shown is not null)
            ResearchItemsController.ScrollToRecipe(shown);
        // Has to follow the selection above, because OnRecipeSelected sets the flag to true, and
        // to precede the assist controller, whose callback reads it. Guidance may therefore scroll
        // unless a recipe was requested.
        keepsListPosition = requested is not null;
        UntilClosed.Add(new CraftDialogAssistController(Manager, ScrollToGuidedRecipe)).AttachDialogAssist();
        Manager.AnalyticsManager.SendOpenCraftDialogWindow();
    }

    /// <summary>
    /// BlocksPointer is false during the craft animation, so the submit key cannot start another
    /// craft until it ends.
    /// </summary>
    protected override bool OnSubmit() => ContentGroup.BlocksPointer && DescriptionPanelController.Submit();

    /// <summary>
    /// A missing or empty id simply gives null. An unknown id is reported as a client error and
    /// gives null too, so the dialog still opens with its fallback recipe.
    /// </summary>
    RecipeDescription? FindRequestedRecipe()
    {
        if (GetParam<string?>("recipe_id", null) is not { Length: > 0 } id)
            return null;
        if (!Manager.References.Recipes.TryGetValue(id, out var recipe))
            AnalyticsService.TrackClientError($"Craft dialog: recipe '{id}' not found.");
        return recipe;
    }

    void ScrollToGuidedRecipe(RecipeDescription recipe)
    {
        if (!keepsListPosition)
            ResearchItemsController.ScrollToRecipe(recipe);
    }

    void OnRecipeSelected(
        Selection<RecipeDescription> selection,
        RecipeDescription? previous,
        RecipeDescription? recipe
    )
    {
        keepsListPosition = true;
        SelectionChanged?.Invoke(recipe?.Id);
    }

    void OnLearned(Selection<RecipeDescription> selection, RecipeDescription? previous, RecipeDescription? recipe)
    {
        keepsListPosition = true;
        // Without the message dialog there is nothing to dismiss with the key, so no pause is
        // started.
        if (Manager.OverlayDialogs?.ConfirmRecipeLearnedDialog is { } message)
            StartRoutine(PauseSubmit(message));
    }

    IEnumerator PauseSubmit(ConfirmRecipeLearnedDialog message)
    {
        DescriptionPanelController.CraftButtonController.IgnoresSubmit = true;
        // Both conditions must clear, and each further press restarts the gap. If the last press
        // is at 10.0 and the message closes at 10.1, the key crafts again from about 10.35.
        while (message.IsShow || World.Time.RealNow - lastSubmit < SubmitPauseSeconds)
            yield return null;
        DescriptionPanelController.CraftButtonController.IgnoresSubmit = false;
    }

    void OnNotify(Selection<string> selection, string? previous, string? text) => Frame.Notice.Show(text ?? "");

    void OnCrafted(RecipeDescription recipe)
    {
        ResearchItemsController.UpdateItems();
        // Guidance that led to this recipe moves on to the next.
        keepsListPosition = Manager.CraftAssistRegistry.ActiveId is not null;
        StartRoutine(AnimateCraft(recipe));
    }

    /// <summary>Presentation only: the item is already in the bag. Ends early when another recipe is selected.</summary>
    IEnumerator AnimateCraft(RecipeDescription recipe)
    {
        SetBlocked(true);
        // The bar advances by the frame's share of a second: frames of 0.25 seconds draw 0, 0.25,
        // 0.5 and 0.75, and then the loop ends.
        for (
            var progress = 0f;
            progress < 1 && SelectedId == recipe.Id;
            progress += World.Time.Delta / CraftAnimationSeconds
        )
        {
            CraftBarImage.FillAmount = progress;
            yield return null;
        }
        // Reached on either exit from the loop, so selecting another recipe also frees the panel
        // and still announces the item.
        SetBlocked(false);
        // Named from the crafted recipe and not from the selection, which may have changed by now.
        var name = World.Texts.Translate(Manager.References.RecipesView[recipe.Id].StackViewDescription.Name);
        viewModel.Notify.Item = World.Texts.Translate("craft_dialog_item_added", name);
    }

    /// <summary>
    /// Keeps the pointer block, the progress bar and the half-transparent icon in step.
    /// BlocksPointer is the inverse of isBlocked: it is true while the panel accepts input, and
    /// OnSubmit relies on that.
    /// </summary>
    void SetBlocked(bool isBlocked)
    {
        ContentGroup.BlocksPointer = !isBlocked;
        CraftProgressBarGo.Active = isBlocked;
        DescriptionPanelController.Details.Icon.Color = Color.White.WithAlpha(isBlocked ? 0.5f : 1);
    }
}
