/*
 * Feeds a tweened number to a single setter: Show passes each interpolated value to SetNumber,
 * which AlphaAnimation turns into opacity. Show is sealed, so subclasses customise SetNumber or
 * SetAlpha instead.
 */
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Tweens;

public abstract class BaseNumberAnimation : TweenAnimation<float>
{
    protected abstract void SetNumber(float value);

    protected sealed override void Show(float value) => SetNumber(value);

    /// <summary>
    /// Linear and not clamped here: a t of 1.2 from 0 to 10 gives 12.
    /// </summary>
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
        // Only this path limits alpha to 0 to 1; a group receives the raw value.
        alpha = Math.Clamp(alpha, 0, 1);
        foreach (var graphic in ImageList)
            if (graphic.Exists())
                graphic.Color = graphic.Color with { A = alpha };
    }

    protected override void SetNumber(float value) => SetAlpha(value);
}
