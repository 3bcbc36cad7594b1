using System.Numerics;
using Emberhold.Art.BattlePass;
using Emberhold.Art.Hud;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Play;
using Emberhold.Art.Screens;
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
        var border = pointers.Fill("border");
        border.Rect.Stretch(left: 8, bottom: 96, right: 8, top: 104);

        var container = new GlobalMapUiContainer
        {
            MapCamera = rig.Camera,
            MapCameraDrag = rig,
            MainCanvas = main,
            MainUiController = MainPanel(main.Object.Fill("main panel")),
            ConnectionController = HudOverlays.Connection(main.Object),
            NotificationController = host.AddComponent<NotificationController>(),
            MapPointersController = host.AddComponent(
                new MapPointersController
                {
                    HomePointer = FixedPointer("home", Palette.Bone),
                    ZombiePointer = FixedPointer("stockade", HudWidgets.Danger),
                    RaidersPointer = FixedPointer("stockade", HudWidgets.Danger),
                }
            ),
            SpeedUpButtonController = MapMarkers.SpeedUp(markers),
            OverlayDialogsController = MapDialogs.Build(host),
            TooltipManager = World
                .Current.Assets.FindOrPlaceholder<Template>(TooltipManager.TemplatePath)
                .Create<TooltipManager>(host),
            VirtualCursorController = PlayControls.Cursor(host),
        };
        return host.AddComponent(new GlobalMapUiController { Container = host.AddComponent(container) });

        MapFollowPointer FixedPointer(string icon, Color color)
        {
            var pointer = Pointer(pointers.Pin(icon, HudWidgets.Center).Isolated(), color);
            (pointer.BorderRect, pointer.Icon.Sprite) = (border.Rect, MapIcons.Get(icon));
            return pointer;
        }
    }

    public static SceneObject EventPointer()
    {
        var host = SceneObject.Rectangle("event pointer").Isolated();
        host.AddComponent(new CachedPointerController { Pointer = Pointer(host, Palette.Amber) });
        return host;
    }

    public static MapFollowUiPointer WidgetPointer(SceneObject host, RectTransform border)
    {
        var (button, icon) = PointerButton(host, HudWidgets.Danger);
        icon.Sprite = MapIcons.Get("stockade");
        return AddArrow(host, new MapFollowUiPointer { Button = button, BorderRect = border }, HudWidgets.Danger);
    }

    static MapFollowPointer Pointer(SceneObject host, Color color)
    {
        var (button, icon) = PointerButton(host, color);
        return AddArrow(host, new MapFollowPointer { Button = button, Icon = icon }, color);
    }

    static (Button Button, Image Icon) PointerButton(SceneObject host, Color color)
    {
        var disc = host.Pin("root", HudWidgets.Center).Pin("button", HudWidgets.Center, 0, -64, 56, 56);
        disc.AddComponent(new Image { Sprite = Shapes.Disc, Color = HudWidgets.Plate });
        disc.Ring(56, 2, color);
        disc.Active = false;
        return (disc.AddComponent<Button>(), disc.Icon(null, 30, color));
    }

    /// <param name="host">Already holds the pointer's button.</param>
    static T AddArrow<T>(SceneObject host, T pointer, Color color)
        where T : EdgePointer
    {
        var root = host.Children[0];
        var arrow = root.Icon(HudIcons.Pointer, 30, color);
        arrow.Enabled = false;
        (pointer.RootTransform, pointer.PointerIcon, pointer.PointerTransform) = (root.Rect, arrow, arrow.Rect);
        // A place just past the border still shows its label, which the pointer would cover.
        // The offset is a difference of squared distances from the centre: about 1.3 units at the top edge.
        (pointer.PointerOffset, pointer.BorderOffset) = (22, 64);
        return host.AddComponent(pointer);
    }

    static GlobalMainUiController MainPanel(SceneObject root)
    {
        var menu = HudButtons.MenuRow(root);
        return root.AddComponent(
            new GlobalMainUiController
            {
                EnergyController = Energy(root.Pin("energy", HudWidgets.TopLeft, 24, -24, 320, 72).Isolated()),
                CurrencyController = Currency(root.Pin("currency", HudWidgets.TopRight, -24, -24, 0, 56)),
                DestinationInfoController = Destination(root.Pin("destination", HudWidgets.Top, 0, -24, 400, 72)),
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
    }

    static EnergyController Energy(SceneObject panel)
    {
        panel.Backing(14);
        panel.Pin("bolt", HudWidgets.Left, 12, 0, 40, 40).Paint(ScreenIcons.Bolt, Palette.Amber);
        var amount = panel.Pin("amount", HudWidgets.TopLeft, 60, -10, 140, 30);
        var infinity = amount.Fill("infinity");
        infinity.Write(26, TextAlignment.MiddleLeft).Text = "∞";
        var time = panel.Pin("next", HudWidgets.TopRight, -20, -10, 100, 30).Write(18, TextAlignment.MiddleRight);
        time.Color = Palette.Bone.WithAlpha(0.65f);
        var trough = panel.Pin("bar", Vector2.Zero, 60, 16, 240, 10);
        trough.Paint(Shapes.Panel(5), HudWidgets.Trough);
        var bar = trough.Fill("fill").Paint(Shapes.Panel(5), Palette.Amber);
        bar.FillMethod = FillMethod.FromLeft;
        return panel.AddComponent(
            new EnergyController
            {
                Text = amount.Write(24, TextAlignment.MiddleLeft),
                TimeLabel = time,
                Bar = bar,
                InfinitySceneObject = infinity,
            }
        );
    }

    static CurrencyController Currency(SceneObject panel)
    {
        var text = panel.Pill(24, 16, 14);
        panel.GetComponent<Row>()!.Spacing = 10;
        panel.AddCurrencyIcon(36).Object.MoveToFirst();
        var plus = SceneObject.Rectangle("buy", panel).Sized(36, 36);
        plus.AddComponent(new Image { Sprite = Shapes.Panel(10), Color = Widgets.Raised });
        plus.Fill("sign").Write(24).Text = "+";
        var container = new CurrencyContainer { Text = text, BuyButton = plus.AddComponent<Button>() };
        return panel.AddComponent(new CurrencyController { Container = panel.AddComponent(container) });
    }

    static DestinationInfoController Destination(SceneObject panel)
    {
        panel.Backing(14).IsPointerTarget = true;
        panel.Pin("focus", HudWidgets.Left, 16, 0, 36, 36).Paint(MapIcons.Target, Palette.Amber);
        return panel.AddComponent(
            new DestinationInfoController
            {
                Button = panel.AddComponent<Button>(),
                NameLabel = panel.Pin("name", HudWidgets.Bottom, 12, 8, 310, 34).Write(26).Shrinking(),
                DestinationLabel = Caption("ui_map_destination"),
                LocationLabel = Caption("ui_map_location"),
            }
        );

        SceneObject Caption(string term)
        {
            var caption = panel.AddText(TextStyle.Caption.Centered, term).Object;
            caption.Rect.Pin(HudWidgets.Top, new Vector2(12, -8), new Vector2(310, 22));
            return caption;
        }
    }
}
