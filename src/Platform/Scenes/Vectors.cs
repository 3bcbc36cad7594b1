using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>What is asked of ways and numbers again and again, and never answers with "not a number".</summary>
public static class Vectors
{
    /// <summary>The same way with a length of 1. One that is shorter than a hundredth of a millimetre has no direction: zero.</summary>
    public static Vector3 Unit(this Vector3 way)
    {
        var length = way.Length();
        return length > 1e-5f ? way / length : Vector3.Zero;
    }

    /// <summary>As far on the straight way to the goal as the step reaches, never beyond it.</summary>
    public static Vector3 Towards(this Vector3 from, Vector3 goal, float step)
    {
        var way = goal - from;
        var length = way.Length();
        return length <= step || length == 0 ? goal : from + way * (step / length);
    }

    /// <summary>Nearer to the goal by the step, never beyond it.</summary>
    public static float Towards(this float from, float goal, float step) =>
        MathF.Abs(goal - from) <= step ? goal : from + MathF.CopySign(step, goal - from);
}
