using System.Numerics;
using Emberhold.Client.Ui.Kit;
using Emberhold.Client.Ui.Prices;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>Dark square tiles that show items in inventories, lists and prices.</summary>
static class ItemTiles
{
    static readonly Sprite Square = Shapes.Panel(8);

    public static SceneObject Tile(SceneObject parent, float size)
    {
        var tile = SceneObject.Rectangle("tile", parent);
        tile.Rect.Size = new Vector2(size);
        tile.AddComponent(new Image { Sprite = Square, Color = Widgets.Sunken });
        tile.AddComponent(new LayoutElement { PreferredWidth = size, PreferredHeight = size });
        return tile;
    }

    public static Image Picture(SceneObject tile, Sprite? sprite)
    {
        var picture = SceneObject.Rectangle("picture", tile);
        picture.Rect.Stretch(6, 6, 6, 6);
        return picture.AddComponent(
            new Image
            {
                Sprite = sprite,
                PreservesAspect = true,
                IsPointerTarget = false,
            }
        );
    }

    /// <summary>A price row: one tile per item, with the owned and required amounts below.</summary>
    /// <param name="maxItems">Maximum number of different items in a price.</param>
    public static DescriptionResourceCostsContainer Costs(SceneObject parent, int maxItems)
    {
        var row = SceneObject.Rectangle("costs", parent);
        row.AddComponent(new Row { Spacing = 8 });
        return row.AddComponent(
            new DescriptionResourceCostsContainer { Items = [.. Enumerable.Range(0, maxItems).Select(_ => Cost(row))] }
        );
    }

    static DescriptionResourceCostController Cost(SceneObject row)
    {
        const float Size = 72;
        var entry = SceneObject.Rectangle("cost", row);
        entry.AddComponent(new Column { Spacing = 4, Alignment = new Vector2(0.5f, 1) });
        var picture = Picture(Tile(entry, Size), null);
        // The controller resets the image to the icon's native size, so it is scaled instead.
        picture.Rect.Pin(new Vector2(0.5f), default, default).LocalScale = new Vector3(0.625f);
        var amounts = SceneObject.Rectangle("amounts", entry);
        amounts.AddComponent<Row>();
        return entry.AddComponent(
            new DescriptionResourceCostController
            {
                Image = picture,
                CurrentAmountLabel = Number(Palette.Bone),
                NotEnoughAmountLabel = Number(Color.FromHex("#E88A6A")),
                NeedAmountLabel = Number(Palette.Stone),
            }
        );

        CustomText Number(Color color) =>
            SceneObject
                .Rectangle("number", amounts)
                .AddComponent(
                    new CustomText
                    {
                        FontSize = 20,
                        Color = color,
                        Wraps = false,
                        IsPointerTarget = false,
                    }
                );
    }
}
