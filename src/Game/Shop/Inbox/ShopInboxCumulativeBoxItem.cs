using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Boxes;

namespace Emberhold.Game.Shop.Inbox;

/// <summary>Holds the rewards that a cumulative box had collected when it was bought.</summary>
public sealed class ShopInboxCumulativeBoxItem(
    DataNode node,
    ShopInboxItemGroupDescription group,
    ShopInboxItemDescription description
) : ShopInboxGachaItem(node, group, description)
{
    OrderedDictionary<string, List<int>> boxRewards = node.TryGetNode("box_rewards")
        .ToMap((stages, key) => stages.GetIntList(key));

    public List<IReward> Rewards(Player player) => Box(player).Description.GetRewards(boxRewards);

    protected internal override void Init(Player player) => boxRewards = Box(player).TransferRewards();

    protected internal override void Take(Player player)
    {
        foreach (var (stage, indexes) in boxRewards)
            while (indexes.Count > 0)
            {
                Box(player).Description.RewardStages[stage].RewardsGenerator.Rewards[indexes[0]].Award(player);
                indexes.RemoveAt(0);
            }
        Count--;
    }

    protected override void AddState(DataNode saved) => saved["box_rewards"] = boxRewards.ToNode();

    ShopCumulativeBox Box(Player player) => player.ShopCumulativeBoxes[Description.StackId];
}
