using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.InventoryScreen.Collections;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.InventoryScreen;

/// <summary>Layouts of the screens that take items for a building site or a door.</summary>
static class CollectionPanels
{
    const int MaxItems = 6;
    const float SlotSize = 96;
    const int LightCount = 5;

    public static CollectionDialog Collection(InventoryLayout layout)
    {
        var dialog = new CollectionDialog();
        var board = AddBoard(layout, dialog);
        dialog.BlueprintBack = board.Paint(Color.FromHex("#27364A"));
        dialog.BlueprintIcon = DetailPanels.Showpiece(board.AddRow(align: 0.5f), 330);
        return dialog;
    }

    public static BunkerDialog Bunker(InventoryLayout layout)
    {
        var dialog = new BunkerDialog();
        var board = AddBoard(layout, dialog);
        board.Paint(Widgets.Sunken);
        board.AddIcon(DialogIcons.Door, 130, Palette.Stone);
        var lights = board.AddRow(28, align: 0.5f);
        dialog.Lights = [.. Enumerable.Range(0, LightCount).Select(_ => lights.AddIcon(Shapes.Disc, 44))];
        dialog.AccessDeniedLabel = board
            .AddText(TextStyle.Title with { Color = KitColors.Warning }, "ui_bunker_access_denied")
            .Object;
        dialog.AccessGrantedLabel = board
            .AddText(TextStyle.Title with { Color = KitColors.Leaf }, "ui_bunker_access_granted")
            .Object;
        return dialog;
    }

    /// <summary>Builds the shared panel and returns the free area at its top.</summary>
    static SceneObject AddBoard(InventoryLayout layout, BaseCollectionDialog dialog)
    {
        var panel = layout.AddPanel(dialog, 760, "", out var title);
        dialog.TitleLabel = title!;
        var board = panel.AddStack(32).FillHeight();
        dialog.DescriptionLabel = panel.AddText((TextStyle.Paragraph with { Size = 21 }).Centered);
        var slots = panel.AddSection("ui_collection_drag_hint").AddRow(14, align: 0.5f);
        dialog.Items = [.. Enumerable.Range(0, MaxItems).Select(_ => AddSlot(slots))];
        dialog.FinalizeButton = panel.AddRow().AddButton("ui_inventory_collection_finilize_button", isPrimary: true);
        return board;
    }

    static CollectionItemController AddSlot(SceneObject row)
    {
        var slot = row.AddStack(4).Hidden();
        var tile = ItemTiles.Tile(slot, SlotSize);
        var highlight = tile.AddArea("highlight");
        highlight.Paint(Shapes.Frame(8, 3), Palette.Amber);
        var icon = ItemTiles.Picture(tile, null);
        var count = slot.AddText(TextStyle.Label);
        count.HasMarkup = true;
        return slot.AddComponent(
            new CollectionItemController
            {
                ItemIcon = icon,
                Highlight = highlight,
                CountLabel = count,
                Tooltip = tile.AddComponent<ItemTooltipTrigger>(),
                ScaleAnimation = icon.Object.AddComponent(
                    new ScaleAnimation
                    {
                        From = new Vector3(1.35f),
                        To = Vector3.One,
                        Duration = 0.25f,
                    }
                ),
            }
        );
    }
}
