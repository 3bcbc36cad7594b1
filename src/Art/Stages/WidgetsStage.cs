using System.Numerics;
using Emberhold.Art.Nature;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Stages;

/// <summary>Every widget and everything that text can do, on one screen.</summary>
public sealed class WidgetsStage : Stage
{
    const int Rows = 1000;

    public override string Name => "widgets";

    public override void Build(World world)
    {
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
        BuildTexts(Section(columns, "Texts", 600));
        BuildControls(Section(columns, "Controls", 472));
        BuildRows(Section(columns, "A thousand rows", 312));
        BuildBags(Section(columns, "Bags", 344), world);
        screen.MoveTo(world.Scene);
    }

    static SceneObject Area(SceneObject parent, string name)
    {
        var area = SceneObject.Rectangle(name, parent);
        area.Rect.Stretch();
        return area;
    }

    static SceneObject Section(SceneObject parent, string title, float width)
    {
        var section = Widgets.Panel(parent, title);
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
                + "<color=#c83223>3</color>/5 logs. <size=70%><alpha=#80>#E-1107</size>"
        );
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
        var spaced = Widgets.Text(section, "wide letters, wide words\nand wide lines", 18);
        (spaced.CharacterSpacing, spaced.WordSpacing, spaced.LineSpacing) = (12, 40, 30);
        var row = Line(section, 64);
        Boxed(row, "as large as it fits").FitsBox = true;
        var cut = Boxed(row, "shortened where the box ends, in dots");
        (cut.Overflow, cut.Wraps) = (TextOverflow.Dots, false);
    }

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

    static SceneObject Line(SceneObject section, float height)
    {
        var line = SceneObject.Rectangle("line", section);
        line.AddComponent(new Row { Spacing = 16, StretchesHeight = true });
        line.AddComponent(new LayoutElement { PreferredHeight = height });
        return line;
    }

    static void BuildControls(SceneObject section)
    {
        var buttons = Line(section, Widgets.Height);
        var status = Widgets.Text(section, "Nothing pressed yet", 18);
        Widgets.Button(buttons, "Add wood", isLoud: true).Clicked += () => status.Text = "Wood added";
        Widgets.Button(buttons, "Leave").Clicked += () => status.Text = "Left";
        Widgets.Button(buttons, "No").Interactable = false;

        Widgets.Toggle(section, "Music").Value = true;
        Widgets.Toggle(section, "Sounds");
        Widgets.Slider(section).Value = 0.6f;
        var languages = Widgets.Dropdown(section);
        languages.Options = ["English", "Deutsch", "Français", "Русский"];
        languages.Changed += choice => status.Text = languages.Options[choice];
        var field = Widgets.Field(section, "Name your dog");
        field.MaxLength = 40;
        field.Submitted += text => status.Text = $"Good dog, {text}";
        var filled = Widgets.Field(section, "");
        filled.Text = "A name that is much longer than its field";

        BuildImages(section);
    }

    static void BuildImages(SceneObject section)
    {
        var panel = Shapes.Panel(8);
        var line = Line(section, 56);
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
        round.AddComponent(new Clip { CornerRadius = 48 });
        Area(round, "sky").AddComponent(new Image { Color = Palette.DuskLow });
        var ground = Area(round, "ground");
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
        box.Rect.LocalAngles = new Vector3(0, 0, 12);
    }

    static void BuildRows(SceneObject section)
    {
        var list = Widgets.List(section);
        for (var i = 1; i <= Rows; i++)
            Widgets.Button(list.Content.Object, $"Row {i}");
    }

    static void BuildBags(SceneObject section, World world)
    {
        var image = SceneObject.Rectangle("model", section);
        image.AddComponent(new LayoutElement { PreferredHeight = 296 });
        image.AddComponent(new Image { Texture = Photograph(world), PreservesAspect = true });

        Sprite[] items =
        [
            Shapes.Icon(
                "flame",
                "M12 2C13 6 18 8 18 14A6 6 0 0 1 6 14C6 11 8 9.500 8.500 7.500C10 8.500 10.500 9.500 10.500 11C12 9 12.500 5 12 2Z"
            ),
            Shapes.Icon("drop", "M12 3C15 8 18 11 18 15A6 6 0 0 1 6 15C6 11 9 8 12 3Z"),
            Shapes.Icon("log", "M4 9H18A3 3 0 0 1 18 15H4A3 3 0 0 1 4 9Z"),
        ];
        Color[] colors = [Palette.Amber, Palette.Snow, Palette.Rust];
        for (var bag = 0; bag < 2; bag++)
        {
            Widgets.Text(section, bag == 0 ? "Backpack" : "Chest", 18);
            var cells = SceneObject.Rectangle("bag", section);
            cells.AddComponent(
                new GridLayout
                {
                    CellSize = new Vector2(68),
                    Spacing = new Vector2(8),
                    Columns = 4,
                }
            );
            for (var i = 0; i < 8; i++)
            {
                var cell = SceneObject.Rectangle("cell", cells);
                cell.AddComponent(new Image { Sprite = Shapes.Panel(8), Color = Widgets.Sunken });
                cell.AddComponent<ItemCell>();
                if (bag == 0 && i < items.Length)
                    AddItem(cell, items[i], colors[i], 3 + i * 7);
            }
        }
    }

    static void AddItem(SceneObject cell, Sprite sprite, Color color, int amount)
    {
        var item = Area(cell, "item");
        item.AddComponent(
            new Image
            {
                Sprite = sprite,
                Color = color,
                PreservesAspect = true,
                IsPointerTarget = false,
            }
        );
        item.Rect.Stretch(10, 10, 10, 10);
        var label = Widgets.Text(item, amount.ToString(), 16);
        label.Rect.Stretch(0, -6, -4);
        label.Alignment = TextAlignment.Bottom | TextAlignment.Right;
    }

    /// <summary>A turning tree, seen by a camera of its own.</summary>
    static RenderTexture Photograph(World world)
    {
        var place = world.Scene.Create("model");
        place.Transform.Position = new Vector3(0, -1000, 0);
        var tree = new SceneObject("tree", place);
        tree.AddComponent(new MeshRenderer(Trees.Spruce(1), new Material("lit")));
        tree.AddComponent<Turning>();
        var sun = new SceneObject("sun", place);
        sun.Transform.LocalAngles = new Vector3(35, 40, 0);
        sun.AddComponent<SunLight>();
        place.SetLayer(Layers.Interface, withChildren: true);

        var texture = new RenderTexture("model", 592, 592, samples: 4);
        var eye = new SceneObject("eye", place);
        eye.Transform.LocalPosition = new Vector3(0, 5, -13);
        eye.Transform.LookAt(place.Transform.Position + new Vector3(0, 3, 0));
        eye.AddComponent(
            new Camera
            {
                Target = texture,
                Mask = Layers.Mask(Layers.Interface),
                Backdrop = Backdrop.Color,
                Background = Color.Clear,
            }
        );
        return texture;
    }

    sealed class Turning : Component, IUpdate
    {
        public void Update() => Transform.LocalAngles = new Vector3(0, (float)World.Time.Now * 40, 0);
    }

    /// <summary>Gives its item to the cell on which it is let go, and takes what lies there.</summary>
    sealed class ItemCell : Component, IBeginDrag, IDrag, IEndDrag, IDrop
    {
        SceneObject? dragged;

        public void BeginDrag(PointerEvent e)
        {
            dragged = Item;
            // Above everything while it is carried.
            if (dragged is null || Canvas.Above(Object) is not { } canvas)
                return;
            dragged.SetParent(canvas.Object);
            dragged.Rect.Pin(new Vector2(0.5f), default, Object.Rect.Size * 0.8f);
        }

        public void Drag(PointerEvent e) => dragged?.Transform.Position = World.Interface.ScreenToWorld(e.Position);

        public void Drop(PointerEvent e)
        {
            if (e.Dragged?.GetComponent<ItemCell>() is not { dragged: { } given } source)
                return;
            if (Item is { } taken)
                source.Take(taken);
            Take(given);
            source.dragged = null;
        }

        public void EndDrag(PointerEvent e)
        {
            if (dragged is not null)
                Take(dragged);
            dragged = null;
        }

        SceneObject? Item => Object.Children.Count > 0 ? Object.Children[0] : null;

        void Take(SceneObject item)
        {
            item.SetParent(Object);
            item.Rect.Stretch(10, 10, 10, 10);
        }
    }
}
