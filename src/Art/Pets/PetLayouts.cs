/*
 * Builds the interface trees of the kennel screen and of the dialogs for a new or grown-up pet.
 * The screen and dialog builders create a dialog object, add its rows in reading order, and store
 * the labels, buttons and icons in its fields; they fill in no data of a particular pet. AddPet
 * heads both dialogs, and AddPreview and AddGender also serve the info panel and the special
 * offer. Rows and columns take their children in the order of the calls, so moving a call moves
 * what is seen.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.Pets;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Pets;

/// <summary>Layouts of the kennel screen and of the dialogs that present a pet.</summary>
static class PetLayouts
{
    const int MaxPerks = 3;

    /// <summary>
    /// In both icons the inner circle runs against the outer one, which leaves a hole. Its arc ends
    /// 0.01 beside its start, because SVG path syntax drops an arc whose ends are equal.
    /// </summary>
    public static readonly Sprite Male = KitIcons.Icon(
        "male",
        "M14 3H21V10H18.6V7.1L15.3 10.4A7 7 0 1 1 13.6 8.7L16.9 5.4H14Z M9.6 9.9A4.5 4.5 0 1 0 9.61 9.9Z"
    );

    public static readonly Sprite Female = KitIcons.Icon(
        "female",
        "M13.2 15.4V17.5H16V19.8H13.2V23H10.8V19.8H8V17.5H10.8V15.4A6.8 6.8 0 1 1 13.2 15.4Z M12 4.3A4.4 4.4 0 1 0 12.01 4.3Z"
    );

    static Sprite Paw => HudIcons.Get("Paw");

    public static PetsDialog Kennel(SceneObject canvas)
    {
        var frame = new ScreenFrame(canvas, "pets", "kennel");
        var dialog = new PetsDialog { Frame = frame.Container };
        frame.AddTitle("ui_pets_title");
        var panel = frame.AddPanel("kennel", ItemCells.PanelWidth + 40);
        ScreenFrame.AddCaption(panel, Paw, "ui_pets_your_hounds", out var caption);
        dialog.HintButton = caption.AddIconButton(DialogIcons.Question, 40);
        dialog.AllSlots = AddSlots(panel, "ui_pets_in_kennel", 5);
        dialog.WithYouSlots = AddSlots(panel, "ui_pets_with_you", 1, "ui_pets_with_you_hint");
        dialog.WalkAroundSlots = AddSlots(panel, "ui_pets_walk_around", 2, "ui_pets_walk_around_hint");
        // An empty column that takes the spare height, so the food timer sits at the bottom.
        panel.AddColumn().FillHeight();
        dialog.FoodTimer = AddFoodTimer(panel, out _);
        dialog.PetInfo = AddInfo(frame.AddPanel("pet", 720));
        dialog.DragAndDropCell = ItemCells.DragImage(frame.Container.Root);
        return SceneObject.Rectangle("pets dialog", canvas).AddComponent(dialog);
    }

    public static NewPuppyDialogController NewPuppy()
    {
        var dialog = new NewPuppyDialogController();
        var window = new DialogWindow(dialog, Paw);
        window.AddTitle("ui_new_puppy_title");
        // AddPet hands back the name row, so the rename and random-name buttons can follow the
        // label in it.
        AddPet(window, dialog, out var name);
        dialog.RenameButton = name.AddIconButton(DialogIcons.Pen, 44);
        dialog.RandomNicknameButton = name.AddIconButton(HudIcons.Get("Auto"), 44);
        var colors = dialog.ColorPanel = window.Panel.AddRow(16, align: 0.5f);
        colors.AddText(TextStyle.Label, "ui_new_puppy_coat");
        // One swatch per coat, added in the order of Hounds.Coats, so a position in ColorItems is
        // also the coat's index.
        for (var i = 0; i < Hounds.Coats.Length; i++)
        {
            var item = SceneObject.Rectangle("coat", colors).Sized(56, 56);
            var swatch = item.AddComponent(new Image { Sprite = Shapes.Disc });
            // The ring reaches 6 beyond the swatch on each side: (56 + 2 * 6) / 2 = 34, the radius
            // given to the frame. Change the three numbers together.
            var mark = item.AddArea("selected", -6).Paint(Shapes.Frame(34, 3), Palette.Amber).Object;
            dialog.ColorItems.Add((item.AddComponent<Button>(), swatch, mark));
        }
        window.AddConfirm("ui_new_puppy_confirm");
        return dialog;
    }

    public static PuppyGrownUpDialog GrownUp()
    {
        var dialog = new PuppyGrownUpDialog();
        var window = new DialogWindow(dialog, Paw, DialogWindow.Medium);
        // The title is made without a term, and its label is kept so that the caption can be set
        // later.
        dialog.CaptionLabel = window.AddTitle();
        AddPet(window, dialog, out var name);
        name.AddText(TextStyle.Label with { Color = Palette.Amber }, "ui_pet_rank");
        dialog.DogRankLabel = name.AddText(TextStyle.Number with { Color = Palette.Amber });
        dialog.PerkControllers = AddPerks(window.Panel);
        dialog.SpecialOfferController = AddOffer(window.Panel);
        dialog.SkipRouletteButton = window.AddButton("ui_pet_skip_reveal");
        window.AddConfirm("ui_button_ok");
        return dialog;
    }

    /// <summary>
    /// The row is handed out so that a caller can add to it after the two labels; the kennel screen
    /// discards it.
    /// </summary>
    public static FoodTimer AddFoodTimer(SceneObject parent, out SceneObject row)
    {
        row = parent.AddSection("ui_pets_food").AddRow(12).Sized(height: 40);
        return new FoodTimer(row.AddText(TextStyle.Label, "ui_pets_food_lasts"), row.AddText(TextStyle.Number));
    }

    /// <summary>
    /// Puts the currency icon and the amount after the term. The amount starts without text, and
    /// the caller keeps the label to fill it in.
    /// </summary>
    public static ButtonContainer AddPaidButton(this SceneObject row, string term, out CustomText amount)
    {
        var button = row.AddButton(term);
        button.Root.AddCurrencyIcon(32);
        amount = button.Root.AddText(TextStyle.Number);
        return button;
    }

    public static List<PetPerkViewController> AddPerks(SceneObject parent)
    {
        var row = parent.AddRow(12, align: 0.5f).Sized(height: 160);
        // The spread runs the lazy Select once and stores the result, so the list holds the very
        // tiles in the row, in the same order. All start hidden.
        return [.. Enumerable.Range(0, MaxPerks).Select(_ => AddPerk(row))];
    }

    static PetPerkViewController AddPerk(SceneObject row)
    {
        var tile = row.AddColumn(4).Sized(200, 160).Hidden();
        tile.AddComponent(new Image { Color = Color.Clear });
        var disc = SceneObject.Rectangle("disc", tile.AddRow(align: 0.5f)).Sized(80, 80);
        // The initialiser runs from top to bottom, and that order stacks the layers. The glow
        // reaches 6 beyond the disc of 80, the ring fills the disc, and the face, 3 smaller on
        // each side (80 - 6 = 74), leaves a border 3 wide in view.
        var perk = new PetPerkViewController
        {
            Root = tile,
            Highlight = disc.AddArea("active", -6).Paint(Shapes.Disc, Palette.Amber.WithAlpha(0.4f)).Object.Hidden(),
            BorderRing = disc.AddArea("ring").Paint(Shapes.Disc, Color.White),
            Background = disc.AddArea("face", 3).Paint(Shapes.Disc, Color.White),
            Icon = disc.AddIcon(null, 44),
            EmptySprite = DialogIcons.Question,
            TitleLabel = tile.AddText(TextStyle.Heading.Centered with { Size = 22 }),
            DescriptionLabel = tile.AddText(TextStyle.Paragraph.Centered with { Size = 17 }),
        };
        perk.TitleLabel.Object.Sized(height: 32);
        return tile.AddComponent(perk);
    }

    /// <summary>
    /// Fills the part common to both dialogs. Call it after AddTitle, since its rows go below what
    /// the window already holds.
    /// </summary>
    static void AddPet(DialogWindow window, PetPresentationDialog dialog, out SceneObject nameRow)
    {
        dialog.Preview = AddPreview(window.Panel.AddColumn().Sized(height: 280));
        nameRow = window.Panel.AddRow(12, align: 0.5f).Sized(height: 48);
        dialog.Gender = AddGender(nameRow);
        dialog.NameLabel = nameRow.AddText(TextStyle.Title);
    }

    static PetUiController AddPreview(SceneObject holder)
    {
        holder.Paint(Widgets.Sunken.WithAlpha(0.4f));
        var view = Widgets.Model(holder);
        view.Object.Floating().Rect.Stretch();
        return holder.AddComponent(
            new PetUiController
            {
                CreateModel = isYoung =>
                {
                    // Each call builds a new animal under this preview's own ModelRoot. A puppy
                    // has about half the adult's scale, so it gets a view height of 0.72 instead
                    // of 1.2, or it would look lost in the frame.
                    var animal = Hounds.BuildAnimal(isYoung);
                    animal.Transform.SetLocalPose(
                        new Vector3(isYoung ? 0.03f : 0.08f, 0.03f, 0),
                        Angles.FromYaw(isYoung ? 200 : 208)
                    );
                    animal.SetParent(view.ModelRoot);
                    view.ShowHeight(isYoung ? 0.72f : 1.2f);
                    return animal.GetComponent<Animator>()!;
                },
            }
        );
    }

    /// <summary>
    /// Both icons are made and returned as a pair. The order male, female must match the indices of
    /// GenderColors.
    /// </summary>
    static GenderIcons AddGender(SceneObject row) =>
        new(
            row.AddIcon(Male, 32, Hounds.GenderColors[0]).Object,
            row.AddIcon(Female, 32, Hounds.GenderColors[1]).Object
        );

    static PetsSpecialOfferController AddOffer(SceneObject parent)
    {
        var section = parent.AddSection("ui_pet_offer_title").Hidden();
        var row = section.AddRow(16);
        var preview = AddPreview(row.AddColumn().Sized(150, 110));
        var gender = AddGender(row);
        var texts = row.AddColumn(4).FillWidth();
        texts.AddText(TextStyle.Paragraph with { Size = 18 }, "ui_pet_offer_text");
        var deal = texts.AddRow();
        var (oldPrice, profit) = (
            deal.AddText(TextStyle.Caption),
            deal.AddText(TextStyle.Label with { Color = Palette.Amber })
        );
        var buy = row.AddPaidButton("ui_pet_offer_buy", out var price);
        return section.AddComponent(
            new PetsSpecialOfferController
            {
                Root = section,
                Preview = preview,
                Gender = gender,
                ProfitLabel = profit,
                OldPriceLabel = oldPrice,
                PriceLabel = price,
                BuyButton = buy,
            }
        );
    }

    static InventorySlotsController AddSlots(SceneObject panel, string term, int count, string hintTerm = "")
    {
        var section = panel.AddSection(term);
        var row = section.AddRow(ItemCells.Gap);
        // CapacityLabel is added to the section's first child, which relies on AddSection putting
        // the caption there before the row.
        var slots = new InventorySlotsController
        {
            Root = section,
            Cells = [.. Enumerable.Range(0, count).Select(_ => AddCell(row))],
            CapacityLabel = section.Children[0].AddText(TextStyle.Caption),
        };
        if (hintTerm != "")
        {
            row.AddColumn().Sized(width: 4);
            row.AddText(TextStyle.Paragraph with { Size = 18 }, hintTerm).Object.FillWidth();
        }
        return section.AddComponent(slots);
    }

    static InventoryCellController AddCell(SceneObject row)
    {
        var cell = ItemCells.Cell(row, Paw);
        // Keeps the ears below the timer and the chin above the name.
        cell.Container.Icon.Object.Rect.Stretch(19, 19, 19, 19);
        cell.Container.TimerLabel = ItemCells.Overlay(
            cell.Object,
            new TextStyle(16, Palette.Bone),
            TextAlignment.Top | TextAlignment.Center
        );
        var grown = cell.Container.Grown = cell.Object.AddIcon(DialogIcons.Up, 28, Palette.Amber).Object.Hidden();
        // Pinned to the corner (1, 1) and moved 18 back on both axes, which brings the mark inside
        // the cell.
        grown.Rect.Pin(Vector2.One, new Vector2(-18), new Vector2(28));
        return cell;
    }

    static PetInfoController AddInfo(SceneObject panel)
    {
        var info = new PetInfoController { EmptyPanel = panel.AddStack(16).FillHeight() };
        info.EmptyPanel.AddIcon(Paw, 96, Palette.Stone.WithAlpha(0.4f));
        info.EmptyPanel.AddText(TextStyle.Label, "ui_pets_select_hint");

        // EmptyPanel and PetPanel both fill the height of the same panel, so only one should show
        // at a time. The pet side starts hidden, which leaves the hint to select a pet.
        var pet = info.PetPanel = panel.AddColumn(16).FillHeight().Hidden();
        var heading = pet.AddRow(12).Sized(height: 40);
        info.Gender = AddGender(heading);
        info.NameLabel = heading.AddText(TextStyle.Heading with { Size = 32 }).Shrinking();
        // The name takes the spare width and shrinks when it is too long, so the kind label keeps
        // its place at the end of the row.
        info.NameLabel.Object.FillWidth().Sized(height: 40);
        info.KindLabel = heading.AddText(TextStyle.Label with { Color = Palette.Amber });
        info.Preview = AddPreview(pet.AddColumn().FillHeight());

        info.AdultPanel = pet.AddSection("ui_pet_perks", "ui_pet_perks_hint");
        info.Perks = AddPerks(info.AdultPanel);
        // Perks and growth have separate panels, so either can be hidden without touching the
        // heading, the preview or the buttons.
        info.ChildPanel = pet.AddSection("ui_pet_growth");
        var timer = info.ChildPanel.AddRow().Sized(height: 36);
        info.TimerCaptionLabel = timer.AddText(TextStyle.Label);
        info.TimerCaptionLabel.Object.FillWidth();
        info.TimerLabel = timer.AddText(TextStyle.Number);
        info.GrowthBar = info.ChildPanel.AddBar(KitColors.Leaf, 10);

        var buttons = pet.AddRow().Sized(height: Widgets.Height);
        info.DismissButton = buttons.AddButton("ui_pet_dismiss");
        info.ReduceButton = buttons.AddButton("ui_conversion_reduce");
        info.ReduceAmountLabel = info.ReduceButton.Root.AddText(TextStyle.Caption);
        // A property can't be passed as an out argument, so the label goes through a local.
        info.SkipButton = buttons.AddPaidButton("ui_pet_skip_growth", out var price);
        info.SkipAmountLabel = price;
        info.RaiseButton = buttons.AddButton("ui_pet_raise", DialogIcons.Up, isPrimary: true);
        return panel.AddComponent(info);
    }
}
