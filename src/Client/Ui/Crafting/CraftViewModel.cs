using Emberhold.Game.Core;
using Emberhold.Game.Model.Progression.Crafting;

namespace Emberhold.Client.Ui.Crafting;

/// <summary>The state that the controllers of the craft dialog share.</summary>
public sealed class CraftViewModel
{
    /// <summary>Raised after a successful craft.</summary>
    public event Action<RecipeDescription>? AnimateSelection;

    /// <summary>The recipe shown in the description panel.</summary>
    public Selection<RecipeDescription> RecipeSelection { get; } = new();

    /// <summary>Written with the current recipe after its research was bought.</summary>
    public Selection<RecipeDescription> UpdateSelection { get; } = new();

    /// <summary>A translated notice to show.</summary>
    public Selection<string> Notify { get; } = new();

    public void CallAnimateSelection(RecipeDescription recipe) => AnimateSelection?.Invoke(recipe);
}
