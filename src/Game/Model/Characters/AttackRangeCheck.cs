using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Characters;

public static class AttackRangeCheck
{
    /// <summary>Whether the target can be reached, at its middle or, when it is large, at its surface.</summary>
    public static bool IsTargetInRange(Vector3 source, Vector3 target, Bounds bounds, float range)
    {
        var way = target - source;
        var distance = way.Length();
        return distance <= range || bounds.Contains(source + way * (range / distance));
    }
}
