using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using static Emberhold.Art.Kit.Anchors;
using static Emberhold.Art.Kit.KitColors;

namespace Emberhold.Art.Hud;

/// <summary>Layout of build mode: the palette along the bottom and the buttons under the structure in hand.</summary>
static class BuilderHud
{
    const float CardWidth = 124;
    const float CardHeight = 148;
    const float Gap = 8;
    const float Margin = 12;

    /// <summary>Part of a ninth card shows, as a hint that the list scrolls.</summary>
    const float PaletteWidth = 8.45f * CardWidth + 8 * Gap + 2 * Margin;

    const float PaletteHeight = CardHeight + 2 * Margin;
    const float TabWidth = 208;
    const float TabHeight = 48;
    const float ButtonSize = 64;

    /// <summary>Far enough from the selected structure that the next ones in its row stay visible and take clicks.</summary>
    const float ButtonsClearance = 124;

    /// <summary>The part of a button's key cap that is above it.</summary>
    const float KeyCapRise = 12;

    static readonly Template CardTemplate = new("builder card", Card);
    static readonly Template CostTemplate = new("builder cost", Cost);

    public static BuilderUiController Panel(SceneObject canvas)
    {
        var host = canvas.AddArea("builder");
        var root = host.AddArea("root").Hidden();
        var palette = root.AddPinned("palette", Bottom, 0, 24, PaletteWidth, PaletteHeight);
        palette.Backing(16).IsPointerTarget = true;
        var tabKey = palette.AddPinned("tab key", TopLeft, 2 * (TabWidth + Gap), TabHeight + Gap, 48, TabHeight / 2);

        var notice = root.AddPinned("notice", Bottom, 0, PaletteHeight + 104, 0, 44);
        var hint = root.AddPinned("hint", Top, 0, -32, 0, 44).AsPill(20, 20, 12);
        hint.Object.AddComponent<TermText>().Term = "ui_builder_hint";
        var close = Square(root, "Close", -24);

        var roof = Square(root, "RoofOff", -32 - ButtonSize);
        Caption(roof.Button.Object, "ui_builder_roof");
        var container = new BuilderUiContainer
        {
            RootGo = root,
            CloseButton = close.Button,
            KeyTips = [KeyCap(tabKey, "Tab"), KeyCap(close.Button.Object, "Esc")],
            BuildTab = Tab(palette, 0, "Build", "ui_builder_tab_build", new BuildPanelController()),
            InventoryTab = Tab(palette, 1, "Chest", "ui_builder_tab_furniture", new InventoryPanelController()),
            RoofButtonController = host.AddComponent(
                new RoofButtonController
                {
                    Button = roof.Button,
                    StateIcon = roof.Icon,
                    VisibleSprite = HudIcons.Get("RoofOn"),
                    InvisibleSprite = HudIcons.Get("RoofOff"),
                }
            ),
            Notify = notice.AsPill(22, 20, 12),
            NotifyAnimation = notice.Flash(2.5f),
        };
        close.Button.Object.Guided("ui_builder_close_button", afterTask: true);
        container.BuildTab.Button.Object.Guided("ui_builder_build_tab");
        container.InventoryTab.Button.Object.Guided("ui_builder_furniture_tab");
        return host.AddComponent(new BuilderUiController { Container = host.AddComponent(container) });
    }

    public static BuildButtonsController Buttons(SceneObject canvas)
    {
        var host = canvas.AddArea("build buttons");
        var root = host.AddPinned("root", Center).Isolated().Hidden();
        var area = root.AddPinned("area", Center, 0, 0, 400, KeyCapRise + ButtonSize + 76);
        var row = area.AddPinned("row", Top, 0, -KeyCapRise, 400, ButtonSize);
        row.AddComponent(new Row { Alignment = Center, Spacing = 36 });
        var tooltip = area.AddPinned("tooltip", Bottom, 0, 0, 0, 36);

        // The price hangs to the right of the upgrade button, which is the last of its row.
        var price = SceneObject.Rectangle("price", row);
        var upgrade = new UpgradeBuildButton
        {
            ActiveColor = Leaf,
            InactiveColor = Palette.Stone.WithAlpha(0.6f),
            Price = new(price, CostTemplate),
        };
        var confirm = new OkBuildButton();
        List<BuildButtonController> buttons =
        [
            Round(row, new CancelBuildButton(), "Close", Danger, "ui_builder_cancel"),
            Round(row, new PickUpBuildButton(), "Bag", Palette.Bone, "ui_builder_pick_up"),
            Round(row, new RotateBuildButton(), "Rotate", Palette.Bone, "ui_builder_rotate"),
            Round(row, new ReplaceBuildButton(), "Move", Palette.Bone, "ui_builder_move"),
            Round(row, confirm, "Confirm", Leaf, "ui_builder_confirm"),
            Round(row, new DestroyBuildButton(), "Destroy", Danger, "ui_builder_destroy"),
            Round(row, upgrade, "Upgrade", Leaf, "ui_builder_upgrade"),
        ];
        buttons[0].Button.Object.Guided("ui_builder_cancel_button");
        confirm.FittingTarget = confirm.Button.Object.AddComponent(new UiAssistTarget());
        confirm.PlaceTarget = confirm.Button.Object.AddComponent(new UiAssistTarget());
        upgrade.GradeTarget = upgrade.Button.Object.AddComponent(new UiAssistTarget());
        price.SetParent(upgrade.Object);
        price.Rect.Pin(Left, new Vector2(ButtonSize + Gap, 0), new Vector2(0, 40));
        price.Backing(10);
        price.AddComponent(
            new Row
            {
                Padding = new Edges(8, 0, 12, 0),
                Spacing = Gap,
                Alignment = Center,
            }
        );
        price.AddComponent(new ContentFitter { FitsWidth = true, FitsHeight = false });
        return host.AddComponent(
            new BuildButtonsController
            {
                RootGo = root,
                FollowUi = root.AddComponent<FollowUi>(),
                Area = area.Rect,
                Clearance = ButtonsClearance,
                TooltipGo = tooltip,
                TooltipLabel = tooltip.AsPill(19, 14),
                Buttons = buttons,
            }
        );
    }

    static BuilderTabController Tab(
        SceneObject palette,
        int index,
        string icon,
        string term,
        BuilderPanelController panel
    )
    {
        var tab = palette.AddPinned("tab", TopLeft, index * (TabWidth + Gap), TabHeight + Gap, TabWidth, TabHeight);
        var button = Pressable(tab, 12);
        var glyph = tab.AddPinned("icon", Left, 14, 0, 28, 28).Paint(HudIcons.Get(icon), Palette.Bone);
        var title = tab.AddPinned("title", Left, 52, 0, TabWidth - 60, TabHeight)
            .Write(TextStyle.Hud(21, TextAlignment.MiddleLeft));
        title.Object.AddComponent<TermText>().Term = term;

        panel.RootGo = palette.AddArea("list", Margin);
        panel.RootGo.Paint(null, Color.Clear).IsPointerTarget = true;
        panel.RootGo.AddComponent<Clip>();
        var content = panel.RootGo.AddPinned("cards", TopLeft, 0, 0, 0, CardHeight);
        content.AddComponent(new Row { Spacing = Gap });
        content.AddComponent(new ContentFitter { FitsWidth = true, FitsHeight = false });
        panel.Scroll = panel.RootGo.AddComponent(
            new ScrollView
            {
                Content = content.Rect,
                IsHorizontal = true,
                IsVertical = false,
            }
        );
        panel.Items = new(content, CardTemplate);
        panel.PromptLabel = panel.RootGo.AddArea("prompt").Write(TextStyle.Hud(22));
        panel.PromptLabel.Color = Palette.Stone;
        panel.PromptLabel.Object.AddComponent<TermText>().Term = "ui_builder_no_furniture";

        return tab.AddComponent(
            new BuilderTabController
            {
                Button = button,
                Panel = tab.AddComponent(panel),
                Highlight = tab.AddComponent(
                    new StateGroup
                    {
                        Elements =
                        [
                            glyph.Tints(("Hide", Palette.Bone), ("Show", Palette.Amber)),
                            SelectionFrame(tab, 12),
                        ],
                    }
                ),
            }
        );
    }

    static SceneObject Card()
    {
        var card = SceneObject.Rectangle("card");
        card.AddComponent(new LayoutElement { PreferredWidth = CardWidth, PreferredHeight = CardHeight });
        card.Paint(Shapes.Panel(10), Widgets.Raised.WithAlpha(0.7f)).IsPointerTarget = true;
        var title = card.AddPinned("title", Top, 0, -80, CardWidth - 8, 38).Write(TextStyle.Hud(16)).Shrinking();
        title.Wraps = true;
        var price = card.AddPinned("price", Bottom, 0, 3, CardWidth, 28);
        price.AddComponent(new Row { Alignment = Center, Spacing = 4 });
        card.AddComponent(
            new BuilderPanelItem
            {
                UiAssistTarget = card.AddComponent(new UiAssistTarget()),
                Button = card.AddComponent<Button>(),
                Icon = card.AddPinned("picture", Top, 0, -4, 80, 80).AddIcon(null, 80),
                Title = title,
                Count = card.AddPinned("count", TopRight, -8, -4, 48, 26)
                    .Write(TextStyle.Hud(19, TextAlignment.MiddleRight).Outlined),
                Price = new(price, CostTemplate),
                Highlight = SelectionFrame(card, 10),
            }
        );
        return card;
    }

    static SceneObject Cost()
    {
        var cost = SceneObject.Rectangle("cost");
        cost.AddComponent(new Row { Alignment = Center, Spacing = 2 });
        var picture = SceneObject.Rectangle("picture", cost);
        picture.AddComponent(new LayoutElement { PreferredWidth = 28, PreferredHeight = 28 });
        cost.AddComponent(
            new PriceItem
            {
                Icon = picture.AddIcon(null, 28),
                Amount = SceneObject.Rectangle("amount", cost).Write(TextStyle.Hud(17)),
                AvailableColor = Palette.Bone,
                UnavailableColor = Danger,
            }
        );
        return cost;
    }

    static StateGraphicColor SelectionFrame(SceneObject widget, float radius) =>
        widget
            .AddArea("selection")
            .Paint(Shapes.Frame(radius, 2.5f), Color.Clear)
            .Tints(("Hide", Color.Clear), ("Show", Palette.Amber));

    static Button Pressable(SceneObject widget, float radius)
    {
        widget.Backing(radius).IsPointerTarget = true;
        return widget.AddComponent<Button>();
    }

    /// <summary>A button in the top right corner.</summary>
    static (Button Button, Image Icon) Square(SceneObject parent, string icon, float x)
    {
        var widget = parent.AddPinned(icon, TopRight, x, -24, ButtonSize, ButtonSize);
        return (Pressable(widget, 14), widget.AddIcon(HudIcons.Get(icon), 36, Palette.Bone));
    }

    static BuildButtonController Round(
        SceneObject row,
        BuildButtonController button,
        string icon,
        Color color,
        string term
    )
    {
        var widget = SceneObject.Rectangle(icon, row);
        widget.AddComponent(new LayoutElement { PreferredWidth = ButtonSize, PreferredHeight = ButtonSize });
        button.Button = Pressable(widget, ButtonSize / 2);
        button.Icon = widget.AddIcon(HudIcons.Get(icon), 36, color);
        Caption(widget, term);
        var key = HudButtons.KeyCap(widget);
        key.Object.Parent!.Rect.AnchoredPosition = new Vector2(0, ButtonSize - KeyCapRise);
        widget.AddComponent(new KeyTip(button.KeyId, key.Object.Parent, key));
        return widget.AddComponent(button);
    }

    static void Caption(SceneObject button, string term) =>
        button.AddPinned("caption", Bottom, 0, -28, 0, 24).AsPill(16, 7, 6).Object.AddComponent<TermText>().Term = term;

    static SceneObject KeyCap(SceneObject parent, string key)
    {
        var label = HudButtons.KeyCap(parent);
        label.Text = key;
        return label.Object.Parent!;
    }
}
