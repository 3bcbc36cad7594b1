/*
 * Builds the standard widgets as small trees of scene objects. Each public method makes a root
 * under the given parent, adds the child parts, and for interactive widgets attaches the behaviour
 * component last, because that component is handed references to parts that must already exist.
 * Most return that component or a label rather than the scene object. The private helpers Box,
 * Strip and Line supply the shared look, and the sprites are static, created once and reused by
 * all widgets.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Factory for standard widgets in the game's style: dark translucent slate, off-white text, amber for available
/// actions. Each reports a preferred size for layout groups; measures are multiples of 8.
/// </summary>
public static class Widgets
{
    /// <summary>Standard height of buttons and fields.</summary>
    public const float Height = 56;

    /// <summary>
    /// Background of things to press: ordinary buttons and dropdowns.
    /// </summary>
    public static readonly Color Raised = Color.FromHex("#414A54");
    /// <summary>
    /// Background of things that hold a value, such as fields, tracks and toggle boxes; also the
    /// dark text colour on amber buttons.
    /// </summary>
    public static readonly Color Sunken = Color.FromHex("#191D22");

    static readonly Sprite Card = MakeCard(0.94f);

    /// <summary>Opaque variant for popups.</summary>
    static readonly Sprite OpaqueCard = MakeCard(1);

    static readonly Sprite Round = Shapes.Panel(8);
    static readonly Sprite Pill = Shapes.Panel(4);
    static readonly Sprite Tick = Shapes.Icon(
        "tick",
        "M9.5 18.2L3.8 12.5L5.9 10.4L9.500 14L18.100 5.400L20.200 7.500Z"
    );
    static readonly Sprite Arrow = Shapes.Icon("arrow", "M5 8.500L12 15.500L19 8.500L17.500 7L12 12.500L6.500 7Z");

    /// <summary>List rows that highlight only on hover.</summary>
    static readonly ControlTints ChoiceTints = ControlTints.Standard with { Hovered = new Color(1.5f, 1.5f, 1.5f) };

    /// <summary>A background panel with a drop shadow.</summary>
    public static SceneObject Panel(SceneObject parent, string name, bool isOpaque = false)
    {
        // Sets neither a size nor a layout element, unlike Box, so the caller has to place the
        // panel or give it a layout.
        var panel = SceneObject.Rectangle(name, parent);
        panel.AddComponent(new Image { Sprite = isOpaque ? OpaqueCard : Card });
        return panel;
    }

    public static Label Text(SceneObject parent, string text, float size = 22)
    {
        // Labels are no pointer targets, so a click on the text reaches the widget behind it.
        var label = new Label
        {
            Text = text,
            FontSize = size,
            Color = Palette.Bone,
            IsPointerTarget = false,
        };
        return SceneObject.Rectangle("text", parent).AddComponent(label);
    }

    public static Label Title(SceneObject parent, string text)
    {
        var label = Text(parent, text, 32);
        label.Font = Font.Heading;
        return label;
    }

    /// <summary>Creates a button; the primary action of a screen is amber.</summary>
    public static Button Button(SceneObject parent, string text, bool isPrimary = false)
    {
        // The -1 goes unchanged only to the layout element. Box clamps the rectangle's width to 0,
        // and the next line replaces that with 160.
        var button = Box(parent, "button", isPrimary ? Palette.Amber : Raised, -1);
        button.Rect.Size = new Vector2(160, Height);
        button.AddComponent(
            new Row
            {
                Padding = new Edges(24, 0, 24, 0),
                StretchesWidth = true,
                StretchesHeight = true,
            }
        );
        var label = Line(button, text);
        // Overrides the left alignment that Line has set.
        label.Alignment = TextAlignment.Centered;
        // Amber is bright, so the off-white default of Text gives way to dark, bold lettering.
        if (isPrimary)
            (label.Color, label.Style) = (Sunken, FontStyle.Bold);
        return button.AddComponent<Button>();
    }

    public static Toggle Toggle(SceneObject parent, string text)
    {
        var root = SceneObject.Rectangle("toggle", parent);
        // Makes the gap between box and text clickable.
        root.AddComponent(new Image { Color = Color.Clear });
        // Box and text are placed by this row in the order they are created: the 32 wide box, a
        // gap of 12, then the text.
        root.AddComponent(new Row { Spacing = 12, Alignment = new Vector2(0, 0.5f) });
        root.AddComponent(new LayoutElement { PreferredHeight = 40 });
        var box = Box(root, "box", Sunken, 32, 32);
        var mark = SceneObject.Rectangle("mark", box);
        mark.Rect.Size = new Vector2(24);
        mark.AddComponent(
            new Image
            {
                Sprite = Tick,
                Color = Palette.Amber,
                IsPointerTarget = false,
            }
        );
        Text(root, text);
        return root.AddComponent(new Toggle { Mark = mark });
    }

    public static Slider Slider(SceneObject parent)
    {
        var root = SceneObject.Rectangle("slider", parent);
        // As in a toggle, the invisible image catches the pointer over the whole height, not just
        // on the thin track.
        root.AddComponent(new Image { Color = Color.Clear });
        root.AddComponent(new LayoutElement { PreferredHeight = 40, PreferredWidth = 240 });
        var track = Strip(root, "track", Sunken);
        // At the preferred height of 40, insets of 16 above and below leave a track 8 high.
        track.Stretch(bottom: 16, top: 16);
        var fill = Strip(track.Object, "fill", Palette.Amber);
        fill.Stretch();
        // A child of the root, not of the track: at 24 it is three times as high as the track.
        var handle = SceneObject.Rectangle("handle", root);
        handle.Rect.Size = new Vector2(24);
        handle.AddComponent(new Image { Sprite = Shapes.Disc, Color = Palette.Bone });
        return root.AddComponent(new Slider { Fill = fill, Handle = handle.Rect });
    }

    public static TextField Field(SceneObject parent, string placeholder)
    {
        var root = Box(parent, "field", Sunken, 240);
        var window = SceneObject.Rectangle("window", root);
        // The inset sits on the clipping window, so text that is too long is cut off 12 before the
        // field's edge.
        window.Rect.Stretch(12, 0, 12);
        window.AddComponent<Clip>();
        var hint = Line(window, placeholder);
        hint.Color = Palette.Stone;
        // Line insets its label by 16. Without this reset the text would start 12 + 16 = 28 from
        // the edge instead of 12.
        hint.Rect.Stretch();
        var label = Line(window, "");
        label.Rect.Stretch();
        // Replaces the ellipsis from Line: typed text keeps its full length and the window clips
        // it, while the hint may still be shortened.
        label.Overflow = TextOverflow.Show;
        return root.AddComponent(new TextField(label) { Placeholder = hint.Object });
    }

    public static Dropdown Dropdown(SceneObject parent)
    {
        var root = Box(parent, "dropdown", Raised, 240);
        var caption = Line(root, "");
        // The wider inset of 48 keeps a long caption clear of the arrow, which is 24 wide and set
        // 16 in from the edge.
        caption.Rect.Stretch(16, 0, 48);
        var arrow = SceneObject.Rectangle("arrow", root);
        arrow.Rect.Pin(new Vector2(1, 0.5f), new Vector2(-16, 0), new Vector2(24));
        arrow.AddComponent(
            new Image
            {
                Sprite = Arrow,
                Color = Palette.Bone,
                IsPointerTarget = false,
            }
        );
        // The list is not built here. The dropdown receives the two factory methods and creates
        // the popup and its rows through them.
        return root.AddComponent(
            new Dropdown
            {
                Caption = caption,
                MakeList = MakeChoices,
                MakeOption = MakeChoice,
            }
        );
    }

    /// <summary>A vertical scroll view that stacks its content's children.</summary>
    public static ScrollView List(SceneObject parent)
    {
        var list = Scroll(parent);
        // Column and fitter go on the content, not on the root, so the content's height follows
        // its rows while the visible window keeps its size.
        list.Content.Object.AddComponent(new Column { Spacing = 8, StretchesWidth = true });
        list.Content.Object.AddComponent<ContentFitter>();
        return list;
    }

    /// <summary>A vertical scroll view without a layout, for content that positions itself.</summary>
    public static ScrollView Scroll(SceneObject parent)
    {
        var root = SceneObject.Rectangle("list", parent);
        // Lets the pointer hit the list in the gaps between its children too.
        root.AddComponent(new Image { Color = Color.Clear });
        root.AddComponent(new LayoutElement { FlexibleHeight = 1, FlexibleWidth = 1 });
        var window = SceneObject.Rectangle("window", root);
        // Leaves 16 for the scroll bar, which is 8 wide, so 8 remain as a gap.
        window.Rect.Stretch(right: 16);
        window.AddComponent<Clip>();
        // Anchored to the window's top edge at full width with the pivot on top, so it grows
        // downwards. It starts with no height; List adds a fitter, whereas users of Scroll set the
        // height themselves.
        var content = SceneObject.Rectangle("content", window);
        (content.Rect.AnchorMin, content.Rect.AnchorMax) = (new Vector2(0, 1), Vector2.One);
        (content.Rect.Pivot, content.Rect.SizeDelta) = (new Vector2(0.5f, 1), Vector2.Zero);
        return root.AddComponent(new ScrollView { Content = content.Rect, VerticalBar = Bar(root) });
    }

    /// <summary>A widget that displays 3D models.</summary>
    public static ModelView Model(SceneObject parent)
    {
        var root = SceneObject.Rectangle("model", parent);
        root.AddComponent(new LayoutElement { PreferredWidth = 240, PreferredHeight = 240 });
        return root.AddComponent(new ModelView(root));
    }

    /// <summary>
    /// The alpha applies to the slate only; the stone colour stays at 0.4 in both the translucent
    /// and the opaque card.
    /// </summary>
    static Sprite MakeCard(float alpha) =>
        Shapes.Card(12, Palette.Slate.WithAlpha(alpha), Palette.Stone.WithAlpha(0.4f), shadow: 32, darkness: 0.55f);

    static ScrollBar Bar(SceneObject parent)
    {
        var track = Strip(parent, "bar", Sunken);
        (track.AnchorMin, track.AnchorMax, track.Pivot) = (new Vector2(1, 0), Vector2.One, new Vector2(1, 0.5f));
        // The anchors span the right edge from bottom to top, so the 0 means full height and only
        // the width of 8 is fixed.
        track.SizeDelta = new Vector2(8, 0);
        var handle = Strip(track.Object, "handle", Palette.Stone);
        handle.Stretch();
        return track.Object.AddComponent(new ScrollBar { Handle = handle });
    }

    static SceneObject MakeChoices(SceneObject parent)
    {
        // Opaque, since the popup lies over other widgets that would otherwise show through.
        var panel = Panel(parent, "choices", isOpaque: true);
        panel.AddComponent(new Column { Padding = new Edges(8), StretchesWidth = true });
        panel.AddComponent<ContentFitter>();
        return panel;
    }

    static Button MakeChoice(SceneObject parent, string text)
    {
        // The same slate as the popup's card, so a row blends in until its hover tint brightens
        // it. The width of 0 leaves it to the column to stretch the row.
        var choice = Box(parent, "choice", Palette.Slate, 0, 48);
        Line(choice, text);
        return choice.AddComponent(new Button { Tints = ChoiceTints });
    }

    /// <summary>
    /// Base of buttons, fields, dropdowns, choices and toggle boxes. The size goes both to the
    /// rectangle and to the layout element; a negative width is clamped to 0 for the rectangle
    /// only.
    /// </summary>
    static SceneObject Box(SceneObject parent, string name, Color color, float width, float height = Height)
    {
        var box = SceneObject.Rectangle(name, parent);
        box.Rect.Size = new Vector2(Math.Max(width, 0), height);
        box.AddComponent(new Image { Sprite = Round, Color = color });
        box.AddComponent(new LayoutElement { PreferredWidth = width, PreferredHeight = height });
        return box;
    }

    /// <summary>
    /// Returns the rectangle because a strip has no size of its own yet: each caller stretches or
    /// anchors it, and gets back to the scene object through it.
    /// </summary>
    static RectTransform Strip(SceneObject parent, string name, Color color)
    {
        var strip = SceneObject.Rectangle(name, parent);
        strip.AddComponent(new Image { Sprite = Pill, Color = color });
        return strip.Rect;
    }

    /// <summary>A single line of text, centred vertically in its parent.</summary>
    static Label Line(SceneObject parent, string text)
    {
        var label = Text(parent, text);
        label.Rect.Stretch(16, 0, 16);
        (label.Alignment, label.Overflow, label.Wraps) = (TextAlignment.MiddleLeft, TextOverflow.Ellipsis, false);
        return label;
    }
}
