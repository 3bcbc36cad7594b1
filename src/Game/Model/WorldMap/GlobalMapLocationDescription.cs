using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>A destination on the world map, with one or more levels.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class GlobalMapLocationDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Named conditions for the location to be available.</summary>
    public GlobalMapLocationRequirementsDescription Requirements { get; } = ReadRequirements(id, node);

    public IRequirement WalkRequirement { get; } = node.TryGetDescription<IRequirement>("walk_requirement");

    public IRequirement RunRequirement { get; } = node.TryGetDescription<IRequirement>("run_requirement");

    /// <summary>Defaults to the run requirement.</summary>
    public IRequirement RideRequirement { get; } =
        node.TryGetDescription<IRequirement>(
            node.TryGetNode("ride_requirement").Count > 0 ? "ride_requirement" : "run_requirement"
        );

    public IReward StartWalkPlayerReward { get; } = node.TryGetDescription<IReward>("start_walk_player_reward");

    public IReward EnterReward { get; } = node.TryGetDescription<IReward>("enter_reward");

    public IReward LeaveReward { get; } = node.TryGetDescription<IReward>("leave_reward");

    /// <summary>Awarded to the level that becomes the current location.</summary>
    [DslEntityScope(EntityScope.Location)]
    [DslGivesArgument("player", "character", "current_location", "last_visited_location")]
    public IReward EnterLocationReward { get; } = node.TryGetDescription<IReward>("enter_location_reward");

    /// <summary>Awarded to the level that stops being the current location.</summary>
    [DslEntityScope(EntityScope.Location)]
    [DslGivesArgument("player", "character")]
    public IReward LeaveLocationReward { get; } = node.TryGetDescription<IReward>("leave_location_reward");

    /// <summary>Awarded when a level is built from supplied data instead of being generated.</summary>
    public IReward LocationLoadedReward { get; } = node.TryGetDescription<IReward>("location_loaded_reward");

    /// <summary>Location ids of its levels; the first is the default.</summary>
    [DslField(type: "locations")]
    public List<string> Levels { get; } = node.GetStringList("levels");

    /// <summary>Level indexes by name.</summary>
    public OrderedDictionary<string, int> LevelAssociations { get; } = node.TryGetIntDictionary("level_associations");

    /// <summary>Accepted in data; no rule reads it.</summary>
    public List<DataNode> DamageLocation { get; } = node.GetNodeList("damage_location");

    /// <summary>Id of the code lock that guards it, or empty.</summary>
    public string CodeLocation { get; } = node.GetString("code_location");

    /// <summary>Its levels are kept when a map event is placed on it.</summary>
    public bool IsSiege { get; } = node.GetBool("is_siege");

    public string EnterAction { get; } = node.GetString("enter_action", "default");

    [DslField(type: "rewards")]
    public string BeforeEnterRewardId { get; } = node.GetString("before_enter_reward_id");

    [DslField(type: "amounts")]
    public string RandomLevelAmountId { get; } = node.GetString("random_level_amount_id");

    [DslField(type: "content_view")]
    public string NotifyContentId { get; } = node.GetString("notify_content_id");

    /// <summary>Map point of a fixed location.</summary>
    public int PointId { get; } = node.GetInt("point_id");

    /// <summary>It exists only while a map event is placed on it, at the point drawn for that event.</summary>
    public bool IsEvent => Type == "event";

    /// <summary>It has a fixed point, but exists only while a map event is placed on it.</summary>
    public bool IsRaid => Type == "start_raid";

    static GlobalMapLocationRequirementsDescription ReadRequirements(string id, DataNode node)
    {
        try
        {
            return new(node.TryGetNode("requirements"));
        }
        catch
        {
            Log.Debug($"id = {id}");
            throw;
        }
    }
}

/// <summary>Requirements by name, checked in data order.</summary>
public sealed class GlobalMapLocationRequirementsDescription : OrderedDictionary<string, IRequirement>
{
    public const string Available = "available";

    public GlobalMapLocationRequirementsDescription(DataNode node)
    {
        foreach (var (name, _) in node)
            Add(name, node.GetDescription<IRequirement>(name));
    }

    public bool Check(IEntity entity, IArguments arguments) => Check(entity, arguments, out _);

    /// <param name="reason">Name of the first failing requirement, or <see cref="Available"/>.</param>
    public bool Check(IEntity entity, IArguments arguments, out string reason)
    {
        foreach (var (name, requirement) in this)
            if (!requirement.Check(entity, arguments))
            {
                reason = name;
                return false;
            }
        reason = Available;
        return true;
    }
}

sealed class GlobalMapLocationTypes : TypeTable<GlobalMapLocationDescription>
{
    public GlobalMapLocationTypes() => Add<GlobalMapLocationDescription>("", "location", "event", "start_raid");
}
