/*
 * Exposes a gacha's pity counter to the static data: the player's gacha is found by its configured
 * id and asked for the count of one additional reward.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Shop.Boxes;

[DslEntityScope(EntityScope.Player)]
[DslRequiresArgument("reward_index")]
public sealed class DotaGachaOpeningsWithoutAdditionalRewardAmount(DataNode node) : Amount(node)
{
    [DslField(type: "shop_dota_gachas")]
    readonly string gacha = node.GetString("gacha");

    /// <summary>
    /// The argument picks the counter, so an index outside the counters throws.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) =>
        ShopDotaGachas
            .Of(entity, gacha)
            .NumOpeningsWithoutAdditionalReward(arguments.GetDouble("reward_index").ToInt());
}
