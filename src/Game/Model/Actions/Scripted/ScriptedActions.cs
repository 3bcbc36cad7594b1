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

public sealed class SetTriggerLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    public string TriggerId { get; } = node.GetString("trigger_id");

    public bool State { get; } = node.GetBool("state");
}

public sealed class SetTriggerLocationAction(
    SetTriggerLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<SetTriggerLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        Context.LocationModel.SetTrigger(Description.TriggerId, Description.State);
        Complete();
    }
}

public sealed class ActivateTriggerComponentLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "location_object_component_slots")]
    public string ComponentId { get; } = node.GetString("component_id");
}

public sealed class ActivateTriggerComponentLocationAction(
    ActivateTriggerComponentLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    LocationObjectModel target
) : LocationObjectAction<ActivateTriggerComponentLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        var model = (LocationObjectModel)Target!;
        var component = (ITriggerComponent)model.Description.GetComponent(Description.ComponentId);
        component.SetTrigger(Context.LocationModel, model, true);
        Complete();
    }
}

public sealed class AddOwnerPointOfInterestLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    public string PointId { get; } = node.GetString("point_id");
}

/// <summary>Stores the owner's position as a named point of the location.</summary>
public sealed class AddOwnerPointOfInterestLocationAction(
    AddOwnerPointOfInterestLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<AddOwnerPointOfInterestLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        Context.LocationModel.AddPointOfInterest(Description.PointId, Owner.GetPosition());
        Complete();
    }
}

/// <summary>Asks a bunker's doorkeeper to open the hard-mode door.</summary>
public sealed class NpcBunkerLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    protected override void OnInit()
    {
        FaceTarget();
        Context.References.Actions["bunker_a_hardmode_door"].TryMake(Context.Player, Context.CreateArguments());
    }

    protected override void OnStart() => Complete();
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
        Deactivate(StateIds.Stealth);
        base.OnStart();
    }

    protected override void Completed()
    {
        base.Completed();
        var position =
            Character.Position + Vector3.Transform(Description.PlaceOffset, Angles.ToRotation(Character.Rotation));
        var arguments = CreateRuleArguments();
        (arguments["x"], arguments["y"], arguments["z"]) = ((double)position.X, (double)position.Y, (double)position.Z);
        Context.References.Actions[Description.CompleteActionId].TryMake(Context.Player, arguments);
    }
}

/// <summary>Removes the target after a delay, unless it is already gone.</summary>
public sealed class RemoveTargetLocationObjectLocationAction(
    DelayLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    LocationObjectModel target
) : DelayLocationAction<DelayLocationActionDescription>(description, context, owner, target)
{
    protected override void Completed()
    {
        var objects = Context.LocationModel.LocationObjects;
        if (objects.TryGetIndex((LocationObjectModel)Target!, out var index))
            objects.RemoveItem(index);
        base.Completed();
    }
}

sealed class ScriptedActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public ScriptedActionTypes()
    {
        Add<ActionLocationAction>("action");
        Add<RewardLocationAction>("reward");
        Add<SetTriggerLocationAction>("set_trigger");
        Add<ActivateTriggerComponentLocationAction>("activate_trigger_component");
        Add<AddOwnerPointOfInterestLocationAction>("add_owner_point_of_interest");
        Add<NpcBunkerLocationAction>("npc_bunker");
        Add<PlaceItemLocationAction>("place_item");
        Add<RemoveTargetLocationObjectLocationAction>("remove_target_location_object");
    }
}
