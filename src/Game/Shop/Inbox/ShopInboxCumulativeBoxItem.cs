using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Boxes;

namespace Emberhold.Game.Shop.Inbox;

/// <summary>Holds the rewards that a cumulative box had collected when it was bought.</summary>
public sealed class ShopInboxCumulativeBoxItem : ShopInboxGachaItem
{
    SavedField<OrderedDictionary<string, List<int>>> boxRewards = null!;

    public List<IReward> Rewards(Player player) => Box(player).Description.GetRewards(boxRewards.Value);

    protected internal override void Init(Player player) => boxRewards.Value = Box(player).TransferRewards();

    protected internal override void Take(Player player)
    {
        foreach (var (stage, indexes) in boxRewards.Value)
            while (indexes.Count > 0)
            {
                Box(player).Description.RewardStages[stage].RewardsGenerator.Rewards[indexes[0]].Award(player);
                indexes.RemoveAt(0);
            }
        Count--;
    }

    protected override void OnLoad() => boxRewards = Saved.IntListMap("box_rewards");

    ShopCumulativeBox Box(Player player) => player.ShopCumulativeBoxes[Description.StackId];
}
