/*
 * Builds the object tree that modal dialogs share: an outer object that holds the controller, and
 * below it an inactive root with the dimming veil and the panel. The constructor wires the root,
 * the veil's button and the animation into the controller. Callers then add content, which stacks
 * in the panel's column in call order. Buttons share one row that the first AddButton call
 * creates, so content added after that call lands below the buttons.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Dialogs;

/// <summary>
/// Builder for modal dialogs: a centred window over a dimmed screen, with an icon badge on its top edge and its content
/// in a column.
/// </summary>
sealed class DialogWindow
{
    /// <summary>
    /// Names the panel object and also keys the clips' poses; the two have to match for the scaling
    /// to reach the panel.
    /// </summary>
    const string WindowName = "window";

    /// <summary>Captions shrink down to this font size when a translation does not fit its button.</summary>
    const float MinCaptionSize = 14;

    /// <summary>
    /// Hide mirrors Appear: the panel scales between 0.94 and its rest pose. The event at 0 names a
    /// WindowFade method, so the fade starts together with the scaling.
    /// </summary>
    static readonly AnimationClip[] Clips =
    [
        new ClipBuilder("Dialog_Appear", 0.25f)
            .Pose(0, new KeyPose { { WindowName, PartPose.Rest with { Scale = new Vector3(0.94f) } } })
            .Pose(1, new KeyPose { { WindowName, PartPose.Rest } })
            .Event(0, nameof(WindowFade.FadeIn))
            .Build(),
        new ClipBuilder("Dialog_Hide", 0.25f)
            .Pose(0, new KeyPose { { WindowName, PartPose.Rest } })
            .Pose(1, new KeyPose { { WindowName, PartPose.Rest with { Scale = new Vector3(0.94f) } } })
            .Event(0, nameof(WindowFade.FadeOut))
            .Build(),
    ];

    readonly ModalDialogController dialog;
    /// <summary>
    /// Null until the first AddButton call, so a window without buttons gets neither the row nor
    /// the gap above it.
    /// </summary>
    SceneObject? buttons;

    public DialogWindow(ModalDialogController dialog, Sprite? icon, float width = 560)
    {
        this.dialog = dialog;
        Object = SceneObject.Rectangle(dialog.GetType().Name);
        Object.Rect.Stretch();
        dialog.Root = SceneObject.Rectangle("root", Object);
        dialog.Root.Rect.Stretch();
        // Hidden from the start, while the outer object with the controller and the clip player
        // stays active.
        dialog.Root.Active = false;
        var backdrop = SceneObject.Rectangle("veil", dialog.Root);
        backdrop.Rect.Stretch();
        backdrop.AddComponent(new Image { Color = Color.FromHex("#0B0E12").WithAlpha(0.62f) });
        // Makes the whole veil clickable; without tints it keeps its colour under the pointer.
        dialog.BackgroundButton = backdrop.AddComponent(new Button { Tints = ControlTints.None });

        Panel = Widgets.Panel(dialog.Root, WindowName, isOpaque: true);
        // Only the width is fixed here. The height starts at 0 and the ContentFitter derives it
        // from the column.
        Panel.Rect.Size = new Vector2(width, 0);
        Panel.AddComponent(
            new Column
            {
                Padding = new Edges(40, 40, 40, icon is null ? 40 : 64),
                Spacing = 16,
                StretchesWidth = true,
            }
        );
        Panel.AddComponent<ContentFitter>();
        if (icon is not null)
            AddBadge(icon);

        // The fade acts on a Group on the root, so the veil and the panel fade as one. The
        // controller is added last, once its root, button and animation are assigned.
        Object.AddComponent(new WindowFade(dialog.Root.AddComponent<Group>()));
        dialog.DialogAnimation = Object.AddComponent(new ClipPlayer(Clips));
        Object.AddComponent(dialog);
    }

    public SceneObject Object { get; }

    /// <summary>The content column; new children go at the bottom.</summary>
    public SceneObject Panel { get; }

    public CustomText Title(string term = "")
    {
        var title = Text(term, 32);
        (title.Font, title.Color) = (Font.Heading, Palette.Bone);
        return title;
    }

    /// <param name="term">Empty when the controller sets the text.</param>
    public CustomText Text(string term = "", float size = 22) => AddText(Panel, term, size);

    /// <summary>Adds a 16:9 picture across the window.</summary>
    public Image AddPicture() =>
        SceneObject
            .Rectangle("picture", Panel)
            .Sized(height: (Panel.Rect.Size.X - 80) * 9 / 16)
            .AddComponent(new Image { IsPointerTarget = false });

    /// <summary>Adds a button to the row at the bottom of the window.</summary>
    public Button AddButton(string term, bool isPrimary = false)
    {
        if (buttons is null)
        {
            Gap(8);
            buttons = SceneObject.Rectangle("buttons", Panel);
            buttons.AddComponent(new Row { Spacing = 16, StretchesWidth = true });
        }
        // The caption starts empty because a TermText, or the controller, supplies it.
        var button = Widgets.Button(buttons, "", isPrimary);
        // Equal widths, regardless of the captions.
        var size = button.GetComponent<LayoutElement>()!;
        (size.PreferredWidth, size.FlexibleWidth) = (0, 1);
        // Relies on the label being the button's first child. Its normal size becomes the maximum,
        // so a caption can shrink but not grow.
        var caption = button.Object.Children[0].GetComponent<Label>()!;
        (caption.MaxFontSize, caption.MinFontSize, caption.FitsBox) = (caption.FontSize, MinCaptionSize, true);
        if (term != "")
            caption.Object.AddComponent(new TermText { Term = term });
        return button;
    }

    /// <summary>Replaces the button's label with a text that the controller sets.</summary>
    public static CustomText Caption(Button button)
    {
        var plain = button.Object.Children[0];
        var look = plain.GetComponent<Label>()!;
        // Takes over the old label's look, which is why that label is destroyed only afterwards.
        var caption = AddText(button.Object, "", look.FontSize);
        (caption.Color, caption.Style, caption.Alignment) = (look.Color, look.Style, TextAlignment.Centered);
        (caption.LargestSize, caption.SmallestSize, caption.FitsBox) = (caption.FontSize, MinCaptionSize, true);
        caption.Wraps = false;
        plain.DestroyNow();
        return caption;
    }

    /// <summary>
    /// Also hands the button to the controller. A second call would add another button and replace
    /// that reference.
    /// </summary>
    public void Confirm(string term) => dialog.ConfirmButton = AddButton(term, isPrimary: true);

    /// <summary>
    /// The column's spacing of 16 applies on both sides of the gap, so Gap(8) puts 16 + 8 + 16 = 40
    /// units between its neighbours.
    /// </summary>
    public void Gap(float height) =>
        SceneObject.Rectangle("gap", Panel).AddComponent(new LayoutElement { PreferredHeight = height });

    public static CustomText AddText(SceneObject parent, string term, float size)
    {
        var textObject = SceneObject.Rectangle("text", parent);
        var text = textObject.AddComponent(
            new CustomText
            {
                FontSize = size,
                Color = Palette.Bone.WithAlpha(0.86f),
                Alignment = TextAlignment.Top | TextAlignment.Center,
                LineSpacing = 12,
                IsPointerTarget = false,
            }
        );
        // Without a term there is no TermText, and the text is left to the controller.
        if (term != "")
            textObject.AddComponent(new TermText { Term = term });
        return text;
    }

    void AddBadge(Sprite icon)
    {
        var badge = SceneObject.Rectangle("sign", Panel);
        // Keeps the badge out of the column, which would otherwise lay it out as a row of content.
        badge.AddComponent(new LayoutElement { IsIgnored = true });
        badge.Rect.AnchorMin = badge.Rect.AnchorMax = new Vector2(0.5f, 1);
        badge.Rect.Size = new Vector2(80);
        badge.AddComponent(new Image { Sprite = Shapes.Disc, Color = Palette.Amber });
        var face = SceneObject.Rectangle("face", badge);
        // The inset of 3 units leaves the rim of the amber disc visible as a ring.
        face.Rect.Stretch(3, 3, 3, 3);
        face.AddComponent(new Image { Sprite = Shapes.Disc, Color = Palette.Slate });
        var picture = SceneObject.Rectangle("icon", face);
        picture.Rect.Size = new Vector2(40);
        picture.AddComponent(new Image { Sprite = icon, Color = Palette.Amber });
    }
}
