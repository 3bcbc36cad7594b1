/*
 * Lays out the dialogs in which the player confirms a deletion, a payment or a reset, or learns of
 * a new recipe. Each public method wraps a controller in a DialogWindow, adds the content from top
 * to bottom and returns the controller. Texts with a term are fixed here, while those created
 * without one are stored in the controller, which has to fill them. Dialogs with a currency price
 * share AddPrice, and those that cost items take their tiles from ItemTiles.
 */
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Confirmations;
using Emberhold.Client.Ui.InventoryScreen.Loot;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Dialogs;

/// <summary>Layouts of the modal dialogs that confirm spending or destroying something.</summary>
static class ItemDialogs
{
    /// <summary>
    /// The tiles are created up front, so this caps how many different items a price can show.
    /// </summary>
    const int MaxPriceItems = 5;
    /// <summary>
    /// Caps how many colours the dialog can offer, since the swatches are also created up front.
    /// </summary>
    const int MaxChestColors = 8;

    public static ConfirmDeleteDialog ConfirmDelete()
    {
        var dialog = new ConfirmDeleteDialog();
        var window = new DialogWindow(dialog, KitIcons.Trash);
        dialog.QuestionLabel = window.AddTitle();
        window.AddText("ui_delete_dialog_text");
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        window.AddConfirm("ui_inventory_delete_button");
        return dialog;
    }

    /// <summary>
    /// There is nothing to decline, so the only button is the confirming one. The icon has no
    /// sprite until the controller sets it.
    /// </summary>
    public static ConfirmRecipeLearnedDialog RecipeLearned()
    {
        var dialog = new ConfirmRecipeLearnedDialog();
        var window = new DialogWindow(dialog, KitIcons.Book);
        dialog.Icon = window.Panel.AddRow(align: 0.5f).AddIcon(null, 160);
        dialog.ItemName = window.AddTitle();
        dialog.ItemDescription = window.AddText();
        window.AddConfirm("ui_button_ok");
        return dialog;
    }

    /// <param name="subject">Selects the terms ui_{subject}_dialog_caption, _text and _confirm.</param>
    public static T SpendItem<T>(T dialog, string subject, Sprite icon)
        where T : SpendItemDialog
    {
        var window = new DialogWindow(dialog, icon);
        window.AddTitle($"ui_{subject}_dialog_caption");
        window.AddText($"ui_{subject}_dialog_text");
        // One tile is requested, so the first element is the whole price.
        dialog.Price = ItemTiles.PayItems(window.Panel, 1)[0];
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        window.AddConfirm($"ui_{subject}_dialog_confirm");
        return dialog;
    }

    /// <summary>
    /// Title, description and confirm caption all come from the controller, which lets this layout
    /// serve both action stacks and object repairs.
    /// </summary>
    public static T PayWithItems<T>(T dialog)
        where T : PayWithItemsDialog
    {
        var window = new DialogWindow(dialog, KitIcons.Hammer);
        dialog.CaptionLabel = window.AddTitle();
        dialog.DescriptionLabel = window.AddText();
        dialog.PayItems = ItemTiles.PayItems(window.Panel, MaxPriceItems);
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        dialog.OkButtonLabel = window.AddConfirm();
        return dialog;
    }

    public static ConfirmResetDialog ConfirmReset()
    {
        var dialog = new ConfirmResetDialog();
        var window = new DialogWindow(dialog, KitIcons.Gem);
        dialog.QuestionLabel = window.AddTitle();
        // The returned caption is not needed, because the term already supplies its text.
        AddPrice(window, dialog, "ui_confirm_button");
        return dialog;
    }

    public static ResetEnergyDialog ResetEnergy()
    {
        var dialog = new ResetEnergyDialog();
        var window = new DialogWindow(dialog, ScreenIcons.Bolt);
        dialog.QuestionLabel = window.AddTitle();
        // Placed directly in the panel, so it stands on its own above the price instead of sharing
        // the row with cancel and confirm.
        dialog.AdsButton = Widgets.Button(window.Panel, "");
        dialog.AdsButtonAmount = dialog.AdsButton.SetCaption();
        AddPrice(window, dialog, "ui_confirm_button");
        return dialog;
    }

    public static ConfirmDonateDialog ConfirmDonate()
    {
        var dialog = new ConfirmDonateDialog();
        var window = new DialogWindow(dialog, KitIcons.Gem);
        dialog.CaptionLabel = window.AddTitle();
        dialog.QuestionLabel = window.AddText();
        // No term is passed, so the controller has to set the caption of the paying button through
        // PayLabel.
        dialog.PayLabel = AddPrice(window, dialog);
        return dialog;
    }

    public static ChestRecoloringDialog ChestRecoloring()
    {
        var dialog = new ChestRecoloringDialog();
        var window = new DialogWindow(dialog, KitIcons.Brush, DialogWindow.Medium);
        window.AddTitle("ui_chest_paint_caption");
        var swatches = window.Panel.AddRow(align: 0.5f);
        // The collection expression runs the query at once, so the eight swatches exist, in row
        // order, before the cost area is added below them.
        dialog.Colors = [.. Enumerable.Range(0, MaxChestColors).Select(_ => AddSwatch(swatches))];
        // The hint and the paint price share this area of fixed height, so showing one in place of
        // the other does not resize the window.
        var area = SceneObject.Rectangle("cost", window.Panel).Sized(height: 128);
        dialog.NotifyLabel = area.AddText(
            TextStyle.Paragraph with
            {
                Alignment = TextAlignment.Centered,
            },
            "ui_chest_paint_hint"
        ).Object;
        dialog.NotifyLabel.Rect.Stretch();
        dialog.CostRoot = area.AddArea("paints").AsColumn(0, padding: 4);
        dialog.PricePaintList = ItemTiles.PayItems(dialog.CostRoot, MaxPriceItems);
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        window.AddConfirm("ui_chest_paint_button");
        return dialog;
    }

    /// <summary>
    /// The disc of 54 in a cell of 68 leaves (68 - 54) / 2 = 7 units on each side, where the
    /// highlight ring shows around it.
    /// </summary>
    static ChestColorButton AddSwatch(SceneObject row)
    {
        var swatch = SceneObject.Rectangle("swatch", row).Sized(68, 68);
        var highlight = swatch.AddArea("highlight");
        highlight.AddRing(68, 3, Palette.Amber);
        var disc = swatch.AddIcon(Shapes.Disc, 54);
        // The button sits on the disc, which has to be a pointer target to receive presses.
        disc.IsPointerTarget = true;
        var button = disc.Object.AddComponent<Button>();
        return swatch.AddComponent(new ChestColorButton(button) { ButtonBack = disc, ButtonHighlight = highlight });
    }

    /// <summary>Adds the price, the balance and the buttons, and returns the caption of the one that confirms.</summary>
    static CustomText AddPrice(DialogWindow window, PaidConfirmDialog dialog, string confirmTerm = "")
    {
        // The upper row shows the price and the lower one the balance, the latter behind a fixed
        // term. Both amounts are labels for the controller to fill.
        var price = window.Panel.AddRow(12, align: 0.5f);
        price.AddCurrencyIcon(52);
        dialog.AmountLabel = price.AddText(TextStyle.Title);
        var balance = window.Panel.AddRow(align: 0.5f);
        balance.AddText(TextStyle.Caption, "ui_paid_dialog_balance");
        dialog.DonateAmountLabel = balance.AddText(TextStyle.Caption);
        // Stored as an object rather than as a text, because its wording is fixed and the
        // controller only needs to show or hide it.
        dialog.ShortageHint = window.AddText("ui_paid_dialog_shortage", 20).Object;
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        return window.AddConfirm(confirmTerm);
    }
}
