using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Crafting;

/// <summary>A recipe's card: out of reach, learnable, learned or selected.</summary>
public sealed class ResearchItemController : ControllerBase
{
    const float LockedAlpha = 0.5f;

    GameManager manager = null!;
    RecipeDescription recipe = null!;
    Selection<RecipeDescription> selection = null!;
    Research research = null!;
    IRequirementObserver requirement = null!;

    public Button Button { get; set; } = null!;

    public UiAssistTarget? UiAssistTarget { get; set; }

    public Image Background { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    public CustomText NameLabel { get; set; } = null!;

    public TermText NameLocalize { get; set; } = null!;

    /// <summary>Marks a recipe that can be learned.</summary>
    public SceneObject UnearnedGo { get; set; } = null!;

    /// <summary>Replaces the name of a recipe that has just come within reach, until it is selected.</summary>
    public SceneObject NewRecipeGo { get; set; } = null!;

    /// <summary>The recipe's name as a part of <see cref="NewRecipeGo"/>.</summary>
    public TermText NewRecipeName { get; set; } = null!;

    /// <summary>Marks a learned recipe whose materials are all in the bag.</summary>
    public SceneObject AffordableGo { get; set; } = null!;

    /// <summary>Marks a recipe that is out of reach.</summary>
    public SceneObject Unavailable { get; set; } = null!;

    /// <summary>The background while selected.</summary>
    public Sprite? Active { get; set; }

    /// <summary>The background once learned.</summary>
    public Sprite? ActiveSpecial { get; set; }

    public Sprite? Inactive { get; set; }

    public Color DefaultTextColor { get; set; } = Color.White;

    public Color LockedTextColor { get; set; } = Color.White;

    public void Init(GameManager manager, RecipeDescription recipe, Selection<RecipeDescription> selection)
    {
        (this.manager, this.recipe, this.selection) = (manager, recipe, selection);
        var view = manager.References.RecipesView[recipe.Id];
        research = manager.Player!.Researches.ResearchDictionary[view.Research];
        NameLocalize.Term = NewRecipeName.Term = view.StackViewDescription.Name;
        Icon.Sprite = ItemIcons.Of(view.ItemDescription.Id);
        UiAssistTarget?.SetStack(recipe.Id, UiAssistScope.Craft);
        UntilDisposed.OnClick(Button, OnClick);
        research.OnBuy += OnResearchChanged;
        research.OnClear += OnResearchChanged;
        research.OnDiscover += OnResearchChanged;
        requirement = research.Description.Requirement.Observe(manager.Player);
        requirement.Completed += OnRequirementChanged;
        requirement.Incompleted += OnRequirementChanged;
        requirement.Attach();
        UntilDisposed.Add(() =>
        {
            research.OnBuy -= OnResearchChanged;
            research.OnClear -= OnResearchChanged;
            research.OnDiscover -= OnResearchChanged;
            requirement.Detach();
        });
        SetNew(false);
        UpdateItem();
        CallInited();
    }

    public void Select()
    {
        SetNew(false);
        UpdateItem();
    }

    public void UpdateItem()
    {
        var isSelected = selection.Item == recipe;
        var isLocked = !research.IsBought && !requirement.Check();
        Object.Active = manager.Player!.Researches.IsRecipeVisible(recipe.Id);
        Background.Sprite =
            isSelected ? Active
            : research.IsBought ? ActiveSpecial
            : Inactive;
        Background.Color = Color.White.WithAlpha(isLocked && !isSelected ? LockedAlpha : 1);
        Icon.Color = Color.White.WithAlpha(isLocked ? LockedAlpha : 1);
        NameLabel.Color = isLocked && !isSelected ? LockedTextColor : DefaultTextColor;
        Unavailable.Active = isLocked;
        UnearnedGo.Active = !isLocked && !research.IsBought;
        AffordableGo.Active = research.IsBought && manager.Player.Researches.IsCraftPriceMet(recipe.Id);
    }

    void SetNew(bool isNew) => (NewRecipeGo.Active, NameLabel.Object.Active) = (isNew, !isNew);

    void OnResearchChanged(Research changed)
    {
        SetNew(false);
        UpdateItem();
    }

    void OnRequirementChanged(IRuleObserver observer)
    {
        // Some observers repeat an unchanged answer, so only a card that was locked becomes new.
        if (!observer.Check())
            SetNew(false);
        else if (Unavailable.Active && selection.Item != recipe)
            SetNew(true);
        UpdateItem();
    }

    void OnClick()
    {
        manager.PlaySound(UiSounds.Click);
        selection.Item = recipe;
    }
}
