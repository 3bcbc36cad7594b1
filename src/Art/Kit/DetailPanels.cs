using System.Numerics;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Kit;

/// <summary>Layouts of an <see cref="ItemDetailsPanel"/>. Both take the spare height of their panel.</summary>
static class DetailPanels
{
    static readonly TextStyle Stats = new(18, Palette.Bone, Wraps: true);

    /// <summary>The icon at the left of the texts, with a hint for when there is no item.</summary>
    /// <param name="isShowcase">A dark ground and a large icon, for the piece that a screen is about.</param>
    public static ItemDetailsPanel Compact(SceneObject panel, string hintTerm, bool isShowcase = false)
    {
        var area = SceneObject.Rectangle("details", panel).FillHeight();
        if (isShowcase)
            area.Paint(KitColors.Showcase);
        var hint = area.AddText(
            TextStyle.Paragraph with
            {
                Color = TextStyle.Caption.Color,
                Alignment = TextAlignment.Centered,
            },
            hintTerm
        );
        hint.Rect.Stretch(32, 0, 32);
        var content = area.AddArea("content").Hidden();
        content.AddComponent(
            new Row
            {
                Spacing = 16,
                Padding = isShowcase ? new Edges(32, 0, 32, 0) : default,
                Alignment = new Vector2(0, 0.5f),
            }
        );
        var icon = Showpiece(content, isShowcase ? 240 : 128);
        var texts = content.AddColumn(6).FillWidth();
        return area.AddComponent(
            new ItemDetailsPanel
            {
                Content = content,
                EmptyHint = hint.Object,
                Icon = icon,
                TitleLabel = texts.AddText(TextStyle.Heading with { Size = 26, Wraps = true }),
                TextLabel = texts.AddText(TextStyle.Paragraph with { Size = 19 }),
                StatsLabel = texts.AddText(Stats),
            }
        );
    }

    /// <summary>A large icon above centred texts.</summary>
    public static ItemDetailsPanel Large(SceneObject panel)
    {
        var area = SceneObject.Rectangle("details", panel).FillHeight();
        var content = area.AddArea("content").AsColumn(12);
        return area.AddComponent(
            new ItemDetailsPanel
            {
                Content = content,
                Icon = Showpiece(content.AddRow(align: 0.5f).Sized(height: 240), 220),
                TitleLabel = content.AddText((TextStyle.Title with { Size = 36, Wraps = true }).Centered),
                TextLabel = content.AddText((TextStyle.Paragraph with { Size = 21 }).Centered),
                StatsLabel = content.AddText((Stats with { Size = 18 }).Centered),
            }
        );
    }

    /// <summary>Adds a picture with a glow behind it.</summary>
    public static Image Showpiece(SceneObject parent, float size)
    {
        var stand = SceneObject.Rectangle("showpiece", parent).Sized(size, size);
        stand.AddIcon(Gradients.Glow, size * 1.35f, Palette.Amber.WithAlpha(0.22f));
        return stand.AddIcon(null, size * 0.86f);
    }
}
