using System.Collections.Concurrent;
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.Hud.Bars;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using SkiaSharp;

namespace Emberhold.Art.Hud;

/// <summary>Colours and small widgets shared by the HUD's layouts. None of them blocks the pointer.</summary>
static class HudWidgets
{
    public static readonly Color Plate = Color.FromHex("#1C2127").WithAlpha(0.8f);
    public static readonly Color Edge = Palette.Stone.WithAlpha(0.45f);
    public static readonly Color Trough = Color.FromHex("#0D1013").WithAlpha(0.75f);
    public static readonly Color Blood = Color.FromHex("#C4543A");
    public static readonly Color Danger = Color.FromHex("#F58468");
    public static readonly Color Leaf = Color.FromHex("#A9CB78");
    public static readonly Color Water = Color.FromHex("#7FB2CE");

    public static readonly NotifyColors NoticeColors = new(Danger, Leaf, Palette.Bone);

    // Anchor points.
    public static readonly Vector2 TopLeft = new(0, 1);
    public static readonly Vector2 Top = new(0.5f, 1);
    public static readonly Vector2 TopRight = Vector2.One;
    public static readonly Vector2 Left = new(0, 0.5f);
    public static readonly Vector2 Center = new(0.5f);
    public static readonly Vector2 Bottom = new(0.5f, 0);
    public static readonly Vector2 BottomRight = new(1, 0);

    static readonly TextOutline Shade = new(Color.FromHex("#101418").WithAlpha(0.9f), 2.4f);
    static readonly ConcurrentDictionary<(float Size, float Width), Sprite> Rings = new();

    /// <summary>An empty child that fills its parent, less an inset.</summary>
    public static SceneObject Fill(this SceneObject parent, string name, float inset = 0)
    {
        var child = SceneObject.Rectangle(name, parent);
        child.Rect.Stretch(inset, inset, inset, inset);
        return child;
    }

    /// <summary>An empty child pinned to a point of its parent.</summary>
    public static SceneObject Pin(
        this SceneObject parent,
        string name,
        Vector2 anchor,
        float x = 0,
        float y = 0,
        float width = 0,
        float height = 0
    )
    {
        var child = SceneObject.Rectangle(name, parent);
        child.Rect.Pin(anchor, new Vector2(x, y), new Vector2(width, height));
        return child;
    }

    public static Image Paint(this SceneObject widget, Sprite? sprite, Color color) =>
        widget.AddComponent(
            new Image
            {
                Sprite = sprite,
                Color = color,
                IsPointerTarget = false,
            }
        );

    /// <summary>A square icon in the middle of its parent.</summary>
    public static Image Icon(this SceneObject parent, Sprite? sprite, float size, Color? color = null)
    {
        var icon = parent.Pin("icon", Center, 0, 0, size, size).Paint(sprite, color ?? Palette.Bone);
        icon.PreservesAspect = true;
        return icon;
    }

    /// <summary>A dark translucent plate with a thin edge.</summary>
    public static Image Backing(this SceneObject widget, float radius)
    {
        var plate = widget.Paint(Shapes.Panel(radius), Plate);
        var edge = widget.Fill("edge");
        edge.AddComponent(new LayoutElement { IsIgnored = true });
        edge.Paint(Shapes.Frame(radius, 1.5f), Edge);
        return plate;
    }

    /// <summary>One line of text, centred unless told otherwise.</summary>
    /// <param name="isOutlined">For text that is drawn straight over the scene.</param>
    public static CustomText Write(
        this SceneObject widget,
        float size,
        TextAlignment alignment = TextAlignment.Centered,
        bool isOutlined = false
    ) =>
        widget.AddComponent(
            new CustomText
            {
                Font = Font.Heading,
                FontSize = size,
                Color = Palette.Bone,
                Alignment = alignment,
                Outline = isOutlined ? Shade : null,
                Wraps = false,
                IsPointerTarget = false,
            }
        );

    /// <summary>Turns a widget into a plate that hugs a line of text.</summary>
    public static CustomText Pill(this SceneObject widget, float size, float padding, float radius = 8)
    {
        widget.Backing(radius);
        widget.AddComponent(new Row { Padding = new Edges(padding, 0, padding, 0), Alignment = Center });
        widget.AddComponent(new ContentFitter { FitsWidth = true, FitsHeight = false });
        return SceneObject.Rectangle("text", widget).Write(size);
    }

    /// <summary>A ring that fills its parent, which must be a square of this size.</summary>
    public static Image Ring(this SceneObject parent, float size, float width, Color color)
    {
        var ring = parent.Fill("ring").Paint(Rings.GetOrAdd((size, width), DrawRing), color);
        ring.FillMethod = FillMethod.Clockwise;
        return ring;
    }

    /// <summary>Turns a widget into a two-layer bar.</summary>
    public static BarAnimation Bar(this SceneObject widget, Color color, float radius)
    {
        var shape = Shapes.Panel(radius);
        widget.Paint(shape, Trough);
        return widget.AddComponent(
            new BarAnimation
            {
                BarBack = widget.Fill("change").Paint(shape, Color.Clear),
                Bar = widget.Fill("fill").Paint(shape, color),
                DecColor = Palette.Amber,
                IncColor = Leaf,
            }
        );
    }

    /// <summary>Gives a widget that changes often its own canvas, so that the rest of the HUD is not rebuilt.</summary>
    public static SceneObject Isolated(this SceneObject widget)
    {
        widget.AddComponent<Canvas>();
        return widget;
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
}
