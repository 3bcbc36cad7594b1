using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Kit;

/// <summary>Short forms for building layouts. Every method that adds something returns the new child.</summary>
static class LayoutKit
{
    /// <summary>Text colour for refusals and shortfalls.</summary>
    public static readonly Color Warning = Color.FromHex("#E88A6A");

    public static readonly Color Hairline = Palette.Stone.WithAlpha(0.28f);

    /// <summary>Adds an empty rectangle that fills its parent.</summary>
    public static SceneObject AddArea(this SceneObject parent, string name, float inset = 0)
    {
        var area = SceneObject.Rectangle(name, parent);
        area.Rect.Stretch(inset, inset, inset, inset);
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

    /// <summary>Gives the object a rounded background that pointer events pass through.</summary>
    public static Image Fill(this SceneObject target, Color color, float radius = 8) =>
        target.AddComponent(
            new Image
            {
                Sprite = Shapes.Panel(radius),
                Color = color,
                IsPointerTarget = false,
            }
        );

    /// <param name="term">Empty when a controller sets the text.</param>
    public static CustomText AddText(this SceneObject parent, TextStyle style, string term = "")
    {
        var text = SceneObject
            .Rectangle("text", parent)
            .AddComponent(
                new CustomText
                {
                    FontSize = style.Size,
                    Color = style.Color,
                    Font = style.IsHeading ? Font.Heading : Font.Body,
                    Alignment = style.Alignment,
                    Wraps = style.Wraps,
                    LineSpacing = style.Wraps ? 8 : 0,
                    IsPointerTarget = false,
                }
            );
        if (term != "")
            text.Object.AddComponent(new TermText { Term = term });
        return text;
    }

    /// <summary>Lets the font shrink when a translation does not fit the text's rectangle.</summary>
    public static CustomText Shrinking(this CustomText text, float minSize = 13)
    {
        (text.LargestSize, text.SmallestSize, text.FitsBox) = (text.FontSize, minSize, true);
        return text;
    }

    /// <summary>Adds one state per colour to a text.</summary>
    public static StateCustomText Tints(this CustomText text, params Color[] colors) =>
        text.Object.AddComponent(
            new StateCustomText
            {
                Target = text,
                States = [.. colors.Select(color => new StateCustomTextInfo { Color = color, RaycastTarget = false })],
            }
        );

    public static Image AddIcon(this SceneObject parent, Sprite? sprite, float size, Color? color = null)
    {
        var icon = SceneObject.Rectangle("icon", parent).Sized(size, size);
        icon.Rect.Size = new Vector2(size);
        return icon.AddComponent(
            new Image
            {
                Sprite = sprite,
                Color = color ?? Color.White,
                PreservesAspect = true,
                IsPointerTarget = false,
            }
        );
    }

    /// <summary>Adds an icon that loads when it is first shown, because rendering one is too slow for every scene load.</summary>
    public static Image AddAssetIcon(this SceneObject parent, string path, float size)
    {
        var icon = parent.AddIcon(null, size);
        icon.Object.AddComponent(new LazySprite(icon, path));
        return icon;
    }

    public static Image AddCurrencyIcon(this SceneObject parent, float size) =>
        parent.AddAssetIcon("Icons/Items/amber", size);

    /// <summary>Adds a progress bar and returns its fill image.</summary>
    public static Image AddBar(this SceneObject parent, Color color, float height = 8)
    {
        var track = SceneObject.Rectangle("bar", parent).Sized(height: height);
        track.Fill(Widgets.Sunken, height / 2);
        return track.AddArea("fill").Fill(color, height / 2);
    }

    /// <summary>Adds a sunken column under a caption, with an optional second caption at the right.</summary>
    public static SceneObject AddSection(this SceneObject parent, string term, string rightTerm = "")
    {
        var section = SceneObject.Rectangle("section", parent).AsColumn(10, padding: 20);
        section.Fill(Widgets.Sunken.WithAlpha(0.4f));
        var captions = section.AddRow();
        captions.AddText(TextStyle.Caption, term).Object.FillWidth();
        if (rightTerm != "")
            captions.AddText(TextStyle.Caption, rightTerm);
        return section;
    }

    public static SceneObject AddDivider(this SceneObject parent)
    {
        var line = SceneObject.Rectangle("divider", parent).Sized(height: 2);
        line.AddComponent(new Image { Color = Hairline, IsPointerTarget = false });
        return line;
    }

    static LayoutElement Element(this SceneObject target) =>
        target.GetComponent<LayoutElement>() ?? target.AddComponent<LayoutElement>();

    sealed class LazySprite(Image image, string path) : Component
    {
        protected override void OnEnabled() => image.Sprite ??= World.Assets.Find<Sprite>(path);
    }
}
