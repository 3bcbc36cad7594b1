/*
 * Builds the shop's interface objects in code and gives the controllers references to the parts
 * they drive. Build makes the standing screen with an empty tab column and page viewport, while
 * Register puts tabs, pages and sections into the asset library under "Shop/" names. Inbox rows
 * and banner dots are templates too, but go straight to the controller that uses them. The usual
 * pattern is to create an object, add its visible parts, then attach a controller whose fields
 * point at those parts. No state is kept between calls; the methods share just the size constants.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Shop.Inbox;
using Emberhold.Client.Ui.Shop.Offers;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Shop;

/// <summary>Layout of the shop screen: tabs at the left, the selected tab's page at the right. Also of the HUD's offer button.</summary>
static class ShopLayout
{
    public const float Gap = 16;

    /// <summary>The width of a card of size 1; four fill a row.</summary>
    public const float CardWidth = 322;

    /// <summary>
    /// Four cards and the three gaps between them: 4 * 322 + 3 * 16 = 1336. Inbox rows take the
    /// same width, so a change to the card width or gap resizes them as well.
    /// </summary>
    const float PageWidth = 4 * CardWidth + 3 * Gap;
    const float ScrollBarWidth = 16;
    const float BannerHeight = 296;
    /// <summary>
    /// Serves both as the row's own height and in the list's step; the two have to agree, or rows
    /// would overlap or drift apart.
    /// </summary>
    const float InboxRowHeight = 104;

    public static ShopDialogController Build(SceneObject canvas)
    {
        var frame = new ScreenFrame(canvas, "shop", "ferry");
        frame.AddTitle("ui_store_title");
        frame.Header.AddText(TextStyle.Caption with { Size = 20 }, "ui_store_subtitle");
        var tabs = frame.AddPanel("tabs", 336).AddColumn();
        // The panel is wider than a page by the scroll bar and the padding on both sides, so four
        // cards still fit beside the bar.
        var pages = SceneObject.Rectangle(
            "pages",
            frame.AddPanel("goods", PageWidth + ScrollBarWidth + 2 * ScreenFrame.PanelPadding)
        );
        return canvas.AddComponent(
            new ShopDialogController
            {
                Frame = frame.Container,
                CategoriesContent = tabs,
                ContentViewPort = pages.FillHeight(),
            }
        );
    }

    /// <summary>Adds the offer button at the start of a HUD's menu row.</summary>
    public static OffersPanelController OfferButton(SceneObject menu)
    {
        // The controller sits on host, and root, which starts hidden, is a child of it. Showing or
        // hiding root therefore leaves the controller's own object alone.
        var host = menu.AddRow(0);
        host.MoveToFirst();
        var root = host.AddRow(8).Sized(height: 56).Isolated().Hidden();
        // AddRow has already made the Row, so its padding is changed in place; the lookup relies
        // on that component being there.
        root.GetComponent<Row>()!.Padding = new Edges(8, 0, 14, 0);
        root.Backing(14).IsPointerTarget = true;
        root.AddArea("edge").Floating().Paint(Shapes.Frame(14, 2), Palette.Amber);
        var icon = root.AddIcon(null, 46);
        var lines = root.AddStack(0);
        lines.AddText(TextStyle.Caption with { Size = 16 }, "ui_store_ribbon_sale");
        // The initialiser also builds: TimerText is added to lines here, after the sale caption,
        // and so comes second in the stack.
        return host.AddComponent(
            new OffersPanelController
            {
                Root = root,
                Button = root.AddComponent<Button>(),
                Icon = icon,
                TimerText = lines.AddText(TextStyle.Number with { Size = 19, Color = Palette.Amber }),
            }
        );
    }

    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate("Shop/Tab", Tab);
        assets.AddTemplate("Shop/Page", Page);
        assets.AddTemplate("Shop/InboxPage", InboxPage);
        // This and "selectable" share one layout and differ in the controller passed in. The
        // lambda makes a new controller each time it runs, which matters because Section writes
        // Content into it.
        assets.AddTemplate("Shop/Sections/packs", static () => Section(new ShopSectionController()));
        assets.AddTemplate("Shop/Sections/selectable", static () => Section(new ShopSelectableSectionController()));
        assets.AddTemplate("Shop/Sections/header", Header);
        assets.AddTemplate("Shop/Sections/banner", Carousel);
    }

    static SceneObject Tab()
    {
        var tab = SceneObject.Rectangle("tab").Sized(height: 84);
        tab.AddComponent(
            new Row
            {
                Spacing = 12,
                Padding = new Edges(12, 0, 12, 0),
                Alignment = Anchors.Left,
            }
        );
        var face = tab.Paint(Widgets.Sunken.WithAlpha(0.45f));
        face.IsPointerTarget = true;
        var edge = tab.AddOutline(Color.Clear);
        var icon = tab.AddIcon(null, 60);
        var label = tab.AddText(TextStyle.Heading with { Size = 24, Color = TextStyle.Paragraph.Color }).Shrinking(16);
        label.Wraps = true;
        label.Object.FillWidth().Sized(height: 64);
        var count = tab.AddBadge(Palette.Amber, Widgets.Sunken);
        // Floating takes the ribbon's corner out of the row's flow, so it can hang over the tab's
        // top right without pushing the icon, label or badge aside.
        var corner = tab.AddPinned("corner", Anchors.TopRight, -6, 6, 200, 28).Floating();
        corner.AddComponent(new Row { Alignment = Vector2.One });
        // The "normal" colours repeat what the parts were built with, so a deselected tab regains
        // its first look. Face and label read their colour back from the part; the edge's Clear is
        // written in two places and has to be kept equal.
        var states = new StateGroup
        {
            Elements =
            [
                face.Tints(("normal", face.Color), ("selected", Color.FromHex("#463722"))),
                edge.Tints(("normal", Color.Clear), ("selected", Palette.Amber)),
                label.Tints(label.Color, Palette.Bone),
            ],
        };
        // The badge is handed over as two references: the text that shows the number, and that
        // text's parent as the root.
        tab.AddComponent(
            new ShopCategoryContainer
            {
                Button = tab.AddComponent<Button>(),
                UiAssistTarget = tab.AddComponent(new UiAssistTarget()),
                Icon = icon,
                TextLocalize = label.Object.AddComponent<TermText>(),
                Ribbon = corner.AddRibbon(),
                NotifyRoot = count.Object.Parent!,
                NotifyCount = count,
                States = tab.AddComponent(states),
            }
        );
        return tab;
    }

    static SceneObject Page()
    {
        // No parent is given, because the result is the free-standing root of a template.
        var list = Widgets.List(null!);
        list.Object.Rect.Stretch();
        // Stacks sections as far apart as the cards within a section stand side by side.
        list.Content.Object.GetComponent<Column>()!.Spacing = Gap;
        return list.Object;
    }

    static SceneObject InboxPage()
    {
        var scroll = Widgets.Scroll(null!);
        scroll.Object.Rect.Stretch();
        // Added to the scroll view's outer object and not to its content, so the message is not
        // one of the scrolled rows.
        var empty = scroll.Object.AddStack(12);
        empty.Rect.Stretch();
        empty.AddIcon(DialogIcons.Letter, 96, Palette.Stone);
        empty.AddText(TextStyle.Heading, "ui_inbox_empty");
        empty.AddText(TextStyle.Caption with { Size = 20 }, "ui_inbox_empty_hint");
        // ItemSize is the step from row to row: 104 + 8 = 112, which leaves 8 between rows.
        scroll.Object.AddComponent(
            new InfinityInboxScrollView
            {
                Template = new Template("inbox row", InboxRow),
                ScrollRect = scroll,
                TopPadding = 0,
                ItemSize = InboxRowHeight + 8,
                EmptyPanel = empty,
            }
        );
        return scroll.Object;
    }

    static SceneObject InboxRow()
    {
        var row = SceneObject.Rectangle("inbox row");
        row.Rect.Size = new Vector2(PageWidth, InboxRowHeight);
        row.AddComponent(
            new Row
            {
                Spacing = 20,
                Padding = new Edges(10, 0, 24, 0),
                Alignment = Anchors.Left,
            }
        );
        row.Paint(ShopCells.Surface);
        // A cell of 84 in a row of 104 leaves 10 above and below when centred, the same as the
        // left padding.
        var cell = ShopCells.Reward(row, 84);
        var texts = row.AddColumn(4).FillWidth();
        var title = texts.AddRow(12);
        // The order in this initialiser is the order on screen: name before amount in the title
        // line, description under it, then the time and the button at the row's end.
        var controller = new InboxItemController
        {
            Cell = cell,
            NameLabel = title.AddText(TextStyle.Number),
            AmountLabel = title.AddText(TextStyle.Number with { Color = TextStyle.Caption.Color }),
            DescriptionLabel = texts.AddText(TextStyle.Paragraph with { Size = 19 }),
            TimeLabel = row.AddText(TextStyle.Caption with { Size = 19 }),
            Button = row.AddButton("ui_store_take"),
        };
        // Set after construction because it needs the Button that the initialiser has just made.
        controller.UiAssistTarget = controller.Button.Root.Sized(200).AddComponent(new UiAssistTarget());
        return row.AddComponent(controller).Object;
    }

    static SceneObject Section(ShopSectionController section)
    {
        // The section's own object doubles as the controller's Content, so cards are laid out
        // directly in the row added here.
        section.Content = SceneObject.Rectangle("section");
        section.Content.AddComponent(new Row { Spacing = Gap, Alignment = Anchors.TopLeft });
        return section.Content.AddComponent(section).Object;
    }

    static SceneObject Header()
    {
        var row = SceneObject.Rectangle("header").Sized(height: 32);
        row.AddComponent(new Row { Spacing = Gap, Alignment = Anchors.Left });
        var text = row.AddText(TextStyle.Heading with { Size = 24 }).Object.AddComponent<TermText>();
        row.AddDivider().FillWidth();
        return row.AddComponent(new ShopHeaderSectionController { TextLocalize = text }).Object;
    }

    static SceneObject Carousel()
    {
        var root = SceneObject.Rectangle("banners").Sized(height: BannerHeight).Isolated();
        root.Paint(ShopCells.Surface).IsPointerTarget = true;
        var window = root.AddArea("window");
        // Clip cuts the strip off at the window's edges. The frame and the page dots are added to
        // root later, outside the clipped area, so they lie over the banners.
        window.AddComponent<Clip>();
        var strip = window.AddArea("strip");
        root.AddArea("edge").Paint(Shapes.Frame(8, 2), KitColors.Hairline);
        var points = root.AddRow(10, 0.5f);
        points.Rect.Pin(Anchors.Bottom, new Vector2(0, 12), new Vector2(240, 12));
        // Swipe control and button share root, so one surface takes both drags and clicks;
        // ControlTints.None keeps the button from recolouring it.
        return root.AddComponent(
            new ShopBannerSectionController
            {
                Content = strip,
                SwipeControl = root.AddComponent<SwipeControl>(),
                Button = root.AddComponent(new Button { Tints = ControlTints.None }),
                BannerPointsPlacer = points,
                BannerPoint = new Template("page dot", PageDot),
            }
        ).Object;
    }

    static SceneObject PageDot()
    {
        var dot = SceneObject.Rectangle("dot").Sized(12, 12);
        // A new dot is painted in the "other" colour, so it already looks right before a state is
        // set.
        dot.Paint(Shapes.Disc, Palette.Stone).Tints(("current", Palette.Amber), ("other", Palette.Stone));
        return dot;
    }
}
