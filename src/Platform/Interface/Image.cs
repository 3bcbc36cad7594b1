using System.Numerics;
using Emberhold.Platform.Drawing;

namespace Emberhold.Platform.Interface;

/// <summary>The direction in which <see cref="Image.FillAmount"/> reveals an image.</summary>
public enum FillMethod
{
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,

    /// <summary>Radial fill, starting at the top.</summary>
    Clockwise,
    Counterclockwise,
}

/// <summary>Draws a sprite, a texture or a solid colour.</summary>
public class Image : Graphic, ILayoutSize
{
    Sprite? sprite;
    Texture? texture;
    bool preservesAspect;
    bool fillsCenter = true;
    float fillAmount = 1;
    FillMethod fillMethod;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (Set(ref sprite, value) && Object is not null)
                OnSpriteChanged();
        }
    }

    /// <summary>Drawn instead of the sprite, for example a render texture. Expects premultiplied alpha.</summary>
    public Texture? Texture
    {
        get => texture;
        set => Set(ref texture, value);
    }

    /// <summary>Keeps the aspect ratio, centred in the rectangle.</summary>
    public bool PreservesAspect
    {
        get => preservesAspect;
        set => Set(ref preservesAspect, value);
    }

    /// <summary>When false, only the border of a nine-slice sprite is drawn.</summary>
    public bool FillsCenter
    {
        get => fillsCenter;
        set => Set(ref fillsCenter, value);
    }

    /// <summary>0 to 1; NaN counts as 0.</summary>
    public float FillAmount
    {
        get => fillAmount;
        set => Set(ref fillAmount, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1));
    }

    public FillMethod FillMethod
    {
        get => fillMethod;
        set => Set(ref fillMethod, value);
    }

    /// <summary>Collapses the anchors to a point and takes the sprite's size.</summary>
    public void SetNativeSize()
    {
        if (sprite is null)
            return;
        Rect.AnchorMax = Rect.AnchorMin;
        Rect.SizeDelta = sprite.Size;
    }

    LayoutSize ILayoutSize.GetSize(Axis axis)
    {
        var size =
            sprite is null ? Vector2.Zero
            : sprite.Border == default ? sprite.Size
            : sprite.Border.Sum - sprite.Overhang.Sum;
        return new LayoutSize(0, axis == Axis.Horizontal ? size.X : size.Y);
    }

    protected virtual void OnSpriteChanged()
    {
        if (IsOn)
            World.Interface.MarkLayout(Rect);
    }

    protected override void Paint(WidgetPainter painter)
    {
        if (fillAmount <= 0 || Color.A <= 0)
            return;
        var (min, max) = (Rect.Min, Rect.Max);
        if (preservesAspect && (sprite?.Size ?? SizeOf(texture)) is { X: > 0, Y: > 0 } nativeSize)
        {
            var fit = (max - min) / nativeSize;
            var half = nativeSize * Math.Min(fit.X, fit.Y) / 2;
            var middle = (min + max) / 2;
            (min, max) = (middle - half, middle + half);
        }
        if (fillAmount >= 1)
            PaintWhole(painter, min, max);
        else if (fillMethod < FillMethod.Clockwise)
            PaintLinearFill(painter, min, max);
        else
            PaintRadialFill(painter, min, max);
        painter.EndCut();
    }

    static Vector2? SizeOf(Texture? texture) => texture is null ? null : new Vector2(texture.Width, texture.Height);

    void PaintWhole(WidgetPainter painter, Vector2 min, Vector2 max)
    {
        if (texture is not null)
            painter.Draw(texture, min, max, Color);
        else if (sprite is not null)
            painter.Draw(sprite, min, max, Color, fillsCenter);
        else
            painter.Fill(min, max, Color);
    }

    void PaintLinearFill(WidgetPainter painter, Vector2 min, Vector2 max)
    {
        var part = (max - min) * fillAmount;
        var line = fillMethod switch
        {
            FillMethod.FromLeft => new Vector3(1, 0, min.X + part.X),
            FillMethod.FromRight => new Vector3(-1, 0, part.X - max.X),
            FillMethod.FromBottom => new Vector3(0, 1, min.Y + part.Y),
            _ => new Vector3(0, -1, part.Y - max.Y),
        };
        painter.Cut(line, line);
        PaintWhole(painter, min, max);
    }

    /// <summary>
    /// Draws a radial fill one quadrant at a time, each clipped by two half-planes through the centre.
    /// </summary>
    void PaintRadialFill(WidgetPainter painter, Vector2 min, Vector2 max)
    {
        var side = fillMethod == FillMethod.Clockwise ? 1 : -1;
        var middle = (min + max) / 2;
        for (var from = 0f; from < fillAmount; from += 0.25f)
        {
            var to = Math.Min(from + 0.25f, fillAmount);
            painter.Cut(Line(from, -1), Line(to, 1));
            PaintWhole(painter, min, max);
        }

        // Half-plane along the radius at this fraction of a turn; 1 keeps the side behind it, -1 the side ahead.
        Vector3 Line(float fraction, int kept)
        {
            var (sin, cos) = MathF.SinCos(fraction * MathF.Tau);
            var ahead = new Vector2(side * cos, -sin) * kept;
            return new Vector3(ahead, Vector2.Dot(ahead, middle));
        }
    }
}
