using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.App;
using Emberhold.Client.Common.Lists;
using Emberhold.Client.Ui.Prices;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Stages;

/// <summary>Item widgets for the widgets stage: a virtualised list, a crafting preview and two inventories.</summary>
static class GoodsPanels
{
    const string Icons = "Icons/Items/";

    /// <summary>Adds a virtualised list that recycles a dozen rows.</summary>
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

    /// <summary>Adds a rotating item model above its price.</summary>
    public static DescriptionResourceCostsContainer AddCraft(SceneObject section, World world, string item)
    {
        AddModel(section, world.Assets.FindOrPlaceholder<Template>(Icons + item));
        var name = Widgets.Text(section, "");
        name.Alignment = TextAlignment.Top | TextAlignment.Center;
        name.Object.AddComponent(new TermText { Term = $"ui_item_{item}" });
        var costs = ItemTiles.Costs(section, maxItems: 4);
        Widgets.Button(section, "Craft", isPrimary: true).Interactable = false;
        return costs;
    }

    /// <summary>Binds the price row to the player's inventory.</summary>
    public static void ShowPrice(DescriptionResourceCostsContainer costs, GameManager game, string recipe) =>
        new InventoryStacksPriceView(
            game.Player!,
            (InventoryStacksPrice)game.References.Recipes[recipe].Price,
            costs
        ).Init();

    public static void AddBags(SceneObject section, GameManager game)
    {
        var bag = game.Player!.Character.Bag().Cells;
        AddBag(section, "Bag", [.. bag.Take(8).Select(cell => (cell.Stack?.Id, cell.Stack?.GetAmount() ?? 0))]);
        AddBag(section, "Chest", ("wood", 12), ("flint", 3), ("hide", 5), (null, 0));
    }

    static void AddBag(SceneObject section, string name, params (string? ItemId, int Amount)[] items)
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
        foreach (var (item, amount) in items)
        {
            var cell = ItemTiles.Tile(cells, 68);
            cell.AddComponent<ItemCell>();
            if (item is not null)
                AddItem(cell, World.Current.Assets.FindOrPlaceholder<Sprite>(Icons + item), amount);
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

    /// <summary>Adds a centred, rotating model.</summary>
    static void AddModel(SceneObject section, Template item)
    {
        var view = Widgets.Model(section);
        var model = item.Create(view.ModelRoot);
        var box = model.GetComponent<MeshRenderer>()!.Mesh!.Bounds;
        view.ShowHeight(box.Size.Length());
        model.Transform.LocalPosition = new Vector3(0, box.Size.Length() / 2, 0) - box.Center;
        view.ModelRoot.AddComponent(Spinner.Turntable());
    }
}
