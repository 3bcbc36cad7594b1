/*
 * Builds the widget trees for the trough and basket dialog, the trapper's post dialog and a
 * reputation level tile. Each public method creates a controller, hangs widgets under the layout's
 * panel or the given parent, and stores them in the controller's properties, so what is wired here
 * is what the controller can reach. The pages come from AddPage and start hidden, and the drop
 * targets of both dialogs come from AddDropSlot. Children are laid out in the order they are
 * added, so the order of statements, and of entries in the object initializers, is also the
 * layout.
 */
using System.Numerics;
using Emberhold.Art.InventoryScreen;
using Emberhold.Art.Kit;
using Emberhold.Art.Shop;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Hunting;
using Emberhold.Client.Ui.InventoryScreen.Incubator;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Pets;

/// <summary>Layouts of the screens that consume items from the backpack: trough, basket and trapper's post.</summary>
static class CarePanels
{
    /// <summary>
    /// Shared by both dialogs, so changing it resizes the two together.
    /// </summary>
    const float Width = 720;
    /// <summary>
    /// Used for the food slots of both incubator tabs and for the bait and catch rows of the
    /// trapper's post, so the four rows keep equal counts.
    /// </summary>
    const int DropSlots = 5;

    /// <summary>
    /// Offers feeding and hatching as two tabs of one dialog. The tab keys, "feed" first and "egg"
    /// second, stand in the same order as FeedTab and EggTab are filled.
    /// </summary>
    public static CompositeIncubatorDialog Incubator(InventoryLayout layout)
    {
        var dialog = new CompositeIncubatorDialog();
        var panel = layout.AddPanel(dialog, Width, null, out _);
        dialog.Tabs = layout.Frame.AddTabs(
            new TabBar(),
            ("feed", "ui_feeding_title", HudIcons.Get("Bowl")),
            ("egg", "ui_incubator_title", HudIcons.Get("Basket"))
        );
        // The tab bar hangs in the frame, not in the panel, so it has to be listed in the dialog's
        // Panels on its own. It starts hidden like the pages.
        dialog.Panels.Add(dialog.Tabs.Object.Hidden());

        var feed = dialog.FeedTab = AddTab(panel, new FeedIncubatorTab(), "Bowl");
        AddIntroduction(feed.Root, "Icons/Pets/puppy_0", "ui_feeding_text");
        feed.FoodSlots = AddDropSlots(feed.Root.AddSection("ui_feeding_drop"));
        // The helper returns the timer and also hands out its row, so that the bowl icon can be
        // placed in the same row.
        feed.Timer = PetLayouts.AddFoodTimer(feed.Root, out var timerRow);
        feed.FoodIcon = timerRow.AddIcon(HudIcons.Get("Bowl"), 32, KitColors.Leaf).Object;
        dialog.EggTab = AddEggTab(panel);
        return dialog;
    }

    /// <summary>
    /// Holds three pages in one panel: lobby, process and reward. The introduction is added to the
    /// panel itself and not to a page, so hiding a page leaves it in place.
    /// </summary>
    public static CompositeHunterBoxDialog TrappersPost(InventoryLayout layout)
    {
        var dialog = new CompositeHunterBoxDialog();
        var panel = layout.AddPanel(dialog, Width, "ui_item_furniture_trappers_post", out _);
        AddIntroduction(panel, "Icons/Items/furniture_trappers_post", "ui_hunter_box_text");
        (dialog.LobbyTab, dialog.ProcessTab) = (AddLobby(panel), AddProcess(panel));

        var reward = AddPage(panel);
        var row = reward.AddSection("ui_hunter_box_catch").AddRow(ItemCells.Gap, align: 0.5f);
        // The delegate makes cells on demand inside the same row that serves as Root, so the
        // number of caught items need not be known here.
        var slots = new InventorySlotsController { Root = row, AddCell = () => ItemCells.Cell(row) };
        var takeAll = reward.AddRow().AddButton("ui_inventory_take_all_button", isPrimary: true);
        dialog.RewardTab = new HunterBoxRewardTab(reward, row.AddComponent(slots), takeAll);
        return dialog;
    }

    /// <summary>
    /// Stacks an item tile above a plate 32 high and as wide as the tile. The controller is
    /// attached last, once its widgets are all set.
    /// </summary>
    public static BunkerHardReputationRewardController AddReputationLevel(SceneObject parent)
    {
        var root = parent.AddStack(4);
        var tile = ItemTiles.Tile(root, ItemCells.Size);
        var plate = SceneObject.Rectangle("level", root).Sized(ItemCells.Size, 32);
        var level = new BunkerHardReputationRewardController
        {
            Root = root,
            Icon = ItemTiles.Picture(tile, null),
            ArrowImage = tile.AddIcon(DialogIcons.Up, 28, Palette.Amber),
            LevelBackground = plate.Paint(Color.White),
            ClaimImage = plate.AddIcon(HudIcons.Get("Confirm"), 24),
            LevelLabel = plate.AddText(TextStyle.Caption.Centered),
        };
        // Pins the arrow to the tile's (1, 1) corner, moved 18 units back inwards on both axes.
        level.ArrowImage.Object.Rect.Pin(Vector2.One, new Vector2(-18), new Vector2(28));
        // The label fills the whole plate and therefore shares its space with the claim icon.
        level.LevelLabel.Object.Rect.Stretch();
        return root.AddComponent(level);
    }

    /// <summary>
    /// Nothing in this class shows a page again; that is left to the users of the returned objects.
    /// </summary>
    static SceneObject AddPage(SceneObject panel) => panel.AddColumn(16).Hidden();

    /// <summary>
    /// The picture is lifted by 32 to make room for the text pinned to the lower edge of the
    /// showcase.
    /// </summary>
    static void AddIntroduction(SceneObject parent, string spritePath, string term)
    {
        var showcase = parent.AddShowcase().FillHeight();
        showcase.AddAssetIcon(spritePath, 240).Rect.AnchoredPosition = new Vector2(0, 32);
        showcase
            .AddText(TextStyle.Paragraph.Centered, term)
            .Rect.Pin(Anchors.Bottom, new Vector2(0, 24), new Vector2(600, 56));
    }

    /// <summary>
    /// Sets the root, title and hint button before attaching the tab, and returns it under its own
    /// type so that the caller can fill in the rest afterwards. Callers must add their content to
    /// tab.Root, which exists only after this call.
    /// </summary>
    static T AddTab<T>(SceneObject panel, T tab, string icon)
        where T : IncubatorTab
    {
        tab.Root = AddPage(panel).FillHeight();
        tab.TitleLabel = ScreenFrame.AddCaption(tab.Root, HudIcons.Get(icon), "", out var caption);
        tab.HintButton = caption.AddIconButton(DialogIcons.Question, 40);
        return tab.Root.AddComponent(tab);
    }

    static EggIncubatorTab AddEggTab(SceneObject panel)
    {
        var tab = AddTab(panel, new EggIncubatorTab(), "Basket");
        var nest = tab.Root.AddStack(12).FillHeight();
        tab.StackEgg = AddDropSlot(nest, 200);
        var timer = nest.AddRow(12).Sized(height: 36);
        (tab.LastEggTimerTitleLabel, tab.LastEggTimerLabel) = (
            timer.AddText(TextStyle.Label),
            timer.AddText(TextStyle.Number)
        );
        // The extra column limits the bar to a width of 480 instead of the full width of the nest.
        tab.EggProgress = nest.AddColumn().Sized(width: 480).AddBar(Color.White, 10);
        tab.NotificationText = nest.AddText(TextStyle.Label with { Color = KitColors.Warning });
        tab.NotificationText.Object.Sized(height: 30);

        var food = tab.Root.AddSection("ui_incubator_drop");
        tab.FoodSlots = AddDropSlots(food);
        var line = food.AddRow(12, align: 0.5f).Sized(height: 36);
        line.AddText(TextStyle.Label, "ui_incubator_food_lasts");
        tab.LastFoodTimerLabel = line.AddText(TextStyle.Number);

        var buttons = tab.Root.AddRow().Sized(height: Widgets.Height);
        tab.ClearButton = buttons.AddButton("ui_incubator_clear", isPrimary: true);
        tab.ReduceButton = buttons.AddButton("ui_conversion_reduce");
        // Added to the button's own root, so the amount appears as part of the button.
        tab.ReduceAmount = tab.ReduceButton.Root.AddText(TextStyle.Caption);
        tab.DonateButton = buttons.AddPaidButton("ui_conversion_skip", out var price);
        tab.DonateAmount = price;
        return tab;
    }

    /// <summary>
    /// Children[0] of a section is its heading row, where the timer and the experience figure go.
    /// Anything inserted ahead of the heading would receive those texts instead.
    /// </summary>
    static HunterBoxLobbyTab AddLobby(SceneObject panel)
    {
        var root = AddPage(panel);
        var bait = root.AddSection("ui_hunter_box_drop", "ui_hunter_box_changes_in");
        var row = bait.AddRow(16, align: 0.5f);
        var fill = root.AddSection("ui_hunter_box_bait");
        return root.AddComponent(
            new HunterBoxLobbyTab
            {
                Root = root,
                Timer = bait.Children[0].AddText(TextStyle.Caption with { Color = Palette.Bone }),
                Slots = [.. Enumerable.Range(0, DropSlots).Select(_ => AddPrice(row.AddStack(4)))],
                ExpText = fill.Children[0].AddText(TextStyle.Number),
                ExpBar = fill.AddBar(Palette.Amber, 12),
                SubmitButton = root.AddRow().AddButton("ui_hunter_box_submit", isPrimary: true),
            }
        );

        // Tuple elements are evaluated from left to right, which puts the drop tile above the
        // price in the stack.
        static (SceneObject, AnimatedStackDropController, CustomText) AddPrice(SceneObject slot) =>
            (slot, AddDropSlot(slot, ItemCells.Size), slot.AddText(TextStyle.Number with { Color = Palette.Amber }));
    }

    static HunterBoxProcessTab AddProcess(SceneObject panel)
    {
        var root = AddPage(panel);
        var row = root.AddSection("ui_hunter_box_catch").AddRow(16, align: 0.5f);
        var wait = root.AddSection("ui_hunter_box_returns_in");
        return new HunterBoxProcessTab
        {
            Root = root,
            Slots = [.. Enumerable.Range(0, DropSlots).Select(_ => AddCatch(ItemTiles.Tile(row, ItemCells.Size)))],
            Timer = wait.Children[0].AddText(TextStyle.Number),
            Progress = wait.AddBar(Palette.Amber, 12),
        };

        // The question mark is returned as its own object, so it can be switched independently of
        // the amount view on the same tile.
        static (SceneObject, ItemAmountView, SceneObject) AddCatch(SceneObject tile) =>
            (
                tile,
                ItemTiles.Amount(tile, ItemCells.Size),
                tile.AddIcon(DialogIcons.Question, 48, Palette.Stone).Object
            );
    }

    static List<AnimatedStackDropController> AddDropSlots(SceneObject section)
    {
        var row = section.AddRow(16, align: 0.5f);
        // The collection expression runs the query once and at once. A lazy sequence would add new
        // tiles each time it was enumerated.
        return [.. Enumerable.Range(0, DropSlots).Select(_ => AddDropSlot(row, ItemCells.Size))];
    }

    /// <summary>
    /// The tile must already carry an Image, which becomes the cell background. A faint border
    /// stays in view, while the thicker glow starts at alpha 0 and is raised to 1 within 0.15
    /// seconds. The scale animation sits on the icon alone, so an icon shrinking from 1.35 to 1
    /// leaves the frame at its size.
    /// </summary>
    static AnimatedStackDropController AddDropSlot(SceneObject parent, float size)
    {
        var tile = ItemTiles.Tile(parent, size);
        tile.AddArea("border").Paint(Shapes.Frame(8, 2), Palette.Amber.WithAlpha(0.35f));
        var glow = tile.AddArea("glow").Paint(Shapes.Frame(8, 4), Palette.Amber.WithAlpha(0));
        var icon = ItemTiles.Picture(tile, null);
        return tile.AddComponent(
            new AnimatedStackDropController
            {
                CellBackground = tile.GetComponent<Image>()!,
                InactiveColor = Widgets.Sunken,
                HighlightColor = Color.FromHex("#55401F"),
                AlphaAnimation = tile.AddComponent(
                    new AlphaAnimation
                    {
                        TweenGroup = false,
                        ImageList = [glow],
                        To = 1,
                        Duration = 0.15f,
                    }
                ),
                Icon = icon,
                Tooltip = tile.AddComponent<ItemTooltipTrigger>(),
                ScaleAnimation = icon.Object.AddComponent(
                    new ScaleAnimation
                    {
                        From = new Vector3(1.35f),
                        To = Vector3.One,
                        Duration = 0.3f,
                    }
                ),
            }
        );
    }
}
