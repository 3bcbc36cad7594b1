/*
 * Registers the shop's rewards, requirements and amounts under text keys, with one type table per
 * rule interface, each filled in its constructor.
 */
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
        // Both keys lead to the same class, so data written with either name yields the same
        // reward type; keep both while data uses them.
        Add<ShopInboxReward>("shop_inbox", "weapon_stack_shop_inbox");
        Add<GrantOfferReward>("grant_offer");
        Add<ClaimOfferReward>("claim_offer");
        Add<SubscriptionReward>("subscription");
    }
}

sealed class ShopRequirementTypes : TypeTable<IRequirement>
{
    public ShopRequirementTypes()
    {
        Add<InboxItemExistsRequirement>("inbox_item_exists");
        Add<OfferGrantedRequirement>("offer_granted");
    }
}

sealed class ShopAmountTypes : TypeTable<IAmount>
{
    public ShopAmountTypes()
    {
        Add<DotaGachaOpeningsWithoutAdditionalRewardAmount>("dota_gacha_openings_without_additional_reward");
    }
}
