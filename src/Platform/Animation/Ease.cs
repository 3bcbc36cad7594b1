namespace Emberhold.Platform.Animation;

/// <summary>Easing functions from 0 to 1.</summary>
public static class Ease
{
    public static float Linear(float share) => share;

    public static float InQuad(float share) => share * share;

    public static float OutQuad(float share) => 1 - InQuad(1 - share);

    public static float InOutQuad(float share) => Both(InQuad, share);

    public static float InCubic(float share) => share * share * share;

    public static float OutCubic(float share) => 1 - InCubic(1 - share);

    public static float InOutCubic(float share) => Both(InCubic, share);

    /// <summary>Overshoots the end, then settles.</summary>
    public static float OutBack(float share)
    {
        const float overshoot = 1.70158f;
        var rest = share - 1;
        return 1 + rest * rest * ((overshoot + 1) * rest + overshoot);
    }

    /// <summary>Damped oscillation around 0. <paramref name="elasticity"/> scales the negative swings.</summary>
    public static Func<float, float> Punch(int swings, float elasticity) =>
        share =>
        {
            var swing = MathF.Sin(share * swings * MathF.Tau) * (1 - share);
            return swing < 0 ? swing * elasticity : swing;
        };

    static float Both(Func<float, float> begin, float share) =>
        share < 0.5f ? begin(share * 2) / 2 : 1 - begin((1 - share) * 2) / 2;
}
