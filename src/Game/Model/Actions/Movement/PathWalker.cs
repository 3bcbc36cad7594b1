using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Actions.Movement;

/// <summary>Moves a character across the ground plane one step at a time, accelerating from a standstill.</summary>
sealed class PathWalker(CharacterModel character)
{
    readonly IResource accelerationTime = character.Stats["smooth_start_movement_time"];

    /// <summary>Sets the character's speed and returns the position that one tick towards the waypoint reaches.</summary>
    /// <param name="elapsed">Seconds since the walk began.</param>
    public Vector3 NextPosition(Vector3 waypoint, float speedModifier, double elapsed, double deltaTime)
    {
        var rampTime = accelerationTime.GetAmount();
        var blend = elapsed < rampTime ? Math.Min((float)(elapsed / rampTime), speedModifier) : speedModifier;
        character.SetDpadSpeed(blend, isSmoothed: true);
        var position = character.Position;
        return position.MoveTowards(waypoint with { Y = position.Y }, character.GetSpeed() * (float)deltaTime);
    }

    /// <summary>Moves the character. The achieved distance is shorter if its view ran into something.</summary>
    public (float Intended, float Achieved) MoveTo(Vector3 position, float yaw, bool ignoresCollisions = false)
    {
        var from = character.Position;
        character.SetPosition(position, sendEvent: true, strictConfirm: ignoresCollisions);
        character.SetRotation(new Vector3(0, yaw, 0), sendEvent: true);
        return (from.GroundDistance(position), from.GroundDistance(character.Position));
    }
}
