using Emberhold.Game.Model;
using Emberhold.Game.ModelViews.Buttons;

namespace Emberhold.Game.ModelViews;

/// <summary>
/// UI state shared by models, scenes and widgets. It lives as long as the program, so scene objects must unsubscribe
/// when their scene unloads.
/// </summary>
public sealed class GameManagerModelView : IDisposable
{
    readonly Dictionary<string, DpadModelView> buttonDpads = new()
    {
        ["quick"] = new(),
        ["second_quick"] = new(),
        ["crossbow"] = new(),
    };

    /// <summary>Dialogs of the current scene.</summary>
    public DialogModelView DialogsModel { get; } = new();

    /// <summary>Application-level dialogs, available with or without a scene.</summary>
    public DialogModelView ModalDialogModelView { get; } = new();

    /// <summary>True while a window of any kind is open. No attack begins behind it.</summary>
    public bool IsAnyDialogOpen => DialogsModel.IsAnyOpen || ModalDialogModelView.IsAnyOpen;

    /// <summary>The movement d-pad.</summary>
    public DpadModelView DpadModelView { get; } = new();

    /// <summary>Null where the game runs without a UI.</summary>
    public IInventorySelection? InventorySelection { get; set; }

    /// <summary>Null where the game runs without a UI.</summary>
    public IUiTargets? UiTargets { get; set; }

    public SecondsRateModelView SecondsRate { get; } = new();

    /// <summary>Set by <see cref="Init"/>.</summary>
    public UiButtonsModelView UiButtonsModelView { get; private set; } = null!;

    public TransportModeModelView TransportModeModelView { get; } = new();

    public BuilderModeModelView BuilderModeModelView { get; } = new();

    public CameraModelView CameraModelView { get; } = new();

    public ShopModelView ShopModelView { get; } = new();

    public UiFrameModelView UiFrameModelView { get; } = new();

    public SystemEventsModelView SystemEventsModelView { get; } = new();

    /// <summary>Returns the aiming d-pad of the slot "quick", "second_quick" or "crossbow".</summary>
    public DpadModelView GetButtonDpadModelView(string buttonId) => buttonDpads[buttonId];

    public IdfaModelView IdfaModel { get; } = new();

    /// <summary>The level that was last celebrated. Levels reached on the map or behind a window are celebrated afterwards.</summary>
    public int? CelebratedLevel { get; set; }

    /// <summary>True once a notice has said that the use key can be held. It is said once per run of the program.</summary>
    public bool HasExplainedHolding { get; set; }

    /// <summary>Called for each player that is loaded. Builds the model views that need the static data.</summary>
    public void Init(References references)
    {
        UiButtonsModelView = new UiButtonsModelView(references);
        CelebratedLevel = null;
    }

    public void Dispose()
    {
        DialogsModel.Dispose();
        BuilderModeModelView.Dispose();
        SecondsRate.Dispose();
    }
}
