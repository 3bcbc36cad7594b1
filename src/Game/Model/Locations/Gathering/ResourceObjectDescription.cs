using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations.Gathering;

/// <summary>A gatherable resource, such as a tree.</summary>
public sealed class ResourceObjectDescription(string id, DataNode node) : Description(id)
{
    /// <summary>The number of gathering hits until it is depleted.</summary>
    public int Health { get; } = node.GetInt("health");

    /// <summary>Approach radius in metres.</summary>
    public float Radius { get; } = node.GetFloat("radius");

    /// <summary>Awarded to the character that depletes it.</summary>
    public IReward CharacterGatheringReward { get; } = node.TryGetDescription<IReward>("character_gathering_reward");

    /// <summary>Awarded to the player for every gathering hit.</summary>
    public IReward GatheringReward { get; } = node.TryGetDescription<IReward>("gathering_reward");

    public IToolFinder ToolFinder { get; } = node.GetDescription<IToolFinder>("tool_finder");

    /// <summary>Must pass to gather; typically checks for free inventory space.</summary>
    public IRequirement InventoryRequirement { get; } = node.GetDescription<IRequirement>("inventory_requirement");
}

/// <summary>Placement and presentation of a resource object. Vector2 values are min/max ranges.</summary>
public sealed class ResourceObjectView(string id, DataNode node) : Description(id)
{
    /// <summary>Each instance picks one template.</summary>
    [DslField("prefabs", "templates")]
    public List<string> Templates { get; } = node.GetStringList("prefabs");

    [DslField("scale", Required = true)]
    public Vector2 Scale { get; } = node.GetFloatList("scale").GetVector2();

    /// <summary>Yaw in degrees.</summary>
    [DslField("rotation", Required = true)]
    public Vector2 Rotation { get; } = node.GetFloatList("rotation").GetVector2();

    /// <summary>Offset from the generated position in metres.</summary>
    [DslField("translate", Required = true)]
    public Vector2 Translate { get; } = node.GetFloatList("translate").GetVector2();

    /// <summary>Places the object in the location's zone A.</summary>
    [DslField("set_zone_a")]
    public bool SetZoneA { get; } = node.GetBool("set_zone_a");

    /// <summary>Played on depletion.</summary>
    [DslField("disolve_sound", "audio_views")]
    public string DissolveSound { get; } = node.GetString("disolve_sound");

    [DslField(type: "sprites")]
    public string UseIcon { get; } = node.GetString("use_icon");
}
