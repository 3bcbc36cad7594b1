using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Client.Common.Kit;

/// <summary>
/// A text widget that stores its style and borrows a label from the <see cref="TextPool"/> only while enabled, so
/// hidden texts are cheap.
/// </summary>
public sealed class CustomText : Component, IText, ILayoutSize
{
    string text = "";
    Font font = Font.Body;
    FontStyle style;
    bool hasMarkup;
    bool isRightToLeft;
    Color color = Color.White;
    CornerColors? gradient;
    TextOutline? outline;
    Material? material;
    bool isPointerTarget = true;
    float fontSize = 36;
    bool fitsBox;
    float smallestSize = 10;
    float largestSize = 72;
    TextAlignment alignment = TextAlignment.TopLeft;
    TextOverflow overflow;
    bool wraps = true;
    float characterSpacing;
    float wordSpacing;
    float lineSpacing;
    float paragraphSpacing;
    float characterReserve;
    float lineReserve;
    Edges margin;
    TextPoolItem? item;
    float? shownAlpha;
    bool takesLabel = true;

    /// <summary>The borrowed label, or null while disabled.</summary>
    public Label? Linked => item?.Text;

    /// <summary>Capacity in characters of the last label it released; it requests the same size next time.</summary>
    public int InfoSize { get; private set; } = TextPool.DefaultInfoSize;

    public RectTransform Rect => Object.Rect;

    /// <summary>A value starting with NUL becomes empty; such names come from characters that no font has.</summary>
    public string Text
    {
        get => text;
        set => Set(ref text, value is null or ['\0', ..] ? "" : value);
    }

    /// <summary>This and the following properties mirror those of <see cref="Label"/>.</summary>
    public Font Font
    {
        get => font;
        set => Set(ref font, value);
    }

    public FontStyle Style
    {
        get => style;
        set => Set(ref style, value);
    }

    public bool HasMarkup
    {
        get => hasMarkup;
        set => Set(ref hasMarkup, value);
    }

    public bool IsRightToLeft
    {
        get => isRightToLeft;
        set => Set(ref isRightToLeft, value);
    }

    public Color Color
    {
        get => color;
        set
        {
            if (((Vector4)color - value).LengthSquared() < 1e-10f)
                return;
            color = value;
            shownAlpha = null;
            ApplyToLinkedText();
        }
    }

    public float Alpha
    {
        get => color.A;
        set => Color = color.WithAlpha(value);
    }

    public CornerColors? Gradient
    {
        get => gradient;
        set => Set(ref gradient, value);
    }

    public TextOutline? Outline
    {
        get => outline;
        set => Set(ref outline, value);
    }

    public Material? Material
    {
        get => material;
        set => Set(ref material, value);
    }

    public bool IsPointerTarget
    {
        get => isPointerTarget;
        set => Set(ref isPointerTarget, value);
    }

    public float FontSize
    {
        get => fontSize;
        set => Set(ref fontSize, value);
    }

    public bool FitsBox
    {
        get => fitsBox;
        set => Set(ref fitsBox, value);
    }

    public float SmallestSize
    {
        get => smallestSize;
        set => Set(ref smallestSize, value);
    }

    public float LargestSize
    {
        get => largestSize;
        set => Set(ref largestSize, value);
    }

    public TextAlignment Alignment
    {
        get => alignment;
        set => Set(ref alignment, value);
    }

    public TextOverflow Overflow
    {
        get => overflow;
        set => Set(ref overflow, value);
    }

    public bool Wraps
    {
        get => wraps;
        set => Set(ref wraps, value);
    }

    public float CharacterSpacing
    {
        get => characterSpacing;
        set => Set(ref characterSpacing, value);
    }

    public float WordSpacing
    {
        get => wordSpacing;
        set => Set(ref wordSpacing, value);
    }

    public float LineSpacing
    {
        get => lineSpacing;
        set => Set(ref lineSpacing, value);
    }

    public float ParagraphSpacing
    {
        get => paragraphSpacing;
        set => Set(ref paragraphSpacing, value);
    }

    public float CharacterReserve
    {
        get => characterReserve;
        set => Set(ref characterReserve, value);
    }

    public float LineReserve
    {
        get => lineReserve;
        set => Set(ref lineReserve, value);
    }

    public Edges Margin
    {
        get => margin;
        set => Set(ref margin, value);
    }

    /// <summary>Sets a temporary alpha, which resets to the colour's alpha when the text is re-enabled.</summary>
    public void SetAlpha(float alpha)
    {
        alpha = Math.Clamp(alpha, 0, 1);
        if (item is null)
        {
            Alpha = alpha;
            return;
        }
        shownAlpha = alpha;
        item.Text.Color = color.WithAlpha(alpha);
    }

    /// <summary>Allows it to borrow a label again after a release.</summary>
    public void Prepare()
    {
        takesLabel = true;
        if (IsOn)
            FillText();
    }

    /// <summary>Returns the label immediately and borrows none until prepared again.</summary>
    public void Release()
    {
        takesLabel = false;
        if (item is null)
            return;
        item.Pool.ReleaseImmediate(item, this);
        item = null;
    }

    LayoutSize ILayoutSize.GetSize(Axis axis) =>
        item is null ? new LayoutSize(0, 0, 0) : ((ILayoutSize)item.Text).GetSize(axis);

    protected override void OnEnabled() => FillText();

    protected override void OnDisabled()
    {
        if (item is null)
            return;
        InfoSize = item.Pool.Release(item);
        item = null;
    }

    protected override void OnDestroyed() => Release();

    void FillText()
    {
        if (!takesLabel || item is not null)
            return;
        item = TextPool.Instance.GetText(this, InfoSize);
        shownAlpha = null;
        item.Text.Object.SetParent(Object);
        item.Text.Object.MoveToFirst();
        item.Text.Rect.Stretch();
        ApplyToLinkedText();
        World.Interface.MarkLayout(Rect);
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (item is null)
            return;
        ApplyToLinkedText();
        World.Interface.MarkLayout(Rect);
    }

    /// <summary>The label does its own change detection.</summary>
    void ApplyToLinkedText()
    {
        if (item?.Text is not { } label)
            return;
        label.Text = text;
        label.Font = font;
        label.Style = style;
        label.HasMarkup = hasMarkup;
        label.IsRightToLeft = isRightToLeft;
        label.Color = shownAlpha is { } alpha ? color.WithAlpha(alpha) : color;
        label.Gradient = gradient;
        label.Outline = outline;
        label.Material = material;
        label.IsPointerTarget = isPointerTarget;
        label.FontSize = fontSize;
        label.FitsBox = fitsBox;
        label.MinFontSize = smallestSize;
        label.MaxFontSize = largestSize;
        label.Alignment = alignment;
        label.Overflow = overflow;
        label.Wraps = wraps;
        label.CharacterSpacing = characterSpacing;
        label.WordSpacing = wordSpacing;
        label.LineSpacing = lineSpacing;
        label.ParagraphSpacing = paragraphSpacing;
        label.CharacterReserve = characterReserve;
        label.LineReserve = lineReserve;
        label.Margin = margin;
    }
}

public static class CustomTextExtension
{
    public static void PrepareIfNotNull(this CustomText? text)
    {
        if (text.Exists())
            text.Prepare();
    }

    public static void ReleaseIfNotNull(this CustomText? text)
    {
        if (text.Exists())
            text.Release();
    }
}
