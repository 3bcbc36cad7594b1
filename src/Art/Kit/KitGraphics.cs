using System.Collections.Concurrent;
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.Hud.Bars;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using SkiaSharp;

namespace Emberhold.Art.Kit;

/// <summary>Texts, icons, bars and backgrounds for layouts. Pointer events pass through all of them.</summary>
static class KitGraphics
{
    static readonly ConcurrentDictionary<(float Size, float Width), Sprite> Rings = new();

    public static Image Paint(this SceneObject widget, Sprite? sprite, Color color) =>
        widget.AddComponent(
            new Image
            {
                Sprite = sprite,
                Color = color,
                IsPointerTarget = false,
            }
        );

    /// <summary>Gives the object a rounded background.</summary>
    public static Image Paint(this SceneObject widget, Color color, float radius = 8) =>
        widget.Paint(Shapes.Panel(radius), color);

    /// <summary>A dark translucent plate with a thin edge.</summary>
    public static Image Backing(this SceneObject widget, float radius)
    {
        var plate = widget.Paint(Shapes.Panel(radius), KitColors.Plate);
        widget.AddArea("edge").Floating().Paint(Shapes.Frame(radius, 1.5f), KitColors.Edge);
        return plate;
    }

    /// <summary>Adds a text to the object itself.</summary>
    /// <param name="term">Empty when a controller sets the text.</param>
    public static CustomText Write(this SceneObject widget, TextStyle style, string term = "")
    {
        var text = widget.AddComponent(
            new CustomText
            {
                FontSize = style.Size,
                Color = style.Color,
                Font = style.IsHeading ? Font.Heading : Font.Body,
                Alignment = style.Alignment,
                Outline = style.Outline,
                Wraps = style.Wraps,
                LineSpacing = style.LineSpacing,
                IsPointerTarget = false,
            }
        );
        if (term != "")
            widget.AddComponent(new TermText { Term = term });
        return text;
    }

    /// <param name="term">Empty when a controller sets the text.</param>
    public static CustomText AddText(this SceneObject parent, TextStyle style, string term = "") =>
        SceneObject.Rectangle("text", parent).Write(style, term);

    /// <summary>Lets the font shrink when a translation does not fit the text's rectangle.</summary>
    public static CustomText Shrinking(this CustomText text, float minSize = 13)
    {
        (text.LargestSize, text.SmallestSize, text.FitsBox) = (text.FontSize, minSize, true);
        return text;
    }

    public static Image AddIcon(this SceneObject parent, Sprite? sprite, float size, Color? color = null)
    {
        var icon = SceneObject.Rectangle("icon", parent).Sized(size, size);
        icon.Rect.Size = new Vector2(size);
        var image = icon.Paint(sprite, color ?? Color.White);
        image.PreservesAspect = true;
        return image;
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
        track.Paint(Widgets.Sunken, height / 2);
        return track.AddArea("fill").Paint(color, height / 2);
    }

    /// <summary>Turns a widget into a plate that hugs a line of text.</summary>
    public static CustomText AsPill(this SceneObject widget, float size, float padding, float radius = 8)
    {
        widget.Backing(radius);
        widget.AddComponent(new Row { Padding = new Edges(padding, 0, padding, 0), Alignment = Anchors.Center });
        widget.AddComponent(new ContentFitter { FitsWidth = true, FitsHeight = false });
        return widget.AddText(TextStyle.Hud(size));
    }

    /// <summary>Adds a ring that fills its parent, which must be a square of this size.</summary>
    public static Image AddRing(this SceneObject parent, float size, float width, Color color)
    {
        var ring = parent.AddArea("ring").Paint(Rings.GetOrAdd((size, width), DrawRing), color);
        ring.FillMethod = FillMethod.Clockwise;
        return ring;
    }

    /// <summary>Turns a widget into a two-layer bar.</summary>
    public static BarAnimation AsAnimatedBar(this SceneObject widget, Color color, float radius)
    {
        var shape = Shapes.Panel(radius);
        widget.Paint(shape, KitColors.Trough);
        return widget.AddComponent(
            new BarAnimation
            {
                BarBack = widget.AddArea("change").Paint(shape, Color.Clear),
                Bar = widget.AddArea("fill").Paint(shape, color),
                DecColor = Palette.Amber,
                IncColor = KitColors.Leaf,
            }
        );
    }

    /// <summary>Adds a tween that shows a widget for a while: quickly in, slowly out.</summary>
    public static AlphaAnimation Flash(this SceneObject widget, float seconds) =>
        widget.AddComponent(
            new AlphaAnimation
            {
                CanvasGroup = widget.AddComponent(new Group { Alpha = 0 }),
                Curve = Curve.Smooth([(0, 0), (0.08f, 1), (0.8f, 1), (1, 0)]),
                To = 1,
                Duration = seconds,
            }
        );

    /// <summary>States that tint one graphic.</summary>
    public static StateGraphicColor Tints(this Graphic graphic, params (string Name, Color Color)[] states) =>
        graphic.Object.AddComponent(
            new StateGraphicColor
            {
                Target = graphic,
                States =
                [
                    .. states.Select(state => new StateGraphicInfoColor { Name = state.Name, Color = state.Color }),
                ],
            }
        );

    /// <summary>Adds one state per colour to a text.</summary>
    public static StateCustomText Tints(this CustomText text, params Color[] colors) =>
        text.Object.AddComponent(
            new StateCustomText
            {
                Target = text,
                States = [.. colors.Select(color => new StateCustomTextInfo { Color = color, RaycastTarget = false })],
            }
        );

    static Sprite DrawRing((float Size, float Width) ring) =>
        new(
            "ring",
            new Vector2(ring.Size),
            canvas =>
            {
                using var paint = new SKPaint
                {
                    Color = SKColors.White,
                    IsAntialias = true,
                    Style = SKPaintStyle.Stroke,
                    StrokeWidth = ring.Width,
                };
                canvas.DrawCircle(ring.Size / 2, ring.Size / 2, (ring.Size - ring.Width) / 2 - 0.25f, paint);
            }
        );

    sealed class LazySprite(Image image, string path) : Component
    {
        protected override void OnEnabled() => image.Sprite ??= World.Assets.Find<Sprite>(path);
    }
}
