/*
 * Registers the shop's modal dialogs by name and builds each one as a window around its
 * controller. Most purchase dialogs go through Pack, which opens the window, stacks picture,
 * description and cells, calls back for extra content and ends with the buy row. Multiple, Double
 * and Triple start from Panels, which sets offers side by side, and the result and reward dialogs
 * use a DialogWindow directly. Content is stacked in the order of the calls, so moving a call
 * moves its row. In purchase dialogs Window sets dialog.Container, so it has to run before
 * anything that reads it.
 */
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Shop.Boxes;
using Emberhold.Client.Ui.Shop.Offers;
using Emberhold.Client.Ui.Shop.Packs;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Shop;

/// <summary>Templates of the shop's modal dialogs. A pack's "dialog" names one of them.</summary>
static class ShopDialogLayouts
{
    public static void Register(AssetLibrary assets)
    {
        Add("small", static () => Small(cells: 3));
        Add("energy_subscription", static () => Small(cells: 0));
        Add("standard", static () => Pack(new ShopPackDialogController(), DialogWindow.Medium, cells: 5));
        Add("medium", static () => Pack(new ShopPackDialogController(), DialogWindow.Wide, cells: 6));
        Add("large", static () => Pack(new ShopPackDialogController(), DialogWindow.Wide, cells: 7));
        Add("boss", static () => Pack(new ShopPackDialogController(), DialogWindow.Wide, cells: 6, pictureHeight: 280));
        Add("deffered", static () => Pack(new ShopPackDialogController(), DialogWindow.Medium, cells: 5));
        Add(
            "advertisment",
            static () => Pack(new ShopPackAdvertismentDialogController(), DialogWindow.Medium, cells: 5)
        );
        Add("gacha", Gacha);
        Add("animated", Ranked);
        Add("experience", Experience);
        Add("cumulative", Cumulative);
        Add("multiple", Multiple);
        Add("double", Double);
        Add("triple", Triple);
        Add("special_pack", static () => SinglePayment("ui_store_special_title", "", showsResult: true));
        Add(
            "coins",
            static () => SinglePayment("ui_notify_not_enough_currency", "ui_store_coins_text", showsResult: false)
        );
        Add("special_offer", static () => Pack(new SpecialOfferBuyDialogController(), DialogWindow.Wide, cells: 6));
        Add("result", Result);
        Add("experience_result", ExperienceResult);
        Add("box", Box);
        Add("level_rewards", LevelRewards);

        // The builders do not attach their controllers themselves. They pass them to the
        // DialogWindow constructor, and the controller's Object is then the template.
        void Add(string name, Func<ModalDialogController> build) =>
            assets.AddTemplate(ShopOverlayDialogs.Folder + name, () => build().Object);
    }

    /// <summary>Starts a window with a title and a close button.</summary>
    static DialogWindow Window(PurchaseDialog dialog, float width)
    {
        var window = new DialogWindow(dialog, icon: null, width);
        // Sets the container that the later steps fill. The title is created inside the
        // initializer, so it is added before the close button.
        dialog.Container = window.Object.AddComponent(new ShopPackContainer { Name = window.AddTitle() });
        dialog.CloseButton = window.AddCloseButton();
        return window;
    }

    /// <param name="addContent">Adds more above the buy buttons.</param>
    static T Pack<T>(
        T dialog,
        float width,
        int cells,
        int buttons = 1,
        float pictureHeight = 216,
        Action<DialogWindow>? addContent = null
    )
        where T : PurchaseDialog
    {
        // Evaluated from left to right: Window creates the container that the second item reads,
        // so the order matters.
        var (window, container) = (Window(dialog, width), dialog.Container);
        var showcase = window.Panel.AddShowcase().Sized(height: pictureHeight);
        container.Image = showcase.AddPicture(16);
        showcase.AddMarks(container);
        container.Description = window.AddText();
        // With zero cells, Container.Cells stays unset, and Gacha uses that to put in a grid of
        // its own. Seven named cells of 88 are 112 wide each and with gaps of 12 take 856.
        if (cells > 0)
            container.Cells = window.Panel.AddRewards(cells, 88, isNamed: true);
        // By now the container, picture and description exist, so the callback may read or change
        // them.
        addContent?.Invoke(window);
        AddBuyRow(dialog, window, buttons);
        return dialog;
    }

    /// <summary>
    /// Fills BuyButtons, PriceGo, Price and StatusLabel, and expects dialog.Container to be set
    /// already. Pack and Triple both end with it.
    /// </summary>
    static void AddBuyRow(PurchaseDialog dialog, DialogWindow window, int buttons)
    {
        var row = dialog.Container.PriceGo = window.Panel.AddRow(16);
        // A single button is primary and shows no goods, because the window already does. With two
        // or more, each turns slate and carries its first reward, so that the buyer can tell them
        // apart.
        dialog.BuyButtons =
        [
            .. Enumerable
                .Range(0, buttons)
                .Select(_ => row.AddBuyButton(isAlternative: buttons > 1, showsGoods: buttons > 1)),
        ];
        // The container's price is the one in the first button, so buttons must be at least 1;
        // with 0 this index would throw.
        dialog.Container.Price = dialog.BuyButtons[0].Price;
        // As tall as a buy button, so the status line and the button row take the same height.
        dialog.Container.StatusLabel = window.Panel.AddStatus(64);
    }

    static ShopPackDialogController Small(int cells)
    {
        // Kept in a variable of its own type, because the callback sets RulesButton, which the
        // returned base type need not have.
        var dialog = new ShopPackSmallDialogController();
        return Pack(
            dialog,
            DialogWindow.Narrow,
            cells,
            addContent: window => dialog.RulesButton = window.AddButton("ui_settings_link_privacy")
        );
    }

    static ShopPackDialogController Gacha()
    {
        var dialog = new ShopPackGachaDialogController();
        // Passes zero cells, since the rewards go into a scrolling grid that the callback builds
        // in place of the usual row.
        return Pack(
            dialog,
            DialogWindow.Wide,
            cells: 0,
            buttons: 2,
            pictureHeight: 184,
            addContent: window =>
            {
                dialog.MainRewardDescription = window.Panel.AddText(
                    (TextStyle.Label with { Color = Palette.Amber }).Centered
                );
                dialog.RewardsScroll = Widgets.Scroll(window.Panel);
                // A named cell of 96 is 140 high, so two rows and their gap of 8 take 288 and fit
                // in 296. All six rows need 880 and have to be scrolled.
                dialog.RewardsScroll.Object.Sized(height: 296);
                var content = dialog.RewardsScroll.Content.Object.AsColumn(0, 0);
                dialog.Container.Cells = content.AddRewardGrid(4, 6, 96);
                // Must equal the grid's column count, which AddRewardGrid does not pass on to the
                // cells.
                dialog.Container.Cells.CellsInRow = 4;
            }
        );
    }

    static ShopPackDialogController Ranked()
    {
        var dialog = Pack(new ShopPackDialogController(), DialogWindow.Wide, cells: 0, buttons: 2, pictureHeight: 280);
        // The rank is a child of the picture, so it lies above it in its lower right corner and
        // hides whenever the picture's object does.
        dialog.RankLabel = dialog
            .Container.Image!.Object.AddPinned("rank", Anchors.BottomRight, 0, 0, 80, 32)
            .Write(TextStyle.Hud(28, TextAlignment.MiddleRight));
        return dialog;
    }

    static ShopPackDialogController Experience()
    {
        var dialog = new ShopPackExperienceDialogController();
        return Pack(
            dialog,
            DialogWindow.Narrow,
            cells: 1,
            addContent: window =>
            {
                var row = window.Panel.AddRow(10, 0.5f);
                row.AddText(TextStyle.Label, "ui_store_level_after");
                dialog.LevelAfterBuyLabel = row.AddText(TextStyle.Number);
                dialog.LevelUpLabel = row.AddText(TextStyle.Number with { Color = KitColors.Leaf });
                // Two bars lie on top of each other: green for the level after buying, amber for
                // the one before. Filled to 70% and 40%, amber covers the first 40% and green
                // shows only from there to 70%, which is the gain.
                dialog.UpgradedExperienceBarImage = Bar(window.Panel, KitColors.Leaf);
                dialog.ExperienceBarImage = dialog
                    .UpgradedExperienceBarImage.Object.AddArea("before")
                    .Paint(Palette.Amber, 7);
                // Set by hand because this image is painted directly and does not come from Bar.
                dialog.ExperienceBarImage.FillMethod = FillMethod.FromLeft;
            }
        );
    }

    static ShopPackDialogController Cumulative()
    {
        var dialog = new ShopPackCumulativeDialogController();
        return Pack(
            dialog,
            DialogWindow.Wide,
            cells: 7,
            addContent: window =>
            {
                var row = window.Panel.AddRow();
                // The label takes the spare width, so the points stand at the right end above
                // their bar.
                row.AddText(TextStyle.Label, "ui_store_box_progress").Object.FillWidth();
                dialog.PointsValue = row.AddText(TextStyle.Number);
                dialog.PointsProgress = Bar(window.Panel, Palette.Amber);
            }
        );
    }

    /// <summary>Starts a window whose offers stand side by side, and returns their row.</summary>
    static SceneObject Panels(PurchaseDialog dialog, float width, out DialogWindow window)
    {
        // Handed out as well as used here, because callers still add a status line or buy row
        // below the offers.
        window = Window(dialog, width);
        dialog.Container.Description = window.AddText();
        // Floating lets the marks overlay the whole window without taking a row of its column.
        window.Panel.AddArea("corners", 12).Floating().AddMarks(dialog.Container);
        // Climbs from the timer text to its plate and on to the right corner that AddMarks made,
        // then widens that corner's right inset from 8 to 72. The limit badge is in the same
        // corner and moves along, which leaves the window's own corner free.
        dialog.Container.TimerLabel!.Object.Parent!.Parent!.Rect.Stretch(8, 8, 72, 12);
        return window.Panel.AddRow(16);
    }

    /// <summary>
    /// Every panel asks for the spare width, so the offers in a row share it between them.
    /// </summary>
    static SceneObject AddPanel(SceneObject row)
    {
        var panel = SceneObject.Rectangle("offer", row).AsColumn(12, 16).FillWidth();
        panel.Paint(ShopCells.Surface);
        return panel;
    }

    static ShopPackDialogController Multiple()
    {
        var dialog = new ShopMultipleBuyDialogController();
        var row = Panels(dialog, DialogWindow.Wide, out var window);
        for (var i = 0; i < 3; i++)
        {
            var panel = AddPanel(row);
            // One large cell is the whole picture of the offer, so its count is enlarged to match.
            var goods = panel.AddRewards(1, 168);
            goods.Items[0].Count.FontSize = 36;
            // Built without goods of its own. Root and Goods are then pointed at the panel and its
            // large cell, so that the payment button stands for the whole offer and not just for
            // the strip at the bottom.
            var button = panel.AddBuyButton(isAlternative: true);
            (button.Root, button.Goods) = (panel, goods);
            dialog.BuyButtons.Add(button);
        }
        (dialog.Container.ShowsMaximum, dialog.Container.StatusLabel) = (true, window.Panel.AddStatus(48));
        return dialog;
    }

    static ShopPackDialogController Double()
    {
        var dialog = new ShopPackDoubleDialogController();
        var row = Panels(dialog, DialogWindow.Wide, out var window);
        for (var i = 0; i < 2; i++)
        {
            var panel = AddPanel(row);
            // Each offer has its own container for name, picture, marks and price, apart from the
            // window's container, which keeps the title, the description and the shared marks.
            var container = panel.AddComponent(
                new ShopPackContainer { Name = panel.AddText(TextStyle.Heading.Centered) }
            );
            var showcase = panel.AddShowcase().Sized(height: 192);
            container.Image = showcase.AddPicture();
            showcase.AddMarks(container);
            container.Description = panel.AddText(TextStyle.Paragraph.Centered).Shrinking();
            // A fixed height keeps the goods and buttons of both offers level when one text is
            // longer than the other.
            container.Description.Object.Sized(height: 60);
            var goods = panel.AddRewards(5, 68);
            var button = panel.AddBuyButton(isAlternative: true);
            (button.Root, button.Goods, container.Price) = (panel, goods, button.Price);
            // Button and container are added in the same pass, so an index in BuyButtons and in
            // Panels means the same offer.
            dialog.BuyButtons.Add(button);
            dialog.Panels.Add(container);
        }
        dialog.Container.StatusLabel = window.Panel.AddStatus(48);
        return dialog;
    }

    /// <summary>
    /// Three panels are sold together: they show progress only, and the window has one buy button
    /// below them.
    /// </summary>
    static ShopPackDialogController Triple()
    {
        var dialog = new ShopPackTripleDialogController();
        var row = Panels(dialog, DialogWindow.Wide, out var window);
        for (var i = 0; i < 3; i++)
        {
            var panel = AddPanel(row);
            var controller = new ShopPackTripleDialogPanelController
            {
                Icon = panel.AddShowcase().Sized(height: 192).AddPicture(),
                Items = panel.AddRewards(3, 76),
            };
            // Veil, edge and check float over the panel instead of taking rows in its column, and
            // start transparent until a state colours them.
            var veil = panel.AddArea("veil").Floating().Paint(Color.Clear);
            var edge = panel.AddArea("edge").Floating().Paint(Shapes.Frame(8, 3), Color.Clear);
            var check = panel
                .AddPinned("check", Anchors.TopRight, -24, -24, 44, 44)
                .Floating()
                .Paint(KitIcons.Check, Color.Clear);
            // One index colours all three parts. State 1 gives a green edge and check, state 2
            // swaps the edge for a dark veil and keeps the check, and state 3 has an amber edge
            // and tint without a check.
            var states = new StateGroup
            {
                Elements =
                [
                    States(veil, Color.Clear, Widgets.Sunken.WithAlpha(0.6f), Palette.Amber.WithAlpha(0.15f)),
                    States(edge, KitColors.Leaf, Color.Clear, Palette.Amber),
                    States(check, KitColors.Leaf, KitColors.Leaf, Color.Clear),
                ],
            };
            controller.StateGroup = panel.AddComponent(states);
            dialog.PanelControllers.Add(panel.AddComponent(controller));
        }
        // One button is asked for, so it is primary and its price becomes the container's price.
        AddBuyRow(dialog, window, 1);
        return dialog;

        // The argument order is the state order after "open", which is transparent for each part,
        // so a new state needs a colour in all three calls.
        static StateElementBase States(Image image, Color justWon, Color won, Color highlighted) =>
            image.Tints(("open", Color.Clear), ("just won", justWon), ("won", won), ("highlighted", highlighted));
    }

    static ShopSpecialPackDialogController SinglePayment(string title, string text, bool showsResult)
    {
        var dialog = Pack(
            new ShopSpecialPackDialogController { ShowsResult = showsResult },
            DialogWindow.Medium,
            cells: 4,
            pictureHeight: 168
        );
        // Pack has already created the title and description. The TermText gives them a fixed
        // term, since these dialogs take their wording from the arguments.
        dialog.Container.Name!.Object.AddComponent(new TermText { Term = title });
        dialog.Container.Description!.Object.AddComponent(new TermText { Term = text });
        return dialog;
    }

    static ShopResultDialogController Result()
    {
        var dialog = new ShopResultDialogController();
        var window = new DialogWindow(dialog, KitIcons.Check);
        window.AddTitle("ui_store_result_caption");
        dialog.Description = window.AddText();
        window.AddConfirm("ui_button_ok");
        return dialog;
    }

    static ShopExperienceResultDialogController ExperienceResult()
    {
        var dialog = new ShopExperienceResultDialogController();
        var window = new DialogWindow(dialog, KitIcons.Star);
        dialog.Header = window.AddTitle();
        dialog.LevelLabel = LevelRow(window);
        var level = dialog.LevelLabel.Object;
        // The scaling clip looks for a child named "face", so the label takes that name and the
        // player goes on its parent row. Without the rename the pulse would move nothing.
        level.Name = "face";
        dialog.LevelAnimation = level.Parent!.AddComponent(
            new ClipPlayer(ShopCells.Scaling(ShopExperienceResultDialogController.PulseClip, 0.4f, 1, 1.6f, 1))
        );
        dialog.ExperienceBar = Bar(window.Panel, Palette.Amber);
        window.AddConfirm("ui_button_ok");
        return dialog;
    }

    static SpecialBoxDialog Box()
    {
        var dialog = new SpecialBoxDialog();
        var window = new DialogWindow(dialog, icon: null, DialogWindow.Medium);
        dialog.TitleLabel = window.AddTitle();
        dialog.TitleIcon = window.Panel.AddShowcase().Sized(height: 184).AddPicture();
        dialog.Items = window.Panel.AddRewardGrid(5, 2, 88);
        dialog.Description = window.AddText();
        window.AddConfirm("ui_store_take");
        // AddConfirm returns no caption to keep, so it is searched for among the button's
        // children. First throws if the button has no TermText, and takes the wrong one if another
        // is placed ahead of it.
        dialog.ConfirmCaption = dialog.ConfirmButton!.Object.GetComponentsInChildren<TermText>().First();
        return dialog;
    }

    static ShopAbonementGetRewardsDialogController LevelRewards()
    {
        var dialog = new ShopAbonementGetRewardsDialogController();
        var window = new DialogWindow(dialog, KitIcons.Book, DialogWindow.Medium);
        dialog.LevelText = LevelRow(window);
        dialog.Cells = window.Panel.AddRewards(4, 120, isNamed: true);
        dialog.NextButton = window.Panel.AddButton("ui_store_next_level", isPrimary: true, binding: "submit_button");
        // The message and its button share this column, so switching the one object shows or hides
        // both, apart from the button for the next level.
        dialog.AllRewardsTakenGo = window.Panel.AddColumn(16);
        dialog.AllRewardsTakenGo.AddText(TextStyle.Message, "ui_store_all_taken");
        // Set by hand, because this dialog places its own confirm button inside the column instead
        // of calling AddConfirm.
        dialog.ConfirmButton = dialog.AllRewardsTakenGo.AddButton("ui_button_ok", isPrimary: true).Button;
        return dialog;
    }

    /// <summary>
    /// Returns only the number's label; the word before it is a fixed term and needs no further
    /// change.
    /// </summary>
    static CustomText LevelRow(DialogWindow window)
    {
        var row = window.Panel.AddRow(12, 0.5f);
        row.AddText(TextStyle.Heading, "ui_store_level");
        return row.AddText(TextStyle.Title with { Color = Palette.Amber });
    }

    /// <summary>
    /// The fill runs from the left, so a controller only has to set how much of the bar is filled.
    /// </summary>
    static Image Bar(SceneObject parent, Color color)
    {
        var bar = parent.AddBar(color, 14);
        bar.FillMethod = FillMethod.FromLeft;
        return bar;
    }
}
