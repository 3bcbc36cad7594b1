/*
 * Feeds the cells of the calendar's grid: one source per day builds what its cell shows, and a
 * handler shows the reward's tooltip. The source copies the day's state into its own field, so
 * claiming changes the cell while the DailyLoginSupplyDayData stays as it was. Claim raises
 * Changed, and the next BuildViewState call returns the claimed look.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Ui.CellGrid;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Shop.Display;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.DailySupply;

sealed class DailyLoginSupplyDaySource(DailyLoginSupplyDayData day) : ICellSource
{
    DailyLoginSupplyDayState state = day.State;

    public event Action? Changed;

    /// <summary>Turns today into a claimed day; does nothing on other days.</summary>
    public void Claim()
    {
        // The dialog controller can call this twice for one claim, from the view's callback and
        // from its finally block, so the second call must have no effect.
        if (state != DailyLoginSupplyDayState.Today)
            return;
        state = DailyLoginSupplyDayState.Claimed;
        Changed?.Invoke();
    }

    public ItemCellViewState BuildViewState()
    {
        var visual = day.Visual;
        // A null reward member leaves its channel out of Visible, so the 0 and 1 filled in below
        // for a missing count or durability are not displayed. A visual with only an icon gives
        // TopLabel, StatusBadge and Icon.
        var cell = new ItemCellViewState
        {
            Visible =
                CellVisibleChannels.TopLabel
                | CellVisibleChannels.StatusBadge
                | (visual.Icon is null ? 0 : CellVisibleChannels.Icon)
                | (visual.Count is null ? 0 : CellVisibleChannels.Count)
                | (visual.Durability01 is null ? 0 : CellVisibleChannels.Durability)
                | (visual.Rarity is null ? 0 : CellVisibleChannels.Rarity)
                | (visual.TypeHint is null ? 0 : CellVisibleChannels.TypeHint),
            Icon = visual.Icon,
            Count = visual.Count ?? 0,
            Durability01 = visual.Durability01 ?? 1,
            CountFormat = visual.CountFormat,
            Rarity = visual.Rarity ?? default,
            TypeHint = visual.TypeHint,
            TopLabel = day.Label,
        };
        return state switch
        {
            DailyLoginSupplyDayState.Claimed => cell with
            {
                ContentTone = CellVisualTone.Muted,
                TopLabelTone = CellVisualTone.Muted,
                Highlights = CellHighlightFlags.SubtleFill,
                StatusBadge = CellStatusBadge.Check,
            },
            DailyLoginSupplyDayState.Today => cell with
            {
                TopLabelStyle = CellTopLabelStyle.Emphasized,
                Highlights = CellHighlightFlags.StrongFill,
            },
            _ => cell with { ContentTone = CellVisualTone.Muted },
        };
    }

    public void Dispose() => Changed = null;
}

/// <summary>Shows a reward's tooltip while its cell is pressed.</summary>
sealed class DailyLoginSupplyCellTooltipHandler(SingleRewardInfo row) : ICellInteractionHandler
{
    ITooltipService? activeTooltip;

    public void OnCellPointerDown(CellSlot slot, PointerEvent e)
    {
        // The service is kept so that release hides the tooltip on the same one that showed it.
        // Without a manager or UI controller, pressing shows nothing.
        activeTooltip = GameManager.Instance?.ViewContext.UiController?.TooltipService;
        var rect = slot.Transform;
        // The offset is half the cell's height: a cell 100 high gives (0, 50, 0).
        var (position, offset) = (rect.Position, new Vector3(0, rect.Size.Y / 2, 0));
        if (row.InventoryStack is { } stack)
            activeTooltip?.ShowTooltip(stack, position, offset);
        else
            activeTooltip?.ShowTooltip(row.Name, row.Description, position, offset, 0.2f, stackIdForDurability: row.Id);
    }

    public void OnCellPointerUp(CellSlot slot, PointerEvent? e)
    {
        activeTooltip?.HideTooltip();
        activeTooltip = null;
    }
}
