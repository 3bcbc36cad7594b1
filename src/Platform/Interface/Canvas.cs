using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

public enum CanvasKind
{
    /// <summary>Screen space, below all overlays.</summary>
    Screen,

    /// <summary>Screen space, above everything else.</summary>
    Overlay,

    /// <summary>World space, drawn by scene cameras.</summary>
    World,
}

/// <summary>
/// Root of a widget hierarchy. Screen canvases scale to a 1920×1080 reference resolution. A nested canvas is drawn in
/// hierarchy order but rebuilt separately, so give frequently changing widgets their own. Disabling a canvas hides its
/// widgets.
/// </summary>
public sealed class Canvas : Component
{
    static readonly Vector2 Reference = new(1920, 1080);

    WidgetPainter? painter;
    bool isDirty = true;
    float scale = 1;
    PaintState inherited = new(Color.White, ClipArea.Everything, true);

    public CanvasKind Kind
    {
        get;
        set
        {
            field = value;
            Fit();
        }
    }

    /// <summary>Sort order; higher values are drawn on top.</summary>
    public int Order { get; set; }

    /// <summary>Lets a nested canvas draw outside the clip areas of its ancestors.</summary>
    public bool IgnoresOuterClip { get; init; }

    /// <summary>0 keeps the width at 1920 units, 1 keeps the height at 1080; values between blend the two.</summary>
    public float MatchHeight
    {
        get;
        set
        {
            field = value;
            Fit();
        }
    } = 1;

    /// <summary>In units. In a narrower window the canvas scales down and gains height instead.</summary>
    public float MinWidth { get; init; }

    /// <summary>Pixels per unit. Raise it on a world canvas that is viewed up close.</summary>
    public float ScaleFactor
    {
        get => Outer?.ScaleFactor ?? scale;
        set
        {
            scale = value;
            MarkChanged();
        }
    }

    public RectTransform Rect => Object.Rect;

    /// <summary>The enclosing canvas, or null.</summary>
    public Canvas? Outer => Object.Parent is { } parent ? Above(parent) : null;

    internal Canvas Outermost => Outer?.Outermost ?? this;

    internal WidgetPainter? Geometry => painter;

    /// <summary>Incremented on every geometry rebuild.</summary>
    internal int Version { get; private set; }

    internal CanvasBuffers? Buffers { get; set; }

    /// <summary>Returns the nearest canvas on the object or its ancestors.</summary>
    public static Canvas? Above(SceneObject? at)
    {
        for (; at is not null; at = at.Parent)
            if (at.GetComponent<Canvas>() is { } canvas)
                return canvas;
        return null;
    }

    internal void MarkChanged() => isDirty = true;

    /// <summary>Resizes the canvas to the screen.</summary>
    internal void Fit()
    {
        if (!IsOn || Kind == CanvasKind.World || World.Screen.Size is not { X: > 0, Y: > 0 } screen)
            return;
        if (Outer is not null)
            return;
        var ratio = screen / Reference;
        var matched = MathF.Pow(ratio.X, 1 - MatchHeight) * MathF.Pow(ratio.Y, MatchHeight);
        ScaleFactor = MinWidth > 0 ? Math.Min(matched, screen.X / MinWidth) : matched;
        Rect.SizeDelta = screen / scale;
        Rect.LocalScale = new Vector3(scale / World.Interface.PixelsPerUnit);
        Rect.Position = World.Interface.ScreenToWorld(screen * Rect.Pivot);
    }

    /// <summary>Rebuilds the widget geometry if it is dirty.</summary>
    internal void Refresh(RasterCache pictures)
    {
        painter ??= new WidgetPainter(pictures);
        if (isDirty)
        {
            isDirty = false;
            painter.Clear();
            Paint(painter, Object, inherited, ToPixels, ScaleFactor);
            painter.EndBatch();
            Version++;
        }
        foreach (var batch in painter.Batches)
            batch.Inner?.Refresh(pictures);
    }

    /// <summary>Hit-tests widgets at a point in UI space, topmost first.</summary>
    internal void FindAt(Vector3 point, List<SceneObject> found, bool onlyTop) =>
        FindAt(Object, point, found, onlyTop, reachable: true);

    protected override void OnEnabled()
    {
        World.Interface.Add(this);
        Fit();
        MarkChanged();
        Outer?.MarkChanged();
    }

    protected override void OnDisabled()
    {
        World.Interface.Remove(this);
        Outer?.MarkChanged();
    }

    /// <summary>State that a widget inherits from its ancestors.</summary>
    readonly record struct PaintState(Color Tint, ClipArea Clip, bool IsUsable);

    /// <summary>Transforms from world space to the canvas's pixels.</summary>
    Matrix4x4 ToPixels =>
        Outer is { } outer ? outer.ToPixels
        : Kind == CanvasKind.World ? Rect.WorldToLocal * Matrix4x4.CreateScale(scale)
        : Matrix4x4.CreateScale(World.Interface.PixelsPerUnit);

    void Paint(WidgetPainter painter, SceneObject at, PaintState state, in Matrix4x4 space, float scale)
    {
        var components = at.Components;
        Clip? clipper = null;
        for (var i = 0; i < components.Count; i++)
            if (!components[i].IsOn)
                continue;
            else if (components[i] is Group group)
                state = state with
                {
                    Tint = state.Tint.WithAlpha(state.Tint.A * group.Alpha),
                    IsUsable = state.IsUsable && group.Interactable,
                };
            else if (components[i] is Control control)
            {
                state = state with { Tint = state.Tint * control.GetTint(state.IsUsable, out var isFading) };
                isDirty |= isFading;
            }
            else if (components[i] is Clip found)
                clipper = found;
        if (state.Tint.A <= 0)
            return;

        var toPixels = at.Transform.LocalToWorld * space;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is Graphic { IsOn: true } graphic)
            {
                painter.Begin(toPixels, scale, state.Tint, state.Clip, graphic.Material);
                try
                {
                    graphic.PaintOn(painter);
                }
                catch (Exception exception)
                {
                    World.Report(exception, graphic);
                }
            }

        if (clipper is not null)
            state = state with { Clip = clipper.AreaOf(toPixels).Intersect(state.Clip) };
        if (state.Clip.IsEmpty)
            return;
        var children = at.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i] is not { ActiveInHierarchy: true, Transform: RectTransform })
                continue;
            else if (children[i].GetComponent<Canvas>() is { } inner)
            {
                if (!inner.IsOn)
                    continue;
                inner.Inherit(inner.IgnoresOuterClip ? state with { Clip = ClipArea.Everything } : state);
                painter.AddInner(inner);
            }
            else
                Paint(painter, children[i], state, space, scale);
    }

    void Inherit(in PaintState state)
    {
        isDirty |= inherited != state;
        inherited = state;
    }

    static void FindAt(SceneObject at, Vector3 point, List<SceneObject> found, bool onlyTop, bool reachable)
    {
        if (!at.ActiveInHierarchy || at.Transform is not RectTransform rect)
            return;
        var components = at.Components;
        var (isOutside, isTarget) = (false, false);
        for (var i = 0; i < components.Count; i++)
            if (components[i] is Canvas { IsOn: false })
                return;
            else if (!components[i].IsOn)
                continue;
            else if (components[i] is Graphic { IsPointerTarget: true })
                isTarget = true;
            else if (components[i] is Group group)
                reachable &= group.BlocksPointer;
            else if (components[i] is Clip clip)
                isOutside = !clip.Contains(point);

        var children = at.Children;
        for (var i = children.Count - 1; i >= 0 && !isOutside; i--)
        {
            FindAt(children[i], point, found, onlyTop, reachable);
            if (onlyTop && found.Count > 0)
                return;
        }
        if (isTarget && reachable && rect.Contains(point))
            found.Add(at);
    }
}
