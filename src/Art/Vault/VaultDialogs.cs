/*
 * Builds two dialogs in code: the panel that chooses a floor of the lift, and the trade window
 * with three offers. Each public method creates its controller first, wraps a DialogWindow around
 * it, and fills the controller's fields and lists with the widgets it adds. The private methods
 * build one row or one card. The order in which entries are added carries meaning, because the
 * controllers receive plain lists without any keys.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Client.Ui.Vault;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Vault;

/// <summary>Layouts of the lift's panel and the Keeper's offers.</summary>
static class VaultDialogs
{
    public static LiftDialogController Lift()
    {
        // The window is built around the controller, so the controller has to exist first; its
        // labels and buttons are filled in as they are made.
        var dialog = new LiftDialogController { CodeLocationId = "seed_vault" };
        var window = new DialogWindow(dialog, DialogIcons.Up);
        window.AddTitle("ui_lift_caption");
        dialog.CardLabel = window.AddText();
        var shaft = window.Panel.AddColumn(10);
        // The index turned negative is the number on the button: gatehouse 0, stores -1, nursery
        // -2, root_hall -3. The buttons enter FloorButtons from top to bottom, so the array has to
        // list the floors in that order.
        foreach (var (level, floor) in ((string[])["gatehouse", "stores", "nursery", "root_hall"]).Index())
            dialog.FloorButtons.Add(AddFloor(shaft, -level, floor));
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        return dialog;
    }

    /// <summary>The products are in the order of the offers of the action "trade_with_keeper".</summary>
    public static LaboratoryChestNpcDialogController Keeper()
    {
        var dialog = new LaboratoryChestNpcDialogController();
        var window = new DialogWindow(dialog, DialogIcons.Survivor, DialogWindow.Wide);
        window.AddTitle("ui_avatar_keeper");
        dialog.CaptionLabel = window.AddText();
        var offers = window.Panel.AddRow(16, align: 0.5f);
        // One card per product, added from left to right. Reordering the ids would set a picture
        // beside the price of another offer.
        foreach (var id in (string[])["masterwork_bow", "masterwork_scattergun", "masterwork_mortar"])
            AddOffer(dialog, offers, id);
        dialog.CancelButton = window.AddButton("ui_keeper_leave");
        window.AddConfirm("ui_inventory_trader_trede_button");
        return dialog;
    }

    static LiftButtonController AddFloor(SceneObject shaft, int level, string floor)
    {
        var row = shaft.AddRow(16).Sized(height: 72);
        // AddRow supplies the Row component, so the lookup cannot come back empty here.
        row.GetComponent<Row>()!.Padding = new Edges(20, 0, 20, 0);
        row.Paint(Widgets.Raised).IsPointerTarget = true;
        var number = row.AddText((TextStyle.Number with { Color = Palette.Amber }).Centered);
        number.Text = $"{level}";
        number.Object.Sized(width: 40);
        row.AddText(TextStyle.Heading, $"ui_lift_floor_{floor}").Object.FillWidth();
        row.Guided($"ui_lift_vault_{floor}");
        // Floating, so that the shadow lies over the row and takes no place among its texts. It is
        // added after number and name but before the lock and the mark of the current floor, which
        // are created inside the initializer below.
        var shadow = row.AddArea("shadow").Floating();
        shadow.Paint(Widgets.Sunken.WithAlpha(0.62f));
        // The initializer runs from top to bottom before the controller is attached, so the
        // button, the lock and the mark already exist when AddComponent receives it.
        return row.AddComponent(
            new LiftButtonController
            {
                Button = row.AddComponent<Button>(),
                ShadowObject = shadow,
                DisableObject = row.AddIcon(KitIcons.Lock, 30, KitColors.Warning).Object,
                CurrentObject = row.AddText(TextStyle.Label with { Color = Palette.Amber }, "ui_lift_here").Object,
            }
        );
    }

    /// <summary>
    /// The item id feeds three lookups: the tooltip, the picture and the name. For "masterwork_bow"
    /// these are the id itself, "Icons/Items/masterwork_bow" and "ui_item_masterwork_bow", so a new
    /// product needs all three.
    /// </summary>
    static void AddOffer(LaboratoryChestNpcDialogController dialog, SceneObject offers, string itemId)
    {
        var card = offers.AddColumn(8).Sized(width: 256);
        card.GetComponent<Column>()!.Padding = new Edges(12);
        card.Paint(Widgets.Sunken.WithAlpha(0.4f));
        var frame = card.AddArea("frame").Floating().Paint(Shapes.Frame(8, 2), Color.Clear);
        var tile = ItemTiles.Tile(card.AddRow(align: 0.5f), 150);
        tile.AddComponent(new ItemTooltipTrigger { ItemId = itemId });
        // Reads the assets of the current world, so a world has to be running when the dialog is
        // built.
        var picture = ItemTiles.Picture(tile, World.Current.Assets.Find<Sprite>($"Icons/Items/{itemId}"));
        var padlock = tile.AddPinned("lock", Vector2.One, -10, -10, 32, 32).Floating();
        padlock.Paint(KitIcons.Lock, Palette.Amber.WithAlpha(0.8f));
        card.AddText(TextStyle.Label.Centered, $"ui_item_{itemId}").Shrinking().Object.Sized(height: 30);
        // Asks for one pay item per card. PayItems and ProductItems are filled in the same call,
        // so the two lists keep the order of the cards.
        dialog.PayItems.AddRange(ItemTiles.PayItems(card, 1));
        // Frame and padlock follow one state of the card. The flags of ShownIn go by the order of
        // the states in Tints, so false, false, true shows the padlock only for "locked", where
        // the frame is clear. Adding a state means adding a flag at the same position.
        dialog.ProductItems.Add(
            card.AddComponent(
                new LaboratoryChestNpcProductItemController
                {
                    ProductImage = picture,
                    States = card.AddComponent(
                        new StateGroup
                        {
                            Elements =
                            [
                                frame.Tints(
                                    ("too dear", Palette.Stone),
                                    ("available", Palette.Amber),
                                    ("locked", Color.Clear)
                                ),
                                padlock.ShownIn(card, false, false, true),
                            ],
                        }
                    ),
                }
            )
        );
    }
}
