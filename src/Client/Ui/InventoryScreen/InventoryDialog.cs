using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen;

/// <summary>A screen that shows a panel of its own beside the player's backpack.</summary>
public abstract class InventoryDialog : FramedDialog
{
    public InventoryUiController InventoryUiController { get; set; } = null!;

    /// <summary>Objects of the shared frame that are active only while this dialog is open.</summary>
    public List<SceneObject> Panels { get; set; } = [];

    protected InventoryUiContainer Ui => InventoryUiController.Container;

    protected InventoryViewModel ViewModel => InventoryUiController.InventoryViewModel;

    /// <summary>Null while the dialog is closed.</summary>
    protected InventoryButtonsHandler? ButtonsHandler { get; private set; }

    /// <summary>Reads the parameters and binds the panel until the dialog closes. Returns the handler for this showing.</summary>
    protected abstract InventoryButtonsHandler Bind();

    protected InventoryButtonsHandler CreateHandler(
        IInventories? lootInventories = null,
        ButtonContainer? mainButton = null
    ) =>
        new(
            Manager,
            SceneController!,
            InventoryUiController,
            lootInventories,
            useDoubleClick: lootInventories is not null
        )
        {
            MainButton = mainButton?.Button,
        };

    protected T RequireParam<T>(string key)
        where T : class =>
        GetParam<T?>(key, null) ?? throw new ArgumentException($"The dialog '{DialogId}' needs the parameter '{key}'.");

    /// <summary>Binds a slot of the panel until the dialog closes.</summary>
    protected void BindCell(InventoryCellController view, IInventories inventories, IInventoryCell cell) =>
        UntilClosed.Add(view).Init(Manager, ViewModel, inventories, cell);

    protected override bool OnSubmit()
    {
        if (ViewModel.IsDragging || ButtonsHandler?.MainButton is not { IsUsable: true } main)
            return ButtonsHandler?.TryUseSelected() == true;
        main.Click();
        return true;
    }

    protected sealed override void OnOpen()
    {
        Panels.ForEach(panel => panel.Active = true);
        UntilClosed.Add(() => Panels.ForEach(panel => panel.Active = false));
        UntilClosed.OnKey(Input.SplitButtonClick, OnSplitKey);
        UntilClosed.OnKey(Input.DeleteButtonClick, OnDeleteKey);
        ButtonsHandler = Bind();
        UntilClosed.Add(() => ButtonsHandler = null);
        UntilClosed.Add(ButtonsHandler);
    }

    void OnSplitKey(PointerEvent? e)
    {
        if (HasFocus)
            ButtonsHandler?.CallSplit();
    }

    void OnDeleteKey(PointerEvent? e)
    {
        if (HasFocus)
            ButtonsHandler?.CallDelete();
    }
}
