using System.Numerics;
using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Events;

/// <summary>Chooses where a location event puts an NPC.</summary>
public abstract class LocationSpawnPosition(DataNode node) : ITyped
{
    public string Type { get; } = node.GetString("type");

    /// <summary>False if the caller still has to snap the point to the navmesh.</summary>
    public virtual bool IsPositionFixed => false;

    public abstract Vector3 Generate(Player player, LocationModel location);

    protected static Vector3 RandomPoint(LocationDescription area) =>
        new(
            area.MinBorderX + area.XRange * RandomSource.World.Value,
            0,
            area.MinBorderZ + area.ZRange * RandomSource.World.Value
        );

    protected static Vector3 RandomDirection() => Angles.Direction(RandomSource.World.Range(0f, 360f));
}

public sealed class GlobalLocationSpawnPosition(DataNode node) : LocationSpawnPosition(node)
{
    readonly Vector3 position = node.GetFloatList("position").GetVector3();

    public override bool IsPositionFixed => true;

    public override Vector3 Generate(Player player, LocationModel location) => position;
}

public sealed class PlayerLocationSpawnPosition(DataNode node) : LocationSpawnPosition(node)
{
    public override bool IsPositionFixed => true;

    public override Vector3 Generate(Player player, LocationModel location) => player.Character.Position;
}

/// <summary>
/// On a circle around the player, towards a random point of the location or within a sector, and clamped to the
/// location's borders. Avoids floors, because a closed hut would lock the NPC in.
/// </summary>
public sealed class PlayerVisionSpawnPosition(DataNode node) : LocationSpawnPosition(node)
{
    const int MaxGenerationAttempts = 20;

    readonly float radius = node.GetFloat("radius");

    /// <summary>The first and last direction in degrees; empty for any.</summary>
    readonly List<float> sector = node.GetFloatList("sector");

    public override Vector3 Generate(Player player, LocationModel location)
    {
        var point = PickPoint(player, location);
        for (var attempt = 1; attempt < MaxGenerationAttempts && location.HasFloor(point); attempt++)
            point = PickPoint(player, location);
        return point;
    }

    Vector3 PickPoint(Player player, LocationModel location)
    {
        var (area, viewer) = (location.Description, player.Character.Position);
        var direction = sector is [var first, var last]
            ? Angles.Direction(RandomSource.World.Range(first, last))
            : (RandomPoint(area) - viewer).Normalized();
        var point = viewer + direction * radius;
        return new Vector3(
            Math.Clamp(point.X, area.MinBorderX, area.MaxBorderX),
            point.Y,
            Math.Clamp(point.Z, area.MinBorderZ, area.MaxBorderZ)
        );
    }
}

/// <summary>A walkable point at least the radius away from the player.</summary>
public sealed class OutOfPlayerVisionSpawnPosition(DataNode node) : LocationSpawnPosition(node)
{
    const int MaxGenerationAttempts = 2;

    /// <summary>Keeps a point on the circle itself from being rejected by rounding.</summary>
    const float Tolerance = 0.001f;

    readonly float radius = node.GetFloat("radius");

    public override bool IsPositionFixed => true;

    public override Vector3 Generate(Player player, LocationModel location)
    {
        var (viewer, candidate) = (player.Character.Position, Vector3.Zero);
        for (var attempt = 0; attempt < MaxGenerationAttempts; attempt++)
        {
            candidate = RandomPoint(location.Description);
            if (Vector3.Distance(candidate, viewer) < radius)
                candidate =
                    viewer + (viewer.LengthSquared() < 1e-10f ? RandomDirection() : -viewer.Normalized()) * radius;
            if (
                NavMeshHelper.TrySnapToNavMesh(candidate, NavMeshHelper.SpawnSnapRadius, out var snapped)
                && Vector3.Distance(snapped, viewer) >= radius - Tolerance
            )
                return snapped;
        }
        AnalyticsService.TrackClientError(
            $"[SpawnAvatar:out_of_player_vision] Could not find walkable point outside vision after {MaxGenerationAttempts} attempts: "
                + $"radius={radius:F1} position=({candidate.X:F1},{candidate.Z:F1})"
        );
        return candidate;
    }
}

public class EdgeLocationSpawnPosition(DataNode node) : LocationSpawnPosition(node)
{
    /// <summary>Distance inside the location's border.</summary>
    public float Border { get; } = node.GetFloat("border");

    public override Vector3 Generate(Player player, LocationModel location)
    {
        var area = location.Description;
        var (side, isAlongX) = (RandomSource.World.Range(0, 2) * 2 - 1, RandomSource.World.Range(0, 2) == 0);
        var along = RandomSource.World.Value - 0.5f;
        return isAlongX
            ? new Vector3(area.XRange * along, 0, side * (area.MaxBorderZ - Border))
            : new Vector3(side * (area.MaxBorderX - Border), 0, area.ZRange * along);
    }
}

/// <summary>The corner diagonally opposite a character; any edge if the location has no such character.</summary>
public sealed class TargetMirrorEdgePosition(DataNode node) : EdgeLocationSpawnPosition(node)
{
    [DslField(type: "avatars")]
    readonly string avatarId = node.GetString("avatar_id");

    /// <summary>The most that the point moves inwards along both axes.</summary>
    readonly float radius = node.GetFloat("radius");

    public override Vector3 Generate(Player player, LocationModel location)
    {
        if (
            location.Characters.FirstOrDefault(character => character.AvatarDescription.Id == avatarId)
            is not { } target
        )
            return base.Generate(player, location);
        var (area, inset) = (location.Description, RandomSource.World.Range(0, radius));
        return new Vector3(
            (target.Position.X < 0 ? 1 : -1) * (area.MaxBorderX - inset),
            0,
            (target.Position.Z < 0 ? 1 : -1) * (area.MaxBorderZ - Border - inset)
        );
    }
}

sealed class SpawnPositionTypes : TypeTable<LocationSpawnPosition>
{
    public SpawnPositionTypes()
    {
        Add<GlobalLocationSpawnPosition>("global");
        Add<PlayerLocationSpawnPosition>("player");
        Add<PlayerVisionSpawnPosition>("player_vision");
        Add<OutOfPlayerVisionSpawnPosition>("out_of_player_vision");
        Add<EdgeLocationSpawnPosition>("edge");
        Add<TargetMirrorEdgePosition>("target_mirror_edge");
    }
}
