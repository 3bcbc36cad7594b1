using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Rotates its object like a turntable.</summary>
sealed class Turning : Component, IUpdate
{
    public void Update() => Transform.LocalAngles = new Vector3(0, (float)World.Time.Now * 40, 0);
}
