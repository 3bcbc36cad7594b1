using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Shop.Boxes;

[DslEntityScope(EntityScope.Player)]
[DslRequiresArgument("reward_index")]
public sealed class DotaGachaOpeningsWithoutAdditionalRewardAmount(DataNode node) : Amount(node)
{
    [DslField(type: "shop_dota_gachas")]
    readonly string gacha = node.GetString("gacha");

    public override double Generate(IEntity entity, IArguments arguments) =>
        ShopDotaGachas.Of(entity, gacha).NumOpeningsWithoutAdditionalReward((int)arguments.GetDouble("reward_index"));
}

/// <summary>Passes if the additional reward came up in the last throw.</summary>
[DslEntityScope(EntityScope.Player)]
[DslRequiresArgument("reward_index")]
public sealed class DotaGachaAdditionalRewardGeneratedRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "shop_dota_gachas")]
    readonly string gacha = node.GetString("gacha");

    public override bool Check(IEntity entity, IArguments arguments) =>
        ShopDotaGachas.Of(entity, gacha).IsAdditionalRewardGenerated((int)arguments.GetDouble("reward_index"));
}

/// <summary>Resets the pity counters.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class DotaGachaDropRewardsHistoryReward(DataNode node) : Reward(node)
{
    [DslField(type: "shop_dota_gachas")]
    readonly string gacha = node.GetString("gacha");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        ShopDotaGachas.Of(entity, gacha).DropOpeningsAdditionalRewards();
        return EmptyResult();
    }
}
