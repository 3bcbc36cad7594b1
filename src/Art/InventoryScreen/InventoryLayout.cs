/*
 * Owns what the inventory dialogs have in common: the screen frame, the container of shared
 * controls, their controller and the backpack panel. The constructor creates these in order of
 * dependence, after which dialog builders call AddPanel to join the frame. AddPanel hides a
 * dialog's parts and lists them in its Panels, so that they can be shown together. BuildLoot is
 * such a builder, kept here because most of its controls are stored in the shared container.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Loot;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.InventoryScreen;

/// <summary>The frame that all inventory dialogs share: the backpack at the left, and one dialog's panel beside it.</summary>
sealed class InventoryLayout
{
    /// <summary>
    /// Sets both the grid's rows and the flattened height in FitExtraRow, which keeps the two in
    /// step.
    /// </summary>
    const int BackpackRows = 4;
    const int LootRows = 6;

    /// <summary>The pictures behind the dialogs. The others show the camp.</summary>
    static readonly Dictionary<string, string> Places = new()
    {
        ["loot"] = "woods",
        ["conversion"] = "workshop",
        ["weapon_stand"] = "workshop",
        ["collection"] = "workshop",
        ["equip_dummy"] = "workshop",
        ["mechanic"] = "stalls",
        ["trade"] = "stalls",
        ["bunker"] = "vault",
        ["composite_incubator"] = "kennel",
        ["composite_hunter_box"] = "post",
    };

    readonly SceneObject canvas;

    /// <summary>
    /// The container needs the frame, the controller needs the container, and BuildBackpack writes
    /// to the container, so these steps cannot be reordered. The frame gets no picture of its own
    /// because AddPanel adds one for each dialog.
    /// </summary>
    public InventoryLayout(SceneObject canvas)
    {
        this.canvas = canvas;
        Frame = new ScreenFrame(canvas, "inventory", place: null);
        Ui = canvas.AddComponent(new InventoryUiContainer { Frame = Frame.Container });
        Controller = canvas.AddComponent(new InventoryUiController { Container = Ui });
        BuildBackpack();
        Ui.DragAndDropCellController = ItemCells.DragImage(Frame.Container.Root);
    }

    public ScreenFrame Frame { get; }

    public InventoryUiContainer Ui { get; }

    public InventoryUiController Controller { get; }

    /// <summary>Registers a dialog and adds its title and its panel, which are shown only while it is open.</summary>
    /// <param name="titleTerm">Null for no title; empty when the dialog sets the text.</param>
    public SceneObject AddPanel(InventoryDialog dialog, float width, string? titleTerm, out CustomText? title)
    {
        // Every part added to Panels starts hidden. Width and id go to the frame, and the id also
        // picks the picture.
        var panel = Frame.AddPanel(dialog.DialogId, width).Hidden();
        (dialog.Frame, dialog.InventoryUiController) = (Frame.Container, Controller);
        dialog.Panels.Add(panel);
        // The id trade, for example, gives stalls, and an id missing from Places gives camp.
        // Dialogs with the same place still get separate picture objects, so hiding one does not
        // affect another.
        dialog.Panels.Add(Frame.AddPlace(Places.GetValueOrDefault(dialog.DialogId, "camp")).Hidden());
        title = titleTerm is null ? null : Frame.AddTitle(titleTerm);
        if (title is not null)
            dialog.Panels.Add(title.Object.Hidden());
        // The dialog component lives on an object of its own under the canvas, so hiding its
        // panels does not deactivate it.
        SceneObject.Rectangle(dialog.DialogId + " dialog", canvas).AddComponent(dialog);
        return panel;
    }

    /// <summary>
    /// Adds the loot panel from top to bottom: caption, grid, buttons. The caption row is kept
    /// because the capacity label and the two chest buttons are added to it as well.
    /// </summary>
    public LootDialog BuildLoot()
    {
        var dialog = new LootDialog();
        var panel = AddPanel(dialog, ItemCells.PanelWidth, "ui_inventory_title", out _);
        panel.GetComponent<Column>()!.Spacing = 12;
        Ui.LootTitleLabel = ScreenFrame.AddCaption(panel, HudIcons.Get("Chest"), "", out var caption);
        var slots = Ui.LootSlotsController = ItemCells.Grid(panel, LootRows, out var scroll);
        (slots.AssistScope, slots.ScrollTrigger, Ui.LootScroll) = (UiAssistScope.Loot, slots.MinSlots, scroll);
        slots.CapacityLabel = caption.AddText(TextStyle.Caption with { Size = 20 });
        Ui.ChestPaintButton = AddChestButton(caption, "ui_chest_paint_button", KitIcons.Brush);
        Ui.ChestGradeUpButton = AddChestButton(caption, "ui_chest_grade_up_button", DialogIcons.Up);
        var buttons = panel.AddRow();
        Ui.TakeAllButton = buttons.AddButton("ui_inventory_take_all_button", isPrimary: true, binding: "submit_button");
        Ui.TakeAllButton.Root.FillWidth(1.2f).Guided("ui_inventory_take_all_button");
        Ui.PutAllButton = buttons.AddButton("ui_inventory_put_all_button", KitIcons.Right);
        // The condition is a lambda and reads KeepsItems when it is evaluated, so it follows the
        // dialog's current state and not the state at build time.
        Ui.PutAllButton.Root.AddComponent(
            new UiAssistTarget("ui_inventory_put_all_button") { Condition = () => dialog.KeepsItems }
        );
        Ui.MergeButton = buttons.AddButton("ui_inventory_merge_button", KitIcons.Sort);
        return dialog;
    }

    /// <summary>
    /// The button starts hidden and takes space in the caption only once it is shown. The term must
    /// produce a label, since its largest text size is limited to suit the low button.
    /// </summary>
    static ButtonContainer AddChestButton(SceneObject caption, string term, Sprite icon)
    {
        var button = caption.AddButton(term, icon);
        button.Root.Sized(144, 40).Hidden();
        button.ButtonLabel!.LargestSize = 18;
        return button;
    }

    /// <summary>Flattens the slots while a large pack adds a row, so that the whole bag shows without scrolling.</summary>
    static void FitExtraRow(InventorySlotsController slots, GridLayout grid)
    {
        // Five flat rows with four gaps must fill the height of four full rows with three gaps.
        // With a size of 100 and a gap of 10, the height is (400 - 10) / 5 = 78, and 5 * 78 + 40
        // equals 4 * 100 + 30.
        const float FlatHeight = (BackpackRows * ItemCells.Size - ItemCells.Gap) / (BackpackRows + 1);
        // Evaluated again at each Bound event, so the cells regain their full height when a
        // smaller pack is bound.
        slots.Bound += () =>
        {
            // Counts active cells, because unused ones may exist but be hidden. Exactly MinSlots
            // active cells still fit at full size.
            var hasExtraRow = slots.Cells.Count(static cell => cell.Container.Root.Active) > slots.MinSlots;
            // Rounding down keeps the total within the old height; the width does not change.
            grid.CellSize = new Vector2(ItemCells.Size, hasExtraRow ? MathF.Floor(FlatHeight) : ItemCells.Size);
        };
    }

    /// <summary>
    /// Unlike the dialog panels, this one is neither hidden nor listed in any dialog's Panels, so
    /// it stays while dialogs change beside it.
    /// </summary>
    void BuildBackpack()
    {
        var panel = Frame.AddPanel("backpack", ItemCells.PanelWidth);
        panel.GetComponent<Column>()!.Spacing = 12;
        ScreenFrame.AddCaption(panel, HudIcons.Get("Bag"), "ui_inventory_backpack", out var caption);
        Ui.BackpackSlotsController = ItemCells.Grid(panel, BackpackRows, out var scroll);
        // The layout to adjust is on the scroll view's content, not on the panel.
        FitExtraRow(Ui.BackpackSlotsController, scroll.Content.Object.GetComponent<GridLayout>()!);
        Ui.BackpackSlotsController.CapacityLabel = caption.AddText(TextStyle.Caption with { Size = 20 });
        Ui.Details = DetailPanels.Compact(panel, "ui_inventory_hint");
        // Relies on Compact creating an empty hint from the term passed above.
        Ui.Hint = Ui.Details.EmptyHint!.GetComponent<TermText>()!;
        var buttons = panel.AddRow();
        Ui.UseButton = buttons.AddButton("ui_inventory_use_button", isPrimary: true, binding: "submit_button");
        // The id is taken from the assist description, so the guide and the button cannot drift
        // apart.
        Ui.UseButton.Root.FillWidth(1.3f).Guided(StackSelectionAssistDescription.DefaultUseButtonTargetId);
        Ui.SplitButton = buttons.AddButton("ui_inventory_split_button", binding: "split_button");
        Ui.DeleteButton = buttons.AddButton("ui_inventory_delete_button", binding: "delete_button");
        Ui.DeleteButton.Root.FillWidth(1.2f);
    }
}
