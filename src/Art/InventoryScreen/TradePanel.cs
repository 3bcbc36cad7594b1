using Emberhold.Art.Kit;
using Emberhold.Client.Ui.InventoryScreen.Trading;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.InventoryScreen;

/// <summary>Layout of the trade dialog: the trader's greeting, the counter and the goods on offer.</summary>
static class TradePanel
{
    const int MaxPriceItems = 4;

    public static TradeDialog Build(InventoryLayout layout)
    {
        var dialog = new TradeDialog();
        var panel = layout.AddPanel(dialog, 680, "ui_trade_title", out _);
        var speech = panel.AddRow(20).Sized(height: 128);
        speech.AddIcon(HudIcons.Get("Talk"), 56, Palette.Amber);
        dialog.TraderMessageLabel = speech.AddText(TextStyle.Label with { Size = 23, Wraps = true });
        dialog.TraderMessageLabel.Object.FillWidth();

        var counter = panel.AddSection("ui_trade_price").AddRow(16, align: 0.5f);
        dialog.PriceSlots = [.. Enumerable.Range(0, MaxPriceItems).Select(_ => AddSlot(counter))];

        var offer = dialog.OfferRoot = panel.AddColumn().FillHeight().AddSection("ui_trade_product").FillHeight();
        var product = offer.AddRow(24, align: 0.5f).FillHeight();
        dialog.Product = ItemTiles.Amount(product, 176);
        var texts = product.AddColumn().Sized(width: 280);
        dialog.ProductNameLabel = texts.AddText(TextStyle.Heading with { Wraps = true });
        var limit = texts.AddRow();
        limit.AddText(TextStyle.Caption with { Size = 20 }, "ui_trade_limit");
        dialog.TradeLimitLabel = limit.AddText(TextStyle.Label);

        dialog.TradeButton = panel.AddRow().AddButton("ui_trade_button", isPrimary: true, binding: "submit_button");
        return dialog;
    }

    static TradeSlot AddSlot(SceneObject counter)
    {
        var entry = counter.AddStack(6);
        var cell = ItemCells.Cell(entry);
        var amount = entry.AddText(TextStyle.Label.Centered);
        amount.HasMarkup = true;
        amount.Object.Sized(ItemCells.Size, 28);
        return new TradeSlot(entry, cell, ItemCells.Ghost(cell), amount);
    }
}
