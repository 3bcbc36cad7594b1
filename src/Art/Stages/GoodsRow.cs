using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Lists;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Stages;

/// <summary>A list row with an item's icon, name, description and amount.</summary>
sealed class GoodsRow : InfinityBaseItemGeneric<InventoryStackView[]>
{
    public const float Height = 88;

    public required Image Picture { get; init; }

    public required CustomText Name { get; init; }

    public required CustomText Text { get; init; }

    public required CustomText Number { get; init; }

    public static SceneObject Build()
    {
        var row = SceneObject.Rectangle("row");
        (row.Rect.AnchorMin, row.Rect.AnchorMax) = (new Vector2(0, 1), Vector2.One);
        row.Rect.SizeDelta = new Vector2(0, Height);
        row.AddComponent(new Image { Sprite = Shapes.Panel(8), Color = Widgets.Raised.WithAlpha(0.5f) });
        var tile = ItemTiles.Tile(row, Height - 16);
        tile.Rect.Pin(new Vector2(0, 0.5f), new Vector2(8, 0), tile.Rect.Size);
        row.AddComponent(
            new GoodsRow
            {
                Picture = ItemTiles.Picture(tile, null),
                Name = Line(22, 52, 30, 80, Palette.Bone, TextAlignment.TopLeft),
                Text = Line(16, 6, 44, 16, Palette.Bone.WithAlpha(0.6f), TextAlignment.TopLeft),
                Number = Line(20, 52, 30, 16, Palette.Amber, TextAlignment.Top | TextAlignment.Right),
            }
        );
        return row;

        CustomText Line(float size, float bottom, float height, float right, Color color, TextAlignment alignment)
        {
            var line = SceneObject.Rectangle("line", row);
            line.Rect.Stretch(Height + 8, bottom, right, Height - bottom - height);
            return line.AddComponent(
                new CustomText
                {
                    FontSize = size,
                    Color = color,
                    Alignment = alignment,
                    Overflow = TextOverflow.Ellipsis,
                }
            );
        }
    }

    public override void Reload(int index)
    {
        base.Reload(index);
        var item = Collection[index % Collection.Length];
        Picture.Sprite = World.Assets.FindOrPlaceholder<Sprite>(item.Sprite);
        Name.Text = World.Texts.Translate(item.Name);
        Text.Text = World.Texts.Translate(item.Description);
        Number.Text = $"×{index + 1}";
    }
}
