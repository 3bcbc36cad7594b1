using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>Vector and scalar helpers that never return NaN.</summary>
public static class Vectors
{
    /// <summary>Returns the normalised vector, or zero if it is shorter than 1e-5.</summary>
    public static Vector3 Unit(this Vector3 way)
    {
        var length = way.Length();
        return length > 1e-5f ? way / length : Vector3.Zero;
    }

    /// <summary>Moves towards the goal by at most one step, without overshooting.</summary>
    public static Vector3 Towards(this Vector3 from, Vector3 goal, float step)
    {
        var way = goal - from;
        var length = way.Length();
        return length <= step || length == 0 ? goal : from + way * (step / length);
    }

    /// <summary>Moves towards the goal by at most one step, without overshooting.</summary>
    public static float Towards(this float from, float goal, float step) =>
        MathF.Abs(goal - from) <= step ? goal : from + MathF.CopySign(step, goal - from);
}
