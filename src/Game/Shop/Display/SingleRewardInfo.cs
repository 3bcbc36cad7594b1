using System.Globalization;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Shop.Display;

/// <summary>One row of a reward preview or result. The name and description are terms.</summary>
/// <param name="AmountFormat">"time", "empty", or anything else for a plain number.</param>
public sealed record SingleRewardInfo(
    string Id,
    string SpriteId,
    double Amount,
    string Name,
    string Description = "",
    string Material = "",
    bool ShowAmount = true,
    string AmountFormat = ""
)
{
    /// <summary>Stands for a part of a composite reward that gave nothing.</summary>
    public static readonly SingleRewardInfo Blank = new("", "", 0, "");

    /// <summary>Set for weapons only.</summary>
    public IInventoryStack? InventoryStack { get; init; }

    public bool HidePoints { get; init; }

    /// <summary>Set in a preview if the player has to fetch it from the inbox.</summary>
    public bool IsInInbox { get; init; }

    public string GetFormattedAmount() =>
        AmountFormat switch
        {
            "time" => TextHelper.ParsTime(Amount),
            "empty" => "",
            _ => Amount.ToString(CultureInfo.InvariantCulture),
        };
}

public static class RewardInfoUtility
{
    /// <summary>Sums the rows of each id, in order of first appearance.</summary>
    public static List<SingleRewardInfo> MergeRewardsInList(IEnumerable<SingleRewardInfo> rows) =>
        [
            .. rows.GroupBy(
                row => row.Id,
                (_, same) =>
                    same.First() with
                    {
                        Amount = same.Sum(row => row.Amount),
                        InventoryStack = null,
                        HidePoints = false,
                    }
            ),
        ];
}
