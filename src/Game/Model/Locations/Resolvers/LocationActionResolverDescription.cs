/*
 * Checks whether an interaction may happen and then starts its actions. Resolve does not call
 * Check, so a caller that wants the checkers respected has to call Check first. Subclasses supply
 * only ResolveAction, which Resolve calls last.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Locations.Resolvers;

/// <summary>Turns an interaction into actions, provided that all of its checkers pass.</summary>
public abstract class LocationActionResolverDescription(string id, DataNode node)
    : TypedDescription(id, node),
        ILocationActionResolver
{
    [DslField(type: "location_object_checkers")]
    readonly List<string> checkers = node.GetStringList("checkers");

    /// <summary>If false, resolving releases the "pressed" state, so a held button does not repeat it.</summary>
    readonly bool repeatable = node.GetBool("repeatable");

    public bool Check(BattleContext context, ILocationObject owner, ILocationObject? target, IReasoner reasoner)
    {
        // Checkers run in the order of the data and stop at the first that fails. An empty list
        // passes.
        foreach (var checkerId in checkers)
        {
            // An unknown checker id is reported and counts as a failure, so a wrong id blocks the
            // interaction instead of lifting a condition.
            if (!context.References.LocationObjectCheckers.TryGetValue(checkerId, out var checker))
            {
                AnalyticsService.TrackClientError(
                    $"LocationActionResolverDescription checker not found '{checkerId}', id {Id}"
                );
                return false;
            }
            if (!checker.Check(context, owner, target, reasoner))
                return false;
        }
        return true;
    }

    public void Resolve(BattleContext context, ILocationObject owner, ILocationObject? target)
    {
        // The release is added ahead of the subclass's actions, so a sequence with
        // "activate_pressed_state" sets the state after it.
        if (!repeatable)
            context.AddAction("deactivate_pressed_state", owner, target);
        ResolveAction(context, owner, target);
    }

    protected abstract void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target);
}
