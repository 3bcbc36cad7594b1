/*
 * Builds two kinds of HUD layouts. Status, Pointer, DamageVignette, DamageWarning and Connection
 * add a widget under a given parent and return its controller. The four texts that come and go are
 * pooled instead: Register stores a template method for each under its pool key, and Pools makes
 * pools that ask for the same paths, so templates must be registered before a pool creates its
 * first text. The templates share one course: Host makes an empty root, the method adds its line
 * and controller, and Finish connects them.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.Hud.Status;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using SkiaSharp;
using static Emberhold.Art.Kit.Anchors;
using static Emberhold.Art.Kit.KitColors;

namespace Emberhold.Art.Hud;

/// <summary>Layouts of what floats over the scene: notices, speech bubbles, status icons, pointers and the vignette.</summary>
static class HudOverlays
{
    const string Path = "Ui/Hud/";
    const float NeedSize = 40;

    static readonly Sprite Tail = Shapes.Icon("tail", "M0 0H24L12 14Z", 16);

    static readonly NotifyColors NoticeColors = new(Danger, Leaf, Palette.Bone);
    /// <summary>
    /// The alpha rises from 0 at 0.42 of the gradient through 90 at 0.72 to 220 at its end, so the
    /// middle of the screen stays clear.
    /// </summary>
    static readonly Sprite Vignette = Gradients.Radial(
        "vignette",
        1.42f,
        [new SKColor(150, 20, 10, 0), new SKColor(130, 16, 8, 90), new SKColor(80, 6, 4, 220)],
        [0.42f, 0.72f, 1]
    );

    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(Path + SpeechHudController.PoolKey, SpeechBubble);
        assets.AddTemplate(Path + NotifyHudController.PoolKey, ScreenNotice);
        assets.AddTemplate(Path + UiNotifyHudController.PoolKey, DialogNotice);
        assets.AddTemplate(Path + UiHpHudController.PoolKey, HealthOverlay);
    }

    /// <summary>The pools of the floating texts, for a scene's object cache.</summary>
    /// <param name="sceneLayer">Parent of the texts that follow characters.</param>
    /// <param name="topLayer">Parent of the texts that are drawn above dialogs.</param>
    public static List<ObjectPoolController> Pools(SceneObject sceneLayer, SceneObject topLayer)
    {
        return
        [
            Pool(SpeechHudController.PoolKey, sceneLayer),
            Pool(UiHpHudController.PoolKey, sceneLayer),
            Pool(NotifyHudController.PoolKey, topLayer),
            Pool(UiNotifyHudController.PoolKey, topLayer),
        ];

        // The key names the pool and, behind Path, its template; Register builds the same path,
        // and the two must agree.
        static ObjectPoolController Pool(string key, SceneObject parent) => new(key, Path + key) { Parent = parent };
    }

    public static StatusController Status(SceneObject parent)
    {
        var host = parent.AddArea("status");
        // First, so that its icon does not cover the notices over the player.
        var dog = host.AddPinned("dog", Center).Isolated();
        var player = host.AddPinned("player", Center).Isolated();
        var icons = IconRow(player);
        // Initializers run from top to bottom, so their order is the order of the icons in the
        // row: stealth first, then the needs. The dog gets a row of its own under its own
        // follower.
        var container = new StatusContainer
        {
            StatusCanvasGroup = host.AddComponent<Group>(),
            PlayerFollowUi = player.AddComponent<FollowUi>(),
            DogFollowUi = dog.AddComponent<FollowUi>(),
            StealthStatusController = Stealth(icons),
            HungerStatusController = Need(icons, ScreenIcons.Meat),
            ThirstStatusController = Need(icons, ScreenIcons.Drop),
            ColdStatusController = Need(icons, HudIcons.Get("Cold")),
            DefecateStatusController = Need(icons, HudIcons.Get("Toilet")),
            CleanlinessStatusController = Need(icons, HudIcons.Get("Dirt")),
            DogWearinessStatusController = Need(IconRow(dog), HudIcons.Get("Paw")),
            FollowNotifyController = player.AddComponent(
                new FollowNotifyController
                {
                    NotifyItem1 = FollowNotice(player, 168),
                    NotifyItem2 = FollowNotice(player, 136),
                }
            ),
        };
        return host.AddComponent(new StatusController { Container = host.AddComponent(container) });
    }

    /// <summary>Gives a pointer an arrow that moves along the edges of its parent.</summary>
    public static T Pointer<T>(SceneObject parent, T pointer, Color color)
        where T : EdgePointer
    {
        var border = parent.AddArea("pointer").Isolated();
        // Clear of the label above the use button and of the target's health.
        border.Rect.Stretch(bottom: 172, top: 88);
        var root = border.AddPinned("root", Center);
        var arrow = root.AddIcon(HudIcons.Pointer, 48, color);
        arrow.Enabled = false;
        (pointer.BorderRect, pointer.RootTransform) = (border.Rect, root.Rect);
        (pointer.PointerIcon, pointer.PointerTransform) = (arrow, arrow.Rect);
        return border.AddComponent(pointer);
    }

    public static DamageVignetController DamageVignette(SceneObject parent)
    {
        var host = parent.AddArea("vignette").Isolated();
        var image = host.AddArea("image");
        image.Paint(Vignette, Color.White);
        return host.AddComponent(
            new DamageVignetController
            {
                Group = image.AddComponent<Group>(),
                Curve = Curve.EaseInOut,
                Speed = 6,
            }
        );
    }

    /// <summary>A banner just below the place of the notices above a window.</summary>
    public static DamageWarning DamageWarning(SceneObject topLayer)
    {
        // A notice that has risen by ScreenRise stands 168 - 152 = 16 below the top and, 52 high,
        // ends at 68; this banner starts at 76, 8 further down.
        var banner = topLayer.AddPinned("damage warning", Top, 0, -76, 0, 60).Hidden();
        var label = banner.AsPill(32, 28, 12);
        banner.GetComponent<Image>()!.Color = Blood;
        // The controller sits on the layer, so that it is not hidden along with the banner it has
        // to show.
        return topLayer.AddComponent(new DamageWarning { Root = banner, Label = label });
    }

    public static ConnectionController Connection(SceneObject parent)
    {
        var root = parent.AddPinned("connection", TopRight, -264, -24, 0, 40).Hidden();
        root.AsPill(18, 16, 12).Object.AddComponent(new TermText { Term = "ui_hud_offline" });
        var icon = SceneObject.Rectangle("icon", root);
        icon.AddComponent(new LayoutElement { PreferredWidth = 22, PreferredHeight = 22 });
        icon.Paint(DialogIcons.Waves, Danger);
        // AsPill has already put the text into the row, so the icon has to be moved in front of
        // it.
        icon.MoveToFirst();
        root.GetComponent<Row>()!.Spacing = 8;
        return parent.AddComponent(new ConnectionController { Root = root });
    }

    /// <summary>A row at the left of the head, which leaves the room above it to numbers and speech.</summary>
    static SceneObject IconRow(SceneObject parent)
    {
        // Packed against the right end, so further icons extend the row to the left, away from the
        // head. The player's six icons need 6 * 40 + 5 * 6 = 270 of the 400.
        var row = parent.AddPinned("icons", BottomRight, -44, -32, 400, NeedSize);
        row.AddComponent(new Row { Spacing = 6, Alignment = new Vector2(1, 0.5f) });
        return row;
    }

    /// <summary>
    /// Returns the icon, though the disc around it is the part to show and hide; callers reach the
    /// disc as the icon's parent. It starts hidden.
    /// </summary>
    static Image StatusIcon(SceneObject row, Sprite sprite)
    {
        var disc = SceneObject.Rectangle(sprite.Name, row).Hidden();
        disc.AddComponent(new LayoutElement { PreferredWidth = NeedSize, PreferredHeight = NeedSize });
        disc.Paint(Shapes.Disc, Plate);
        return disc.AddIcon(sprite, 26, Palette.Bone);
    }

    /// <summary>
    /// The controller goes on the row, since the disc starts hidden. A row can thus hold several
    /// controllers of this type, so reach them through StatusContainer and not by a component
    /// lookup.
    /// </summary>
    static StatusItemController Need(SceneObject row, Sprite sprite)
    {
        var icon = StatusIcon(row, sprite);
        return row.AddComponent(
            new StatusItemController
            {
                Root = icon.Object.Parent!,
                Icon = icon,
                NormalColor = Palette.Bone,
                DamageColor = Danger,
            }
        );
    }

    static StealthStatusController Stealth(SceneObject row)
    {
        var eye = StatusIcon(row, HudIcons.Get("SneakingOn"));
        // The states are picked by name, so a level renamed here must be renamed where it is set
        // too.
        var levels = eye.Tints(
            ("unaware", Palette.Stone),
            ("curious", Palette.Bone),
            ("wary", Palette.Amber),
            ("searching", Danger),
            ("alerted", Blood)
        );
        // The locations listed all map to the same value, "alertness". ToDictionary throws on a
        // repeated id, so list a location once.
        return row.AddComponent(
            new StealthStatusController
            {
                Root = eye.Object.Parent!,
                Levels = levels,
                Locations = (
                    (string[])
                        ["Trees_01_1", "black_mire_1", "black_mire_2", "wolf_fell", "old_quarry", "reaver_stockade"]
                ).ToDictionary(static id => id, static _ => "alertness"),
            }
        );
    }

    /// <summary>
    /// The height is where the line comes to rest; it starts 12 lower, so 168 slides up from 156.
    /// The two lines at 168 and 136 are 32 apart and 31 high, so they do not overlap.
    /// </summary>
    static FollowNotifyItemController FollowNotice(SceneObject parent, float height)
    {
        var line = parent.AddPinned("notice", Center, 0, height, 0, 31);
        return line.AddComponent(
            new FollowNotifyItemController
            {
                Label = line.AsPill(22, 14, 12),
                AlphaAnimation = line.AddComponent(
                    new AlphaAnimation { CanvasGroup = line.AddComponent(new Group { Alpha = 0 }) }
                ),
                LineAnimation = line.AddComponent(
                    new LineAnimation
                    {
                        InLocal = true,
                        From = new Vector3(0, height - 12, 0),
                        To = new Vector3(0, height, 0),
                    }
                ),
                Colors = NoticeColors,
            }
        );
    }

    static SceneObject SpeechBubble()
    {
        var host = Host("speech");
        var bubble = host.AddPinned("bubble", Bottom, 0, 72, 0, 44).Hidden();
        var label = bubble.AsPill(21, 16, 14);
        label.Font = Font.Body;
        // Floating keeps the tail out of the pill's row, which would set it beside the text. At 16
        // high and 16 below the edge, its flat side touches the bubble, and the shared colour
        // joins the two.
        var tail = bubble.AddPinned("tail", Bottom, 0, -16, 16, 16).Floating();
        tail.Paint(Tail, Plate);
        var group = bubble.AddComponent(new Group { Alpha = 0 });
        return Finish(
            host,
            new SpeechHudController
            {
                FollowUi = host.AddComponent<FollowUi>(),
                Tail = tail.Rect,
                AlphaAnimation = host.AddComponent(new AlphaAnimation { CanvasGroup = group, Duration = 0.2f }),
                Colors = NoticeColors,
            },
            bubble,
            label
        );
    }

    static SceneObject ScreenNotice()
    {
        var host = Host("screen notice");
        host.Rect.Pin(Top, new Vector2(0, -168), Vector2.Zero);
        var line = host.AddPinned("line", Top, 0, 0, 0, 52).Hidden();
        var label = line.AsPill(24, 24, 16);
        return Finish(
            host,
            new NotifyHudController
            {
                AlphaAnimation = line.Flash(NotifyHudController.ShortestStay),
                Colors = NoticeColors,
                ScreenRise = 152,
            },
            line,
            label
        );
    }

    static SceneObject DialogNotice()
    {
        var host = Host("dialog notice");
        // Both sizes are 0 because the fitter takes width and height from the text and its
        // padding, where a pill would keep a fixed height.
        var line = host.AddPinned("line", Center, 0, 0, 0, 0).Hidden();
        line.AddComponent(new Row { Padding = new Edges(16, 6, 16, 6), Alignment = Center });
        line.AddComponent(new ContentFitter { FitsWidth = true, FitsHeight = true });
        // Added before the text so that it is drawn behind it, and kept out of the row by
        // Floating. It starts hidden and is handed to the controller as Plate.
        var plate = line.AddArea("plate").Floating().Hidden();
        plate.Backing(10);
        return Finish(
            host,
            new UiNotifyHudController { Colors = NoticeColors, Plate = plate },
            line,
            line.AddText(TextStyle.Hud(24).Outlined)
        );
    }

    /// <summary>
    /// The text is written straight on the line without a plate, so the width of 600 is room for it
    /// and not a visible box. The line has no group yet, so Finish adds one.
    /// </summary>
    static SceneObject HealthOverlay()
    {
        var host = Host("health overlay");
        var line = host.AddPinned("line", Center, 0, 0, 600, 40).Hidden();
        var overlay = new UiHpHudController
        {
            FollowUi = host.AddComponent<FollowUi>(),
            Colors = new()
            {
                [HpHudType.Damage] = Palette.Amber,
                [HpHudType.DamageSelf] = Danger,
                [HpHudType.Heal] = Leaf,
                [HpHudType.Notify] = Palette.Bone,
                [HpHudType.Miss] = Palette.Snow,
            },
        };
        return Finish(host, overlay, line, line.Write(TextStyle.Hud(30).Outlined));
    }

    /// <summary>
    /// With a size of zero the host is a point, so anchors such as Top and Bottom fall together and
    /// the offsets alone place the children.
    /// </summary>
    static SceneObject Host(string name)
    {
        var host = SceneObject.Rectangle(name).Isolated();
        host.Rect.Size = Vector2.Zero;
        return host;
    }

    /// <summary>
    /// Sets root, label and group before the controller joins the host, and returns the host
    /// because a template is a scene object, not a controller.
    /// </summary>
    static SceneObject Finish(SceneObject host, PooledTextController controller, SceneObject root, CustomText label)
    {
        (controller.Root, controller.Label) = (root, label);
        // Speech bubbles and screen notices bring a group that their fade already uses; a second
        // one would leave the controller and the fade on different groups. The other two templates
        // get theirs here, invisible at first.
        controller.Group = root.GetComponent<Group>() ?? root.AddComponent(new Group { Alpha = 0 });
        host.AddComponent(controller);
        return host;
    }
}
