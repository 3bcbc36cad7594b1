using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Crafting;

/// <summary>A button that follows the selected recipe, its research and the rules that decide whether it can be pressed.</summary>
public abstract class RecipeButtonController : ControllerBase
{
    readonly List<IRuleObserver> observers = [];

    public ButtonContainer Button { get; set; } = null!;

    protected GameManager Manager { get; private set; } = null!;

    protected Player Player => Manager.Player!;

    protected CraftViewModel ViewModel { get; private set; } = null!;

    protected RecipeDescription Recipe { get; private set; } = null!;

    protected RecipeViewDescription RecipeView => Manager.References.RecipesView[Recipe.Id];

    /// <summary>Null while no recipe is selected.</summary>
    protected Research? Research { get; private set; }

    public void Init(GameManager manager, CraftViewModel viewModel)
    {
        (Manager, ViewModel) = (manager, viewModel);
        UntilDisposed.OnSelected(viewModel.RecipeSelection, OnRecipeSelected);
        UntilDisposed.OnClick(Button.Button, Click);
        CallInited();
    }

    protected override void OnDispose() => StopWatching();

    /// <summary>Clicks the button if it is visible and enabled.</summary>
    public virtual bool Submit()
    {
        if (!Button.Button.IsUsable)
            return false;
        Click();
        return true;
    }

    protected abstract IEnumerable<IRuleObserver> CreateObservers(Research research);

    protected abstract void UpdateState(Research research);

    protected abstract void OnClick(Research research);

    void Click()
    {
        Manager.PlaySound(UiSounds.Click);
        if (Research is not null && !RecipeView.ComingSoon)
            OnClick(Research);
    }

    void OnRecipeSelected(
        Selection<RecipeDescription> selection,
        RecipeDescription? previous,
        RecipeDescription? recipe
    )
    {
        StopWatching();
        if (recipe is null || !Player.Researches.TryGetResearchByRecipeId(recipe.Id, out var research))
        {
            Button.Root.Active = false;
            return;
        }
        (Recipe, Research) = (recipe, research);
        research.OnBuy += UpdateState;
        research.OnClear += UpdateState;
        observers.AddRange(CreateObservers(research));
        foreach (var observer in observers)
        {
            observer.Completed += OnRuleChanged;
            observer.Incompleted += OnRuleChanged;
            observer.Attach();
        }
        UpdateState(research);
    }

    void OnRuleChanged(IRuleObserver observer) => UpdateState(Research!);

    void StopWatching()
    {
        observers.ForEach(observer => observer.Detach());
        observers.Clear();
        Research?.OnBuy -= UpdateState;
        Research?.OnClear -= UpdateState;
        Research = null;
    }
}

/// <summary>Crafts the selected recipe; visible once it is learned.</summary>
public sealed class DescriptionCraftButtonController : RecipeButtonController
{
    const string NotEnoughSpaceString = "ui_notify_inventory_is_full";
    const string NotEnoughMaterials = "build_button_not_enough_materials";

    /// <summary>Whether only the pointer crafts. The button then has no key tip and the look of a secondary one.</summary>
    public bool IgnoresSubmit
    {
        get;
        set
        {
            field = value;
            Button.GetComponent<KeyTip>()?.IsSuppressed = value;
            if (Research is not null)
                UpdateState(Research);
        }
    }

    public override bool Submit() => !IgnoresSubmit && base.Submit();

    protected override IEnumerable<IRuleObserver> CreateObservers(Research research) =>
        [Recipe.Price.Observe(Player), Recipe.Requirement.Observe(Player)];

    protected override void UpdateState(Research research)
    {
        Button.Root.Active = research.IsBought;
        Button.ChangeInteractable(Player.Researches.IsCraftPriceMet(Recipe.Id) && !RecipeView.ComingSoon);
        var refusal = FindRefusal();
        Button.SetBackground(IgnoresSubmit || refusal is not null);
        Button.SetLocalizeTerm(refusal ?? "ui_craft_button");
        // No guidance to the button while crafting is refused, such as with a full bag.
        Button.Root.GetComponent<UiAssistTarget>()?.Condition = IsRequirementMet;
    }

    bool IsRequirementMet() => Player.Researches.IsCraftRequirementMet(Recipe.Id);

    protected override void OnClick(Research research)
    {
        if (FindRefusal() is { } term)
            Refuse(term);
        else
            Craft(Recipe, RecipeView.StackViewDescription.SoundCraftComplete);
    }

    /// <summary>Returns the reason why the recipe cannot be crafted now, or null.</summary>
    string? FindRefusal() =>
        !Player.Researches.IsCraftPriceMet(Recipe.Id) ? NotEnoughMaterials
        : IsRequirementMet() ? null
        : Recipe.LacksOnlyRoom(Player) ? NotEnoughSpaceString
        : RecipeView.Condition;

    void Craft(RecipeDescription recipe, List<string> sounds)
    {
        recipe.Make(Player, Manager.LocationsManager.Current);
        Manager.PlaySound(
            sounds.Count > 0 ? sounds[RandomSource.Cosmetic.Range(0, sounds.Count)] : "sounds_other_hard_craft_complete"
        );
        ViewModel.CallAnimateSelection(recipe);
        Manager.AnalyticsManager.SendCraftItem(recipe.Id);
    }

    void Refuse(string term)
    {
        Manager.PlaySound(UiSounds.Refused);
        ViewModel.Notify.Item = World.Texts.Translate(term);
    }
}

/// <summary>Buys the selected recipe's research, or says what it still requires.</summary>
public sealed class DescriptionLearnButtonController : RecipeButtonController
{
    /// <summary>The price in research points.</summary>
    public CustomText CountLabel { get; set; } = null!;

    public SceneObject RequirementGo { get; set; } = null!;

    public CustomText RequirementLabel { get; set; } = null!;

    protected override IEnumerable<IRuleObserver> CreateObservers(Research research) =>
        [research.Description.Price.Observe(Player), research.Description.Requirement.Observe(Player)];

    protected override void UpdateState(Research research)
    {
        var isReachable = research.Description.Requirement.Check(Player);
        var canPay = Player.Researches.IsResearchPriceMet(Recipe.Id);
        Button.Root.Active = !research.IsBought && isReachable;
        Button.ChangeInteractable(canPay && !RecipeView.ComingSoon);
        Button.SetLocalizeTerm(canPay ? "ui_craft_learn_button" : "ui_craft_not_enough_points");
        CountLabel.Text = $"{(research.Description.Price as ResourcePrice)?.Amount ?? 0}";
        RequirementGo.Active = !research.IsBought && !isReachable;
        RequirementLabel.Text =
            research.Description.LevelRequirement is LevelRequirement level && !level.Check(Player, Arguments.None)
                ? World.Texts.Translate("ui_craft_panel_requirement", level.Level)
                : World.Texts.Translate("ui_craft_needs_other_research", FindMissingRecipe(research));
    }

    /// <summary>Returns the name of the first recipe of a research that must be learned before this one.</summary>
    string FindMissingRecipe(Research research)
    {
        var missing = (research.Description.Requirement as AndRequirement)
            ?.Requirements.OfType<ResearchRequirement>()
            .Select(requirement => requirement.GetResearch(Player))
            .FirstOrDefault(static required => !required.IsBought);
        var recipe = Manager
            .References.RecipesView.Values.Where(view => view.Research == missing?.Description.Id)
            .MinBy(static view => view.Order);
        return recipe is null ? "" : World.Texts.Translate(recipe.StackViewDescription.Name);
    }

    protected override void OnClick(Research research)
    {
        // Buying checks nothing itself, and a click and the submit key can arrive in the same frame.
        if (!research.Check(Player))
            return;
        research.Buy(Player);
        if (Manager.OverlayDialogs?.ConfirmRecipeLearnedDialog is { CanBeUsed: true } dialog)
        {
            dialog.SetRecipe(Recipe.Id);
            dialog.Show();
        }
        ViewModel.UpdateSelection.Item = Recipe;
        Manager.AnalyticsManager.SendLearnBlueprint(Recipe.Id);
    }
}
