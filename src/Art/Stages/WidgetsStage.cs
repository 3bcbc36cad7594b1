/*
 * Lays out four panels side by side on one canvas: texts, controls, a goods list and crafting.
 * Build starts a game through StageGame, because the goods panels are given it, and assembles the
 * tree outside the scene; goods and prices are filled in once the tree has moved in. BuildTexts
 * and BuildControls add widgets to a Section, whose column stacks them in order of creation, while
 * Line puts several in one row. The handlers of the controls report through one status label.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Stages;

/// <summary>Every widget and text feature on one screen.</summary>
public sealed class WidgetsStage : Stage
{
    /// <summary>
    /// The order of the parts matters: AddFire picks them by bit, so the two crossed logs must stay
    /// first and the flames after them.
    /// </summary>
    static readonly CombineSprite Campfire = new(
        new Vector2(56),
        new CombineSpritePart(null, new Vector2(0, -18), new Vector2(44, 7), Palette.Rust, 16),
        new CombineSpritePart(null, new Vector2(0, -18), new Vector2(44, 7), Palette.Rust, -16),
        new CombineSpritePart(DialogIcons.Flame, new Vector2(0, 5), new Vector2(60), Palette.Amber),
        new CombineSpritePart(DialogIcons.Flame, new Vector2(0, -6), new Vector2(32), Color.FromHex("#FFE2A6"))
    );

    public override string Name => "widgets";

    public override void Build(World world)
    {
        var game = StageGame.Begin(world);
        game.LoadManager.Object.Active = false;
        world.Graphics.Sky.High = Palette.DuskHigh;
        world.Graphics.Sky.Low = Palette.DuskLow;
        world.Scene.Create("camera").AddComponent<Camera>();

        var screen = SceneObject.Rectangle("screen");
        screen.AddComponent<Canvas>();
        var columns = Area(screen, "columns");
        columns.Rect.Stretch(48, 48, 48, 48);
        columns.AddComponent(
            new Row
            {
                Spacing = 32,
                StretchesHeight = true,
                Alignment = new Vector2(0.5f),
            }
        );
        // The widths add up to 1920: panels of 472 + 472 + 440 + 344 = 1728, three gaps of 32 and
        // a margin of 48 at each side. Widening one panel means narrowing another.
        BuildTexts(Section(columns, "Texts", 472));
        BuildControls(Section(columns, "Controls", 472));
        var goods = GoodsPanels.AddList(Section(columns, "A thousand things", 440));
        var craft = Section(columns, "Craft", 344);
        var costs = GoodsPanels.AddCraft(craft, world, "hatchet");
        GoodsPanels.AddBags(craft, game);
        screen.MoveTo(world.Scene);
        GoodsPanels.Fill(goods, game);
        GoodsPanels.ShowPrice(costs, game, "hatchet");
    }

    static SceneObject Area(SceneObject parent, string name)
    {
        var area = parent.AddArea(name);
        return area;
    }

    static SceneObject Section(SceneObject parent, string title, float width)
    {
        var section = Widgets.Panel(parent, title);
        // No flexible width, so the panel keeps the given width and does not take a share of what
        // the row has left over.
        section.AddComponent(new LayoutElement { PreferredWidth = width, FlexibleWidth = 0 });
        section.AddComponent(
            new Column
            {
                Padding = new Edges(24),
                Spacing = 16,
                StretchesWidth = true,
            }
        );
        Widgets.Title(section, title);
        return section;
    }

    static void BuildTexts(SceneObject section)
    {
        var story = Widgets.Text(
            section,
            "Stay near the <b>fire</b>. The night is <color=#F2A33A>cold</color>, <i>wolves</i> are about, and you have "
                + "<color=#e88a6a>3</color>/5 logs. <size=70%><alpha=#80>#E-1107</size>"
        );
        // Markup is switched on for this label only; the next one keeps the default although its
        // text holds tags too.
        story.HasMarkup = true;
        Widgets.Text(section, "A name from outside: <b>Eve</b>\nПривет · Γειά σου · Xin chào · Żółć · čeština");
        var hebrew = Widgets.Text(section, "המדורה חמה, 12 עצים.  النار دافئة والليل بارد");
        (hebrew.IsRightToLeft, hebrew.Alignment) = (true, TextAlignment.Top | TextAlignment.Right);

        var name = Widgets.Text(section, "EMBERHOLD", 64);
        (name.Font, name.Style, name.CharacterSpacing) = (Font.Heading, FontStyle.Bold, 3);
        name.Color = Color.White;
        name.Gradient = CornerColors.Vertical(Color.FromHex("#FFE2A6"), Palette.Amber);

        var edged = Widgets.Text(section, "Read on any ground", 28);
        (edged.Color, edged.Outline) = (Palette.Snow, new TextOutline(Color.FromHex("#8C4A2F"), 3));

        // The same sentence in four alignments. The margins take 180 of the 424 that the panel's
        // padding leaves (472 - 2 * 24), so the text has only 244 and must break into several
        // lines, without which justified text would not show.
        foreach (
            var alignment in new[]
            {
                TextAlignment.TopLeft,
                TextAlignment.Top | TextAlignment.Center,
                TextAlignment.Top | TextAlignment.Right,
                TextAlignment.Top | TextAlignment.Justified,
            }
        )
        {
            var text = Widgets.Text(section, "Gather wood, craft an axe and keep warm until the morning comes.", 18);
            text.Alignment = alignment;
            text.Margin = new Edges(40, 0, 140, 0);
        }
        // The line break in the text is needed for the line spacing to show.
        var spaced = Widgets.Text(section, "wide letters, wide words\nand wide lines", 18);
        (spaced.CharacterSpacing, spaced.WordSpacing, spaced.LineSpacing) = (12, 40, 30);
        var row = Line(section, 64);
        Boxed(row, "as large as it fits").FitsBox = true;
        // Wrapping is off so that the text runs past the box and is cut, instead of continuing on
        // a second line.
        var cut = Boxed(row, "shortened where the box ends, in dots");
        (cut.Overflow, cut.Wraps) = (TextOverflow.Ellipsis, false);
    }

    /// <summary>
    /// Returns the label, not the box around it. BuildImages reaches the box through the label's
    /// parent, so the label must stay a direct child. The flexible width shares a row equally
    /// between boxes; under a parent without a row, the caller stretches the box itself.
    /// </summary>
    static Label Boxed(SceneObject row, string text)
    {
        var box = SceneObject.Rectangle("box", row);
        box.AddComponent(new Image { Sprite = Shapes.Panel(8), Color = Widgets.Sunken });
        box.AddComponent(new LayoutElement { FlexibleWidth = 1 });
        var label = Widgets.Text(box, text);
        label.Rect.Stretch(12, 4, 12, 4);
        label.Alignment = TextAlignment.Centered;
        return label;
    }

    /// <summary>
    /// The column takes the height from the layout element; the widths come from what the caller
    /// adds to the row.
    /// </summary>
    static SceneObject Line(SceneObject section, float height)
    {
        var line = SceneObject.Rectangle("line", section);
        line.AddComponent(new Row { Spacing = 16, StretchesHeight = true });
        line.AddComponent(new LayoutElement { PreferredHeight = height });
        return line;
    }

    static void BuildControls(SceneObject section)
    {
        // The row is created before the status label so that it stands above it, but its buttons
        // come afterwards, because their handlers capture the label.
        var buttons = Line(section, Widgets.Height);
        var status = Widgets.Text(section, "Nothing pressed yet", 18);
        Widgets.Button(buttons, "Add wood", isPrimary: true).Clicked += () => status.Text = "Wood added";
        Widgets.Button(buttons, "Leave").Clicked += () => status.Text = "Left";
        Widgets.Button(buttons, "No").Interactable = false;

        Widgets.Toggle(section, "Music").Value = true;
        Widgets.Toggle(section, "Sounds");
        Widgets.Slider(section).Value = 0.6f;
        var languages = Widgets.Dropdown(section);
        languages.Options = ["English", "Deutsch", "Français", "Русский"];
        // The choice is an index into the options, which are read when the event fires.
        languages.Changed += choice => status.Text = languages.Options[choice];
        var field = Widgets.Field(section, "Name your dog");
        field.MaxLength = 40;
        field.Submitted += text => status.Text = $"Good dog, {text}";
        var filled = Widgets.Field(section, "");
        filled.Text = "A name that is much longer than its field";

        Switches.Quality(section).Init(GraphicsQuality.High);
        Switches.Choice(section, "ui_button_stay", "ui_button_quit").Init(0);
        var fires = Line(section, Widgets.Height);
        AddFire(fires, burns: true);
        AddFire(fires, burns: false);
        BuildImages(section);
    }

    /// <summary>Adds a switch that toggles the flame parts of a combined sprite.</summary>
    static void AddFire(SceneObject line, bool burns)
    {
        // Bit i stands for part i of Campfire: bits 0 and 1 are the logs, bits 2 and 3 the flames.
        // A part inserted before the flames needs a new mask.
        const int Wood = 0b11;
        var lighter = Switches.OnOff(line);
        var fire = SceneObject
            .Rectangle("fire", line)
            .AddComponent(new CombineSpriteImage { Sprite = Campfire, PreservesAspect = true });
        fire.Object.AddComponent(new LayoutElement { PreferredWidth = 64 });
        // Light is also called directly, so the first picture matches the switch whether or not
        // Init calls the handler. Running it twice does no harm, as it only sets the mask.
        lighter.ChangeState = Light;
        lighter.Init(burns);
        Light(burns);

        // -1 has all bits set and so draws the logs and the flames.
        void Light(bool on) => fire.DrawingMask = on ? -1 : Wood;
    }

    static void BuildImages(SceneObject section)
    {
        var panel = Shapes.Panel(8);
        var line = Line(section, 56);
        // One square for each fill method, so a new enum value appears without a change here. Six
        // fit into the panel: 6 * 56 + 5 * 16 = 416 of 424.
        foreach (var method in Enum.GetValues<FillMethod>())
        {
            var back = SceneObject.Rectangle("fill", line);
            back.AddComponent(new LayoutElement { PreferredWidth = 56 });
            back.AddComponent(new Image { Sprite = panel, Color = Widgets.Sunken });
            var fill = new Image
            {
                Sprite = panel,
                Color = Palette.Amber,
                FillMethod = method,
                FillAmount = 0.62f,
            };
            Area(back, "amount").AddComponent(fill);
        }

        var more = Line(section, 96);
        var round = SceneObject.Rectangle("round", more);
        round.AddComponent(new LayoutElement { PreferredWidth = 96 });
        // A radius of half the 96 by 96 square makes the clip a circle, which cuts off the corners
        // of the sky and the ground.
        round.AddComponent(new Clip { CornerRadius = 48 });
        Area(round, "sky").AddComponent(new Image { Color = Palette.DuskLow });
        var ground = Area(round, "ground");
        // Covers the lower 40 % and is added after the sky, so that it lies over it.
        ground.Rect.AnchorMax = new Vector2(1, 0.4f);
        ground.AddComponent(new Image { Color = Palette.Spruce });

        var faded = SceneObject.Rectangle("faded", more);
        faded.AddComponent(new LayoutElement { PreferredWidth = 136 });
        faded.AddComponent(new Group { Alpha = 0.5f });
        Boxed(faded, "half there").Object.Parent!.Rect.Stretch(0, 20, 0, 20);
        var turned = SceneObject.Rectangle("turned", more);
        turned.AddComponent(new LayoutElement { PreferredWidth = 136 });
        var box = Boxed(turned, "turned").Object.Parent!;
        box.Rect.Stretch(0, 24, 0, 24);
        // Only the inner box turns; the row still lays out its upright parent. Tilted by 12
        // degrees, the box of 136 by 48 is about 75 high and stays within the row's 96.
        box.Rect.LocalAngles = new Vector3(0, 0, 12);
    }
}
