/*
 * Builds the HUD's buttons as trees of scene objects and wires their parts into the containers
 * their controllers read. Round and Menu lay out a host with a shade, a fading body and a face,
 * and both end in Assemble, which fills the container, adds an overlay for texts and attaches
 * everything to the host. Methods for particular buttons then add extras through Face and Overlay;
 * these read what Assemble has set, so extras come after Round or Menu. AddTooltips searches a
 * finished HUD, so it runs after the buttons exist.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Client.Ui.Hud.Emotions;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using static Emberhold.Art.Kit.Anchors;
using static Emberhold.Art.Kit.KitColors;

namespace Emberhold.Art.Hud;

/// <summary>Layouts of the HUD's buttons: round ones act in the world, square ones open screens.</summary>
static class HudButtons
{
    public const float Large = 96;
    public const float Small = 68;

    /// <summary>Height of the buttons' centre line above the bottom of the screen.</summary>
    const float CenterLine = 84;

    const float MenuSize = 64;

    public static UseController Use(SceneObject parent, float x)
    {
        var container = new UseContainer { DefaultSprite = HudIcons.Get("Use") };
        var button = Round(parent, x, Large, new UseController(), container);
        container.Icon.Rect.Size = new Vector2(54);
        // Starts hidden above the button. The width of 0 is left to the pill, which grows with its
        // text; as part of the overlay it does not fade with the face.
        container.TargetLabel = Overlay(container).AddPinned("target", Top, 0, 44, 0, 34).Hidden().AsPill(19, 12, 10);
        Highlight(
            container,
            Large,
            container.Icon.Tints(("Hide", Palette.Stone), ("Show", Palette.Amber), ("ShowRed", Danger))
        );
        return button;
    }

    public static AttackController Attack(SceneObject parent, float x)
    {
        var container = new AttackContainer { DefaultIconSprite = HudIcons.Get("Fist"), DefaultColor = Palette.Bone };
        var button = Round(parent, x, Large, new AttackController(), container);
        container.Icon.Rect.Size = new Vector2(60);
        // An inset of 6 on each side leaves 96 - 2 * 6 = 84, and a ring must have the size of the
        // square it fills.
        container.DurabilitySprite = Face(container)
            .AddArea("durability", 6)
            .AddRing(Large - 12, 3, Palette.Bone.WithAlpha(0.6f));
        Highlight(container, Large);
        return button;
    }

    public static T Perk<T>(SceneObject parent, float x, T button)
        where T : UiSwithButtonController
    {
        var container = new PerkButtonContainer();
        Round(parent, x, Small, button, container);
        container.Cooldown = Face(container)
            .AddArea("cooldown", 4)
            .AddRing(Small - 8, 2, Palette.Stone.WithAlpha(0.35f));
        // A full turn at even speed ends in the pose it began with, so the loop shows no jump.
        container.RotateAnimation = container.Icon.Object.AddComponent(
            new RotateAnimation
            {
                InLocal = true,
                To = new Vector3(0, 0, -360),
                Duration = 2,
                Loop = true,
                Curve = Curve.Line,
            }
        );
        Highlight(container, Small, container.Icon.Tints(("Hide", Palette.Bone), ("Show", Palette.Amber)));
        return button;
    }

    public static QuickButtonController Quick(SceneObject parent, float x, string slot)
    {
        var container = new QuickButtonContainer();
        var button = Round(parent, x, Small, new QuickButtonController(slot), container);
        (container.Icon.Rect.Size, container.Icon.Color) = (new Vector2(48), Color.White);
        container.CountLabel = Overlay(container)
            .AddPinned("count", TopRight, 2, 2, 40, 24)
            .Write(TextStyle.Hud(19, TextAlignment.MiddleRight).Outlined);
        // Hangs on the host and not on the face, so the stick does not fade with the button's
        // body.
        container.DpadController = AimingStick(button.Object);
        Highlight(container, Small);
        return button;
    }

    /// <summary>A row in the bottom right corner that closes up around hidden buttons.</summary>
    public static SceneObject MenuRow(SceneObject parent)
    {
        var row = parent.AddPinned("menu", BottomRight, -24, 36, 640, MenuSize).Isolated();
        row.AddComponent(new Row { Alignment = BottomRight });
        return row;
    }

    /// <summary>
    /// The icon name picks the sprite and, in lower case, the guide id: "Settings" gives
    /// ui_hud_settings_button. Pass a container if the controller needs a derived one; otherwise a
    /// plain one is made.
    /// </summary>
    public static T Menu<T>(SceneObject row, T button, string icon, PushButtonContainer? container = null)
        where T : UiPushButtonController
    {
        container ??= new PushButtonContainer();
        var host = SceneObject.Rectangle(button.KeyId, row);
        host.AddComponent<Row>();
        var root = SceneObject.Rectangle("root", host);
        // The extra 8 are the gap to the left neighbour: the face, 64 wide and shifted by 4 from
        // the middle of 72, covers 8 to 72. Inside the root, the gap goes away with a hidden
        // button.
        root.AddComponent(new LayoutElement { PreferredWidth = MenuSize + 8, PreferredHeight = MenuSize });
        var shade = root.AddPinned("shade", Center, 4, 0, MenuSize, MenuSize).Paint(Plate, 14);
        var face = AddFadingBody(root, container).AddPinned("face", Center, 4, 0, MenuSize, MenuSize);
        // Backing paints a plate that ignores the pointer, so the face has to be made a target
        // here or it catches no clicks.
        face.Backing(14).IsPointerTarget = true;
        face.Guided($"ui_hud_{icon.ToLowerInvariant()}_button");
        Assemble(button, container, host, root, shade, face);
        container.Icon.Sprite = HudIcons.Get(icon);
        container.Highlight = container.Icon.Tints(("Hide", Palette.Bone), ("Show", Palette.Amber));
        return button;
    }

    /// <summary>A menu button with a number badge.</summary>
    public static T Counted<T>(SceneObject row, T button, string icon)
        where T : UiPushButtonController
    {
        var container = new CraftButtonContainer();
        Menu(row, button, icon, container);
        container.PointsGo = Face(container).AddPinned("points", TopRight, 6, 8, 26, 26);
        container.PointsGo.Paint(Shapes.Disc, Palette.Amber);
        container.PointsCountLabel = container.PointsGo.AddArea("number").Write(TextStyle.Hud(16));
        (container.PointsCountLabel.Color, container.PointsCountLabel.Style) = (Widgets.Sunken, FontStyle.Bold);
        return button;
    }

    public static SettingsController Settings(SceneObject row)
    {
        var container = new SettingsContainer();
        var button = Menu(row, new SettingsController(), "Settings", container);
        container.NotifyGo = Face(container).AddPinned("unread", TopRight, 4, 4, 18, 18).Hidden();
        container.NotifyGo.Paint(Shapes.Disc, Palette.Amber);
        return button;
    }

    /// <summary>
    /// Counted has already given the icon its colour states. They are put in a group with a pulse,
    /// so one change to Show tints the icon and starts the pulse together.
    /// </summary>
    public static CraftButtonController Craft(SceneObject row)
    {
        var button = Counted(row, new CraftButtonController(), "Craft");
        var container = button.Container;
        var pulse = container.Icon.Object.AddComponent(new Pulse { Enabled = false });
        var pulseStates = new Emberhold.Client.Common.States.StateBehaviour
        {
            Target = pulse,
            States = [new() { Name = "Hide", Enable = false }, new() { Name = "Show", Enable = true }],
        };
        // The initializer reads the old Highlight before the assignment replaces it, so the group
        // holds the tints and not itself.
        container.Highlight = button.Object.AddComponent(
            new StateGroup { Elements = [container.Highlight, button.Object.AddComponent(pulseStates)] }
        );
        return button;
    }

    /// <summary>The emotions button in the bottom left corner, with its wheel fanning out towards the screen's middle.</summary>
    public static EmotionsController Emotions(SceneObject parent)
    {
        var root = parent.AddPinned("emotions", Vector2.Zero, 24, 36, MenuSize, MenuSize).Isolated();
        // The pet arc is a child of the wheel, so hiding the wheel hides both arcs.
        var wheel = root.AddArea("wheel").Hidden();
        var pets = wheel.AddArea("pet emotions");
        var hub = root.AddArea("hub");
        hub.Paint(Shapes.Disc, Plate).IsPointerTarget = true;
        hub.AddRing(MenuSize, 1.5f, Edge);
        // Buttons lists the 3 own emotions before the 4 pet ones, so the first pet emotion has
        // index 3. A changed count shifts the indices.
        var button = new EmotionsButton
        {
            EmotionButtonsRoot = wheel,
            PetEmotionsRoot = pets,
            CloseImage = hub.AddIcon(HudIcons.Get("Emotions"), 36, Palette.Bone),
            CloseImageActiveColor = Palette.Amber,
            CloseImageInactiveColor = Palette.Bone,
            HoldProgress = hub.AddRing(MenuSize, 3, Palette.Amber),
            Buttons = [.. EmotionArc(wheel.AddArea("own emotions"), 3, 120), .. EmotionArc(pets, 4, 200)],
        };
        button.HoldProgress.FillAmount = 0;
        hub.AddComponent(new ItemTooltipTrigger { Terms = ("ui_action_emotions", "") });
        var container = new EmotionsContainer { Root = root, Button = hub.AddComponent(button) };
        return parent.AddComponent(new EmotionsController { Container = parent.AddComponent(container) });
    }

    /// <summary>A key cap that straddles the bottom edge of its parent.</summary>
    public static CustomText KeyCap(SceneObject parent)
    {
        var cap = parent.AddPinned("key", Bottom, 0, -12, 0, 24);
        var text = cap.AsPill(15, 8, 6);
        cap.GetComponent<Image>()!.Color = Palette.Slate;
        return text;
    }

    /// <summary>Adds a tooltip to each button of a HUD.</summary>
    public static void AddTooltips(SceneObject hud)
    {
        // Hidden buttons are included, since they may be shown later. A second call would give
        // each button another trigger.
        foreach (var button in hud.GetComponentsInChildren<UiButtonControllerBase>(includeInactive: true))
            button.Object.AddComponent(new ItemTooltipTrigger { Terms = ($"ui_action_{button.KeyId}", "") });
    }

    /// <summary>
    /// Spreads the discs over 84 degrees: 3 stand 42 apart and 4 stand 28 apart. The count must be
    /// at least 2, as 1 would divide by zero and give an infinite angle.
    /// </summary>
    static List<EmotionButton> EmotionArc(SceneObject arc, int count, float radius)
    {
        var buttons = new List<EmotionButton>();
        for (var i = 0; i < count; i++)
        {
            var disc = arc.AddPinned("emotion", Center, 0, 0, Small, Small);
            var background = disc.Paint(Shapes.Disc, Plate);
            background.IsPointerTarget = true;
            disc.AddRing(Small, 1.5f, Edge);
            var button = new EmotionButton
            {
                Root = disc,
                Background = background,
                Icon = disc.AddIcon(null, 40, Palette.Bone),
                ActiveColor = Palette.Rust,
                InactiveColor = Plate,
            };
            buttons.Add(disc.AddComponent(button));
        }
        var grid = new RadialGrid
        {
            StartAngle = 45,
            SplitAngle = 84f / (count - 1),
            Offset = radius,
            IsLinar = true,
            Clockwise = true,
        };
        // The discs lie on top of each other in the centre until this call, which must follow the
        // loop that adds them.
        arc.AddComponent(grid).Reposition();
        return buttons;
    }

    public static T Round<T>(SceneObject parent, float x, float size, T button, PushButtonContainer container)
        where T : UiButtonControllerBase
    {
        // Subtracting half the size puts the centres on one line: a large button starts at 84 - 48
        // = 36 and a small one at 84 - 34 = 50.
        var host = parent.AddPinned(button.KeyId, Bottom, x, CenterLine - size / 2, size, size).Isolated();
        var root = host.AddArea("root");
        var shade = root.AddArea("shade").Paint(Shapes.Disc, Plate);
        var face = AddFadingBody(root, container).AddArea("face");
        face.Paint(Shapes.Disc, Plate).IsPointerTarget = true;
        face.AddRing(size, 1.5f, Edge);
        Assemble(button, container, host, root, shade, face);
        return button;
    }

    /// <summary>
    /// Finishes what Round and Menu have laid out. AddFadingBody must have set container.Group
    /// before; Face and Overlay work on this container from here on.
    /// </summary>
    static void Assemble(
        UiButtonControllerBase button,
        PushButtonContainer container,
        SceneObject host,
        SceneObject root,
        Image shade,
        SceneObject face
    )
    {
        container.Root = root;
        container.RootTransform = face.Transform;
        container.Icon = face.AddIcon(null, 38, Palette.Bone);
        // Lies beside the fading body, not in it. The face's x is copied because the face of a
        // menu button sits 4 to the right, and its texts must follow.
        var overlay = root.AddPinned(
            "overlay",
            Center,
            face.Rect.AnchoredPosition.X,
            0,
            face.Rect.Size.X,
            face.Rect.Size.Y
        );
        root.AddComponent(new FadeShade(container.Group, shade, overlay.AddComponent<Group>()));
        container.KeyboardTipText = KeyCap(overlay);
        container.KeyboardTip = container.KeyboardTipText.Object.Parent!;
        // The controller gets its container before it joins the host, so it does not enter the
        // scene without one.
        button.Container = host.AddComponent(container);
        host.AddComponent(button);
    }

    /// <summary>Adds the part of a button that fades while it cannot be used.</summary>
    static SceneObject AddFadingBody(SceneObject root, PushButtonContainer container)
    {
        var body = root.AddArea("body");
        container.Group = body.AddComponent<Group>();
        return body;
    }

    /// <summary>The texts around a button.</summary>
    static SceneObject Overlay(PushButtonContainer container) => container.KeyboardTip.Parent!;

    static SceneObject Face(PushButtonContainer container) => container.RootTransform.Object;

    /// <summary>Adds the ring that lights up, and groups it with the icon's states if there are any.</summary>
    static void Highlight(PushButtonContainer container, float size, params StateElementBase[] others)
    {
        // Starts transparent and is lit by state name. Extra states should use the same names, as
        // the group holds them beside the ring's.
        var ring = Face(container)
            .AddRing(size, 3, Color.Clear)
            .Tints(("Hide", Color.Clear), ("Show", Palette.Amber), ("ShowRed", Danger));
        container.Highlight = Face(container).AddComponent(new StateGroup { Elements = [ring, .. others] });
    }

    static QuickButtonDpadController AimingStick(SceneObject button)
    {
        // The stick's centre is 136 above the button's and its radius is 88, so its lower edge is
        // 48 up, clear of a small button's radius of 34.
        var area = button.AddArea("aim").Hidden();
        var stick = area.AddPinned("base", Center, 0, 136, 176, 176);
        stick.Paint(Shapes.Disc, Plate.WithAlpha(0.5f));
        var container = new DpadContainer
        {
            DpadView = stick,
            DpadTransform = stick.Rect,
            JoystickTransform = stick.AddIcon(Shapes.Disc, 64, Palette.Amber.WithAlpha(0.8f)).Rect,
        };
        return area.AddComponent(new QuickButtonDpadController { DpadContainer = area.AddComponent(container) });
    }

    /// <summary>Keeps a faded button readable on snow: a dark shade behind it, and texts that fade less.</summary>
    sealed class FadeShade(Group body, Image shade, Group texts) : Component, ILateUpdate
    {
        public void LateUpdate()
        {
            // At 0.4 the shade is on and the texts hold 0.7. At 0 or 1 the shade is off and the
            // texts follow the body, so an invisible button leaves no texts behind.
            shade.Enabled = body.Alpha is > 0 and < 1;
            texts.Alpha = shade.Enabled ? 0.7f : body.Alpha;
        }
    }

    /// <summary>Swells and shrinks while enabled.</summary>
    sealed class Pulse : Component, IUpdate
    {
        /// <summary>
        /// The sine moves the scale between 1.06 - 0.08 = 0.98 and 1.06 + 0.08 = 1.14.
        /// </summary>
        public void Update() => Transform.LocalScale = new Vector3(1.06f + 0.08f * (float)Math.Sin(World.Time.Now * 5));

        /// <summary>
        /// Without this the icon would keep the size of its last update.
        /// </summary>
        protected override void OnDisabled() => Transform.LocalScale = Vector3.One;
    }
}
