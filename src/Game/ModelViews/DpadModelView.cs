using System.Numerics;

namespace Emberhold.Game.ModelViews;

/// <summary>The latest reading of a d-pad. The HUD writes it; movement and aiming actions read it.</summary>
public sealed class DpadModelView
{
    bool isInverted;

    /// <summary>In world axes.</summary>
    public Vector3 Direction { get; set; }

    /// <summary>Yaw in degrees, not wrapped.</summary>
    public float Rotation { get; set; }

    /// <summary>Deflection, 0 to 1.</summary>
    public float Speed { get; set; }

    public bool IsStopped { get; private set; }

    /// <summary>True while a new movement cancels the character's other actions. Those that need no standing character ignore it.</summary>
    public bool IsStartingMove { get; set; }

    public void SetDpadDirection(Vector3 direction) => Direction = isInverted ? -direction : direction;

    public void SetDpadAngle(float degrees) => Rotation = isInverted ? degrees + 180 : degrees;

    public void SetDpadSpeed(float speed) => Speed = speed;

    /// <summary>Reverses later writes, so that a throw can be aimed by pulling back.</summary>
    public void SetInversion(bool inverted) => isInverted = inverted;

    public void Stop() => IsStopped = true;

    public void Reset() => (Direction, Rotation, Speed, IsStopped) = (Vector3.Zero, 0, 0, false);
}
