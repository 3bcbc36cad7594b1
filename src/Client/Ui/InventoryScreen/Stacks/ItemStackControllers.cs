using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Client.Ui.InventoryScreen.Stacks;

/// <summary>Shows only the icon.</summary>
public sealed class SingleStackController(
    GameManager manager,
    InventoryViewModel viewModel,
    InventoryCellContainer container,
    IInventoryStack stack
) : StackControllerBase<IInventoryStack>(manager, viewModel, container, stack);

/// <summary>Adds the amount.</summary>
public sealed class LimitedStackController(
    GameManager manager,
    InventoryViewModel viewModel,
    InventoryCellContainer container,
    LimitedInventoryStack stack
) : StackControllerBase<LimitedInventoryStack>(manager, viewModel, container, stack)
{
    protected override void Refresh()
    {
        Container.CountLabel.Text = $"{Stack.GetAmount()}";
        Container.CountLabel.Object.Active = IsEnabled && Stack.GetAmount() >= 1;
    }
}

/// <summary>Adds the durability gauge.</summary>
public sealed class DurabilityStackController(
    GameManager manager,
    InventoryViewModel viewModel,
    InventoryCellContainer container,
    IDurabilityInventoryStack stack
) : StackControllerBase<IDurabilityInventoryStack>(manager, viewModel, container, stack)
{
    const float BrokenTrigger = 0.25f;

    static readonly Vector2 IconShift = new(4, 0);

    protected override void Refresh()
    {
        var fraction = (float)Stack.Durability / Stack.GetMaximumDurability();
        Container.DurabilityGo.Active = IsEnabled;
        Container.DurabilityBar.FillAmount = fraction;
        Container.DurabilityBar.Color = fraction < BrokenTrigger ? UiColors.Warning : UiColors.Neutral;
        Container.Icon.Rect.AnchoredPosition = IsEnabled ? IconShift : Vector2.Zero;
    }
}
