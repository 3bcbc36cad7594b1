using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Actors;

public static class AttackRangeCheck
{
    /// <summary>Returns whether the target's centre or its bounds are within range.</summary>
    public static bool IsTargetInRange(Vector3 source, Vector3 target, Bounds bounds, float range)
    {
        var offset = target - source;
        var distance = offset.Length();
        return distance <= range || bounds.Contains(source + offset * (range / distance));
    }
}
