/*
 * Answers whether a ground position lies in one of five sets of designer zones. On construction,
 * ToWorld turns each set of chunk ranges into world rectangles on a grid centred on the origin,
 * and the queries then scan those lists. A set without zones means nowhere for the empty and
 * grassless queries, but everywhere for loot, avatars and decor.
 */
using System.Numerics;
using Emberhold.Client.Scene.Behaviours;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Client.Scene.Locations.Terrain;

/// <summary>An axis-aligned rectangle on the ground. The far edges are exclusive.</summary>
public readonly record struct GroundRect(float X, float Z, float Width, float Depth)
{
    /// <summary>
    /// Height plays no part. Because the far edges are excluded, a point on the border shared by
    /// two adjoining rectangles belongs to just one of them.
    /// </summary>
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

    /// <summary>Outlines empty zones in cyan, loot in yellow, avatars in blue, decor in red and grassless ones in green.</summary>
    public void DrawGizmos(DebugDraw draw)
    {
        const float height = 0.1f;
        Outline(empty, new Color(0, 1, 1));
        Outline(loot, new Color(1, 0.92f, 0.016f));
        Outline(avatars, new Color(0, 0, 1));
        Outline(decor, new Color(1, 0, 0));
        Outline(grassless, new Color(0, 1, 0));

        void Outline(List<GroundRect> zones, Color color)
        {
            foreach (var (x, z, width, depth) in zones)
            {
                var (corner, across, along) = (new Vector3(x, height, z), Vector3.UnitX * width, Vector3.UnitZ * depth);
                draw.Line(color, corner, corner + across, corner + across + along, corner + along, corner);
            }
        }
    }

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
            // X and Y hold the first chunk index along each axis, Z and W the last one, which is
            // included; hence the + 1 below. With 8 chunks of scale 10, indices 2 to 3 give edges
            // at -20 and 0, so a width of 20.
            var (x, z) = (Edge(zone.X, size.ChunksCountX), Edge(zone.Y, size.ChunksCountZ));
            return new GroundRect(
                x,
                z,
                Edge(zone.Z + 1, size.ChunksCountX) - x,
                Edge(zone.W + 1, size.ChunksCountZ) - z
            );
        });

        // Subtracting half the count centres the grid. Halves round to the even number: 5 chunks
        // of scale 5 start at -12.5, which becomes -12.
        float Edge(float index, int count) => MathF.Round((index - count * 0.5f) * size.ChunkScale);
    }
}
