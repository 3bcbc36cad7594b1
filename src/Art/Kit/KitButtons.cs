using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>
/// Buttons and small read-outs for screens. At most one button of a screen is amber: its main action. Rust marks an action that
/// cannot be undone, and all other buttons are slate.
/// </summary>
static class KitButtons
{
    static readonly Color DisabledInk = Palette.Stone * 1.1f;

    /// <summary>Adds a button that shares its row's width with its neighbours.</summary>
    /// <param name="isPrimary">True for the main action of the screen.</param>
    /// <param name="binding">An input binding whose key is shown on the button.</param>
    public static ButtonContainer AddButton(
        this SceneObject parent,
        string term,
        Sprite? icon = null,
        bool isPrimary = false,
        string? binding = null
    )
    {
        var ink = isPrimary ? Widgets.Sunken : Palette.Bone;
        var root = Face(parent, term, isPrimary).FillWidth().Sized(height: Widgets.Height);
        root.AddComponent(
            new Row
            {
                Spacing = 8,
                Padding = new Edges(14, 0, 14, 0),
                Alignment = new Vector2(0.5f),
            }
        );
        var states = root.AddComponent<StateGroup>();
        AddStates(states, root.GetComponent<Image>()!, Widgets.Sunken.WithAlpha(0.6f), Widgets.Raised);
        if (icon is not null)
            AddStates(states, root.AddIcon(icon, 24, ink), DisabledInk, Palette.Bone);
        var label = root.AddText(new TextStyle(21, ink, IsHeading: true).Centered, term).Shrinking();
        label.Object.FillWidth().Sized(height: 40);
        states.AddInk(label);
        if (binding is not null)
        {
            var (_, frame, key) = AddKeyTip(states.Object, binding, ink);
            AddStates(states, frame, KitColors.Hairline, Palette.Bone.WithAlpha(0.45f));
            states.AddInk(key);
        }
        return root.AddComponent(
            new ButtonContainer
            {
                Root = root,
                // A disabled button often says why it is disabled, so it is recoloured rather than faded.
                Button = root.AddComponent(
                    new Button { Tints = ControlTints.Standard with { Disabled = Color.White } }
                ),
                States = states,
                ButtonLabel = label,
                ButtonLocalize = label.GetComponent<TermText>(),
            }
        );
    }

    /// <summary>Adds one of several alternatives. The chosen one is disabled and has an amber outline.</summary>
    public static ButtonContainer AddChoice(this SceneObject parent, string term)
    {
        var button = parent.AddButton(term);
        var outline = button.Root.AddOutline(Color.Clear);
        ((StateGroup)button.States!).Elements =
        [
            outline.Tints(("open", Color.Clear), ("chosen", Palette.Amber)),
            button.ButtonLabel!.Tints(Palette.Bone.WithAlpha(0.7f), Palette.Bone),
        ];
        return button;
    }

    /// <summary>Adds the outline that marks a chosen alternative.</summary>
    public static Image AddOutline(this SceneObject choice, Color color, float radius = 8) =>
        choice.AddArea("outline").Floating().Paint(Shapes.Frame(radius, 3), color);

    /// <summary>Adds the button that closes a screen or a window. Pin it to the top right corner.</summary>
    public static Button AddCloseButton(this SceneObject parent) => parent.AddIconButton(KitIcons.Close);

    /// <summary>Returns the states of a confirming button: 0 is amber, 1 is rust for what cannot be undone.</summary>
    public static StateGroup AddWarningStates(this Button button, CustomText caption) =>
        button.Object.AddComponent(
            new StateGroup
            {
                Elements =
                [
                    button.GetComponent<Image>()!.Tints(("wanted", Palette.Amber), ("irreversible", Palette.Rust)),
                    caption.Tints(Widgets.Sunken, Palette.Bone),
                ],
            }
        );

    /// <summary>Replaces a plain button's label with a text that shrinks to fit and that a controller can set.</summary>
    public static CustomText SetCaption(this Button button, string term = "")
    {
        var plain = button.Object.Children[0];
        var look = plain.GetComponent<Label>()!;
        var caption = button.Object.AddText(new TextStyle(look.FontSize, look.Color).Centered, term).Shrinking(14);
        caption.Style = look.Style;
        plain.DestroyNow();
        return caption;
    }

    public static Button AddIconButton(this SceneObject parent, Sprite icon, float size = Widgets.Height)
    {
        var root = Face(parent, icon.Name, isPrimary: false).Sized(size, size);
        root.Rect.Size = new Vector2(size);
        root.AddIcon(icon, size / 2, Palette.Bone);
        return root.AddComponent<Button>();
    }

    /// <summary>Adds a dark plate with an icon and a number, and returns its row.</summary>
    public static SceneObject AddChip(this SceneObject parent, Func<SceneObject, Image> addIcon, out CustomText amount)
    {
        var row = parent.AddRow(10).Sized(height: Widgets.Height);
        row.GetComponent<Row>()!.Padding = new Edges(16, 0, 18, 0);
        row.Paint(Widgets.Sunken.WithAlpha(0.85f));
        addIcon(row);
        amount = row.AddText(TextStyle.Number);
        return row;
    }

    /// <summary>Makes a text on a button turn grey when the button is disabled.</summary>
    public static void AddInk(this StateGroup states, CustomText text) =>
        states.Elements.Add(text.Tints(text.Color, DisabledInk, Palette.Bone));

    static SceneObject Face(SceneObject parent, string name, bool isPrimary)
    {
        var face = SceneObject.Rectangle(name, parent);
        face.Paint(isPrimary ? Palette.Amber : Widgets.Raised).IsPointerTarget = true;
        return face;
    }

    /// <param name="background">Colour on a slate face.</param>
    static void AddStates(StateGroup states, Graphic graphic, Color disabled, Color background) =>
        states.Elements.Add(
            graphic.Tints(("enabled", graphic.Color), ("disabled", disabled), ("background", background))
        );

    /// <summary>Adds an outlined key cap to a button that is laid out as a row.</summary>
    public static (KeyTip Tip, Image Frame, CustomText Key) AddKeyTip(SceneObject button, string binding, Color ink)
    {
        var cap = button.AddRow(0).Sized(height: 26);
        cap.GetComponent<Row>()!.Padding = new Edges(7, 0, 7, 0);
        var frame = cap.Paint(Shapes.Frame(5, 1.5f), ink.WithAlpha(0.45f));
        var key = cap.AddText(new TextStyle(15, ink.WithAlpha(0.8f), IsHeading: true));
        return (button.AddComponent(new KeyTip(binding, cap, key)), frame, key);
    }
}
