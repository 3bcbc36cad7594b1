using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Points;

/// <summary>A point away from a random enemy, or in a random direction if there is none.</summary>
public sealed class EscapePointOfInterest(DataNode node) : PointOfInterest(node)
{
    [DslField(type: "avatars")]
    readonly HashSet<string> enemies = node.GetHashSetList("enemies");

    /// <summary>With 0, the distance to the location edge behind the character is used.</summary>
    readonly float safeDistance = node.GetFloat("safe_distance");

    /// <summary>Mirrors the point at the location's border instead of leaving the location.</summary>
    readonly bool staysInside = node.GetBool("stays_inside");

    public override Vector3 Generate(in PointQuery query)
    {
        var position = query.Owner.Position;
        var found = FindEnemies(query);
        var direction =
            found.Count > 0
                ? (position - found[RandomSource.World.Range(0, found.Count)]).Normalized()
                : Angles.Direction(RandomSource.World.Range(0, 360));
        var distance = safeDistance > 0 ? safeDistance : query.Location.DistanceToEdge(position, -direction);
        var refuge = position + direction * distance;
        return staysInside ? query.Location.Description.KeepInsideWorkingArea(refuge) : refuge;
    }

    List<Vector3> FindEnemies(PointQuery query)
    {
        List<CharacterModel> others = [query.Player.Character()];
        others.AddRange(query.Location.Characters.Where(character => character != query.Owner && !character.IsDead));
        return others
            .FindAll(character => enemies.Contains(character.AvatarDescription.Id))
            .ConvertAll(character => character.Position);
    }
}

static class LocationEdge
{
    /// <summary>Returns the distance along the direction to the end of the terrain, including border chunks.</summary>
    public static float DistanceToEdge(this LocationModel location, Vector3 position, Vector3 direction)
    {
        var ground = location.Description;
        var distance = Math.Min(
            Distance(ground.ChunksCountX, position.X, direction.X),
            Distance(ground.ChunksCountZ, position.Z, direction.Z)
        );
        return float.IsFinite(distance) ? distance : 0;

        float Distance(int chunks, float coordinate, float speed) =>
            speed == 0
                ? float.PositiveInfinity
                : Math.Max(ground.ChunkScale * chunks / 2 - coordinate * MathF.Sign(speed), 0) / MathF.Abs(speed);
    }
}
