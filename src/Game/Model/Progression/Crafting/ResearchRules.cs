using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.Crafting;

/// <summary>Met if the player has learned the research.</summary>
public sealed class ResearchRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "researches")]
    readonly string research = node.GetString("research");

    public Research GetResearch(IEntity entity) => entity.Researches().ResearchDictionary[research];

    public override bool Check(IEntity entity, IArguments arguments) => GetResearch(entity).IsBought;
}

public sealed class ResearchRequirementObserver(IEntity player, ResearchRequirement requirement)
    : RequirementObserver<ResearchRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        var research = Requirement.GetResearch(Player);
        research.OnBuy += OnBuy;
        research.OnClear += OnClear;
        return () =>
        {
            research.OnBuy -= OnBuy;
            research.OnClear -= OnClear;
        };
    }

    void OnBuy(Research bought) => Notify(true);

    void OnClear(Research cleared) => Notify(false);
}

/// <summary>Unlearns and refunds all of the player's researches except the starting ones.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class ClearRecipesReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Researches().ClearAll();
        return EmptyResult();
    }
}

sealed class ResearchRequirementTypes : TypeTable<IRequirement>
{
    public ResearchRequirementTypes() => Add<ResearchRequirement>("research");
}

sealed class ResearchObserverTypes : TypeTable<IRequirementObserver>
{
    public ResearchObserverTypes() => Add<ResearchRequirementObserver>("research");
}

sealed class ResearchRewardTypes : TypeTable<IReward>
{
    public ResearchRewardTypes() => Add<ClearRecipesReward>("clear_recipes");
}
