using System.Numerics;

namespace Emberhold.Game.Model.Locations;

/// <summary>A noise that the player made. Reavers within its radius in metres hear it, even through walls, and seek the player.</summary>
public readonly record struct PlayerNoise(Vector3 Position, float Radius, double Ts)
{
    /// <summary>The radius of a blow with a tool.</summary>
    public const float Blow = 7;

    /// <summary>The radius of an explosion and of the fall of a wall.</summary>
    public const float Crash = 14;
}
