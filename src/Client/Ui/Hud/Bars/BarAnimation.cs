using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Bars;

/// <summary>
/// A two-layer fill bar. One layer jumps to the new value and the other catches up, so the change shows as a coloured
/// strip that flashes white at first.
/// </summary>
public sealed class BarAnimation : Component, IUpdate
{
    float target;
    float blink;
    bool isAnimating;
    Color backColor;

    public Image Bar { get; set; } = null!;

    public Image BarBack { get; set; } = null!;

    /// <summary>Colour of the strip after a loss.</summary>
    public Color DecColor { get; set; }

    /// <summary>Colour of the strip after a gain.</summary>
    public Color IncColor { get; set; }

    /// <summary>Multiplies the remaining distance to give the fill change per second, within the two limits.</summary>
    public float Speed { get; set; } = 3;

    public float SpeedLimitMin { get; set; } = 0.1f;

    public float SpeedLimitMax { get; set; } = 2;

    public void SetValue(float value)
    {
        isAnimating = false;
        Bar.FillAmount = BarBack.FillAmount = target = Saturate(value);
    }

    /// <summary>Retargets a running animation without restarting its flash.</summary>
    public void AnimateValue(float value)
    {
        target = Saturate(value);
        if (!isAnimating)
            (isAnimating, blink) = (true, 1);
    }

    public void Stop() => isAnimating = false;

    public void Update()
    {
        if (!isAnimating)
            return;
        if (Bar.FillAmount < target)
            Advance(BarBack, Bar, IncColor);
        else
            Advance(Bar, BarBack, DecColor);
        blink = blink.MoveTowards(0, World.Time.Delta);
        BarBack.Color = Color.Lerp(backColor, Color.White, blink);
    }

    static float Saturate(float value) => float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);

    void Advance(Image leading, Image trailing, Color color)
    {
        leading.FillAmount = target;
        backColor = color;
        var speed = Math.Clamp(Speed * MathF.Abs(trailing.FillAmount - target), SpeedLimitMin, SpeedLimitMax);
        trailing.FillAmount = trailing.FillAmount.MoveTowards(target, speed * World.Time.Delta);
        isAnimating = trailing.FillAmount != target;
    }
}
