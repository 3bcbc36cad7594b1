using Emberhold.Game.Core.Data;
using Emberhold.Game.ModelViews.Buttons;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    /// <summary>The states of the HUD's action buttons.</summary>
    public Descriptions<ButtonModelState> ButtonModelStates { get; } =
        Family.TypedRecords<ButtonModelState>("button_model_states");

    /// <summary>The states and triggers of each action button.</summary>
    public Descriptions<ButtonViewModelDescription> ButtonModelViews { get; } =
        Family.TypedRecords<ButtonViewModelDescription>("button_model_views");

    /// <summary>When each HUD button is enabled and visible.</summary>
    public Descriptions<ButtonDescription> ButtonDescriptions { get; } =
        Family.Records<ButtonDescription>("buttons_view");
}
