/*
 * Follows the view model's drag selections and reports stacks dropped on it, telling accepted ids
 * from others. Init subscribes HandleDragBegin and HandleDragEnd, which raise the public events
 * and then call the InnerDragBegin and InnerDragEnd hooks. The animated subclass fills in the
 * hooks: it notes the starting distance when an accepted drag begins, and its warming colour and
 * glow work just while that value is set.
 */
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Cells;

/// <summary>A drop target for certain items. It moves nothing itself; the subscriber takes the stack.</summary>
public class StackDropController : ControllerBase, IDrop
{
    HashSet<string> stackIds = [];

    /// <summary>Cleared on disposal.</summary>
    public event Action<IInventoryCell>? OnDropStack;

    /// <summary>Raised when a drag of an accepted stack begins.</summary>
    public event Action<IInventoryCell>? OnDragBegin;

    /// <summary>Raised when any drag ends.</summary>
    public event Action? OnDragEnd;

    /// <summary>Raised for a drop that it does not accept.</summary>
    public event Action<IInventoryCell>? OnDropRefused;

    /// <summary>While set, it accepts nothing.</summary>
    public bool Locked { get; set; }

    public InventoryViewModel InventoryViewModel { get; private set; } = null!;

    public void Init(InventoryUiController ui, params IEnumerable<string> acceptedIds)
    {
        // On a repeated Init this drops the handlers of OnDropStack and OnDropRefused, so they
        // have to be added after Init.
        Dispose();
        (InventoryViewModel, stackIds) = (ui.InventoryViewModel, [.. acceptedIds]);
        // Puts the looks back if the controller is disposed in the middle of a drag.
        UntilDisposed.Add(InnerDragEnd);
        UntilDisposed.Add(() => (OnDropStack, OnDropRefused) = (null, null));
        UntilDisposed.OnSelected(InventoryViewModel.CurrentDragBegin, HandleDragBegin);
        UntilDisposed.OnSelected(InventoryViewModel.CurrentDragEnd, HandleDragEnd);
        CallInited();
    }

    /// <summary>
    /// A null cell or one without a stack gives false.
    /// </summary>
    public bool CheckStack(IInventoryCell? cell) => !Locked && cell?.Stack is { } stack && stackIds.Contains(stack.Id);

    public void Drop(PointerEvent e)
    {
        if (!InitedController || InventoryViewModel.CurrentDragBegin.Item is not { } cell)
            return;
        if (CheckStack(cell))
            OnDropStack?.Invoke(cell);
        else
            OnDropRefused?.Invoke(cell);
    }

    protected virtual void InnerDragBegin(IInventoryCell cell) { }

    /// <summary>
    /// Runs after every drag, accepted or not, and on disposal, so it must do no harm without a
    /// matching InnerDragBegin.
    /// </summary>
    protected virtual void InnerDragEnd() { }

    void HandleDragBegin(Selection<IInventoryCell> selection, IInventoryCell? previous, IInventoryCell? cell)
    {
        // Also stops the change back to null when the drag is over.
        if (!CheckStack(cell))
            return;
        OnDragBegin?.Invoke(cell!);
        InnerDragBegin(cell!);
    }

    void HandleDragEnd(Selection<IInventoryCell> selection, IInventoryCell? previous, IInventoryCell? cell)
    {
        OnDragEnd?.Invoke();
        InnerDragEnd();
    }
}

/// <summary>Warms in colour as an accepted stack comes closer, glows under it, and bounces when it has taken something.</summary>
public sealed class AnimatedStackDropController : StackDropController, IUpdate, IPointerEnter, IPointerExit
{
    /// <summary>The squared screen distance at which the drag began; null outside a drag.</summary>
    float? startDistance;

    public required Image CellBackground { get; init; }

    public required Color InactiveColor { get; init; }

    public required Color HighlightColor { get; init; }

    /// <summary>The glow.</summary>
    public required AlphaAnimation AlphaAnimation { get; init; }

    /// <summary>A picture of what it accepts or holds.</summary>
    public required Image Icon { get; init; }

    public required ItemTooltipTrigger Tooltip { get; init; }

    public required ScaleAnimation ScaleAnimation { get; init; }

    public void ShowItem(string stackId) => (Icon.Sprite, Tooltip.ItemId) = (ItemIcons.Of(stackId), stackId);

    public void PlayTaken()
    {
        // Reset first, so that a stack taken during a bounce starts a full new one.
        ScaleAnimation.StopAndReset();
        ScaleAnimation.Play(immediately: false);
    }

    /// <summary>
    /// Distances are squared: going from 200 pixels at the start to 100 now gives 10000 / 40000 =
    /// 0.25, so the colour is already three quarters of the way to HighlightColor. Moving farther
    /// off than the start is capped at InactiveColor, and a start of 0 skips the division.
    /// </summary>
    public void Update()
    {
        if (startDistance is { } start && InventoryViewModel.CurrentDrag.Item is { } pointer)
            CellBackground.Color = Vector4.Lerp(
                HighlightColor,
                InactiveColor,
                start > 0 ? Math.Min(DistanceTo(pointer.Position) / start, 1) : 0
            );
    }

    public void PointerEnter(PointerEvent e) => SetGlow(true);

    public void PointerExit(PointerEvent e) => SetGlow(false);

    /// <summary>
    /// Measured from the slot the stack came from, not from the pointer; Slots must contain that
    /// cell.
    /// </summary>
    protected override void InnerDragBegin(IInventoryCell cell) =>
        startDistance = DistanceTo(World.Interface.WorldToScreen(InventoryViewModel.Slots[cell].Transform.Position));

    protected override void InnerDragEnd()
    {
        // Stopped before the alpha is set, or a running glow could overwrite the 0.
        AlphaAnimation.Stop();
        AlphaAnimation.SetAlpha(0);
        (CellBackground.Color, startDistance) = (InactiveColor, null);
    }

    float DistanceTo(Vector2 screenPoint) =>
        Vector2.DistanceSquared(World.Interface.WorldToScreen(Transform.Position), screenPoint);

    void SetGlow(bool isOn)
    {
        if (startDistance is null)
            return;
        AlphaAnimation.Stop();
        if (isOn)
            AlphaAnimation.Play(immediately: false);
        else
            AlphaAnimation.PlayInvert();
    }
}
