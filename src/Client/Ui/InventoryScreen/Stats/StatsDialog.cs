using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.InventoryScreen.Stats;

/// <summary>The inventory screen proper: the backpack beside the character, its equipment and its stats.</summary>
public sealed class StatsDialog : InventoryDialog
{
    public override string DialogId => "stats";

    protected override (KeyboardUiButtonEventSource Key, string DialogId)? OtherTab => (Input.RecipesButtonUp, "craft");

    public CharacterStatsPanel Stats { get; set; } = null!;

    public CharacterFigure Figure { get; set; } = null!;

    public DragRotator Rotator { get; set; } = null!;

    public Button CustomizeButton { get; set; } = null!;

    protected override bool UsesUiLight => true;

    protected override KeyboardUiButtonEventSource ToggleKey => Input.InventoryButtonUp;

    protected override void OnInit() => UntilDisposed.Add(Figure).Init(Manager, Player.Character);

    protected override InventoryButtonsHandler Bind()
    {
        if (GetParam("show_main_ui_on_close", false))
            UntilClosed.Add(() => UiController?.EnableUi(true));
        UntilClosed.Add(Stats).Init(Manager);
        UntilClosed.OnClick(CustomizeButton, Customize);
        CustomizeButton.Object.Active = Manager.DialogsManager.DialogsController.Contains("customization");
        return new InventoryStatsButtonsHandler(Manager, SceneController!, InventoryUiController, Rotator);
    }

    void Customize()
    {
        OnCloseClick();
        Manager.ModelView.ModalDialogModelView.Open("customization");
    }
}
