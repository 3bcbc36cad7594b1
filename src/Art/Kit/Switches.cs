using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Kit;

/// <summary>Layouts of sliding toggle switches.</summary>
static class Switches
{
    /// <summary>Padding around the knob.</summary>
    const float Gap = 4;

    static readonly Sprite Round = Shapes.Panel(8);
    static readonly Sprite Knob = Shapes.Panel(6);

    /// <summary>The graphics quality switch, whose four steps are named.</summary>
    public static GraphicStateToggleController Quality(SceneObject parent)
    {
        const float Step = 104;
        string[] terms =
        [
            .. ((string[])["ultralow", "low", "high", "ultra"]).Select(static name =>
                $"ui_settings_dialog_graphics_{name}"
            ),
        ];
        var track = Track(parent, 4 * Step);
        foreach (var (stop, term) in terms.Index())
        {
            var name = Caption(Part(track, null, Color.Clear, new Vector2(Step, Widgets.Height)));
            name.Color = Palette.Bone.WithAlpha(0.6f);
            name.Object.AddComponent(new TermText { Term = term });
            name.Object.Parent!.Rect.AnchoredPosition = StopOf(stop);
        }
        var knob = ChosenPart(track, Step);
        var text = Caption(knob);
        return track.AddComponent(
            new GraphicStateToggleController
            {
                ToggleTransform = knob.Rect,
                ToggleLabel = text,
                ToggleLabelLocalize = text.Object.AddComponent<TermText>(),
                ToggleBackground = track.GetComponent<Image>()!,
                Stops = [StopOf(0), StopOf(1), StopOf(2), StopOf(3)],
                Looks = [.. terms.Select(static term => new ToggleLook(term, Palette.Bone, Widgets.Sunken, Round))],
            }
        );

        static Vector2 StopOf(int stop) => new((stop - 1.5f) * Step, 0);
    }

    /// <summary>A two-way switch with both labels visible.</summary>
    public static DoubleStateToggleController Choice(SceneObject parent, string leftTerm, string rightTerm)
    {
        const float Step = 208;
        var track = Track(parent, 2 * Step);
        var knob = ChosenPart(track, Step);
        foreach (var (term, side) in ((string, float)[])[(leftTerm, -0.5f), (rightTerm, 0.5f)])
        {
            var text = Caption(Part(track, null, Color.Clear, new Vector2(Step, Widgets.Height)));
            text.Object.AddComponent(new TermText { Term = term });
            text.Object.Parent!.Rect.AnchoredPosition = new Vector2(side * Step, 0);
        }
        return track.AddComponent(
            new DoubleStateToggleController
            {
                ToggleTransform = knob.Rect,
                Stops = [new Vector2(-Step / 2, 0), new Vector2(Step / 2, 0)],
            }
        );
    }

    public static ToggleController OnOff(SceneObject parent)
    {
        const float Width = 80;
        const float Height = 40;
        var root = SceneObject.Rectangle("switch", parent);
        root.AddComponent(new Image { Color = Color.Clear });
        root.AddComponent(new Row { Spacing = 12, Alignment = new Vector2(0, 0.5f) });
        root.AddComponent(new LayoutElement { PreferredHeight = Widgets.Height });
        var (size, pill) = (new Vector2(Width, Height), Shapes.Panel(Height / 2));
        var track = Part(root, pill, Widgets.Sunken, size);
        track.AddComponent(new LayoutElement { PreferredWidth = Width, PreferredHeight = Height });
        var light = Part(track, pill, Palette.Amber, size);
        light.Rect.Stretch();
        var knob = Part(track, Shapes.Disc, Palette.Bone, new Vector2(Height - 2 * Gap));
        return root.AddComponent(
            new ToggleController
            {
                ToggleTransform = knob.Rect,
                ToggleLabelLocalize = AddText(root).Object.AddComponent<TermText>(),
                Mark = light,
                Stops = [new Vector2((Height - Width) / 2, 0), new Vector2((Width - Height) / 2, 0)],
            }
        );
    }

    /// <summary>The knob of a switch between alternatives.</summary>
    static SceneObject ChosenPart(SceneObject track, float width)
    {
        var knob = Part(track, Knob, Widgets.Raised, new Vector2(width, Widgets.Height - 2 * Gap));
        knob.AddOutline(Palette.Amber, 6);
        return knob;
    }

    static SceneObject Track(SceneObject parent, float width)
    {
        var track = SceneObject.Rectangle("switch", parent);
        track.AddComponent(new Image { Sprite = Round, Color = Widgets.Sunken });
        track.AddComponent(new LayoutElement { PreferredWidth = width + 2 * Gap, PreferredHeight = Widgets.Height });
        return track;
    }

    static SceneObject Part(SceneObject parent, Sprite? sprite, Color color, Vector2 size)
    {
        var part = SceneObject.Rectangle("part", parent);
        part.Rect.Size = size;
        part.Paint(sprite, color);
        return part;
    }

    static CustomText Caption(SceneObject parent)
    {
        var text = AddText(parent);
        text.Rect.Stretch(8, 0, 8);
        (text.Alignment, text.FitsBox, text.LargestSize) = (TextAlignment.Centered, true, text.FontSize);
        return text;
    }

    static CustomText AddText(SceneObject parent) =>
        SceneObject
            .Rectangle("text", parent)
            .AddComponent(
                new CustomText
                {
                    FontSize = 20,
                    Color = Palette.Bone,
                    Alignment = TextAlignment.MiddleLeft,
                    Wraps = false,
                    IsPointerTarget = false,
                }
            );
}
