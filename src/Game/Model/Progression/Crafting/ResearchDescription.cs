using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.Crafting;

/// <summary>A crafting skill that the player can learn.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class ResearchDescription(string id, DataNode node) : Description(id)
{
    /// <summary>While met, the research cannot be unlearned. New players who meet it have learned it from the start.</summary>
    public IRequirement StartRequirement { get; } = node.GetDescription<IRequirement>("start_requirement");

    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    /// <summary>For display only; <see cref="Requirement"/> is what is enforced.</summary>
    public IRequirement LevelRequirement { get; } = node.GetDescription<IRequirement>("level_requirement");

    public IPrice Price { get; } = node.GetDescription<IPrice>("price");

    /// <summary>Refund awarded when the research is unlearned.</summary>
    public IReward ClearReward { get; } = node.GetDescription<IReward>("clear_reward");

    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");

    /// <summary>True if the research is hidden until discovered.</summary>
    [DslField("discover")]
    public bool NeedDiscover { get; } = node.GetBool("discover");

    /// <summary>Start of the time window in which the research is shown; negative means always shown.</summary>
    public int StartShowTs { get; } = node.GetInt("start_show_ts", -1);

    public int EndShowTs { get; } = node.GetInt("end_show_ts", -1);

    public bool IsWithinShowWindow(ITsNow clock) => StartShowTs < 0 || clock.Now > StartShowTs && clock.Now < EndShowTs;
}
