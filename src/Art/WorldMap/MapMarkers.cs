/*
 * Builds the interface widgets that hang on points of the world map: plates for places, events and
 * hordes, the player's pin and the run button. Each public builder makes an isolated host with a
 * FollowPoint on it and returns a component that gathers the parts to be driven later. Places,
 * events and hordes start from AddPlate, the enter and run buttons from AddFloatingButton, and
 * both helpers size their rows through Hug. Texts, icons and visibility are mostly left to whoever
 * holds the returned component.
 */
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.States;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Client.Ui.WorldMap;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using static Emberhold.Art.Kit.Anchors;

namespace Emberhold.Art.WorldMap;

/// <summary>Layouts of the widgets that float over points of the map.</summary>
static class MapMarkers
{
    /// <summary>Height of a place's label relative to its point.</summary>
    public const float PlateOffset = -68;

    /// <summary>Height of the enter button over the player's point.</summary>
    public const float EnterOffset = 100;

    /// <summary>Height of the run button over the destination.</summary>
    public const float RunOffset = 140;

    static readonly TextStyle Name = new(22, Palette.Bone, IsHeading: true);

    /// <summary>
    /// Ties a plate in the interface to a landmark in the world. The container goes on the plate's
    /// host, next to its FollowPoint, while RootGo, the collider button, the icons and the glow
    /// belong to the landmark's side. The tutorial note starts inactive.
    /// </summary>
    public static GlobalMapLocationPointContainer Place(
        SceneObject parent,
        string id,
        ColliderButton landmark,
        GlobalMapPointWorldIconsOverlay icons,
        SceneObject glow
    )
    {
        var plate = AddPlate(parent, id, Palette.Bone);
        var note = plate.Root.AddPinned("note", Center, 0, 150, 0, 44);
        var label = note.AsPill(20, 16, 14);
        (label.Color, note.Active) = (Palette.Amber, false);
        return plate.FollowPoint.Object.AddComponent(
            new GlobalMapLocationPointContainer
            {
                Plate = plate,
                RootGo = landmark.Object,
                ColliderButton = landmark,
                IconsOverlay = icons,
                TutorialPointContainer = new(note, label.Object.AddComponent<TermText>(), glow),
            }
        );
    }

    public static GlobalMapEventPointContainer Event(SceneObject parent)
    {
        var plate = AddPlate(parent, "event", Palette.Amber);
        // The icon names its two states and the label only lists two colours, calm first, so keep
        // both in the same order when adding a state.
        var mood = new StateGroup
        {
            Elements =
            [
                plate.Icon.Tints(("calm", Palette.Amber), ("hostile", KitColors.Danger)),
                plate.NameLabel.Tints(Palette.Bone, KitColors.Danger),
            ],
        };
        return plate.FollowPoint.Object.AddComponent(
            new GlobalMapEventPointContainer { Plate = plate, Mood = plate.Root.AddComponent(mood) }
        );
    }

    /// <param name="herd">The model that marches, in the world.</param>
    public static GlobalMapHordePointContainer Horde(SceneObject parent, Transform herd, LineRenderer route)
    {
        // Only the plate is made here. The marching model and the route line belong to the caller
        // and are merely referenced.
        var plate = AddPlate(parent, "horde", KitColors.Danger);
        return plate.FollowPoint.Object.AddComponent(
            new GlobalMapHordePointContainer
            {
                Plate = plate,
                Point3d = herd,
                Line = route,
            }
        );
    }

    /// <summary>A pin whose tip is on the point, with the trip's time or the enter button above it.</summary>
    public static GlobalMapPlayerContainer Player(SceneObject parent)
    {
        var host = parent.AddPinned("player", Center).Isolated();
        var root = host.AddPinned("root", Center);
        root.AddPinned("tip", Center, 0, 2, 26, 26).Paint(Shapes.Icon("tip", "M0 0H24L12 22Z", 26), Palette.Amber);
        var disc = root.AddPinned("disc", Center, 0, 34, 56, 56);
        disc.Paint(Shapes.Disc, Palette.Amber);
        // Inset by 4 on a disc of 56, the face is 48 across and leaves an amber ring.
        disc.AddArea("face", 4).Paint(Shapes.Disc, Palette.Slate);

        // The time spans heights 68 to 104 and the enter button 74 to 126, so the two share a
        // space and only one should show at a time.
        var time = root.AddPinned("time", Center, 0, 86, 0, 36);
        var enter = AddFloatingButton(root, "enter", EnterOffset);
        enter.Object.AddText(Name with { Color = Widgets.Sunken }, "ui_map_enter");
        KitButtons.AddKeyTip(enter.Object, "use_button", Widgets.Sunken);
        // PinArea is an empty rectangle for measuring. Centred at 31 and 62 high, it runs from the
        // point at 0 to the disc's top at 34 + 28 = 62, so change it along with the disc.
        return host.AddComponent(
            new GlobalMapPlayerContainer
            {
                Root = root,
                IconTransform = disc.AddIcon(MapIcons.Walker, 36, Palette.Bone).Transform,
                TimeRoot = time,
                PinArea = root.AddPinned("pin", Center, 0, 31, 56, 62).Rect,
                TimeLabel = time.AsPill(20, 12, 12),
                FollowPoint = host.AddComponent<FollowPoint>(),
                GoInButtonController = host.AddComponent(new GoInButtonController { Button = enter }),
            }
        );
    }

    /// <summary>
    /// Has a host and FollowPoint of its own, apart from the player's pin, because it floats over
    /// the destination.
    /// </summary>
    public static SpeedUpButtonController SpeedUp(SceneObject parent)
    {
        var host = parent.AddPinned("speed up", Center).Isolated();
        var button = AddFloatingButton(host, "run", RunOffset);
        var style = Name with { Color = Widgets.Sunken };
        button.Object.AddIcon(MapIcons.Runner, 28, Widgets.Sunken);
        button.Object.AddText(style, "ui_map_run");
        button.Object.AddIcon(ScreenIcons.Bolt, 22, Widgets.Sunken);
        // The initializer runs after the icons and the caption are added, so Text becomes the
        // row's last child, behind the bolt. It starts without content.
        return host.AddComponent(
            new SpeedUpButtonController
            {
                Button = button,
                Text = button.Object.AddText(style),
                FollowPoint = host.AddComponent<FollowPoint>(),
            }
        );
    }

    /// <summary>
    /// Pinned with a width of 0, since Hug lets the content decide it. Callers add icons and texts
    /// to the returned button's object, which is the row itself.
    /// </summary>
    static Button AddFloatingButton(SceneObject parent, string name, float y)
    {
        var button = parent.AddPinned(name, Center, 0, y, 0, 52);
        button.AddComponent(new Image { Sprite = Shapes.Panel(14), Color = Palette.Amber });
        Hug(button, 24, 6);
        return button.AddComponent<Button>();
    }

    /// <summary>
    /// Lays children out in a row and fits only the width, so the pinned height stays. Four
    /// children with a spacing of 6 and a padding of 24 take their own widths plus 3 × 6 + 2 × 24 =
    /// 66.
    /// </summary>
    static void Hug(SceneObject row, float padding, float spacing)
    {
        row.AddComponent(
            new Row
            {
                Padding = new Edges(padding, 0, padding, 0),
                Spacing = spacing,
                Alignment = Center,
            }
        );
        row.AddComponent(new ContentFitter { FitsWidth = true, FitsHeight = false });
    }

    static GlobalMapPointPlate AddPlate(SceneObject parent, string name, Color color)
    {
        var host = parent.AddPinned(name, Center).Isolated();
        // Only the root starts hidden. FollowPoint sits on the host outside it, so showing or
        // hiding the plate leaves that component alone.
        var root = host.AddPinned("root", Center).Hidden();
        // Large, because unlike the landmark it takes a click of any length.
        var plate = root.AddPinned("plate", Center, 0, PlateOffset, 0, 58);
        plate.Backing(14).IsPointerTarget = true;
        Hug(plate, 22, 10);
        // The order of these calls is the order in the row: icon, name, bag, timer. The icon has
        // no sprite and the name no text until the plate is filled.
        var (icon, label) = (plate.AddIcon(null, 32, color), plate.AddText(Name with { Size = 25 }));
        var bag = plate.AddIcon(KitIcons.Bag, 28, Palette.Amber).Object;
        var timer = plate.AddRow(4);
        timer.AddIcon(MapIcons.Clock, 18, Palette.Amber);
        return new(
            root,
            host.AddComponent<FollowPoint>(),
            plate.AddComponent<Button>(),
            icon,
            label,
            bag,
            timer.AddText(Name with { Size = 20, Color = Palette.Amber })
        );
    }
}
