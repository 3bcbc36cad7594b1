using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>Rotates its object at a constant rate, in degrees per second about each axis.</summary>
sealed class Spinner(Vector3 rate) : Component, IUpdate
{
    /// <summary>Shows a model from all sides.</summary>
    public static Spinner Turntable() => new(new Vector3(0, 40, 0));

    public void Update() => Transform.LocalAngles = rate * (float)(World.Time.Now % 360);
}
