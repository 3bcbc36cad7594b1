/*
 * Builds item tiles and the price rows made of them. Tile gives the dark square and Picture the
 * image on it; Amount, Cost and PayItem combine these with labels and a tooltip, then attach the
 * view or controller that fills them in later. Costs and PayItems create a fixed number of entries
 * up front, so the caller must choose a maximum that covers its largest price.
 */
using System.Numerics;
using Emberhold.Client.Ui.Prices;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>Dark square tiles that show items in lists and prices.</summary>
static class ItemTiles
{
    const float PriceTileSize = 88;

    public static SceneObject Tile(SceneObject parent, float size)
    {
        var tile = SceneObject.Rectangle("tile", parent).Sized(size, size);
        tile.Rect.Size = new Vector2(size);
        // The tile takes the pointer for the tooltip trigger that is put on it, while Picture lets
        // the pointer through.
        tile.Paint(Widgets.Sunken).IsPointerTarget = true;
        return tile;
    }

    /// <summary>
    /// The sprite may be null when a view sets it later. Grid cells use this as well, so a change
    /// here also affects them.
    /// </summary>
    public static Image Picture(SceneObject tile, Sprite? sprite) =>
        tile.AddArea("picture", 6)
            .AddComponent(
                new Image
                {
                    Sprite = sprite,
                    PreservesAspect = true,
                    IsPointerTarget = false,
                }
            );

    /// <summary>A tile with a fixed amount of an item.</summary>
    public static ItemAmountView Amount(SceneObject parent, float size)
    {
        var tile = Tile(parent, size);
        var view = new ItemAmountView
        {
            Icon = Picture(tile, null),
            CountLabel = ItemCells.CountLabel(tile),
            Tooltip = tile.AddComponent<ItemTooltipTrigger>(),
        };
        // CountLabel returns a hidden label, but an amount tile shows its number from the start.
        view.CountLabel.Object.Active = true;
        return tile.AddComponent(view);
    }

    /// <summary>A price row that follows the inventory: one tile per item, with the owned and required amounts below.</summary>
    /// <param name="maxItems">Maximum number of different items in a price.</param>
    public static DescriptionResourceCostsContainer Costs(SceneObject parent, int maxItems)
    {
        var row = parent.AddRow(12, align: 0.5f);
        return row.AddComponent(
            new DescriptionResourceCostsContainer { Items = [.. Enumerable.Range(0, maxItems).Select(_ => Cost(row))] }
        );
    }

    /// <summary>A price row for a confirmation, filled once by its dialog.</summary>
    public static List<ActionStackPayItemController> PayItems(SceneObject parent, int maxItems)
    {
        // Returns the entries themselves, in order from the start of the row, without a container
        // component to update them.
        var row = parent.AddRow(12, align: 0.5f);
        return [.. Enumerable.Range(0, maxItems).Select(_ => PayItem(row))];
    }

    static ActionStackPayItemController PayItem(SceneObject row)
    {
        var entry = row.AddStack(4);
        var tile = Tile(entry, PriceTileSize);
        var progress = entry.AddText(TextStyle.Label);
        // One label holds the whole progress text, so differences in colour within it have to come
        // from markup.
        progress.HasMarkup = true;
        return entry.AddComponent(
            new ActionStackPayItemController
            {
                Root = entry,
                Image = Picture(tile, null),
                Tooltip = tile.AddComponent<ItemTooltipTrigger>(),
                ProgressText = progress,
            }
        );
    }

    static DescriptionResourceCostController Cost(SceneObject row)
    {
        var entry = row.AddStack(4);
        var tile = Tile(entry, PriceTileSize);
        // Three labels, because each amount has its own colour. Without spacing they read as one
        // continuous text, and the controller can show the owned amount in either the normal or
        // the warning label.
        var amounts = entry.AddRow(0);
        return entry.AddComponent(
            new DescriptionResourceCostController
            {
                Image = Picture(tile, null),
                Tooltip = tile.AddComponent<ItemTooltipTrigger>(),
                CurrentAmountLabel = amounts.AddText(TextStyle.Label),
                NotEnoughAmountLabel = amounts.AddText(TextStyle.Label with { Color = KitColors.Warning }),
                NeedAmountLabel = amounts.AddText(TextStyle.Label with { Color = TextStyle.Caption.Color }),
            }
        );
    }
}
