using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Unused;

/// <summary>A display-only cell: an item and the amount of a resource that it converts to.</summary>
public sealed class RefillRewardCellController : ControllerBase
{
    public Image Icon { get; set; } = null!;

    public CustomText Amount { get; set; } = null!;

    public ItemTooltipTrigger? Tooltip { get; set; }

    public void Init(string stackId, int convertedAmount)
    {
        Icon.Sprite = ItemIcons.Of(stackId);
        Amount.Text = $"{convertedAmount}";
        Icon.Enabled = Amount.Enabled = true;
        Tooltip?.ItemId = stackId;
        CallInited();
    }

    protected override void OnDispose()
    {
        Icon.Enabled = Amount.Enabled = false;
        Tooltip?.ItemId = null;
    }
}
