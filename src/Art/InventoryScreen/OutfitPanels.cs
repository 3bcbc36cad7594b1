using Emberhold.Art.Kit;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Outfits;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.InventoryScreen;

/// <summary>Layouts of the screens that dress a mannequin or an ally.</summary>
static class OutfitPanels
{
    const float Width = 680;

    public static EquipDummyDialog Dummy(InventoryLayout layout)
    {
        var dialog = new EquipDummyDialog();
        var panel = layout.AddPanel(dialog, Width, "", out var title);
        dialog.TitleLabel = title!;
        var middle = AddSlotRow(panel, dialog);
        CharacterPanel.AddSlots(middle, dialog.EquipSlots, "head", "chest", "legs");
        dialog.TitleImage = DetailPanels.Showpiece(middle.AddStack().FillWidth(), 380);
        CharacterPanel.AddSlots(middle, dialog.EquipSlots, "backpack", "hands", "boots");

        var controls = panel.AddSection("ui_dummy_figure", "ui_dummy_pose").AddRow();
        dialog.MaleButton = controls.AddChoice("ui_dummy_male");
        dialog.FemaleButton = controls.AddChoice("ui_dummy_female");
        SceneObject.Rectangle("gap", controls).Sized(width: 16);
        dialog.PrevPoseButton = controls.AddIconButton(KitIcons.Left);
        dialog.PoseNameText = controls.AddText(TextStyle.Label.Centered).Shrinking();
        dialog.PoseNameText.Object.FillWidth(1.3f).Sized(height: 40);
        dialog.NextPoseButton = controls.AddIconButton(KitIcons.Right);
        return dialog;
    }

    public static EquipNpcDialog Npc(InventoryLayout layout)
    {
        var dialog = new EquipNpcDialog();
        var panel = layout.AddPanel(dialog, Width, "wave_event_npc_2_name", out _);
        var middle = AddSlotRow(panel, dialog);
        CharacterPanel.AddSlots(middle, dialog.EquipSlots, "head", "chest", "legs", "boots");
        dialog.Figure = CharacterPanel.AddFigure(middle, out _);
        CharacterPanel.AddSlots(middle, dialog.EquipSlots, "weapon", "hands", "backpack", "quick");
        var pockets = panel.AddSection("ui_npc_pockets").AddRow(align: 0.5f);
        dialog.InventoryCells = [.. Enumerable.Range(0, 3).Select(_ => ItemCells.Cell(pockets))];
        return dialog;
    }

    static SceneObject AddSlotRow(SceneObject panel, OutfitDialog dialog)
    {
        var row = panel.AddRow(16).FillHeight();
        row.GetComponent<Row>()!.StretchesHeight = true;
        dialog.EquipSlots = row.AddComponent(new InventorySlotsController { Root = row });
        return row;
    }
}
