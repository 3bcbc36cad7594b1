/*
 * Lays out the battle pass screen from a summary panel and a content panel, and hands the finished
 * widgets to the controllers that drive them. The content panel holds both the reward track and
 * the task list, of which the task list starts hidden. Rows for both lists come from templates
 * that call the row methods here. The stages prepare a player with some progress and open the
 * screen on one of its two tabs, while the HUD button and the map notice are built separately.
 */
using System.Numerics;
using Emberhold.Art.Hud;
using Emberhold.Art.Kit;
using Emberhold.Art.Questing;
using Emberhold.Art.Shop;
using Emberhold.Art.Stages;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.BattlePass;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.BattlePass;

/// <summary>The battle pass screen, its HUD button and its notice on the map.</summary>
static class BattlePassLayouts
{
    /// <summary>
    /// Shared by the track's header and its rows, which also use the same spacing of 12, so the
    /// headings stand above their columns. Change the width or spacing in both places together.
    /// </summary>
    const float LevelWidth = 96;
    const float RowHeight = 108;
    /// <summary>
    /// Each part needs a text key, from ui_pass_part_1 up to this number.
    /// </summary>
    const int PartCount = 3;

    static readonly Color Plate = Widgets.Sunken.WithAlpha(0.4f);

    /// <summary>
    /// Both stages open the same dialog and differ only in the selected tab. The lambdas put off
    /// all work on the player until a stage is run.
    /// </summary>
    public static IReadOnlyList<Stage> Stages { get; } =
    [
        new ScreenStage("almanac", static scene => Open(scene, ShopQuestBoxDialogController.RewardsTab)),
        new ScreenStage("almanac_tasks", static scene => Open(scene, ShopQuestBoxDialogController.QuestsTab)),
    ];

    public static ShopQuestBoxDialogController Screen(SceneObject canvas)
    {
        var frame = new ScreenFrame(canvas, "battle pass", "fell");
        // The order matters: the notification dot is attached to Tabs[1], so the tasks tab has to
        // stay second.
        var tabs = frame.AddTabs(
            new TabBar(),
            (ShopQuestBoxDialogController.RewardsTab, "ui_pass_rewards", KitIcons.Gem),
            (ShopQuestBoxDialogController.QuestsTab, "ui_pass_tasks", KitIcons.Check)
        );
        var summary = frame.AddPanel("summary", 460);
        summary.AddShowcase().Sized(height: 232).AddAssetIcon("Icons/Shop/almanac", 216);
        var title = summary.AddText(TextStyle.Title).Shrinking(24);
        title.Object.Sized(height: 48);
        var description = summary.AddText(TextStyle.Paragraph);
        // Takes the height that the other widgets leave free, so a short or long description does
        // not shift them.
        description.Object.FillHeight();
        var restTime = summary.AddText(TextStyle.Label with { Color = Palette.Amber });
        var level = summary.AddLevelProgress();
        summary.AddDivider();
        var content = frame.AddPanel("content", 900);
        // Initialisers run from top to bottom, so the order of these lines is also the order in
        // which the buttons join the summary panel, and in which the track and the tasks join the
        // content panel.
        var container = new ShopQuestBoxDialogContainer
        {
            Title = title,
            Description = description,
            RestTimeLabel = restTime,
            LevelPanel = level,
            TakeButton = summary.AddButton("ui_pass_take", isPrimary: true, binding: "submit_button"),
            BuyButton = summary.AddButton("ui_pass_buy"),
            SkipLevelButton = summary.AddButton("ui_pass_skip"),
            Tabs = tabs,
            Notification = AddDot(tabs.Tabs[1].Object, new Vector2(18, -10)),
            RewardsItemsController = Track(content),
            ShopQuestsController = Tasks(content),
        };
        return SceneObject
            .Rectangle("battle pass dialog", canvas)
            .AddComponent(new ShopQuestBoxDialogController { Frame = frame.Container, Container = container });
    }

    public static DiaryButtonController Button(SceneObject menu)
    {
        var container = new DiaryButtonContainer();
        // The menu helper gets the container before the time label is made, because the label
        // hangs from the container's RootTransform, which nothing here sets directly.
        var button = HudButtons.Menu(menu, new DiaryButtonController(), "Diary", container);
        container.TimeText = container
            .RootTransform.Object.AddPinned("time", new Vector2(0.5f, 1), 0, 24, 72, 22)
            .Write(TextStyle.Hud(15));
        return button;
    }

    public static DiaryNotifyDialog Notice()
    {
        // The dialog is created first because the window is built around it; the title, text and
        // buttons are then added to that window, and only the cancel button is stored on the
        // dialog here.
        var dialog = new DiaryNotifyDialog();
        var window = new DialogWindow(dialog, KitIcons.Book);
        window.AddTitle("ui_almanac");
        window.AddText("ui_almanac_notice");
        dialog.CancelButton = window.AddButton("ui_button_not_now");
        window.AddConfirm("ui_almanac_open");
        return dialog;
    }

    static void Open(PlayScreens scene, string tab)
    {
        var player = scene.Game.Player!;
        // The award comes before the counting, so that the almanac quests are given to the player
        // before the loop looks them up by id and advances them.
        player.References.Rewards["almanac_start_tasks"].Award(player);
        foreach (var (id, count) in new[] { ("berries", 10), ("wood", 40), ("hares", 3), ("stone", 14), ("wolves", 1) })
            player.Quests[$"almanac_{id}"].IncCounter(player, count);
        player.Resources["almanac_free_claimed"].SetAmount(1);
        var dialog = scene.Dialogs.GetDialogController<ShopQuestBoxDialogController>(ShopQuestBoxDialogController.Id);
        // Set before the dialog is opened, so that it appears with the wanted tab already chosen.
        dialog.Container.Tabs.SelectedId = tab;
        scene.Open(dialog.DialogId);
    }

    static SceneObject AddDot(SceneObject parent, Vector2 offset)
    {
        // Floating keeps the dot out of the parent's layout, so showing it moves nothing. It
        // starts hidden, and the caller passes it to a controller.
        var dot = parent.AddPinned("dot", Vector2.One, offset.X, offset.Y, 16, 16).Floating().Hidden();
        dot.Paint(Shapes.Disc, Palette.Amber);
        return dot;
    }

    static ShopQuestBoxRewardsItemsController Track(SceneObject panel)
    {
        var root = panel.AddColumn(12).FillHeight();
        var header = root.AddRow(12).Sized(height: 40);
        var heading = TextStyle.Heading.Centered with { Size = 24 };
        // Fixed at the width of the rows' number column; the two track headings then share the
        // remaining width equally, as the two cells do in LevelRow.
        header.AddText(TextStyle.Caption.Centered with { Size = 20 }, "ui_pass_level").Object.Sized(LevelWidth);
        header.AddText(heading, "ui_pass_free_track").Object.FillWidth();
        header.AddText(heading with { Color = Palette.Amber }, "ui_pass_premium_track").Object.FillWidth();
        // The template receives LevelRow itself, not a finished row, so each row can be built
        // afresh with its own widgets and state groups.
        return root.AddComponent(
            new ShopQuestBoxRewardsItemsController
            {
                Scroll = Widgets.List(root),
                RowTemplate = new Template("pass level", LevelRow),
            }
        );
    }

    static SceneObject LevelRow()
    {
        var row = SceneObject.Rectangle("level").Sized(height: RowHeight);
        row.AddComponent(new Row { Spacing = 12, Alignment = new Vector2(0, 0.5f) });
        var column = SceneObject.Rectangle("number", row).Sized(LevelWidth, RowHeight);
        // Eight units taller than the row and centred, so it sticks out by 4 at each end: 116
        // against 108. This lets the lines of neighbouring rows meet across a gap of up to 8.
        // White is only a base, as the state tints set the colour.
        var line = column.AddPinned("line", new Vector2(0.5f), 0, 0, 6, RowHeight + 8).Paint(null, Color.White);
        // Added after the line so that it covers the line's middle.
        var disc = column.AddPinned("disc", new Vector2(0.5f), 0, 0, 56, 56).Paint(Shapes.Disc, Color.White);
        var number = disc.Object.AddText(TextStyle.Number.Centered);
        number.Object.Rect.Stretch();
        (string, Color)[] colors = [("ahead", Widgets.Raised), ("reached", Palette.Amber)];
        // One group switches all three elements together. The number's tints have no names and
        // follow the order of the named ones: bone for "ahead", the sunken colour for "reached",
        // where it stands on an amber disc.
        var reached = new StateGroup
        {
            Elements = [line.Tints(colors), disc.Tints(colors), number.Tints(Palette.Bone, Widgets.Sunken)],
        };
        // The free cell is created before the premium one, which matches the order of the headings
        // in Track; swapping these lines would put the cells under the wrong heading.
        row.AddComponent(
            new ShopQuestBoxRewardsItemController
            {
                LevelLabel = number,
                Reached = column.AddComponent(reached),
                Free = TrackCell(row),
                Premium = TrackCell(row),
            }
        );
        return row;
    }

    static ShopQuestBoxRewardItemController TrackCell(SceneObject row)
    {
        // Takes an equal share of the row's free width, so both tracks stay the same size whatever
        // rewards they hold.
        var plate = SceneObject.Rectangle("slot", row).FillWidth().Sized(height: RowHeight).AddArea("rewards");
        plate.AddComponent(new Row { Alignment = new Vector2(0.5f) });
        plate.Paint(Plate);
        var cells = plate.AddRewards(3, 88);
        // The veil and the marks after it float, so the row layout that centres the reward cells
        // ignores them. They are added after the cells in order to lie over them.
        var veil = plate.AddArea("veil").Floating().Paint(Color.Clear);
        var frame = plate.AddArea("frame").Floating();
        frame.Paint(Shapes.Frame(8, 3), Palette.Amber);
        var padlock = plate.AddPinned("lock", Vector2.One, -12, -12, 28, 28).Floating();
        padlock.Paint(KitIcons.Lock, Palette.Amber.WithAlpha(0.8f));
        var check = plate.AddCheckBadge(out _).Floating();
        // Replaces the position the badge helper gave, moving it by the same amount on both axes.
        check.Rect.AnchoredPosition = new Vector2(-26);
        var dim = Palette.Slate.WithAlpha(0.2f);
        // The states go by position: locked, ready, claimed, premium. The flags of ShownIn follow
        // that order, so the frame shows only when ready, the check only when claimed and the
        // padlock only for premium. A new state needs an entry in each of the four lines, at the
        // same place.
        var states = new StateGroup
        {
            Elements =
            [
                veil.Tints(("locked", dim), ("ready", Color.Clear), ("claimed", dim.WithAlpha(0.6f)), ("premium", dim)),
                frame.ShownIn(plate, false, true, false, false),
                check.ShownIn(plate, false, false, true, false),
                padlock.ShownIn(plate, false, false, false, true),
            ],
        };
        return plate.AddComponent(
            new ShopQuestBoxRewardItemController { Cells = cells, States = plate.AddComponent(states) }
        );
    }

    static ShopQuestsController Tasks(SceneObject panel)
    {
        // Hidden at first because it shares the content panel with the reward track, and both fill
        // its height.
        var root = panel.AddColumn(16).FillHeight().Hidden();
        var row = root.AddRow(12).Sized(height: Widgets.Height);
        // This query is lazy: the choices are added to the row only when the Tabs list below is
        // built. It must be enumerated just once, since a second pass would add another three
        // buttons.
        var tabs = Enumerable.Range(1, PartCount).Select(part => row.AddChoice($"ui_pass_part_{part}"));
        var beginText = root.AddText(TextStyle.Paragraph with { Size = 26, Alignment = TextAlignment.Centered });
        beginText.Object.Sized(height: 560);
        // A thin line that turns from the hairline colour to amber in the "premium" state; the
        // object and its states are handed over as one delimiter.
        var rule = SceneObject.Rectangle("rule", root).Sized(height: 2);
        var ruleStates = rule.Paint(null, KitColors.Hairline)
            .Tints(("free", KitColors.Hairline), ("premium", Palette.Amber));
        // Unlike the reward track, which keeps the whole scroll list, this controller gets only
        // the content object of its list as the parent for rows.
        return root.AddComponent(
            new ShopQuestsController
            {
                Tabs = [.. tabs.Select(tab => new ShopQuestsTabController(tab, AddDot(tab.Root, new Vector2(-8))))],
                BeginText = beginText,
                Delimiters = [new(rule, ruleStates)],
                List = Widgets.List(root).Content.Object,
                RowTemplate = new Template("pass task", TaskRow),
            }
        );
    }

    static SceneObject TaskRow()
    {
        // As tall as a level row, so both tabs keep the same rhythm.
        var row = SceneObject.Rectangle("task").Sized(height: RowHeight);
        row.AddComponent(
            new Row
            {
                Spacing = 32,
                Padding = new Edges(24, 0, 24, 0),
                Alignment = new Vector2(0, 0.5f),
            }
        );
        row.Paint(Plate);
        // The column takes the free width, which keeps the fixed 56-wide points label at the row's
        // end, lined up from task to task.
        var column = row.AddColumn(4).FillWidth();
        var quest = QuestWidgets.Line(column);
        var fill = column.AddBar(Palette.Moss * 1.3f);
        var points = row.AddPoints();
        points.Object.Sized(width: 56);
        // The group is added to the row itself while this initialiser runs, so it exists before
        // the controller joins the row and covers the whole row. The points label goes from bone
        // to amber in its second state, the same accent that marks premium elsewhere on the
        // screen.
        row.AddComponent(
            new ShopAbonementQuestListItemController
            {
                QuestView = quest,
                ProgressFill = fill,
                PointsLabel = points,
                QuestCanvasGroup = row.AddComponent<Group>(),
                PremiumState = points.Tints(Palette.Bone, Palette.Amber),
            }
        );
        return row;
    }
}
