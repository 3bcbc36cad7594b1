using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Crafting;

/// <summary>Something that a player can learn to make.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class ResearchDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Whoever passes it when he begins to play knows it from home, and never forgets it.</summary>
    public IRequirement StartRequirement { get; } = node.GetDescription<IRequirement>("start_requirement");

    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    /// <summary>For whoever shows what level it takes; <see cref="Requirement"/> decides.</summary>
    public IRequirement LevelRequirement { get; } = node.GetDescription<IRequirement>("level_requirement");

    public IPrice Price { get; } = node.GetDescription<IPrice>("price");

    /// <summary>What the player gets back when he forgets it.</summary>
    public IReward ClearReward { get; } = node.GetDescription<IReward>("clear_reward");

    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");

    /// <summary>It is a secret until something tells the player of it.</summary>
    [DslField("discover")]
    public bool NeedDiscover { get; } = node.GetBool("discover");

    /// <summary>Between these two times alone it is shown; always, when the first is negative.</summary>
    public int StartShowTs { get; } = node.GetInt("start_show_ts", -1);

    public int EndShowTs { get; } = node.GetInt("end_show_ts", -1);

    public bool IsWithinShowWindow(ITsNow clock) => StartShowTs < 0 || clock.Now > StartShowTs && clock.Now < EndShowTs;
}
