using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Questing;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using static Emberhold.Art.Kit.Anchors;
using static Emberhold.Art.Kit.KitColors;

namespace Emberhold.Art.Questing;

/// <summary>Layouts of the quest line, the HUD's quest panel and the frame that highlights a widget.</summary>
static class QuestWidgets
{
    const float PanelWidth = 440;
    const float ProgressWidth = 80;

    static readonly Sprite Check = Shapes.Icon(
        "quest check",
        "M3 13L5.500 10.500L9.500 14.500L18.500 5.500L21 8L9.500 19.500Z"
    );
    static readonly Sprite Pointer = Shapes.Icon("guidance pointer", "M8 2H16V11H22L12 23L2 11H8Z", 44);
    static readonly Template ItemTemplate = new("quest entry", Entry);

    /// <summary>Adds a quest line to a column. It grows with its text.</summary>
    public static QuestSimpleViewController Line(SceneObject parent)
    {
        var line = parent.AddRow(0);
        line.GetComponent<Row>()!.Padding = new Edges(0, 4, ProgressWidth, 4);
        line.AddComponent(new LayoutElement { MinHeight = 48 });
        var text = SceneObject.Rectangle("text", line).FillWidth();
        text.Write(TextStyle.Hud(20, TextAlignment.MiddleLeft)).Wraps = true;
        var right = new Vector2(1, 0.5f);
        var progress = line.AddPinned("progress", right, 0, 0, ProgressWidth, 28)
            .Floating()
            .Write(TextStyle.Hud(20, TextAlignment.MiddleRight));
        progress.Color = Palette.Amber;
        return line.AddComponent(
            new QuestSimpleViewController
            {
                QuestDescriptionLocalize = text.AddComponent<TermText>(),
                QuestProgressLabel = progress,
                CompleteIcon = line.AddPinned("check", right, 0, 0, 32, 32).Floating().AddIcon(Check, 32, Leaf),
            }
        );
    }

    /// <summary>The panel below the vitals and their effect icons.</summary>
    public static QuestPanelView Panel(SceneObject canvas)
    {
        const float top = -200;
        var host = canvas.AddPinned("quests", TopLeft, 24, top, PanelWidth, 40).Isolated();
        var button = host.AddPinned("toggle", TopLeft, 0, 0, 148, 40);
        button.Backing(10).IsPointerTarget = true;
        var title = button.AddPinned("title", Left, 40, 0, 104, 32);
        title.Write(TextStyle.Hud(19, TextAlignment.MiddleLeft)).Color = Palette.Amber;
        title.AddComponent(new TermText { Term = "ui_quests_title" });
        var icons = button.AddPinned("icons", Left, 4, 0, 36, 36);

        var list = host.AddPinned("list", TopLeft, 0, -48, PanelWidth, 0);
        list.AddComponent(new Column { Alignment = TopLeft });
        list.AddComponent<ContentFitter>();
        var filler = SceneObject.Rectangle("filler", list).Sized(PanelWidth, 48);
        filler.Backing(12);
        filler.AddComponent<Group>();
        var note = filler.AddArea("text", 12);
        note.Write(TextStyle.Hud(19, TextAlignment.MiddleLeft)).Color = Palette.Stone;
        note.AddComponent(new TermText { Term = "ui_quests_empty" });
        return host.AddComponent(
            new QuestPanelView
            {
                OpenQuestPanelButton = button.AddComponent<Button>(),
                OpenPanelIcon = icons.AddIcon(KitIcons.Book, 22, Palette.Amber).Object.AddComponent<Group>(),
                ClosePanelIcon = icons.AddIcon(KitIcons.Left, 22, Palette.Amber).Object.AddComponent<Group>(),
                EmptyPanelFiller = filler,
                QuestListRoot = list,
                Fade = list.AddComponent<QuestListFade>(),
                QuestItemTemplate = ItemTemplate,
                PlayY = top,
                BuildModeY = -72,
                // The emotions button.
                RoomBelow = 112,
            }
        );
    }

    /// <summary>A pulsing frame with an arrow beside it. It takes no part in layout and never blocks the pointer.</summary>
    public static SceneObject Highlight()
    {
        var root = SceneObject.Rectangle("guidance highlight");
        var canvas = root.AddComponent(new Canvas { IgnoresOuterClip = true });
        root.Floating();
        var glow = root.AddArea("glow", -9).Paint(Shapes.Frame(20, 9), Palette.Amber);
        root.AddArea("frame", -3).Paint(Shapes.Frame(14, 3), Palette.Bone);
        var pointer = root.AddPinned("pointer", Center);
        var arrow = pointer.AddPinned("arrow", Center, 0, 0, 44, 44);
        arrow.AddIcon(Pointer, 54, Widgets.Sunken);
        arrow.AddIcon(Pointer, 44, Palette.Amber);
        root.AddComponent(
            new HighlightArrow
            {
                Canvas = canvas,
                Pointer = pointer,
                Extent = new Vector2(50, 68),
            }
        );
        var pulse = new Tween(
            0.6f,
            t =>
            {
                glow.Color = Palette.Amber.WithAlpha(float.Lerp(0.9f, 0.35f, t));
                arrow.Rect.AnchoredPosition = new Vector2(0, float.Lerp(28, 42, t));
            }
        );
        root.AddComponent(new Sequence { AtEnd = SequenceEnd.Return })
            .Append(pulse with { Ease = Ease.InOutQuad })
            .Play();
        return root;
    }

    static SceneObject Entry()
    {
        var entry = SceneObject.Rectangle("quest entry");
        entry.AddComponent<Group>();
        var card = entry.AddPinned("card", TopLeft, 0, 0, PanelWidth, 0);
        card.Backing(12);
        card.AddComponent(new Column { Padding = new Edges(16, 8, 16, 8), StretchesWidth = true });
        card.AddComponent<ContentFitter>();
        var line = Line(card);
        var payHint = AddHint(card, "pay hint");
        payHint.Object.AddComponent(new TermText { Term = "contract_collect_hint" });
        var mark = card.AddPinned("guided", Left, 0, 0, 24, 24).Floating();
        mark.Rect.Pivot = Center;
        mark.Rect.AnchoredPosition = Vector2.Zero;
        // Turned to point at the text.
        mark.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2);
        mark.AddIcon(Pointer, 28, Widgets.Sunken);
        mark.AddIcon(Pointer, 22, Palette.Amber);
        entry.AddComponent(
            new QuestListItemController
            {
                QuestViewController = line,
                PayHint = payHint.Object,
                DetourHint = AddHint(card, "detour hint"),
                GuidedMark = mark.Hidden(),
                CanvasGroup = card.AddComponent<Group>(),
                Slot = entry.AddComponent(new LayoutElement { PreferredWidth = PanelWidth }),
                Card = card.Rect,
                Spacing = 8,
            }
        );
        return entry;
    }

    /// <summary>Adds a hidden line below the task's text.</summary>
    static CustomText AddHint(SceneObject card, string name)
    {
        var hint = SceneObject.Rectangle(name, card).Hidden();
        var text = hint.Write(TextStyle.Hud(18, TextAlignment.MiddleLeft));
        (text.Color, text.Wraps) = (Palette.Amber, true);
        return text;
    }
}
