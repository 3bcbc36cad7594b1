using System.Numerics;
using Emberhold.Client.Ui.Questing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>
/// Short forms for building layouts. Methods that begin with Add create a child and return it; the others change the
/// object itself. <see cref="KitGraphics"/> holds what is drawn.
/// </summary>
static class LayoutKit
{
    /// <summary>Adds an empty rectangle that fills its parent.</summary>
    public static SceneObject AddArea(this SceneObject parent, string name, float inset = 0)
    {
        var area = SceneObject.Rectangle(name, parent);
        area.Rect.Stretch(inset, inset, inset, inset);
        return area;
    }

    /// <summary>Adds an empty rectangle that is pinned to a point of its parent.</summary>
    public static SceneObject AddPinned(
        this SceneObject parent,
        string name,
        Vector2 anchor,
        float x = 0,
        float y = 0,
        float width = 0,
        float height = 0
    )
    {
        var area = SceneObject.Rectangle(name, parent);
        area.Rect.Pin(anchor, new Vector2(x, y), new Vector2(width, height));
        return area;
    }

    /// <summary>Adds a row whose children are centred vertically.</summary>
    /// <param name="align">0 packs the children to the left, 0.5 centres them, 1 packs them to the right.</param>
    public static SceneObject AddRow(this SceneObject parent, float spacing = 8, float align = 0)
    {
        var row = SceneObject.Rectangle("row", parent);
        row.AddComponent(new Row { Spacing = spacing, Alignment = new Vector2(align, 0.5f) });
        return row;
    }

    /// <summary>Adds a column whose children take its full width.</summary>
    public static SceneObject AddColumn(this SceneObject parent, float spacing = 8) =>
        SceneObject.Rectangle("column", parent).AsColumn(spacing);

    /// <summary>Adds a column whose children keep their width and are centred.</summary>
    public static SceneObject AddStack(this SceneObject parent, float spacing = 8)
    {
        var stack = SceneObject.Rectangle("stack", parent);
        stack.AddComponent(new Column { Spacing = spacing, Alignment = new Vector2(0.5f) });
        return stack;
    }

    public static SceneObject AsColumn(this SceneObject target, float spacing, float padding = 0)
    {
        target.AddComponent(
            new Column
            {
                Spacing = spacing,
                Padding = new Edges(padding),
                StretchesWidth = true,
            }
        );
        return target;
    }

    /// <summary>Fixes the size that a row or column gives it; a negative value leaves that axis alone.</summary>
    public static SceneObject Sized(this SceneObject target, float width = -1, float height = -1)
    {
        var element = target.Element();
        if (width >= 0)
            (element.MinWidth, element.PreferredWidth, element.FlexibleWidth) = (width, width, 0);
        if (height >= 0)
            (element.MinHeight, element.PreferredHeight, element.FlexibleHeight) = (height, height, 0);
        return target;
    }

    /// <summary>Gives it a share of the spare width, regardless of its content.</summary>
    public static SceneObject FillWidth(this SceneObject target, float share = 1)
    {
        var element = target.Element();
        (element.MinWidth, element.PreferredWidth, element.FlexibleWidth) = (0, 0, share);
        return target;
    }

    /// <summary>Gives it the spare height, regardless of its content.</summary>
    public static SceneObject FillHeight(this SceneObject target)
    {
        var element = target.Element();
        (element.MinHeight, element.PreferredHeight, element.FlexibleHeight) = (0, 0, 1);
        return target;
    }

    /// <summary>Excludes it from its parent's row or column.</summary>
    public static SceneObject Floating(this SceneObject target)
    {
        target.Element().IsIgnored = true;
        return target;
    }

    public static SceneObject Hidden(this SceneObject target)
    {
        target.Active = false;
        return target;
    }

    /// <summary>Adds a sunken column under a caption, with an optional second caption at the right.</summary>
    public static SceneObject AddSection(this SceneObject parent, string term, string rightTerm = "")
    {
        var section = SceneObject.Rectangle("section", parent).AsColumn(10, padding: 20);
        section.Paint(Widgets.Sunken.WithAlpha(0.4f));
        var captions = section.AddRow();
        captions.AddText(TextStyle.Caption, term).Object.FillWidth();
        if (rightTerm != "")
            captions.AddText(TextStyle.Caption, rightTerm);
        return section;
    }

    public static SceneObject AddDivider(this SceneObject parent)
    {
        var line = SceneObject.Rectangle("divider", parent).Sized(height: 2);
        line.Paint(null, KitColors.Hairline);
        return line;
    }

    /// <summary>Gives a widget that changes often its own canvas, so that the rest is not rebuilt with it.</summary>
    public static SceneObject Isolated(this SceneObject target)
    {
        target.AddComponent<Canvas>();
        return target;
    }

    /// <summary>Names a widget for guidance records.</summary>
    /// <param name="afterTask">See <see cref="UiAssistTarget.AfterTask"/>.</param>
    public static void Guided(this SceneObject target, string targetId, bool afterTask = false) =>
        target.AddComponent(new UiAssistTarget(targetId) { AfterTask = afterTask });

    static LayoutElement Element(this SceneObject target) =>
        target.GetComponent<LayoutElement>() ?? target.AddComponent<LayoutElement>();
}
