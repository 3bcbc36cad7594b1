using System.Globalization;
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Tweens;

public abstract class BaseNumberAnimation : TweenAnimation<float>
{
    protected abstract void SetNumber(float value);

    protected sealed override void Show(float value) => SetNumber(value);

    protected override float Interpolate(float from, float to, float t) => from + (to - from) * t;
}

/// <summary>Fades a canvas group or individual graphics.</summary>
public class AlphaAnimation : BaseNumberAnimation
{
    /// <summary>When false, fades the graphics in <see cref="ImageList"/> instead of the group.</summary>
    public bool TweenGroup { get; set; } = true;

    public Group? CanvasGroup { get; set; }

    public List<Graphic> ImageList { get; set; } = [];

    public virtual void SetAlpha(float alpha)
    {
        if (TweenGroup)
        {
            if (CanvasGroup.Exists())
                CanvasGroup.Alpha = alpha;
            return;
        }
        alpha = Math.Clamp(alpha, 0, 1);
        foreach (var graphic in ImageList)
            if (graphic.Exists())
                graphic.Color = graphic.Color with { A = alpha };
    }

    protected override void SetNumber(float value) => SetAlpha(value);
}

public sealed class AlphaAnimationCustomText : AlphaAnimation
{
    public List<CustomText> TextList { get; set; } = [];

    public override void SetAlpha(float alpha)
    {
        base.SetAlpha(alpha);
        if (TweenGroup)
            return;
        foreach (var text in TextList)
            if (text.Exists())
                text.SetAlpha(alpha);
    }
}

public sealed class ColorAnimation : TweenAnimation<Color>
{
    public List<Graphic> ImageList { get; set; } = [];

    protected override void Show(Color value)
    {
        foreach (var graphic in ImageList)
            if (graphic.Exists())
                graphic.Color = value;
    }

    /// <summary>Unclamped, so overshooting curves work.</summary>
    protected override Color Interpolate(Color from, Color to, float t) => Vector4.Lerp(from, to, t);
}

/// <summary>Animates a number in a label.</summary>
public sealed class CounterAnimation : BaseNumberAnimation
{
    /// <summary>The last displayed value.</summary>
    public float CurrentValue { get; set; }

    /// <summary>Numeric format, used when <see cref="StringFormat"/> is empty.</summary>
    public string Format { get; set; } = "";

    /// <summary>Composite format string, e.g. "+{0:F0}".</summary>
    public string StringFormat { get; set; } = "";

    public CustomText? PlusLabel { get; set; }

    public CustomText? Label { get; set; }

    public void SetCounterState(bool enabled)
    {
        if (Label.Exists())
            Label.Enabled = enabled;
        if (PlusLabel.Exists())
            PlusLabel.Enabled = enabled;
    }

    protected override void SetNumber(float value)
    {
        CurrentValue = value;
        if (Label.Exists())
            Label.Text =
                StringFormat == ""
                    ? value.ToString(Format, CultureInfo.CurrentCulture)
                    : string.Format(CultureInfo.CurrentCulture, StringFormat, value);
    }

    /// <summary>Also shows the curve's value at time 0, which need not be the start value.</summary>
    protected override void Reset()
    {
        base.Reset();
        Counter = 0;
        if (Duration > 0)
            SetNumber(Interpolate(From, To, EasedProgress));
    }
}

/// <summary>Animates an image's fill amount.</summary>
public sealed class SpriteFeelAnimation : BaseNumberAnimation
{
    public Image? Progress { get; set; }

    protected override float ClampEndpoint(float end) => Math.Clamp(end, 0, 1);

    protected override void SetNumber(float value)
    {
        if (Progress.Exists())
            Progress.FillAmount = value;
    }
}
