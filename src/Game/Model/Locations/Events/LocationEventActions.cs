/*
 * Carries out what a location event does: grant rewards, spawn characters, start an action or
 * choose among further actions. Each description is read from a data node and then run through
 * Make, which may be called repeatedly. The composite, random, conditional and external kinds hold
 * or look up other descriptions and pass on the same player, location and arguments, so actions
 * nest into trees whose leaves do the work. LocationEventActionTypes maps the type names in data
 * to the classes.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Locations.Events;

/// <summary>The immediate effect of a location event.</summary>
[DslGivesArgument("player", "location")]
public abstract class LocationEventActionDescription(DataNode node) : ITyped
{
    public string Type { get; } = node.GetString("type");

    /// <summary>
    /// The arguments come from the event and travel unchanged through nested actions to the rewards
    /// and requirements that read them.
    /// </summary>
    public abstract void Make(Player player, LocationModel location, IArguments arguments);
}

public sealed class EmptyLocationEventActionDescription(DataNode node) : LocationEventActionDescription(node)
{
    /// <summary>
    /// Lets data name an action where one is expected but nothing should happen.
    /// </summary>
    public override void Make(Player player, LocationModel location, IArguments arguments) { }
}

public sealed class ExternalLocationEventActionDescription(DataNode node) : LocationEventActionDescription(node)
{
    [DslField("id", "location_event_actions", Required = true)]
    readonly string actionId = node.GetString("id");

    /// <summary>
    /// The id is resolved on each run and not when the node is read, so building this description
    /// does not need the other record.
    /// </summary>
    public override void Make(Player player, LocationModel location, IArguments arguments) =>
        player.References.LocationEventActions.Resolve(actionId).Make(player, location, arguments);
}

public sealed class CompositeLocationEventActionDescription(DataNode node) : LocationEventActionDescription(node)
{
    readonly List<LocationEventActionDescription> actions = node.GetDescriptionList<LocationEventActionDescription>(
        "actions"
    );

    /// <summary>
    /// Runs in list order, so a later action sees what the earlier ones changed. An exception stops
    /// the rest.
    /// </summary>
    public override void Make(Player player, LocationModel location, IArguments arguments)
    {
        foreach (var action in actions)
            action.Make(player, location, arguments);
    }
}

public sealed class WeightLocationEventActionEntryDescription(DataNode node)
{
    /// <summary>
    /// Relative to the sum of the weights in the list; the weights need not add up to 1.
    /// </summary>
    public float Weight { get; } = node.GetFloat("weight");

    public LocationEventActionDescription Action { get; } =
        node.GetDescription<LocationEventActionDescription>("action");
}

/// <summary>Runs one action, drawn by weight; the last one if all weights are 0.</summary>
public sealed class RandomCompositeLocationEventActionDescription(DataNode node) : LocationEventActionDescription(node)
{
    /// <summary>
    /// An empty list is rejected while the data is read, because Make relies on there being a last
    /// entry.
    /// </summary>
    readonly List<WeightLocationEventActionEntryDescription> actions = node.GetNodeList("actions")
        is { Count: > 0 } entries
        ? entries.ConvertAll(entry => new WeightLocationEventActionEntryDescription(entry))
        : throw new FormatException("\"actions\" is empty");

    public override void Make(Player player, LocationModel location, IArguments arguments)
    {
        var (sum, draw, total) = (actions.Sum(static entry => entry.Weight), RandomSource.World.Value, 0f);
        // The running total turns weights into thresholds: weights 1 and 3 give 0.25 and 1, so a
        // draw of 0.2 takes the first and 0.6 the second. If all weights are 0, the division gives
        // NaN, no comparison holds and the last entry is taken. The same fallback covers a final
        // threshold that rounding leaves just below the draw.
        var chosen = actions.Find(entry => draw <= (total += entry.Weight) / sum) ?? actions[^1];
        chosen.Action.Make(player, location, arguments);
    }
}

public sealed class PlayerRewardLocationEventActionDescription(DataNode node) : LocationEventActionDescription(node)
{
    /// <summary>
    /// The declared scope has to agree with the object that Make hands to Award, here the player.
    /// The next two classes differ from this one in that receiver.
    /// </summary>
    [DslEntityScope(EntityScope.Player)]
    readonly IReward reward = node.GetDescription<IReward>("reward");

    public override void Make(Player player, LocationModel location, IArguments arguments) =>
        reward.Award(player, arguments);
}

public sealed class PlayerCharacterRewardLocationEventActionDescription(DataNode node)
    : LocationEventActionDescription(node)
{
    /// <summary>
    /// Character scope, because the receiver is the player's character and not the player.
    /// </summary>
    [DslEntityScope(EntityScope.Character)]
    readonly IReward reward = node.GetDescription<IReward>("reward");

    public override void Make(Player player, LocationModel location, IArguments arguments) =>
        reward.Award(player.Character, arguments);
}

public sealed class LocationRewardLocationEventActionDescription(DataNode node) : LocationEventActionDescription(node)
{
    /// <summary>
    /// Location scope, because the receiver is the location; the player is not passed to Award.
    /// </summary>
    [DslEntityScope(EntityScope.Location)]
    readonly IReward reward = node.GetDescription<IReward>("reward");

    public override void Make(Player player, LocationModel location, IArguments arguments) =>
        reward.Award(location, arguments);
}

public class RequirementLocationEventActionDescription(DataNode node) : LocationEventActionDescription(node)
{
    [DslEntityScope(EntityScope.Location)]
    readonly IRequirement locationRequirement = node.TryGetDescription<IRequirement>("location_requirement");

    [DslEntityScope(EntityScope.Player)]
    readonly IRequirement playerRequirement = node.TryGetDescription<IRequirement>("player_requirement");

    readonly LocationEventActionDescription action = node.GetDescription<LocationEventActionDescription>("action");

    /// <summary>
    /// Runs if either requirement fails. Null means that nothing happens then.
    /// </summary>
    protected virtual LocationEventActionDescription? Otherwise => null;

    public override void Make(Player player, LocationModel location, IArguments arguments)
    {
        // Both are always evaluated, because a requirement may advance a seeded random source.
        var passes = locationRequirement.Check(location, arguments) & playerRequirement.Check(player, arguments);
        (passes ? action : Otherwise)?.Make(player, location, arguments);
    }
}

public sealed class RequirementElseLocationEventActionDescription(DataNode node)
    : RequirementLocationEventActionDescription(node)
{
    readonly LocationEventActionDescription elseAction = node.GetDescription<LocationEventActionDescription>(
        "else_action"
    );

    /// <summary>
    /// With the location requirement met and the player's not, this action runs, just as when both
    /// fail.
    /// </summary>
    protected override LocationEventActionDescription Otherwise => elseAction;
}

/// <summary>Draws from one of the player's seeded sources, so that restarting the game does not reroll it.</summary>
public sealed class ProbabilityLocationEventActionDescription(DataNode node) : LocationEventActionDescription(node)
{
    readonly float probability = node.GetFloat("probability");

    /// <summary>
    /// Name of the source to draw from. Events that use the same name, such as the default, share
    /// one sequence, so a draw by one changes what the next one gets.
    /// </summary>
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random", "probability_location_event_action");

    readonly LocationEventActionDescription action = node.GetDescription<LocationEventActionDescription>("action");

    public override void Make(Player player, LocationModel location, IArguments arguments)
    {
        // The source advances even if the action does not run. With a probability of 0.3, a draw
        // of 0.25 runs the action and 0.31 does not. A draw of exactly 0 is excluded, so that a
        // probability of 0 never runs it.
        if (player.Randoms()[random].GetDouble(advance: true) is > 0 and var draw && draw <= probability)
            action.Make(player, location, arguments);
    }
}

public sealed class SpawnAvatarLocationEventActionDescription(DataNode node) : LocationEventActionDescription(node)
{
    /// <summary>Keeps a bad amount from hanging the game.</summary>
    const int MaxAmount = 200;

    [DslField(type: "avatars_and_variants")]
    readonly string avatar = node.GetString("avatar");

    readonly LocationSpawnPosition position = node.GetDescription<LocationSpawnPosition>("position");
    readonly float rotation = node.GetFloat("rotation");

    /// <summary>Replaces the avatar's own behaviour.</summary>
    [DslField(type: "behaviours")]
    readonly string behaviour = node.GetString("behaviour");

    readonly List<string> parties = node.GetStringList("parties");

    /// <summary>
    /// Evaluated against the location; 1 if the data gives no amount.
    /// </summary>
    [DslEntityScope(EntityScope.Location)]
    readonly IAmount amount = node.GetAmount("amount", 1);

    /// <summary>
    /// Not awarded here but handed to each spawned character together with the arguments of the
    /// event.
    /// </summary>
    [DslEntityScope(EntityScope.Character)]
    readonly IReward reward = node.TryGetDescription<IReward>("reward");

    readonly OrderedDictionary<string, string> triggers = node.TryGetDictionary("triggers");

    /// <summary>Initial values of the behaviour graph's blackboard.</summary>
    readonly DataNode bb = node.TryGetNode("bb");

    public override void Make(Player player, LocationModel location, IArguments arguments)
    {
        // The amount is generated once, before the first spawn. 500 is cut to 200, and 0 or less
        // spawns nothing.
        for (var left = Math.Min(amount.Generate(location).ToInt(), MaxAmount); left > 0; left--)
        {
            // Generated anew for each character, so a position that varies can spread the group.
            var point = position.Generate(player, location);
            // A fixed position is used exactly as given, while any other is passed through
            // NpcSpawn.Snap first. A behaviour id that is not found yields null instead of an
            // exception.
            location.SpawnNpcModel(
                avatar,
                position.IsPositionFixed ? point : NpcSpawn.Snap(point, avatar, "SpawnAvatar:event"),
                rotation,
                player,
                parties: parties,
                triggerAssociations: triggers,
                behaviour: player.References.Behaviours.GetValueOrDefault(behaviour),
                reward: reward,
                rewardArguments: arguments,
                initPosition: true,
                blackboard: bb
            );
        }
    }
}

/// <summary>Starts a location action of the player's character.</summary>
public sealed class CreateLocationEntityActionLocationEventActionDescription(DataNode node)
    : LocationEventActionDescription(node)
{
    [DslField(type: "location_actions", Required = true)]
    readonly string action = node.GetString("action");

    /// <summary>Position that the character turns to first; may be empty.</summary>
    readonly List<float> lookAt = node.GetFloatList("look_at");

    public override void Make(Player player, LocationModel location, IArguments arguments)
    {
        // An empty list leaves the character facing as it is. Turning comes before the action is
        // added, so the action is created with the new facing.
        if (lookAt.Count > 0)
            player.Character.Face(lookAt.GetVector3());
        location.BattleContext.AddAction(action, player.Character);
    }
}

sealed class LocationEventActionTypes : TypeTable<LocationEventActionDescription>
{
    public LocationEventActionTypes()
    {
        // The empty name is registered too, so an action with an empty type does nothing instead
        // of being unknown.
        Add<EmptyLocationEventActionDescription>("", "empty");
        Add<ExternalLocationEventActionDescription>("external");
        Add<CompositeLocationEventActionDescription>("composite");
        Add<RandomCompositeLocationEventActionDescription>("random_composite");
        Add<PlayerRewardLocationEventActionDescription>("player_reward");
        Add<PlayerCharacterRewardLocationEventActionDescription>("player_character_reward");
        Add<LocationRewardLocationEventActionDescription>("location_reward");
        Add<RequirementLocationEventActionDescription>("requirement_action");
        Add<RequirementElseLocationEventActionDescription>("requirement_else_action");
        Add<ProbabilityLocationEventActionDescription>("probability");
        Add<SpawnAvatarLocationEventActionDescription>("spawn_avatar");
        Add<CreateLocationEntityActionLocationEventActionDescription>("create_location_entity_action");
    }
}
