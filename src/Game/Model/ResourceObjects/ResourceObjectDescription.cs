using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Tools;

namespace Emberhold.Game.Model.ResourceObjects;

/// <summary>Something that gives its yield bit by bit, such as a tree.</summary>
public sealed class ResourceObjectDescription(string id, DataNode node) : Description(id)
{
    /// <summary>How often somebody has to work on it until it is used up.</summary>
    public int Health { get; } = node.GetInt("health");

    /// <summary>How near somebody can come to it.</summary>
    public float Radius { get; } = node.GetFloat("radius");

    /// <summary>For the character who uses it up.</summary>
    public IReward CharacterGatheringReward { get; } = node.TryGetDescription<IReward>("character_gathering_reward");

    /// <summary>For the player, each time that he works on it.</summary>
    public IReward GatheringReward { get; } = node.TryGetDescription<IReward>("gathering_reward");

    public IToolFinder ToolFinder { get; } = node.GetDescription<IToolFinder>("tool_finder");

    /// <summary>Such as room for the yield.</summary>
    public IRequirement InventoryRequirement { get; } = node.GetDescription<IRequirement>("inventory_requirement");
}

/// <summary>How a resource object stands in its location. Each has two numbers, the least and the most.</summary>
public sealed class ResourceObjectView(string id, DataNode node) : Description(id)
{
    /// <summary>Each object is one of these.</summary>
    [DslField("prefabs", "templates")]
    public List<string> Templates { get; } = node.GetStringList("prefabs");

    [DslField("scale", Required = true)]
    public Vector2 Scale { get; } = node.GetFloatList("scale").GetVector2();

    /// <summary>In degrees about the vertical.</summary>
    [DslField("rotation", Required = true)]
    public Vector2 Rotation { get; } = node.GetFloatList("rotation").GetVector2();

    /// <summary>Metres from the place that was found for it.</summary>
    [DslField("translate", Required = true)]
    public Vector2 Translate { get; } = node.GetFloatList("translate").GetVector2();

    /// <summary>It stands in the first zone of the location.</summary>
    [DslField("set_zone_a")]
    public bool SetZoneA { get; } = node.GetBool("set_zone_a");

    /// <summary>When it is used up.</summary>
    [DslField("disolve_sound", "audio_views")]
    public string DissolveSound { get; } = node.GetString("disolve_sound");

    [DslField(type: "sprites")]
    public string UseIcon { get; } = node.GetString("use_icon");
}
