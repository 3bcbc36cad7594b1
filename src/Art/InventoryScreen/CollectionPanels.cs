/*
 * Builds the collection dialog and the bunker dialog on a common base. AddBoard makes the panel
 * with its title, description, item slots and finalize button, and returns the empty area above
 * them. Collection fills that area with a blueprint picture, Bunker with a rendered fuse box and
 * two access labels. The fuse lamps are flat icons placed by projecting their positions through
 * the fuse box camera, so camera and lamp numbers must change together.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Vault;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.InventoryScreen.Collections;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.InventoryScreen;

/// <summary>Layouts of the screens that take items for a building site or a door.</summary>
static class CollectionPanels
{
    /// <summary>
    /// The number of slots built in advance, and so the most items a dialog can show. Six slots of
    /// 96 with five gaps of 14 take 646 of the panel's 760.
    /// </summary>
    const int MaxItems = 6;
    const float SlotSize = 96;

    public static CollectionDialog Collection(InventoryLayout layout)
    {
        var dialog = new CollectionDialog();
        var board = AddBoard(layout, dialog);
        dialog.BlueprintBack = board.Paint(KitColors.Showcase);
        dialog.BlueprintIcon = DetailPanels.Showpiece(board.AddRow(align: 0.5f), 330);
        return dialog;
    }

    /// <summary>
    /// The fuse and lamp lists have the same order, so one index names a fuse and its lamp.
    /// </summary>
    public static BunkerDialog Bunker(InventoryLayout layout)
    {
        var dialog = new BunkerDialog();
        var board = AddBoard(layout, dialog);
        board.Paint(KitColors.Showcase);
        board.GetComponent<Column>()!.Spacing = 12;
        (dialog.FittedItems, dialog.Lights) = AddFuseBox(board);
        dialog.AccessDeniedLabel = board
            .AddText(TextStyle.Title with { Color = KitColors.Warning }, "ui_bunker_access_denied")
            .Object;
        dialog.AccessGrantedLabel = board
            .AddText(TextStyle.Title with { Color = KitColors.Leaf }, "ui_bunker_access_granted")
            .Object;
        return dialog;
    }

    /// <summary>Shows the Vault's fuse box from the front, and returns its fuses and lamps.</summary>
    static (List<SceneObject> Fuses, List<Image> Lamps) AddFuseBox(SceneObject board)
    {
        const float viewHeight = 320;
        // Distance from the camera to the plane z = -0.28, on which the lamps are projected. The
        // visible height there is 2 * distance * tan(half the field of view). With a field of view
        // of 60 degrees, for example, that is about 3.18 metres, and a view 320 high gives about
        // 101 units per metre.
        const float distance = 2.75f;
        const float eyeHeight = 1.46f;
        var place = SceneObject.Rectangle("fuse box", board).Sized(704, viewHeight);
        place.AddArea("light").Paint(Gradients.Glow, Palette.DuskLow.WithAlpha(0.42f));
        var view = Widgets.Model(place);
        view.Rect.Stretch();
        // The lamp positions below are relative to this point: they add 0.2 to x and subtract
        // eyeHeight from the height. Moving the camera sideways means changing both places.
        view.Camera.Transform.SetLocalPose(new Vector3(-0.2f, eyeHeight, -distance - 0.28f), Quaternion.Identity);
        view.ModelRoot.AddMesh(TemplateParts.Shared("fuse box", VaultModels.FuseBox));
        // The lamps are drawn over the picture, at their place on the box.
        var unitsPerMetre = viewHeight / (2 * distance * MathF.Tan(view.Camera.FieldOfView * MathF.PI / 360));
        var (fuses, lamps) = (new List<SceneObject>(), new List<Image>());
        for (var i = 0; i < VaultModels.FuseCount; i++)
        {
            // The lambda captures index, a fresh variable in each pass; the loop variable is
            // shared by all passes, so a mesh built later would see its final value. Fuse 1 is at
            // x = 0 in the model, which is 0.2 to the right of the camera.
            var (index, x) = (i, (i - 1) * VaultModels.FuseSpacing + 0.2f);
            var fuse = TemplateParts.Shared($"fitted fuse {i}", mesh => VaultModels.FittedFuse(mesh, index));
            fuses.Add(view.ModelRoot.AddMesh(fuse).Object);
            var lamp = place.AddIcon(Shapes.Disc, 26);
            // An offset from the centre of the picture, scaled from metres to interface units.
            lamp.Rect.AnchoredPosition = new Vector2(x, VaultModels.LampHeight - eyeHeight) * unitsPerMetre;
            lamps.Add(lamp);
        }
        return (fuses, lamps);
    }

    /// <summary>Builds the shared panel and returns the free area at its top.</summary>
    static SceneObject AddBoard(InventoryLayout layout, BaseCollectionDialog dialog)
    {
        // The empty title makes AddPanel create a label for the dialog to fill. Only a null term
        // gives a null title, so the assertion on the next line holds.
        var panel = layout.AddPanel(dialog, 760, "", out var title);
        dialog.TitleLabel = title!;
        // Added first to be on top, and stretched to take the height that the parts below leave
        // free.
        var board = panel.AddStack(32).FillHeight();
        dialog.DescriptionLabel = panel.AddText((TextStyle.Paragraph with { Size = 21 }).Centered);
        var slots = panel.AddSection("ui_collection_drag_hint").AddRow(14, align: 0.5f);
        dialog.Items = [.. Enumerable.Range(0, MaxItems).Select(_ => AddSlot(slots))];
        dialog.FinalizeButton = panel
            .AddRow()
            .AddButton("ui_inventory_collection_finilize_button", isPrimary: true, binding: "submit_button");
        return board;
    }

    /// <summary>
    /// Makes one hidden slot with a tile and a count under it. The highlight is added before the
    /// picture and so lies behind it.
    /// </summary>
    static CollectionItemController AddSlot(SceneObject row)
    {
        var slot = row.AddStack(4).Hidden();
        var tile = ItemTiles.Tile(slot, SlotSize);
        var highlight = tile.AddArea("highlight");
        highlight.Paint(Shapes.Frame(8, 3), Palette.Amber);
        var icon = ItemTiles.Picture(tile, null);
        var count = slot.AddText(TextStyle.Label);
        count.HasMarkup = true;
        // The scale animation is on the icon's object, so the icon shrinks from 1.35 to its normal
        // size while tile, highlight and count stay still.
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
