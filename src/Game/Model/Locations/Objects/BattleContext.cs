using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>Services available to the actions, checkers, resolvers and controllers of a loaded location.</summary>
/// <param name="engine">Null outside the play scene.</param>
public sealed class BattleContext(Player player, LocationModel location, IEngine? engine = null)
{
    public const string CancelActionId = "cancel_character_action";

    public Player Player => player;

    public LocationModel LocationModel => location;

    public IEngine? Engine => engine;

    public References References => player.References;

    /// <summary>The clock of all rules of a place: cooldowns, behaviours and fires stand still during a pause.</summary>
    public PlayClock PlayClock => player.TsNow.PlayClock;

    public GameManagerModelView ManagerModelView => player.Context.ModelView;

    public DialogModelView DialogModelView => ManagerModelView.DialogsModel;

    public bool IsAtHome => player.GlobalMapMovement.IsHomeLocation;

    /// <summary>Builds the action of a "location_actions" record without starting it.</summary>
    public ILocationAction BuildAction(string actionId, ILocationObject owner, ILocationObject? target = null)
    {
        var description = References.LocationActions[actionId];
        return FactoryManager.Factory.Build<ILocationAction>(description.Type, description, this, owner, target);
    }

    /// <summary>Builds an action and starts it on the main runner.</summary>
    public void AddAction(string actionId, ILocationObject owner, ILocationObject? target = null) =>
        location.Actions.AddAction(BuildAction(actionId, owner, target));

    /// <summary>Builds an action and starts it on the runner of the use and attack buttons.</summary>
    public void AddControlAction(string actionId, ILocationObject owner, ILocationObject? target = null) =>
        location.ControlActions.AddAction(BuildAction(actionId, owner, target));

    /// <summary>Ends every cancellable action of the character.</summary>
    public void CancelActions(ILocationObject character) => AddAction(CancelActionId, character);

    public LocationObjectDescription GetDescription(ILocationObject locationObject) =>
        References.LocationObjectDescriptions[locationObject.LocationObjectId];

    /// <summary>Returns the first resolver whose checks pass. An unknown id is logged and ends the search.</summary>
    /// <param name="reasoner">Receives the reasons of the resolvers that refuse.</param>
    public ILocationActionResolver? FindResolver(
        List<string> resolverIds,
        ILocationObject owner,
        ILocationObject? target,
        IReasoner reasoner
    )
    {
        foreach (var id in resolverIds)
        {
            if (!References.LocationActionResolversDescriptions.TryGetValue(id, out var resolver))
            {
                AnalyticsService.TrackClientError($"There is no resolver '{id}' for '{target?.LocationObjectId}'");
                return null;
            }
            if (resolver.Check(this, owner, target, reasoner))
                return resolver;
        }
        return null;
    }

    /// <summary>Runs the first resolver whose checks pass. Returns false if there is none.</summary>
    /// <param name="reasoner">Receives the reasons if all refuse.</param>
    public bool Resolve(List<string> resolverIds, ILocationObject owner, ILocationObject? target, IReasoner reasoner)
    {
        if (FindResolver(resolverIds, owner, target, reasoner) is not { } resolver)
            return false;
        // Resolvers that were skipped on the way to the passing one are not refusals.
        reasoner.Clear();
        resolver.Resolve(this, owner, target);
        return true;
    }

    /// <summary>Creates rule arguments that contain "player" and "location".</summary>
    public Arguments CreateArguments() => new() { ["player"] = player, ["location"] = location };
}
