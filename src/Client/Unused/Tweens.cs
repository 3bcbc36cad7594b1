/*
 * Adds tweens for text alpha, graphic colour, a counting number, an image's fill and a curved
 * path. The base classes drive the progress, and the overrides here compute a value from it or
 * write that value to the targets. Targets are tested with Exists at each write, so one that is
 * missing or destroyed is skipped while the tween goes on.
 */
using System.Globalization;
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

public sealed class AlphaAnimationCustomText : AlphaAnimation
{
    public List<CustomText> TextList { get; set; } = [];

    public override void SetAlpha(float alpha)
    {
        base.SetAlpha(alpha);
        // In group mode the labels' own alpha is left untouched; only the base class acts.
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
        // Writes the whole colour, so the graphics' own alpha is replaced too.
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

    /// <summary>
    /// Shows or hides both labels. Only Label gets the number; the text of PlusLabel is not changed
    /// here.
    /// </summary>
    public void SetCounterState(bool enabled)
    {
        if (Label.Exists())
            Label.Enabled = enabled;
        if (PlusLabel.Exists())
            PlusLabel.Enabled = enabled;
    }

    protected override void SetNumber(float value)
    {
        // Recorded even when there is no label to show it. With StringFormat "+{0:F0}", 12.3 is
        // shown as "+12"; separators follow the current culture.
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
        // Must come before EasedProgress is read, so that the value belongs to time 0. With a
        // Duration of 0 the label keeps what the base reset left.
        Counter = 0;
        if (Duration > 0)
            SetNumber(Interpolate(From, To, EasedProgress));
    }
}

/// <summary>Animates an image's fill amount.</summary>
public sealed class SpriteFeelAnimation : BaseNumberAnimation
{
    public Image? Progress { get; set; }

    /// <summary>
    /// Limits the ends of the animation to a valid fill, so a target of 1.5 becomes 1. SetNumber
    /// passes on the values in between as they come.
    /// </summary>
    protected override float ClampEndpoint(float end) => Math.Clamp(end, 0, 1);

    protected override void SetNumber(float value)
    {
        if (Progress.Exists())
            Progress.FillAmount = value;
    }
}

/// <summary>Moves along a cubic Bézier curve.</summary>
public sealed class CubicSplineAnimation : SplineAnimation
{
    /// <summary>
    /// A working copy of Point2, swapped on each ping-pong pass so that the configured property
    /// stays as it was set.
    /// </summary>
    Vector3 workingPoint2;

    public Vector3 Point2 { get; set; }

    protected override void CaptureEndpoints()
    {
        base.CaptureEndpoints();
        workingPoint2 = Point2;
    }

    protected override void PinPongReset()
    {
        // A cubic curve runs backwards when all four points are reversed: A, B, C, D becomes D, C,
        // B, A. Swapping the inner two keeps the way back on the same path, and a second swap
        // restores them.
        base.PinPongReset();
        (WorkingPoint, workingPoint2) = (workingPoint2, WorkingPoint);
    }

    protected override Vector3 Interpolate(Vector3 from, Vector3 to, float t) =>
        CubicSplineDraw3D(from, WorkingPoint, workingPoint2, to, t);
}
