using System.Numerics;
using Emberhold.Platform.Drawing;

namespace Emberhold.Platform.Interface;

/// <summary>Which part of an image <see cref="Image.FillAmount"/> leaves.</summary>
public enum FillMethod
{
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,

    /// <summary>Like the hand of a clock, from the top to the right.</summary>
    Clockwise,
    Counterclockwise,
}

/// <summary>A sprite, a texture or a plain colour in a rectangle.</summary>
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
            if (Set(ref sprite, value) && IsOn)
                World.Interface.MarkLayout(Rect);
        }
    }

    /// <summary>In place of a sprite: what a camera draws, for example. Its colours are multiplied by their opacity.</summary>
    public Texture? Texture
    {
        get => texture;
        set => Set(ref texture, value);
    }

    /// <summary>Keeps the picture's own proportions, in the middle of the rectangle.</summary>
    public bool PreservesAspect
    {
        get => preservesAspect;
        set => Set(ref preservesAspect, value);
    }

    /// <summary>Off, only the edges of a stretched sprite are drawn.</summary>
    public bool FillsCenter
    {
        get => fillsCenter;
        set => Set(ref fillsCenter, value);
    }

    /// <summary>0 to 1; what is no number counts as nothing.</summary>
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

    /// <summary>As large as the sprite, tied to one point of its parent.</summary>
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

    protected override void Paint(WidgetPainter painter)
    {
        if (fillAmount <= 0 || Color.A <= 0)
            return;
        var (min, max) = (Rect.Min, Rect.Max);
        if (preservesAspect && (sprite?.Size ?? SizeOf(texture)) is { X: > 0, Y: > 0 } own)
        {
            var fit = (max - min) / own;
            var half = own * Math.Min(fit.X, fit.Y) / 2;
            var middle = (min + max) / 2;
            (min, max) = (middle - half, middle + half);
        }
        if (fillAmount >= 1)
            PaintWhole(painter, min, max);
        else if (fillMethod < FillMethod.Clockwise)
            PaintUpTo(painter, min, max);
        else
            PaintSector(painter, min, max);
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

    void PaintUpTo(WidgetPainter painter, Vector2 min, Vector2 max)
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

    /// <summary>A quarter of the clock at a time: what two lines through the middle can cut out.</summary>
    void PaintSector(WidgetPainter painter, Vector2 min, Vector2 max)
    {
        var side = fillMethod == FillMethod.Clockwise ? 1 : -1;
        var middle = (min + max) / 2;
        for (var from = 0f; from < fillAmount; from += 0.25f)
        {
            var to = Math.Min(from + 0.25f, fillAmount);
            painter.Cut(Line(from, -1), Line(to, 1));
            PaintWhole(painter, min, max);
        }

        // Through the hand that stands at a share of the round; 1 keeps what lies behind it, -1 what lies ahead.
        Vector3 Line(float share, int kept)
        {
            var (sin, cos) = MathF.SinCos(share * MathF.Tau);
            var ahead = new Vector2(side * cos, -sin) * kept;
            return new Vector3(ahead, Vector2.Dot(ahead, middle));
        }
    }
}
