/*
 * Lets location actions run configured game rules for the player: an action made at once, a reward
 * given after a delay, and an action made at the spot where a character puts an item down. The
 * delayed ones do their work in Completed rather than in an update, so it also happens when the
 * delay is cut short. ScriptedActionTypes ties each class to its type key in the data.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Actions.Scripted;

public sealed class ActionLocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "actions", Required = true)]
    public string ActionId { get; } = node.GetString("action_id");
}

/// <summary>Makes a configured action for the player if its requirement and price allow.</summary>
public sealed class ActionLocationAction(
    ActionLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<ActionLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        // The result of TryMake is ignored: the location action completes whether or not the
        // player's action was made.
        Context.References.Actions[Description.ActionId].TryMake(Context.Player, CreateRuleArguments());
        Complete();
    }
}

public sealed class RewardActionDescription(string id, DataNode node) : DelayLocationActionDescription(id, node)
{
    [DslEntityScope(EntityScope.Player)]
    [DslGivesArgument("player", "location", "character", "location_object")]
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");
}

/// <summary>Awards the player after a delay, or earlier if the action is cut short.</summary>
public sealed class RewardLocationAction(
    RewardActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : DelayLocationAction<RewardActionDescription>(description, context, owner, target)
{
    protected override void Completed()
    {
        // The base class must finish its own completion even if the reward throws; the exception
        // still reaches the caller afterwards.
        try
        {
            Description.Reward.Award(Context.Player, CreateRuleArguments());
        }
        finally
        {
            base.Completed();
        }
    }
}

public sealed class PlaceItemLocationActionDescription(string id, DataNode node)
    : DelayLocationActionDescription(id, node)
{
    /// <summary>Made for the player with the position in the arguments "x", "y" and "z".</summary>
    [DslField("complete_action", "actions", Required = true)]
    public string CompleteActionId { get; } = node.GetString("complete_action");

    /// <summary>In the character's local space.</summary>
    public Vector3 PlaceOffset { get; } = node.GetFloatList("place_offset").GetVector3();
}

/// <summary>Puts an item down after a delay, or earlier if the action is cut short, so the item is never lost.</summary>
public sealed class PlaceItemLocationAction(
    PlaceItemLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : DelayLocationAction<PlaceItemLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        // Stealth ends when the placing begins, and Completed does not turn it back on.
        Deactivate(StateIds.Stealth);
        base.OnStart();
    }

    protected override void Completed()
    {
        // Runs first, so the delay's own completion is already done if making the action fails.
        base.Completed();
        // The offset turns with the character before it is added. At (10, 0, 5) with an offset of
        // (0, 0, 1), an unrotated character places at (10, 0, 6).
        var position =
            Character.Position + Vector3.Transform(Description.PlaceOffset, Angles.ToRotation(Character.Rotation));
        // The position is added to the usual rule arguments, so the action's rules can read both.
        // The keys must match the names those rules use.
        var arguments = CreateRuleArguments();
        (arguments["x"], arguments["y"], arguments["z"]) = ((double)position.X, (double)position.Y, (double)position.Z);
        Context.References.Actions[Description.CompleteActionId].TryMake(Context.Player, arguments);
    }
}

sealed class ScriptedActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public ScriptedActionTypes()
    {
        Add<ActionLocationAction>("action");
        Add<RewardLocationAction>("reward");
        Add<PlaceItemLocationAction>("place_item");
    }
}
