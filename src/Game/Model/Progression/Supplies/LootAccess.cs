using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actions.Dialogs;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Checkers;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Locations.Resolvers;

namespace Emberhold.Game.Model.Progression.Supplies;

/// <summary>Finds out whether the player has what it takes to get to loot behind walls and closed doors.</summary>
public static class LootAccess
{
    /// <summary>Returns the tools that break one of the location's walls or doors.</summary>
    public static IEnumerable<string> FindTools(LocationModel location) =>
        location.Builder.Walls.SelectMany(static wall => wall.Description.DestructTools.Keys).Distinct();

    /// <summary>
    /// Whether a way leads to the point, through walls and doors that the character can break. Flood fill over the floor of the
    /// house around it.
    /// </summary>
    /// <param name="tool">A tool that counts as carried; may be empty.</param>
    public static bool CanReach(LocationModel location, Vector3 point, CharacterModel character, string tool)
    {
        // Away from home, the grids of the builder are empty.
        var floors = location.Builder.Foundaments.Select(static floor => (floor.X, floor.Y)).ToHashSet();
        var walls = location
            .Builder.Walls.Where(wall => !CanPass(wall, character, tool))
            .Select(static wall => (wall.X, wall.Y))
            .ToHashSet();
        var open = new Stack<(int X, int Y)>([location.Description.RealToGridPoint(point)]);
        var reached = new HashSet<(int X, int Y)>();
        while (open.TryPop(out var cell))
        {
            if (!floors.Contains(cell))
                return true;
            if (!reached.Add(cell))
                continue;
            foreach (var (dx, dy) in (ReadOnlySpan<(int, int)>)[(0, -1), (-1, 0), (0, 1), (1, 0)])
                if (!walls.Contains((2 * cell.X + 1 + dx, 2 * cell.Y + 1 + dy)))
                    open.Push((cell.X + dx, cell.Y + dy));
        }
        return false;
    }

    /// <summary>
    /// Returns the position of a container, or of the closed door in front of it. Null if the player does not carry the door's price.
    /// </summary>
    public static Vector3? FindEntrance(LocationModel location, LootObjectModel loot)
    {
        foreach (var id in loot.Description.UseSelectCheckersId)
            if (
                location.Context.References.LocationObjectCheckers[id]
                    is LocationTriggerChecker { ExpectedValue: true, TriggerId: var trigger }
                && !location.CheckTrigger(trigger)
            )
                return location
                    .LocationObjects.OfType<LyingObjectModel>()
                    .FirstOrDefault(door => Sets(door, trigger) && CanPay(door))
                    ?.Position;
        return loot.Position;
    }

    static bool CanPass(GradeableBuilding wall, CharacterModel character, string tool) =>
        wall.IsDoomed
        || wall.FindDestructTool(character, out _, out _)
        || wall.Description.DestructTools.ContainsKey(tool);

    static bool Sets(LyingObjectModel door, string trigger) =>
        door is TriggerReferenceLocationObjectModel { TriggerId: var id }
            ? id == trigger
            : door
                .Description.ObjectComponents.OfType<ITriggerComponent>()
                .Any(component => component.GetTriggerId(door) == trigger);

    static bool CanPay(LyingObjectModel door)
    {
        var references = door.Context.References;
        var prices = door is LockedTriggerDoorObjectModel locked
            ? [references.Prices[locked.PriceId]]
            : door
                .Description.UseResolverIds.Select(id => references.LocationActionResolversDescriptions[id])
                .OfType<SimpleResolverDescription>()
                .Select(resolver => references.LocationActions[resolver.ActionId])
                .OfType<ActionStacksPayLocationActionDescription>()
                .Select(action => references.Actions[action.ActionId].Price);
        return prices.All(price => price.Check(door.Context.Player, Arguments.None));
    }
}
