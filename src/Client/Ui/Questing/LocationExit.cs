using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Client.Ui.Questing;

/// <summary>A point beyond the edge of a location, or a closed gate that leads out of it, or the lever of one.</summary>
/// <param name="TriggerId">Set once the gate is open; empty for the edge.</param>
sealed record LocationExit(Vector3 Position, string TriggerId = "")
{
    /// <summary>Metres that the player moves before the exits are compared again.</summary>
    const float SearchInterval = 8;

    /// <summary>The player's position at the last comparison.</summary>
    Vector3 FoundFrom { get; init; }

    /// <summary>Returns the exit with the shortest path that enemies do not bar. Gates count only if there is no path to an edge.</summary>
    /// <param name="followed">Preferred to those that are not much nearer.</param>
    public static LocationExit Find(LocationModel location, Vector3 from, LocationExit? followed = null)
    {
        var (x, z) = (location.Description.MaxBorderX, location.Description.MaxBorderZ);
        var beyond = location.Description.LeaveBorder + 1;
        var (nearX, nearZ) = (Math.Clamp(from.X, -x, x), Math.Clamp(from.Z, -z, z));
        IEnumerable<LocationExit> edges =
        [
            new(new Vector3(nearX, 0, -z - beyond)),
            new(new Vector3(nearX, 0, z + beyond)),
            new(new Vector3(-x - beyond, 0, nearZ)),
            new(new Vector3(x + beyond, 0, nearZ)),
        ];
        var gates = GuidancePath
            .FindClosedGates(location)
            .Where(static gate => gate.LeadsOut)
            .Select(static gate => new LocationExit(gate.Position, gate.TriggerId));
        var exits = edges.Concat(gates);
        if (followed is not null)
            exits = exits.Prepend(followed);
        return exits.MinBy(exit =>
        {
            var length = GetPathLength(location, from, exit.Position);
            var isBarred = length == float.MaxValue;
            return (isBarred, exit.TriggerId != "", exit == followed ? length * GuidancePath.SwitchFactor : length);
        })! with
        {
            FoundFrom = from,
        };
    }

    /// <summary>Returns the current exit until it closes, enemies bar it or another has become much nearer.</summary>
    public static LocationExit Follow(LocationExit? current, LocationModel location, Vector3 from) =>
        current?.IsUsable(location) != true ? Find(location, from)
        : Vector3.Distance(from, current.FoundFrom) < SearchInterval ? current
        : Find(location, from, current);

    bool IsUsable(LocationModel location) => TriggerId == "" || !location.CheckTrigger(TriggerId);

    static float GetPathLength(LocationModel location, Vector3 from, Vector3 exit) =>
        GuidancePath.Find(location, from, exit, GuidancePath.LeverOffset) is { } path
        && !GuidancePath.IsBarred(location, path)
            ? NavMeshHelper.ComputePathLength(path)
            : float.MaxValue;
}
