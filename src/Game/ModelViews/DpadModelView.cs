using System.Numerics;

namespace Emberhold.Game.ModelViews;

/// <summary>The latest reading of a d-pad. Input writes it; actions read it when they update.</summary>
public sealed class DpadModelView
{
    bool isInverted;

    /// <summary>World-space direction.</summary>
    public Vector3 Direction { get; set; }

    /// <summary>Yaw in degrees; not wrapped into a range.</summary>
    public float Rotation { get; set; }

    /// <summary>Deflection from 0 (released) to 1.</summary>
    public float Speed { get; set; }

    public bool IsStopped { get; private set; }

    public void SetDpadDirection(Vector3 direction) => Direction = isInverted ? -direction : direction;

    public void SetDpadAngle(float angle) => Rotation = isInverted ? angle + 180 : angle;

    public void SetDpadSpeed(float speed) => Speed = speed;

    /// <summary>Reverses later writes, so that a throw can be aimed by pulling back.</summary>
    public void SetInversion(bool value) => isInverted = value;

    public void Stop() => IsStopped = true;

    public void Reset() => (Direction, Rotation, Speed, IsStopped) = (Vector3.Zero, 0, 0, false);
}
