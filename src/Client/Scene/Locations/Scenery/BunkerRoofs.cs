using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Construction;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Scenery;

/// <summary>One roof object and a point in the room that it covers.</summary>
public sealed record BunkerSceneCombinedRoof(SceneObject CombinedObject, Vector3 Position);

/// <summary>
/// Covers the rooms of a bunker that cannot be reached from its entrance, and uncovers each when a door to it first opens. Rooms are
/// made of 2 m cells with centres at odd coordinates; walls lie on the even lines between them.
/// </summary>
public sealed class BunkerSceneRoofController : ControllerBase, ILocationPart, IUpdate
{
    /// <summary>One index per metre, centred on the origin.</summary>
    const int GridSize = 81;

    readonly HashSet<BuilderCellCoords> closed = [];
    BuilderRoofChecker? check;

    public Vector3 Entrance { get; set; }

    /// <summary>The centres of the 2 m wall pieces.</summary>
    public List<Vector3> Walls { get; } = [];

    /// <summary>The centres of the doors, with the trigger that opens each.</summary>
    public List<(Vector3 Position, string TriggerId)> Doors { get; } = [];

    public List<BunkerSceneCombinedRoof> Roofs { get; } = [];

    public void Init(LocationController location)
    {
        closed.UnionWith(Walls.Select(ToGrid));
        foreach (var (position, triggerId) in Doors.Where(door => !location.LocationModel.CheckTrigger(door.TriggerId)))
        {
            closed.Add(ToGrid(position));
            UntilDisposed.FollowTrigger(
                location.LocationModel,
                triggerId,
                open =>
                {
                    if (open && closed.Remove(ToGrid(position)))
                        (check = CreateCheck()).Start();
                }
            );
        }

        Show(CreateCheck().FindRoof());
    }

    public void Update()
    {
        if (check?.Update() != true)
            return;
        if (check.Result is { } covered)
            Show(covered);
        else
            AnalyticsService.TrackClientError($"The roof check failed: {check.Error}");
        check = null;
    }

    static BuilderCellCoords ToGrid(Vector3 position) =>
        new(MathF.Round(position.X).ToInt() + GridSize / 2, MathF.Round(position.Z).ToInt() + GridSize / 2);

    static BuilderCellCoords ToCell(Vector3 position) =>
        ToGrid(Vector3.Round((position - Vector3.One) / 2) * 2 + Vector3.One);

    BuilderRoofChecker CreateCheck() => new([.. closed], GridSize, GridSize) { Origin = ToCell(Entrance) };

    void Show(HashSet<BuilderCellCoords> covered)
    {
        foreach (var roof in Roofs)
            roof.CombinedObject.Active = covered.Contains(ToCell(roof.Position));
    }
}
