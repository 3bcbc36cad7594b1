/*
 * Builds the interface of the world map: the panels along the edges, the menu, the dialogs and the
 * pointers to places outside the view. Build gathers all of it in a GlobalMapUiContainer, which
 * GlobalMapUiController then receives. The pointers are made in two steps that must keep their
 * order: PointerButton creates the root with its button, and AddArrow finds that root and adds the
 * arrow. EventPointer and WidgetPointer make further pointers in the same way, and GetPanels lists
 * the areas that cover the map.
 */
using System.Numerics;
using Emberhold.Art.BattlePass;
using Emberhold.Art.Hud;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Play;
using Emberhold.Art.Shop;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Client.Ui.WorldMap;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.WorldMap;

/// <summary>The map's interface: energy and currency top left, the destination top centre, screens bottom right.</summary>
static class MapHud
{
    public static GlobalMapUiController Build(
        SceneObject scene,
        CameraDrag rig,
        Canvas main,
        SceneObject markers,
        SceneObject pointers
    )
    {
        var host = scene.AddChild("hud");
        // The frame at which the pointers stop. The top inset of 116 leaves 20 units below the
        // panels, which start at 24 and are 72 high and so end at 96.
        var border = pointers.AddArea("border");
        border.Rect.Stretch(left: 8, bottom: 124, right: 8, top: 116);

        // The initialiser runs from top to bottom, so the children of the host are created in the
        // order written here. The zombie and the raiders' pointers look the same, with one icon
        // and one colour.
        var container = new GlobalMapUiContainer
        {
            MapCamera = rig.Camera,
            MapCameraDrag = rig,
            MainCanvas = main,
            MainUiController = MainPanel(main.Object.AddArea("main panel")),
            ConnectionController = HudOverlays.Connection(main.Object),
            NotificationController = host.AddComponent<NotificationController>(),
            MapPointersController = host.AddComponent(
                new MapPointersController
                {
                    HomePointer = FixedPointer("home", Palette.Bone),
                    ZombiePointer = FixedPointer("stockade", KitColors.Danger),
                    RaidersPointer = FixedPointer("stockade", KitColors.Danger),
                }
            ),
            SpeedUpButtonController = MapMarkers.SpeedUp(markers),
            OverlayDialogsController = MapDialogs.Build(host),
            TooltipManager = World
                .Current.Assets.FindOrPlaceholder<Template>(TooltipManager.TemplatePath)
                .Create<TooltipManager>(host),
            VirtualCursorController = PlayControls.Cursor(host),
        };
        // The container is added first, as it is an argument of the controller that needs it.
        return host.AddComponent(new GlobalMapUiController { Container = host.AddComponent(container) });

        MapFollowPointer FixedPointer(string icon, Color color)
        {
            // Pointer leaves the icon without a sprite and the border unset, so both are filled in
            // next.
            var pointer = Pointer(pointers.AddPinned(icon, Anchors.Center).Isolated(), color);
            (pointer.BorderRect, pointer.Icon.Sprite) = (border.Rect, MapIcons.Get(icon));
            return pointer;
        }
    }

    /// <summary>The panels that lie over the map.</summary>
    public static IReadOnlyList<RectTransform> GetPanels(GlobalMapUiController hud)
    {
        // Gives four panels and one entry for each menu button, nine with the five buttons that
        // MainPanel makes. The offers panel is taken by its Root, the others by their own object.
        var panels = hud.Container.MainUiController;
        return
        [
            panels.EnergyController.Object.Rect,
            panels.CurrencyController.Object.Rect,
            panels.DestinationInfoController.Object.Rect,
            panels.OffersPanelController.Root.Rect,
            .. panels.Buttons.Select(static button => button.Object.Rect),
        ];
    }

    public static SceneObject EventPointer()
    {
        // Has no parent, border or icon sprite yet; these are left to the code that places the
        // pointer.
        var host = SceneObject.Rectangle("event pointer").Isolated();
        host.AddComponent(new CachedPointerController { Pointer = Pointer(host, Palette.Amber) });
        return host;
    }

    public static MapFollowUiPointer WidgetPointer(SceneObject host, RectTransform border)
    {
        // This kind of pointer is not handed its icon, so the sprite is set here once, and the
        // border comes from the caller.
        var (button, icon) = PointerButton(host, KitColors.Danger);
        icon.Sprite = MapIcons.Get("stockade");
        return AddArrow(host, new MapFollowUiPointer { Button = button, BorderRect = border }, KitColors.Danger);
    }

    static MapFollowPointer Pointer(SceneObject host, Color color)
    {
        // Has to run before AddArrow, which expects the root made here as the host's first child.
        // The host must therefore be empty when it is passed in.
        var (button, icon) = PointerButton(host, color);
        return AddArrow(host, new MapFollowPointer { Button = button, Icon = icon }, color);
    }

    static (Button Button, Image Icon) PointerButton(SceneObject host, Color color)
    {
        // The button hangs below the root: its centre is 64 down and it is 56 high, so it reaches
        // from 36 to 92. The arrow, 30 across and centred on the root, ends at 15 and does not
        // touch it.
        var disc = host.AddPinned("root", Anchors.Center).AddPinned("button", Anchors.Center, 0, -64, 56, 56);
        disc.AddComponent(new Image { Sprite = Shapes.Disc, Color = KitColors.Plate });
        disc.AddRing(56, 2, color);
        // Hidden until the place is to be marked; together with the disabled arrow, a new pointer
        // draws nothing.
        disc.Active = false;
        return (disc.AddComponent<Button>(), disc.AddIcon(null, 30, color));
    }

    /// <param name="host">Already holds the pointer's button.</param>
    static T AddArrow<T>(SceneObject host, T pointer, Color color)
        where T : EdgePointer
    {
        // The "root" object from PointerButton. Any child added to the host earlier would be taken
        // instead.
        var root = host.Children[0];
        var arrow = root.AddIcon(HudIcons.Pointer, 30, color);
        // Only the image is disabled, not its object, so the arrow's rect can still be moved and
        // turned while it is unseen.
        arrow.Enabled = false;
        (pointer.RootTransform, pointer.PointerIcon, pointer.PointerTransform) = (root.Rect, arrow, arrow.Rect);
        // A place just past the border still shows its label, which the pointer would cover.
        // The offset is a difference of squared distances from the centre: about 1.3 units at the top edge.
        (pointer.PointerOffset, pointer.BorderOffset) = (22, 64);
        return host.AddComponent(pointer);
    }

    static GlobalMainUiController MainPanel(SceneObject root)
    {
        // Made before the panel because the offer button and the menu buttons all go into it. They
        // enter in the order of the initialiser: offer, bag, craft, battle pass, shop, settings.
        var menu = HudButtons.MenuRow(root);
        var panel = root.AddComponent(
            new GlobalMainUiController
            {
                EnergyController = Energy(root.AddPinned("energy", Anchors.TopLeft, 24, -24, 320, 72).Isolated()),
                CurrencyController = Currency(root.AddPinned("currency", Anchors.TopRight, -24, -24, 0, 56)),
                DestinationInfoController = Destination(root.AddPinned("destination", Anchors.Top, 0, -24, 400, 72)),
                OffersPanelController = ShopLayout.OfferButton(menu),
                Buttons =
                [
                    HudButtons.Menu(menu, new InventoryButtonController(), "Bag"),
                    HudButtons.Craft(menu),
                    BattlePassLayouts.Button(menu),
                    HudButtons.Counted(menu, new StoreButtonController(), "Shop"),
                    HudButtons.Settings(menu),
                ],
            }
        );
        // Receives only the menu, so it comes after the last button has been added to it.
        HudButtons.AddTooltips(menu);
        return panel;
    }

    static EnergyController Energy(SceneObject panel)
    {
        panel.Backing(14);
        panel.AddPinned("bolt", Anchors.Left, 12, 0, 40, 40).Paint(ScreenIcons.Bolt, Palette.Amber);
        var amount = panel.AddPinned("amount", Anchors.TopLeft, 60, -10, 140, 30);
        // Lies over the number and is a child of its object. The sign can be hidden alone, but
        // hiding the amount object would hide the sign as well.
        var infinity = amount.AddArea("infinity");
        infinity.Write(TextStyle.Hud(26, TextAlignment.MiddleLeft)).Text = "∞";
        var time = panel
            .AddPinned("next", Anchors.TopRight, -20, -10, 100, 30)
            .Write(TextStyle.Hud(18, TextAlignment.MiddleRight));
        time.Color = Palette.Bone.WithAlpha(0.65f);
        // Starts at 60, in line with the number, and ends at 300, which leaves the same 20 on the
        // right as the time. Its top is at 26 and the number begins at 32.
        var trough = panel.AddPinned("bar", Vector2.Zero, 60, 16, 240, 10);
        trough.Paint(Shapes.Panel(5), KitColors.Trough);
        var bar = trough.AddArea("fill").Paint(Shapes.Panel(5), Palette.Amber);
        // The fill spans the whole trough and is uncovered from the left, so its rect need not be
        // resized as the energy changes.
        bar.FillMethod = FillMethod.FromLeft;
        return panel.AddComponent(
            new EnergyController
            {
                Text = amount.Write(TextStyle.Hud(24, TextAlignment.MiddleLeft)),
                TimeLabel = time,
                Bar = bar,
                InfinitySceneObject = infinity,
            }
        );
    }

    static CurrencyController Currency(SceneObject panel)
    {
        var text = panel.AsPill(24, 16, 14);
        // Relies on AsPill having put a Row on the panel.
        panel.GetComponent<Row>()!.Spacing = 10;
        // The text already exists when the icon is added, so the icon has to be moved to the
        // front. The buy button is added after it, which gives icon, amount, plus.
        panel.AddCurrencyIcon(36).Object.MoveToFirst();
        var plus = SceneObject.Rectangle("buy", panel).Sized(36, 36);
        plus.AddComponent(new Image { Sprite = Shapes.Panel(10), Color = Widgets.Raised });
        plus.AddArea("sign").Write(TextStyle.Hud(24)).Text = "+";
        var container = new CurrencyContainer { Text = text, BuyButton = plus.AddComponent<Button>() };
        return panel.AddComponent(new CurrencyController { Container = panel.AddComponent(container) });
    }

    static DestinationInfoController Destination(SceneObject panel)
    {
        // Makes the whole backing react to the pointer, so that the button works across the panel
        // and not just on its texts.
        panel.Backing(14).IsPointerTarget = true;
        panel.AddPinned("focus", Anchors.Left, 16, 0, 36, 36).Paint(MapIcons.Target, Palette.Amber);
        return panel.AddComponent(
            new DestinationInfoController
            {
                Button = panel.AddComponent<Button>(),
                NameLabel = panel
                    .AddPinned("name", Anchors.Bottom, 12, 8, 310, 34)
                    .Write(TextStyle.Hud(26))
                    .Shrinking(),
                DestinationLabel = Caption("ui_map_destination"),
                LocationLabel = Caption("ui_map_location"),
            }
        );

        SceneObject Caption(string term)
        {
            // Both captions are pinned to the same spot, so only one can be read at a time. The
            // object is returned rather than the text, so that it can be switched on and off.
            var caption = panel.AddText(TextStyle.Caption.Centered, term).Object;
            // The panel is 72 high, so the caption fills 42 to 64 and meets the name, which ends
            // at 8 + 34 = 42. Shifted by 12, both begin at 57, just right of the target icon that
            // ends at 52.
            caption.Rect.Pin(Anchors.Top, new Vector2(12, -8), new Vector2(310, 22));
            return caption;
        }
    }
}
