using System.Numerics;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Client.Scene.Locations.Terrain;

/// <summary>An axis-aligned rectangle on the ground. The far edges are exclusive.</summary>
public readonly record struct GroundRect(float X, float Z, float Width, float Depth)
{
    public bool Contains(Vector3 point) => point.X >= X && point.X < X + Width && point.Z >= Z && point.Z < Z + Depth;
}

/// <summary>The designer's zones of a location, converted from chunk indices to world rectangles.</summary>
public sealed class LocationControllerGeneratorChunkZones(ILocationSizeData size, LocationViewDescription view)
{
    readonly List<GroundRect> empty = ToWorld(size, view.EmptyZones);
    readonly List<GroundRect> loot = ToWorld(size, view.LootZones);
    readonly List<GroundRect> avatars = ToWorld(size, view.AvatarsZones);
    readonly List<GroundRect> decor = ToWorld(size, view.DecorZones);
    readonly List<GroundRect> grassless = ToWorld(size, view.GrasslessZones);

    public bool EmptyZonesContains(Vector3 position) => Contains(empty, position);

    public bool LootZonesContains(Vector3 position) => loot.Count == 0 || Contains(loot, position);

    public bool AvatarsZonesContains(Vector3 position) => avatars.Count == 0 || Contains(avatars, position);

    public bool DecorZonesContains(Vector3 position) => decor.Count == 0 || Contains(decor, position);

    public bool GrasslessZonesContains(Vector3 position) => Contains(grassless, position);

    static bool Contains(List<GroundRect> zones, Vector3 position)
    {
        foreach (var zone in zones)
            if (zone.Contains(position))
                return true;
        return false;
    }

    static List<GroundRect> ToWorld(ILocationSizeData size, List<Vector4> zones)
    {
        return zones.ConvertAll(zone =>
        {
            var (x, z) = (Edge(zone.X, size.ChunksCountX), Edge(zone.Y, size.ChunksCountZ));
            return new GroundRect(
                x,
                z,
                Edge(zone.Z + 1, size.ChunksCountX) - x,
                Edge(zone.W + 1, size.ChunksCountZ) - z
            );
        });

        float Edge(float index, int count) => MathF.Round((index - count * 0.5f) * size.ChunkScale);
    }
}
