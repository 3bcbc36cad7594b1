using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>
/// Builder for modal dialogs: a centred window over a dimmed screen, with an icon badge on its top edge and its content
/// in a column. The cancel button is at the left and the confirm button at the right.
/// </summary>
sealed class DialogWindow
{
    /// <summary>For a text and its answers.</summary>
    public const float Narrow = 560;

    /// <summary>For a picture, a list or a row of items.</summary>
    public const float Medium = 720;

    /// <summary>For alternatives side by side.</summary>
    public const float Wide = 960;

    const string WindowName = "window";

    /// <summary>Space for the name of the submit key at an end of a button.</summary>
    const float KeyWidth = 44;

    static readonly AnimationClip[] Clips =
    [
        .. Transition("Dialog_Appear", "Dialog_Hide", new Vector3(0.94f)),
        .. Transition("RewardNotify_Show", "RewardNotify_Hide", new Vector3(1, 0.7f, 1)),
    ];

    readonly ModalDialogController dialog;
    SceneObject? buttons;

    public DialogWindow(ModalDialogController dialog, Sprite? icon, float width = Narrow)
    {
        this.dialog = dialog;
        Object = SceneObject.Rectangle(dialog.GetType().Name);
        Object.Rect.Stretch();
        dialog.Root = Object.AddArea("root").Hidden();
        var backdrop = dialog.Root.AddArea("veil");
        backdrop.AddComponent(new Image { Color = Color.FromHex("#0B0E12").WithAlpha(0.62f) });
        dialog.BackgroundButton = backdrop.AddComponent(new Button { Tints = ControlTints.None });

        Panel = Widgets.Panel(dialog.Root, WindowName, isOpaque: true);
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

        Object.AddComponent(new WindowFade(dialog.Root.AddComponent<Group>()));
        dialog.DialogAnimation = Object.AddComponent(new ClipPlayer(Clips));
        Object.AddComponent(dialog);
    }

    public SceneObject Object { get; }

    /// <summary>The content column; new children go at the bottom.</summary>
    public SceneObject Panel { get; }

    /// <param name="term">Empty when the controller sets the text.</param>
    public CustomText AddTitle(string term = "") =>
        Panel.AddText(TextStyle.Message with { Size = 32, Color = Palette.Bone, IsHeading = true }, term);

    /// <param name="term">Empty when the controller sets the text.</param>
    public CustomText AddText(string term = "", float size = 22) =>
        Panel.AddText(TextStyle.Message with { Size = size }, term);

    /// <summary>Adds a 16:9 picture across the window.</summary>
    public Image AddPicture() =>
        SceneObject
            .Rectangle("picture", Panel)
            .Sized(height: (Panel.Rect.Size.X - 80) * 9 / 16)
            .Paint(null, Color.White);

    /// <summary>Adds a button to the row at the bottom of the window.</summary>
    public Button AddButton(string term, bool isPrimary = false)
    {
        if (buttons is null)
        {
            AddGap(8);
            buttons = SceneObject.Rectangle("buttons", Panel);
            buttons.AddComponent(new Row { Spacing = 16, StretchesWidth = true });
        }
        var button = Widgets.Button(buttons, "", isPrimary);
        // Equal widths, regardless of the captions.
        var size = button.GetComponent<LayoutElement>()!;
        (size.MinWidth, size.PreferredWidth, size.FlexibleWidth) = (2 * KeyWidth, 0, 1);
        button.SetCaption(term);
        return button;
    }

    /// <summary>Adds the button that confirms, and returns its caption.</summary>
    /// <param name="term">Empty when the controller sets the text.</param>
    public CustomText AddConfirm(string term = "")
    {
        dialog.ConfirmButton = AddButton(term, isPrimary: true);
        var caption = dialog.ConfirmButton.Object.GetComponentInChildren<CustomText>(includeInactive: true)!;
        // Rust in place of amber.
        if (dialog.IsIrreversible)
            dialog.ConfirmButton.AddWarningStates(caption).State = 1;
        // While a text field has the focus, the key types a letter.
        if (
            !dialog.IgnoredSubmitKeys.Contains(Key.F)
            && Panel.GetComponentInChildren<TextField>(includeInactive: true) is null
        )
            AddSubmitKey(dialog.ConfirmButton.Object);
        return caption;
    }

    /// <summary>Adds a close button to the top right corner.</summary>
    public Button AddCloseButton()
    {
        var close = Panel.AddCloseButton();
        close.Object.Floating().Rect.Pin(Anchors.TopRight, new Vector2(-16), new Vector2(Widgets.Height));
        return close;
    }

    public void AddGap(float height) =>
        SceneObject.Rectangle("gap", Panel).AddComponent(new LayoutElement { PreferredHeight = height });

    void AddSubmitKey(SceneObject button)
    {
        button.GetComponent<Row>()!.Padding = new Edges(KeyWidth, 0, KeyWidth, 0);
        var ink = dialog.IsIrreversible ? Palette.Bone : Widgets.Sunken;
        var tip = KitButtons.AddKeyTip(button, "submit_button", ink).Frame.Object;
        tip.Floating().Rect.Pin(Anchors.Right, new Vector2(-10, 0), new Vector2(24, 26));
    }

    /// <param name="scale">Scale of the window at the start of the appearance and at the end of the hiding.</param>
    static AnimationClip[] Transition(string appear, string hide, Vector3 scale)
    {
        var (hidden, shown) = (
            new KeyPose { { WindowName, PartPose.Rest with { Scale = scale } } },
            new KeyPose { { WindowName, PartPose.Rest } }
        );
        return
        [
            new ClipBuilder(appear, 0.25f).Pose(0, hidden).Pose(1, shown).Event(0, nameof(WindowFade.FadeIn)).Build(),
            new ClipBuilder(hide, 0.25f)
                .Pose(0, shown)
                .Pose(1, hidden)
                .Event(0, nameof(WindowFade.FadeOut))
                .Event(1, nameof(WindowFade.Clear))
                .Build(),
        ];
    }

    void AddBadge(Sprite icon)
    {
        var badge = SceneObject.Rectangle("sign", Panel).Floating();
        badge.Rect.AnchorMin = badge.Rect.AnchorMax = Anchors.Top;
        badge.Rect.Size = new Vector2(80);
        badge.AddComponent(new Image { Sprite = Shapes.Disc, Color = Palette.Stone });
        var face = badge.AddArea("face", 2);
        face.AddComponent(new Image { Sprite = Shapes.Disc, Color = Palette.Slate });
        face.AddIcon(icon, 40, Palette.Bone);
    }
}
