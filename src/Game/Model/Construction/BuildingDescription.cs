using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction;

/// <summary>The data shared by all furniture kinds and by the grades of floors and walls.</summary>
public abstract class BuildingDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Furniture kinds with the same tag count together against the build limit.</summary>
    public string CountTag { get; } = node.GetString("count_tag", id);

    public int Health { get; } = node.GetInt("health");

    public float Radius { get; } = node.GetFloat("radius", 1);

    /// <summary>Paid when the structure is built or reaches this grade.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IPrice BuildPrice { get; } = node.TryGetDescription<IPrice>("build_price");

    [DslEntityScope(EntityScope.Player)]
    public IRequirement BuildRequirement { get; } = node.TryGetDescription<IRequirement>("build_requirement");

    /// <summary>Checked before furniture is picked up; typically asks for room in the bag.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IRequirement RemoveRequirement { get; } = node.TryGetDescription<IRequirement>("remove_requirement");

    /// <summary>Checked before a broken wall is taken apart.</summary>
    [DslEntityScope(EntityScope.Player), DslGivesArgument("location")]
    public IRequirement DisassembleRequirement { get; } =
        node.TryGetDescription<IRequirement>("disassemble_requirement");

    [DslEntityScope(EntityScope.Player)]
    public IReward BuildReward { get; } = node.TryGetDescription<IReward>("build_reward");

    /// <summary>Awarded to the structure when it breaks, and again at each load while it is broken.</summary>
    [DslEntityScope(EntityScope.External), DslGivesArgument("player", "location")]
    public IReward BrokeReward { get; } = node.TryGetDescription<IReward>("broke_reward");

    /// <summary>Awarded to the player when the structure is picked up or taken apart.</summary>
    [DslEntityScope(EntityScope.Player), DslGivesArgument("building", "location")]
    public IReward RemoveReward { get; } = node.TryGetDescription<IReward>("remove_reward");

    /// <summary>Awarded to the structure when the player's own attack breaks it.</summary>
    [DslEntityScope(EntityScope.External), DslGivesArgument("player", "location")]
    public IReward SiegeReward { get; } = node.TryGetDescription<IReward>("siege_reward");

    /// <summary>The items that can break the structure, with the durability that one hit costs them.</summary>
    [DslField(type: "inventory_stacks")]
    public OrderedDictionary<string, int> DestructTools { get; } = DestructToolSearch.Read(node);

    /// <summary>Seconds added to the hit time (X) and the end time (Y) of a siege action, by tool.</summary>
    [DslField(type: "inventory_stacks")]
    public OrderedDictionary<string, Vector2> SiegeTimeOffsets { get; } =
        node.TryGetNode("siege_time_offsets").ToMap(static (offsets, tool) => offsets.GetFloatList(tool).GetVector2());
}

/// <summary>One grade of a floor or wall.</summary>
public sealed class GradeDescription(string id, DataNode node) : BuildingDescription(id, node)
{
    /// <summary>The level (grade index + 1) that a floor beside a wall of this grade must have; 0 allows bare ground.</summary>
    public int FoundationLevelRequirement { get; } = node.GetInt("foundation_level_requirement");
}

/// <summary>A kind of floor or wall: its grades in upgrade order.</summary>
public sealed class GradeableBuildingDescription(string id, DataNode node, Descriptions<GradeDescription> grades)
    : Description(id)
{
    [DslField(Required = true)]
    public IReadOnlyList<GradeDescription> Grades { get; } =
        node.GetStringList("grades").ConvertAll(grade => grades[grade]);

    [DslEntityScope(EntityScope.Player)]
    public IRequirement GradeUpRequirement { get; } = node.TryGetDescription<IRequirement>("grade_up_requirement");
}
