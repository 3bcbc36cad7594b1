using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>Vector and scalar helpers that never return NaN.</summary>
public static class Vectors
{
    /// <summary>Returns the normalised vector, or zero if it is shorter than 1e-5.</summary>
    public static Vector3 Normalized(this Vector3 vector)
    {
        var length = vector.Length();
        return length > 1e-5f ? vector / length : Vector3.Zero;
    }

    /// <summary>Moves towards the goal by at most one step, without overshooting.</summary>
    public static Vector3 MoveTowards(this Vector3 from, Vector3 goal, float step)
    {
        var offset = goal - from;
        var length = offset.Length();
        return length <= step || length == 0 ? goal : from + offset * (step / length);
    }

    /// <summary>Moves towards the goal by at most one step, without overshooting.</summary>
    public static float MoveTowards(this float from, float goal, float step) =>
        MathF.Abs(goal - from) <= step ? goal : from + MathF.CopySign(step, goal - from);
}
