/*
 * Holds the widgets that the inventory dialogs have in common and binds the two grids that belong
 * to the player. InventorySceneController calls Init before it initialises its dialogs, and
 * disposes this controller along with the scene. Both grids share one InventoryViewModel, so a
 * drag from the backpack to the equipment is recorded in a single place. The other widgets are
 * only held here, and their users switch them on and off.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen;

/// <summary>The widgets that all inventory dialogs share.</summary>
public sealed class InventoryUiContainer : Component
{
    public required ScreenFrameContainer Frame { get; set; }

    public InventorySlotsController BackpackSlotsController { get; set; } = null!;

    public InventorySlotsController EquipSlotsController { get; set; } = null!;

    /// <summary>
    /// Not bound by Init, unlike the two grids above.
    /// </summary>
    public InventorySlotsController LootSlotsController { get; set; } = null!;

    public ScrollView LootScroll { get; set; } = null!;

    public CustomText LootTitleLabel { get; set; } = null!;

    /// <summary>Describes the selected stack.</summary>
    public ItemDetailsPanel Details { get; set; } = null!;

    public ButtonContainer UseButton { get; set; } = null!;

    public ButtonContainer SplitButton { get; set; } = null!;

    public ButtonContainer DeleteButton { get; set; } = null!;

    public ButtonContainer TakeAllButton { get; set; } = null!;

    public ButtonContainer PutAllButton { get; set; } = null!;

    public ButtonContainer MergeButton { get; set; } = null!;

    /// <summary>
    /// ChestButtonsController switches this and the paint button on for a chest and hides both when
    /// disposed.
    /// </summary>
    public ButtonContainer ChestGradeUpButton { get; set; } = null!;

    public ButtonContainer ChestPaintButton { get; set; } = null!;

    /// <summary>Explains the gestures while nothing is selected.</summary>
    public TermText Hint { get; set; } = null!;

    public DragAndDropCellController DragAndDropCellController { get; set; } = null!;
}

/// <summary>Keeps the backpack and equipment slots bound to the player's character for the life of a scene.</summary>
public sealed class InventoryUiController : ControllerBase
{
    public InventoryUiContainer Container { get; set; } = null!;

    /// <summary>
    /// Null until Init; the dialogs read it through their ViewModel property.
    /// </summary>
    public InventoryViewModel InventoryViewModel { get; private set; } = null!;

    public void Init(GameManager manager)
    {
        // Needs a player. The character is read only here, so the grids stay with its inventories
        // until they are disposed.
        var character = manager.Player!.Character;
        InventoryViewModel = manager.InventoryViewModel;
        UntilDisposed.Add(Container.BackpackSlotsController).Init(manager, character.Inventories, InventoryViewModel);
        Container.BackpackSlotsController.NavigationFocus = manager
            .InputController
            .InputSource
            .RequiredAlternativeInterfaceNavigation;
        UntilDisposed.Add(Container.EquipSlotsController).Init(manager, character.Equip, InventoryViewModel);
        CallInited();
    }
}
