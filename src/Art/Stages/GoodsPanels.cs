using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Kit;
using Emberhold.Client.Ui.Lists;
using Emberhold.Client.Ui.Prices;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Inventories.Rules;
using Emberhold.Game.Model.Inventories.Stacks;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Stages;

/// <summary>The things of the game on widgets: a long list of them, one that is made, and bags full of them.</summary>
static class GoodsPanels
{
    const string Icons = "Icons/Items/";

    /// <summary>Ten rows show a thousand things.</summary>
    public static InfinityScrollView<GoodsRow> AddList(SceneObject section)
    {
        var view = Widgets.Scroll(section);
        return view.Object.AddComponent(
            new InfinityScrollView<GoodsRow>
            {
                ScrollRect = view,
                Template = new Template("row", GoodsRow.Build),
                TopPadding = 0,
                ItemSize = GoodsRow.Height + 8,
                ItemGenerate = 12,
            }
        );
    }

    public static void Fill(InfinityScrollView<GoodsRow> list, GameManager game)
    {
        list.SetCollection(game, game.References.InventoryStackViews.Values.ToArray());
        list.Setup(1000);
    }

    /// <summary>A thing turns before the player makes it, above what it takes.</summary>
    public static DescriptionResourceCostsContainer AddCraft(SceneObject section, World world, string thing)
    {
        var picture = SceneObject.Rectangle("model", section);
        picture.AddComponent(new LayoutElement { PreferredHeight = 296 });
        picture.AddComponent(new Image { Texture = Photograph(world, thing), PreservesAspect = true });
        var name = Widgets.Text(section, "");
        name.Alignment = TextAlignment.Top | TextAlignment.Center;
        name.Object.AddComponent(new TermText { Term = $"ui_item_{thing}" });
        var costs = ItemTiles.Costs(section, most: 4);
        Widgets.Button(section, "Craft", isLoud: true).Interactable = false;
        return costs;
    }

    /// <summary>What the survivor has of it changes while he gathers.</summary>
    public static void ShowPrice(DescriptionResourceCostsContainer costs, GameManager game, string recipe) =>
        new InventoryStacksPriceView(
            game.Player!,
            (InventoryStacksPrice)game.References.Recipes[recipe].Price,
            costs
        ).Init();

    public static void AddBags(SceneObject section, GameManager game)
    {
        var bag = game.Player!.Character.Bag().AllCells();
        AddBag(section, "Backpack", [.. bag.Take(8).Select(cell => (cell.Stack?.Id, cell.Stack?.GetAmount() ?? 0))]);
        AddBag(section, "Chest", ("wood", 12), ("flint", 3), ("hide", 5), (null, 0));
    }

    static void AddBag(SceneObject section, string name, params (string? Thing, int Amount)[] things)
    {
        Widgets.Text(section, name, 18);
        var cells = SceneObject.Rectangle("bag", section);
        cells.AddComponent(
            new GridLayout
            {
                CellSize = new Vector2(68),
                Spacing = new Vector2(8),
                Columns = 4,
            }
        );
        foreach (var (thing, amount) in things)
        {
            var cell = ItemTiles.Tile(cells, 68);
            cell.AddComponent<ItemCell>();
            if (thing is not null)
                AddItem(cell, World.Current.Assets.FindOrStandIn<Sprite>(Icons + thing), amount);
        }
    }

    static void AddItem(SceneObject cell, Sprite sprite, int amount)
    {
        var item = ItemTiles.Picture(cell, sprite).Object;
        var label = Widgets.Text(item, amount > 1 ? $"{amount}" : "", 16);
        label.Rect.Stretch(0, -4, -2);
        label.Alignment = TextAlignment.Bottom | TextAlignment.Right;
        label.Outline = new TextOutline(Widgets.Sunken, 2);
    }

    /// <summary>Seen by a camera of its own.</summary>
    static RenderTexture Photograph(World world, string thing)
    {
        var place = world.Scene.Create("model");
        place.Transform.Position = new Vector3(0, -1000, 0);
        var model = world.Assets.FindOrStandIn<Template>(Icons + thing).Create(place);
        var box = model.GetComponent<MeshRenderer>()!.Mesh!.Bounds;
        var size = box.Size.Length();
        model.Transform.LocalPosition = -box.Center;
        var turning = new SceneObject("turning", place);
        model.SetParent(turning);
        turning.AddComponent<Turning>();
        var sun = new SceneObject("sun", place);
        sun.Transform.LocalAngles = new Vector3(35, 40, 0);
        sun.AddComponent<SunLight>();
        place.SetLayer(Layers.Interface, withChildren: true);

        var texture = new RenderTexture("model", 592, 592, samples: 4);
        var eye = new SceneObject("eye", place);
        eye.Transform.LocalPosition = new Vector3(0, size * 0.5f, -size * 1.5f);
        eye.Transform.LookAt(place.Transform.Position);
        eye.AddComponent(
            new Camera
            {
                Target = texture,
                Mask = Layers.Mask(Layers.Interface),
                Backdrop = Backdrop.Color,
                Background = Color.Clear,
                FieldOfView = 36,
            }
        );
        return texture;
    }

    sealed class Turning : Component, IUpdate
    {
        public void Update() => Transform.LocalAngles = new Vector3(0, (float)World.Time.Now * 40, 0);
    }

    /// <summary>A thing, what it is and how many of it there are.</summary>
    public sealed class GoodsRow : InfinityBaseItemGeneric<InventoryStackView[]>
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
                        Overflow = TextOverflow.Dots,
                    }
                );
            }
        }

        public override void Reload(int index)
        {
            base.Reload(index);
            var thing = Collection[index % Collection.Length];
            Picture.Sprite = World.Assets.FindOrStandIn<Sprite>(thing.Sprite);
            Name.Text = World.Texts.Translate(thing.Name);
            Text.Text = World.Texts.Translate(thing.Description);
            Number.Text = $"×{index + 1}";
        }
    }

    /// <summary>Gives its item to the cell on which it is let go, and takes what lies there.</summary>
    sealed class ItemCell : Component, IBeginDrag, IDrag, IEndDrag, IDrop
    {
        SceneObject? dragged;

        public void BeginDrag(PointerEvent e)
        {
            dragged = Item;
            // Above everything while it is carried.
            if (dragged is null || Canvas.Above(Object) is not { } canvas)
                return;
            dragged.SetParent(canvas.Object);
            dragged.Rect.Pin(new Vector2(0.5f), default, Object.Rect.Size * 0.8f);
        }

        public void Drag(PointerEvent e) => dragged?.Transform.Position = World.Interface.ScreenToWorld(e.Position);

        public void Drop(PointerEvent e)
        {
            if (e.Dragged?.GetComponent<ItemCell>() is not { dragged: { } given } source)
                return;
            if (Item is { } taken)
                source.Take(taken);
            Take(given);
            source.dragged = null;
        }

        public void EndDrag(PointerEvent e)
        {
            if (dragged is not null)
                Take(dragged);
            dragged = null;
        }

        SceneObject? Item => Object.Children.Count > 0 ? Object.Children[0] : null;

        void Take(SceneObject item)
        {
            item.SetParent(Object);
            item.Rect.Stretch(6, 6, 6, 6);
        }
    }
}
