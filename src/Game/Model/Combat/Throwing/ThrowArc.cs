using System.Numerics;
using Emberhold.Game.Model.Items;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Throwing;

/// <summary>Ballistics of thrown items. A throw's "distance" is its horizontal speed: the ground covered in one second.</summary>
public static class ThrowArc
{
    /// <summary>An aiming d-pad that is deflected less than this counts as untouched.</summary>
    public const float MinDeflection = 0.1f;

    /// <summary>Returns the start velocity for an elevation in degrees. The height of the offset counts only towards its length.</summary>
    public static Vector3 Launch(Vector3 offset, float angle) =>
        offset with
        {
            Y = offset.Length() * MathF.Tan(float.DegreesToRadians(angle)),
        };

    /// <summary>Returns the start velocity that lands an item at the ground below an offset, for an elevation in degrees.</summary>
    /// <param name="height">Of the release point above the ground.</param>
    public static Vector3 LaunchTo(Vector3 offset, float angle, float height)
    {
        var ground = offset with { Y = 0 };
        return Launch(ground.Normalized() * SpeedFor(ground.Length(), angle, height), angle);
    }

    public static Vector3 AimedVelocity(this ThrowDataDescription data, Vector3 direction, float deflection) =>
        Launch(direction * float.Lerp(data.ThrowMinDistance, data.ThrowMaxDistance, deflection), data.ThrowAngle);

    public static Vector3 OffsetAt(Vector3 velocity, float seconds) =>
        velocity * seconds + PhysicsSpace.Gravity * (seconds * seconds / 2);

    /// <summary>Returns the deflection that lands the item at a range, or as near to it as the item can be thrown.</summary>
    /// <param name="height">Of the release point above the ground.</param>
    public static float DeflectionFor(this ThrowDataDescription data, float range, float height)
    {
        var speed = SpeedFor(range, data.ThrowAngle, height);
        var deflection = (speed - data.ThrowMinDistance) / (data.ThrowMaxDistance - data.ThrowMinDistance);
        return float.IsNaN(deflection) ? 1 : Math.Clamp(deflection, MinDeflection * 1.01f, 1);
    }

    /// <summary>Solves height + range * tan(angle) - g * (range / speed)^2 / 2 = 0 for the horizontal speed.</summary>
    static float SpeedFor(float range, float angle, float height)
    {
        var drop = height + range * MathF.Tan(float.DegreesToRadians(angle));
        return range * MathF.Sqrt(-PhysicsSpace.Gravity.Y / (2 * drop));
    }
}
