using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Shop;
using Emberhold.Art.Vault;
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

    public static CollectionDialog Collection(InventoryLayout layout)
    {
        var dialog = new CollectionDialog();
        var board = AddBoard(layout, dialog);
        dialog.BlueprintBack = board.Paint(ShopCells.Backdrop);
        dialog.BlueprintIcon = DetailPanels.Showpiece(board.AddRow(align: 0.5f), 330);
        return dialog;
    }

    public static BunkerDialog Bunker(InventoryLayout layout)
    {
        var dialog = new BunkerDialog();
        var board = AddBoard(layout, dialog);
        board.Paint(ShopCells.Backdrop);
        board.GetComponent<Column>()!.Spacing = 12;
        dialog.FittedItems = AddFuseBox(SceneObject.Rectangle("fuse box", board).Sized(700, 296));
        var lights = board.AddRow(20, align: 0.5f);
        dialog.Lights = [.. Enumerable.Range(0, VaultModels.FuseCount).Select(_ => AddLamp(lights))];
        dialog.AccessDeniedLabel = board
            .AddText(TextStyle.Title with { Color = KitColors.Warning }, "ui_bunker_access_denied")
            .Object;
        dialog.AccessGrantedLabel = board
            .AddText(TextStyle.Title with { Color = KitColors.Leaf }, "ui_bunker_access_granted")
            .Object;
        return dialog;
    }

    /// <summary>Shows the Vault's fuse box from the front, and returns its fuses.</summary>
    static List<SceneObject> AddFuseBox(SceneObject place)
    {
        place.AddArea("light").Paint(ShopCells.Glow, Palette.DuskLow.WithAlpha(0.42f));
        var view = Widgets.Model(place);
        view.Rect.Stretch();
        view.Camera.Transform.SetLocalPose(new Vector3(-0.55f, 1.62f, -3.5f), Angles.ToRotation(6, 9, 0));
        view.ModelRoot.AddMesh(TemplateParts.Shared("fuse box", VaultModels.FuseBox));
        return
        [
            .. Enumerable
                .Range(0, VaultModels.FuseCount)
                .Select(i =>
                    view.ModelRoot.AddMesh(
                        TemplateParts.Shared($"fitted fuse {i}", mesh => VaultModels.FittedFuse(mesh, i))
                    ).Object
                ),
        ];
    }

    static Image AddLamp(SceneObject row) =>
        row.AddIcon(Shapes.Disc, 36, Palette.Stone).Object.AddIcon(Shapes.Disc, 28);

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
