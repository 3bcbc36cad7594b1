using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Rules;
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

    /// <summary>The items that gathering it may give, the main one first.</summary>
    public IEnumerable<string> Products => ProductsOf(CharacterGatheringReward);

    /// <summary>Awarded to the player for every gathering hit.</summary>
    public IReward GatheringReward { get; } = node.TryGetDescription<IReward>("gathering_reward");

    public IToolFinder ToolFinder { get; } = node.GetDescription<IToolFinder>("tool_finder");

    /// <summary>Must pass to gather; typically checks for free inventory space.</summary>
    public IRequirement InventoryRequirement { get; } = node.GetDescription<IRequirement>("inventory_requirement");

    static IEnumerable<string> ProductsOf(IReward reward) =>
        reward switch
        {
            CompositeReward composite => composite.Rewards.SelectMany(ProductsOf),
            ProbabilityReward chance => ProductsOf(chance.Reward),
            StackReward stack => [stack.StackId],
            _ => [],
        };
}

public sealed class ResourceObjectView(string id, DataNode node) : ScatteredObjectView(id, node)
{
    /// <summary>Played on depletion.</summary>
    [DslField("disolve_sound", "audio_views")]
    public string DissolveSound { get; } = node.GetString("disolve_sound");

    /// <summary>The item named in the "tool needed" hint; empty to name any suitable one.</summary>
    [DslField(type: "inventory_stacks")]
    public string Tool { get; } = node.GetString("tool");
}
