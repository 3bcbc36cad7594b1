/*
 * Remaps progress with stateless functions that do not clamp their input; the Out forms mirror the
 * In forms, and InOut joins the two halves.
 */
namespace Emberhold.Platform.Animation;

/// <summary>Easing functions from 0 to 1.</summary>
public static class Ease
{
    public static float Linear(float t) => t;

    public static float InQuad(float t) => t * t;

    public static float OutQuad(float t) => 1 - InQuad(1 - t);

    public static float InOutQuad(float t) => InOut(InQuad, t);

    public static float InCubic(float t) => t * t * t;

    public static float OutCubic(float t) => 1 - InCubic(1 - t);

    public static float InOutCubic(float t) => InOut(InCubic, t);

    /// <summary>Overshoots the end, then settles.</summary>
    public static float OutBack(float t)
    {
        const float overshoot = 1.70158f;
        // At t = 0.5 rest is -0.5 and the result is about 1.088, already past the end; at t = 1
        // rest is 0, which gives exactly 1.
        var rest = t - 1;
        return 1 + rest * rest * ((overshoot + 1) * rest + overshoot);
    }

    /// <summary>Damped oscillation around 0. <paramref name="elasticity"/> scales the negative swings.</summary>
    public static Func<float, float> Punch(int swings, float elasticity) =>
        t =>
        {
            var swing = MathF.Sin(t * swings * MathF.Tau) * (1 - t);
            return swing < 0 ? swing * elasticity : swing;
        };

    /// <summary>
    /// Each half runs at double speed and half height, so they meet at 0.5. InOutQuad(0.75) is 1 -
    /// 0.25 / 2 = 0.875.
    /// </summary>
    static float InOut(Func<float, float> begin, float t) => t < 0.5f ? begin(t * 2) / 2 : 1 - begin((1 - t) * 2) / 2;
}
