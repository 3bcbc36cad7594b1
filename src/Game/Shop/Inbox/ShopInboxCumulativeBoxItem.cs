using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Boxes;

namespace Emberhold.Game.Shop.Inbox;

/// <summary>Holds the rewards that a cumulative box had collected when it was bought.</summary>
public sealed class ShopInboxCumulativeBoxItem : ShopInboxGachaItem
{
    SavedField<OrderedDictionary<string, List<int>>> boxRewards = null!;

    public List<IReward> Rewards(Player player) => Box(player).Description.GetRewards(Contents(player));

    protected internal override void Init(Player player) => Contents(player);

    protected internal override void Take(Player player)
    {
        foreach (var (stage, indexes) in Contents(player))
            while (indexes.Count > 0)
            {
                Box(player).Description.RewardStages[stage].RewardsGenerator.Rewards[indexes[0]].Award(player);
                indexes.RemoveAt(0);
            }
        // The next one of a stack is filled anew.
        boxRewards.Value = [];
        Count--;
    }

    protected override void OnLoad() => boxRewards = Saved.IntListMap("box_rewards");

    /// <summary>Filled on first use: an entry that was received while the box was unknown holds nothing yet.</summary>
    OrderedDictionary<string, List<int>> Contents(Player player)
    {
        if (boxRewards.Value.Count == 0)
            boxRewards.Value = Box(player).TransferRewards();
        return boxRewards.Value;
    }

    ShopCumulativeBox Box(Player player) => player.ShopCumulativeBoxes[Description.StackId];
}
