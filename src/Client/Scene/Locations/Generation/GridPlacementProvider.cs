/*
 * Builds pools of free grid points for a location and deals them out to resources, bushes and
 * characters. The constructor fills the pools, doubling the grid resolution and rebuilding when
 * the points are too few for the objects. The three pools share the same candidate objects, so
 * GetNext can remove a dealt point from all of them and no two kinds receive it. Entrances, clear
 * slots and resource checkers must be in place before construction, because Build leaves out the
 * points they cover.
 */
using System.Numerics;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Framework.Numbers;

namespace Emberhold.Client.Scene.Locations.Generation;

public enum PlacementKind
{
    Resource,
    Bush,
    Character,
}

public readonly record struct PlacementResult(LocationControllerChunk Chunk, Vector3 Position);

/// <summary>
/// Hands out free points of a regular grid, each once. Resources and bushes get the points where a noise field is highest,
/// so they cluster; characters get random ones. An exhausted pool keeps returning a fallback point.
/// </summary>
public sealed class GridPlacementProvider
{
    const int CalculateObjectsIterations = 3;
    const float EntranceEmptyZoneRadiusSqr = 16;

    readonly LocationController location;
    Pool resources = null!;
    Pool bushes = null!;
    Pool characters = null!;

    /// <summary>
    /// A class without its own equality, so the pools' Remove calls find a candidate by reference.
    /// </summary>
    sealed class Candidate(PlacementResult result, float noiseA = 0, float noiseB = 0)
    {
        public PlacementResult Result => result;

        public float Noise(bool zoneA) => zoneA ? noiseA : noiseB;
    }

    sealed class Pool(List<Candidate> candidates, Candidate fallback)
    {
        public List<Candidate> Candidates { get; set; } = candidates;

        /// <summary>
        /// The first candidate, or the passed one if the pool starts empty. GetNext later replaces
        /// it with a random candidate.
        /// </summary>
        public Candidate Fallback { get; set; } = candidates.FirstOrDefault(fallback);

        /// <summary>The zone that the pool was last prepared for; null before the first request.</summary>
        public bool? ZoneA { get; set; }

        /// <summary>
        /// Needs a non-empty pool; GetNext returns the fallback before it gets here otherwise.
        /// </summary>
        public Candidate Draw() => Candidates[RandomSource.World.Range(0, Candidates.Count)];
    }

    public GridPlacementProvider(LocationController location)
    {
        this.location = location;
        var model = location.LocationModel;
        float objects = model.ResourceObjects.Count + model.BushObjects.Count;
        GridResolution = location.ViewDescription.ObjectsGridResolution;
        for (var i = 0; i < CalculateObjectsIterations; i++, GridResolution *= 2)
        {
            // Replaces all three pools, so nothing from a coarser attempt remains.
            Build();
            // The ratios below are float divisions: 30 objects on 20 spawn points give 1.5, which
            // is crowded. No spawn points at all give infinity, also crowded, instead of an
            // exception.
            var spawnPoints = characters.Candidates.Count;
            // Characters are not counted: their number changes, and every load must find the same grid.
            var isCrowded =
                objects / (resources.Candidates.Count + model.BushObjects.Count - spawnPoints) > 1
                || objects / spawnPoints > 1;
            if (!isCrowded)
                break;
        }
    }

    /// <summary>Points per chunk edge.</summary>
    public int GridResolution { get; }

    public int GetAvailableCount(PlacementKind kind) => PoolOf(kind).Candidates.Count;

    public PlacementResult GetNext(PlacementKind kind, bool useZoneA = false)
    {
        var pool = PoolOf(kind);
        if (pool.Candidates.Count == 0)
            return pool.Fallback.Result;
        // True on the first request, as null differs from both values, and whenever the zone
        // changes. Only then is the pool sorted again and a new fallback drawn; that draw also
        // advances the world's random sequence.
        if (pool.ZoneA != useZoneA)
        {
            pool.ZoneA = useZoneA;
            if (kind != PlacementKind.Character)
                pool.Candidates = [.. pool.Candidates.OrderByDescending(candidate => candidate.Noise(useZoneA))];
            pool.Fallback = pool.Draw();
        }
        // The sort is descending and removals keep the order, so the first entry is the best one
        // left: noise values 0.2, 0.9 and 0.5 are dealt as 0.9, 0.5, 0.2.
        var next = kind == PlacementKind.Character ? pool.Draw() : pool.Candidates[0];
        resources.Candidates.Remove(next);
        bushes.Candidates.Remove(next);
        characters.Candidates.Remove(next);
        return next.Result;
    }

    Pool PoolOf(PlacementKind kind) =>
        kind switch
        {
            PlacementKind.Resource => resources,
            PlacementKind.Bush => bushes,
            _ => characters,
        };

    void Build()
    {
        var zones = location.Generator.Zones;
        var (all, spawnPoints) = (new List<Candidate>(), new List<Candidate>());
        foreach (var chunk in location.Chunks)
        {
            if (chunk.IsBorder || zones.EmptyZonesContains(chunk.Position))
                continue;
            foreach (var local in chunk.Cells(GridResolution))
            {
                var point = chunk.Position + local;
                if (IsNearEntrance(point) || location.ObjectsCollection.ResourceCheckersContain(point))
                    continue;
                var (a, b) = location.GeneratorNoise.GetRiggedBillowValue(point);
                all.Add(new Candidate(new PlacementResult(chunk, point), a, b));
                // Spawn points are a subset of all points, limited to avatar zones outside
                // frontier chunks, and reuse the same Candidate instance.
                if (!chunk.IsFrontier && zones.AvatarsZonesContains(point))
                    spawnPoints.Add(all[^1]);
            }
        }
        // Last resort for a pool that starts empty, so GetNext still has a point to return. Chunk
        // [0, 0] must exist.
        var corner = location.Chunks[0, 0];
        resources = new Pool(all, new Candidate(new PlacementResult(corner, corner.Position)));
        // Copies the list, because each pool is sorted and shortened separately.
        bushes = new Pool([.. all], resources.Fallback);
        characters = new Pool(spawnPoints, resources.Fallback);
    }

    /// <summary>
    /// The squared limit of 16 keeps points within 4 metres of an entrance free, the border
    /// included. Clear slots bring their own radius.
    /// </summary>
    bool IsNearEntrance(Vector3 point) =>
        location
            .FixedEntranceSlots.Concat(location.RandomEntranceSlots)
            .Any(slot => Vector3.DistanceSquared(slot.Position, point) <= EntranceEmptyZoneRadiusSqr)
        || location.ClearSlots.Exists(slot => Vector3.Distance(slot.Position, point) <= slot.Radius);
}
