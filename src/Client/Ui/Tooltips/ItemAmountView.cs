/*
 * Fills an icon, a count and a tooltip trigger from one stack id; setting the trigger's id also
 * renews a tooltip that it is showing at that moment.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Tooltips;

/// <summary>An item's icon with a count and a tooltip.</summary>
public sealed class ItemAmountView : Component
{
    public Image Icon { get; set; } = null!;

    public CustomText CountLabel { get; set; } = null!;

    public ItemTooltipTrigger Tooltip { get; set; } = null!;

    public void Show(string stackId, int amount) =>
        (Icon.Sprite, CountLabel.Text, Tooltip.ItemId) = (ItemIcons.Of(stackId), $"{amount}", stackId);
}
