using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Unused;

/// <summary>One layer of a combined sprite.</summary>
/// <param name="Sprite">Null for a solid colour.</param>
/// <param name="Position">Offset of its centre from the sprite's centre; right and up are positive.</param>
/// <param name="Rotation">Degrees, counter-clockwise.</param>
public readonly record struct CombineSpritePart(
    Sprite? Sprite,
    Vector2 Position,
    Vector2 Size,
    Color Color,
    float Rotation = 0
);

/// <summary>A sprite made of layers; later parts are drawn on top.</summary>
public sealed record CombineSprite(Vector2 Size, params IReadOnlyList<CombineSpritePart> Parts);

/// <summary>Draws a combined sprite, with a bit mask that selects the visible parts.</summary>
public sealed class CombineSpriteImage : Graphic, ILayoutSize
{
    CombineSprite? sprite;
    int drawingMask = -1;
    bool preservesAspect;

    public CombineSprite? Sprite
    {
        get => sprite;
        set
        {
            if (!Set(ref sprite, value) || !IsOn)
                return;
            if (AutoSetNativeSize)
                SetNativeSize();
            World.Interface.MarkLayout(Rect);
        }
    }

    /// <summary>Takes the sprite's own size whenever it is enabled or gets another sprite.</summary>
    public bool AutoSetNativeSize { get; set; }

    /// <summary>One bit per part, lowest first; indices wrap at 32.</summary>
    public int DrawingMask
    {
        get => drawingMask;
        set => Set(ref drawingMask, value);
    }

    public bool PreservesAspect
    {
        get => preservesAspect;
        set => Set(ref preservesAspect, value);
    }

    public static bool IsDrawing(int mask, int index) => (mask & 1 << index) != 0;

    public static int SetDrawingMaskByIndex(int mask, int index, bool value) =>
        value ? mask | 1 << index : mask & ~(1 << index);

    public void SetNativeSize()
    {
        if (sprite is null)
            return;
        Rect.AnchorMax = Rect.AnchorMin;
        Rect.SizeDelta = sprite.Size;
    }

    LayoutSize ILayoutSize.GetSize(Axis axis) =>
        new(
            0,
            sprite is null ? 0
                : axis == Axis.Horizontal ? sprite.Size.X
                : sprite.Size.Y
        );

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (AutoSetNativeSize)
            SetNativeSize();
    }

    protected override void Paint(WidgetPainter painter)
    {
        if (sprite is null || Rect.Size is not { X: > 0, Y: > 0 } size)
            return;
        var scale = size / sprite.Size;
        if (preservesAspect)
            scale = new Vector2(Math.Min(scale.X, scale.Y));
        var center = (Rect.Min + Rect.Max) / 2;
        Span<Vector2> corners = stackalloc Vector2[4];
        for (var i = 0; i < sprite.Parts.Count; i++)
        {
            if (!IsDrawing(drawingMask, i))
                continue;
            var part = sprite.Parts[i];
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(part.Rotation));
            var half = part.Size * scale / 2;
            var (right, up) = (new Vector2(cos, sin) * half.X, new Vector2(-sin, cos) * half.Y);
            var at = center + part.Position * scale;
            (corners[0], corners[1]) = (at - right - up, at - right + up);
            (corners[2], corners[3]) = (at + right + up, at + right - up);
            painter.Draw(part.Sprite, corners, Vector2.Zero, Vector2.One, part.Color * Color);
        }
    }
}
