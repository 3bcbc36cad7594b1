namespace Emberhold.Platform.Animation;

/// <summary>A keyframe with incoming and outgoing tangents.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn = 0, float SlopeOut = 0);

/// <summary>Wrap mode outside the key range.</summary>
public enum CurveEnds
{
    /// <summary>Clamps to the nearest key.</summary>
    Hold,
    Repeat,
}

/// <summary>Cubic Hermite curve. Evaluates to 0 when it has no keys.</summary>
public sealed class Curve
{
    readonly CurveKey[] keys;
    readonly CurveEnds ends;

    public Curve(ReadOnlySpan<CurveKey> keys, CurveEnds ends = CurveEnds.Hold)
    {
        this.keys = keys.ToArray();
        this.ends = ends;
        Array.Sort(this.keys, static (a, b) => a.Time.CompareTo(b.Time));
    }

    /// <summary>From 0 to 1 in one unit of time, slow at both ends.</summary>
    public static Curve EaseInOut { get; } = new([new CurveKey(0, 0), new CurveKey(1, 1)]);

    public static Curve Line { get; } = new([new CurveKey(0, 0, 1, 1), new CurveKey(1, 1, 1, 1)]);

    public IReadOnlyList<CurveKey> Keys => keys;

    /// <summary>Monotone cubic interpolation through the points. A repeating curve has matching end tangents.</summary>
    public static Curve Smooth(ReadOnlySpan<(float Time, float Value)> points, CurveEnds ends = CurveEnds.Hold)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            var slope = SlopeAt(points, i, ends == CurveEnds.Repeat);
            keys[i] = new CurveKey(points[i].Time, points[i].Value, slope, slope);
        }
        return new Curve(keys, ends);
    }

    public float Evaluate(float time)
    {
        if (keys.Length == 0)
            return 0;
        ref readonly var first = ref keys[0];
        ref readonly var last = ref keys[^1];
        if (ends == CurveEnds.Repeat && last.Time > first.Time)
        {
            var length = last.Time - first.Time;
            time = first.Time + (time - first.Time) % length;
            if (time < first.Time)
                time += length;
        }
        if (time >= last.Time)
            return last.Value;
        // Negated so that NaN returns the first value.
        if (!(time > first.Time))
            return first.Value;

        var next = 1;
        while (keys[next].Time <= time)
            next++;
        ref readonly var from = ref keys[next - 1];
        ref readonly var to = ref keys[next];
        var span = to.Time - from.Time;
        var t = (time - from.Time) / span;
        var t2 = t * t;
        var t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * from.Value
            + (t3 - 2 * t2 + t) * span * from.SlopeOut
            + (3 * t2 - 2 * t3) * to.Value
            + (t3 - t2) * span * to.SlopeIn;
    }

    static float SlopeAt(ReadOnlySpan<(float Time, float Value)> points, int i, bool repeats)
    {
        if (points.Length < 2)
            return 0;
        var lastStep = Slope(points[^2], points[^1]);
        var before =
            i > 0 ? Slope(points[i - 1], points[i])
            : repeats ? lastStep
            : Slope(points[0], points[1]);
        var after =
            i < points.Length - 1 ? Slope(points[i], points[i + 1])
            : repeats ? Slope(points[0], points[1])
            : lastStep;
        if (before * after <= 0)
            return 0;
        // Fritsch-Carlson limit: a slope over three times the smaller secant would overshoot.
        var gentler = MathF.Abs(before) < MathF.Abs(after) ? before : after;
        var middle = (before + after) / 2;
        return MathF.Abs(middle) < MathF.Abs(3 * gentler) ? middle : 3 * gentler;
    }

    static float Slope((float Time, float Value) from, (float Time, float Value) to) =>
        to.Time > from.Time ? (to.Value - from.Value) / (to.Time - from.Time) : 0;
}
