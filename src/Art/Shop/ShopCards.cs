/*
 * Registers a builder for each pack card and assembles the cards from shared steps. Card makes the
 * surface, showcase, texts and reward cells; Priced calls it and adds the price, status and
 * button, and most cards are Priced with small additions. Note and Streak use Card without a
 * price, while Banner lays out its own tree. Card sets card.Container and attaches the controller
 * to the root, so steps that read card.Container or card.Object have to come after it.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Shop.Cards;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Shop.Purchases;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using SkiaSharp;

namespace Emberhold.Art.Shop;

/// <summary>Templates of the pack cards, under "Shop/Cards/". Wide cards are for packs of size 2.</summary>
static class ShopCards
{
    const float Height = 384;
    const float Padding = 12;
    /// <summary>
    /// Shared by the price plate, the status plate and the reward button, so that these rows take
    /// the same height on a card.
    /// </summary>
    const float PriceHeight = 48;

    /// <summary>
    /// Both stops have the same red, green and blue, and the second has zero alpha, so only the
    /// opacity changes from left to right and the blend does not pass through black.
    /// </summary>
    static readonly Sprite Fade = Gradients.Linear(
        "fade",
        isVertical: false,
        [SKColor.Parse("#20262D"), SKColor.Parse("#0020262D")],
        [0, 1]
    );

    public static void Register(AssetLibrary assets)
    {
        Add("small", static () => Priced(new ShopPackController(), isWide: false, cells: 0));
        Add("standard", static () => Priced(new ShopPackController(), isWide: false, cells: 5));
        Add("large", static () => Priced(new ShopPackController(), isWide: true, cells: 5));
        Add("advertisment", static () => Priced(new ShopPackAdvertismentController(), isWide: false, cells: 5));
        Add("catalog", Catalog);
        Add("animated", Animated);
        Add("selectable", Selectable);
        Add("description", Note);
        Add("daily_purchases", Streak);
        Add("banner", Banner);

        // The library gets the scene object, not the controller. This works because each builder
        // has attached its controller to the card's root before it returns.
        void Add(string name, Func<ShopPackController> build) =>
            assets.AddTemplate($"Shop/Cards/{name}", () => build().Object);
    }

    /// <summary>Builds the showcase, name, description and cells, and returns the column that holds the texts.</summary>
    static SceneObject Card(ShopPackController card, bool isWide, int cells)
    {
        // A wide card spans two normal cards and the gap between them, so it lines up with a pair
        // of cards in the next row.
        var root = SceneObject
            .Rectangle("card")
            .Sized(isWide ? 2 * ShopLayout.CardWidth + ShopLayout.Gap : ShopLayout.CardWidth, Height);
        root.Paint(ShopCells.Surface).IsPointerTarget = true;
        // Wide cards set the picture beside the texts and narrow ones stack them. Both layouts are
        // LineLayouts, so the padding can be set once for either.
        root.AddComponent<LineLayout>(
            isWide
                ? new Row { Spacing = 16, StretchesHeight = true }
                : new Column { Spacing = 8, StretchesWidth = true }
        ).Padding = new Edges(Padding);
        root.AddArea("edge").Floating().Paint(Shapes.Frame(8, 1.5f), KitColors.Hairline);
        var showcase = root.AddShowcase().FillHeight();
        var texts = root.AddColumn(isWide ? 12 : 6);
        // In a row the showcase needs a width of its own, and the texts take what is left. In a
        // column it already takes the spare height instead.
        if (isWide)
        {
            showcase.Sized(298);
            texts.FillWidth().GetComponent<Column>()!.Padding = new Edges(0, 0, 0, 8);
        }
        var container = card.Container = root.AddComponent(
            new ShopPackContainer { Root = root, Image = showcase.AddPicture(isWide ? 32 : 12) }
        );
        // The marks go on the showcase rather than the root, so the badges lie over the picture
        // and not over the texts.
        showcase.AddMarks(container);
        container.Name = texts.AddText(TextStyle.Heading with { Size = isWide ? 28 : 24 }).Shrinking(16);
        container.Name.Object.Sized(height: 32);
        container.Description = texts.AddText(TextStyle.Paragraph with { Size = isWide ? 20 : 17 }).Shrinking();
        // On a wide card the description takes the spare height and pushes the cells and price to
        // the bottom. On a narrow card the showcase does that, so the description is held at 46 to
        // keep the rows in place however long the text is.
        if (isWide)
            container.Description.Object.FillHeight();
        else
            container.Description.Object.Sized(height: 46);
        // With zero cells, Container.Cells is left unset. Five cells of 54 with gaps of 6 take 294
        // on a narrow card, and five of 59 take 319 on a wide one. PassPointer lets a click on a
        // cell reach the card's button.
        if (cells > 0)
            container.Cells = texts.AddRewards(cells, isWide ? 59 : 54, align: 0).PassPointer();
        root.AddComponent(card);
        return texts;
    }

    /// <summary>
    /// Returns the card with its own type, so callers can go on to set the fields of their
    /// subclass.
    /// </summary>
    static T Priced<T>(T card, bool isWide, int cells)
        where T : ShopPackController
    {
        // The tuple is evaluated from left to right, and Card is what fills card.Container.
        // Swapping the two items would read the container before it is set.
        var (texts, container) = (Card(card, isWide, cells), card.Container);
        container.Price = texts.AddPrice(PriceHeight);
        container.PriceGo = container.Price.Object;
        container.StatusLabel = texts.AddStatus(PriceHeight);
        var edge = container.PriceGo.AddArea("edge").Floating().Paint(Shapes.Frame(6, 1.5f), KitColors.Edge);
        // One index switches the price plate's edge and the amount together: state 0 is on sale
        // and state 1 is dimmed.
        card.PriceEnableStateControl = card.Object.AddComponent(
            new StateGroup
            {
                Elements =
                [
                    edge.Tints(("on sale", KitColors.Edge), ("off", KitColors.Hairline)),
                    container.Price.Amount.Tints(Palette.Bone, Palette.Stone),
                ],
            }
        );
        // The button sits on the root, so the whole card can be clicked and not just its price.
        card.Button = card.Object.AddComponent<Button>();
        return card;
    }

    /// <summary>Mode 1 gives it a green edge and mode 2 a blue one.</summary>
    static ShopPackController Catalog()
    {
        var card = Priced(new ShopPackCatalogController(), isWide: false, cells: 5);
        // The tint states replace the amber that Outline starts with, and state 0 is transparent,
        // so a plain card shows no outline.
        card.ModeStateGroup = Outline(card)
            .Tints(("plain", Color.Clear), ("green", Palette.Moss), ("blue", ShopCells.Rare));
        return card;
    }

    static ShopPackController Selectable()
    {
        var card = Priced(new ShopPackSelectableController(), isWide: false, cells: 0);
        card.SelectionImage = Outline(card);
        return card;
    }

    static Image Outline(ShopPackController card) => card.Object.AddOutline(Palette.Amber);

    static ShopPackController Animated()
    {
        var card = Priced(new ShopPackAnimatedController(), isWide: true, cells: 5);
        // The flat picture gives way to a model. Its hidden object stays in the tree because the
        // next steps still need its parent and its place among the siblings.
        var picture = card.Container.Image!.Object.Hidden();
        card.Container.Image = null;
        // The model takes the picture's sibling index, which keeps it beneath the ribbon and
        // badges that were added to the showcase later. It is no pointer target, so clicks still
        // reach the card.
        var model = Widgets.Model(picture.Parent!);
        (model.IsPointerTarget, model.Object.SiblingIndex) = (false, picture.SiblingIndex);
        model.Rect.Stretch();
        model.ShowHeight(1.7f);
        card.ObjectPlacer = model.ModelRoot;
        // Hangs from the showcase, not from the hidden picture, or it would be hidden as well.
        card.RankLabel = picture
            .Parent!.AddPinned("rank", Anchors.BottomRight, -12, 8, 80, 32)
            .Write(TextStyle.Hud(24, TextAlignment.MiddleRight));
        return card;
    }

    static ShopPackController Note()
    {
        // Uses Card alone, so this card gets no price, status or button, and those fields stay
        // unset.
        var card = new ShopPackController();
        Card(card, isWide: true, cells: 0);
        return card;
    }

    static ShopPackController Streak()
    {
        var card = new ShopPackDailyPurchasesController();
        var texts = Card(card, isWide: true, cells: 5);
        var steps = texts.AddRow(8).Sized(height: 14);
        var progress = new StateGroup();
        // The bar for step n has n "open" states and then "done", so it first turns amber when the
        // group's state reaches n. In state 2, bar 2 is on its last entry, "done", while bar 3,
        // with open states 0 to 2, is still grey.
        for (var step = 1; step <= PurchaseStreak.PurchasesCount; step++)
            progress.Elements.Add(
                SceneObject
                    .Rectangle("step", steps)
                    .FillWidth()
                    .Sized(height: 14)
                    .Paint(Widgets.Raised, 7)
                    .Tints([
                        .. Enumerable.Range(0, step).Select(static _ => ("open", Widgets.Raised)),
                        ("done", Palette.Amber),
                    ])
            );
        card.ProgressStateElement = steps.AddComponent(progress);
        card.StatusText = texts.AddText(TextStyle.Caption).Shrinking();
        card.StatusText.Object.Sized(height: 24);
        card.RewardButton = texts.AddButton("ui_store_take", isPrimary: true);
        // Matches the height of the price row on the other cards.
        card.RewardButton.Root.Sized(height: PriceHeight);
        return card;
    }

    static ShopPackController Banner()
    {
        // Stretches to its parent and pins its parts by anchors, where the other cards have a
        // fixed size and a line layout.
        var root = SceneObject.Rectangle("banner");
        root.Rect.Stretch();
        var background = root.AddPinned("background", new Vector2(1, 0.5f), 0, 0, 800, 450).Paint(null, Color.White);
        // Reaches past the picture: a stretched gradient is half transparent along its edge.
        background.Object.AddArea("fade", -4).Paint(Fade, Color.White);
        // The showcase covers 16 to 272 from the left edge, so the texts start 8 beyond it.
        var texts = root.AddPinned("texts", Anchors.Left, 280, 0, 520, 232);
        texts.AddComponent(new Column { Spacing = 10, Alignment = Anchors.Left });
        var showcase = root.AddPinned("showcase", Anchors.Left, 16, 0, 256, 256);
        var light = showcase.Paint(Gradients.Glow, Palette.DuskLow.WithAlpha(0.45f));
        // Initializers run in the order written, and that order places the name above the
        // description in the column.
        var container = new ShopPackContainer
        {
            Image = showcase.AddPicture(32),
            Name = texts.AddText(TextStyle.Title),
            Description = texts.AddText(TextStyle.Paragraph with { Size = 22, Color = Palette.Bone }),
        };
        container.Description.Object.Sized(520);
        container.SecondDescription = texts.AddText(TextStyle.Caption with { Size = 19 });
        // Here PriceGo is a row around the price plate, while on the cards from Priced it is the
        // plate itself.
        container.PriceGo = texts.AddRow();
        container.Price = container.PriceGo.AddPrice(PriceHeight);
        container.StatusLabel = texts.AddStatus(PriceHeight);
        // Added after the other parts and spanning the whole banner, so the badges sit in the
        // banner's corners and are drawn on top.
        root.AddArea("corners", 6).AddMarks(container);
        return root.AddComponent(
            new ShopPackMultiBannerController
            {
                Container = root.AddComponent(container),
                Background = background,
                ModeSelectionStateGroup = light.Tints(
                    ("plain", light.Color),
                    ("amber", Palette.Amber.WithAlpha(0.55f)),
                    ("blue", ShopCells.Rare.WithAlpha(0.55f))
                ),
            }
        );
    }
}
