using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Shop.Boxes;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Offers;
using Emberhold.Game.Shop.Payments;

namespace Emberhold.Game.Shop;

sealed class ShopRewardTypes : TypeTable<IReward>
{
    public ShopRewardTypes()
    {
        Add<ShopInboxReward>("shop_inbox", "weapon_stack_shop_inbox");
        Add<RemoveInboxItemReward>("remove_inbox_item");
        Add<GrantOfferReward>("grant_offer");
        Add<ClaimOfferReward>("claim_offer");
        Add<SubscriptionReward>("subscription");
        Add<DotaGachaDropRewardsHistoryReward>("dota_gacha_drop_rewards_history");
    }
}

sealed class ShopRequirementTypes : TypeTable<IRequirement>
{
    public ShopRequirementTypes()
    {
        Add<InboxItemExistsRequirement>("inbox_item_exists");
        Add<ShopInboxItemRequirement>("shop_inbox_item");
        Add<OfferGrantedRequirement>("offer_granted");
        Add<DotaGachaAdditionalRewardGeneratedRequirement>("dota_gacha_additional_reward_generated");
    }
}

sealed class ShopAmountTypes : TypeTable<IAmount>
{
    public ShopAmountTypes()
    {
        Add<InboxItemStartTsAmount>("inbox_item_start_ts");
        Add<InboxItemExpiredTsAmount>("inbox_item_expired_ts");
        Add<ShopCumulativeBoxCurrentStageAmount>("shop_cumulative_box_current_stage");
        Add<DotaGachaOpeningsWithoutAdditionalRewardAmount>("dota_gacha_openings_without_additional_reward");
    }
}
