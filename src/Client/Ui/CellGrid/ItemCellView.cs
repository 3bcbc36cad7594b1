/*
 * Paints one cell from an ItemCellViewState and passes pointer gestures to the handler of the slot
 * bound to it. Apply masks the state to the supported channels, skips it if it equals the last one
 * painted, and otherwise runs the content, surface and overlay steps. SetInteraction binds a slot
 * and a gesture mask, and HandlerFor checks that mask before a gesture is forwarded. A forwarded
 * press is tracked until it ends, so that releasing, rebinding or disabling the view reports its
 * end once.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Client.Ui.CellGrid;

public sealed record ItemCellSurfaceLayer(
    Image? Background = null,
    Image? FillHighlight = null,
    Image? InteractionHighlight = null
);

/// <param name="FeedbackPivot">Holds the content, for owners to animate.</param>
public sealed record ItemCellContentLayer(
    Transform? FeedbackPivot = null,
    Image? Icon = null,
    CustomText? Count = null,
    SceneObject? DurabilityRoot = null,
    Image? DurabilityFill = null,
    Image? TypeHint = null
);

public sealed record ItemCellProgressLayer(SceneObject? Root = null, Image? Fill = null, CustomText? Label = null);

public sealed record ItemCellRarityLayer(Image? Frame = null);

public sealed record ItemCellOverlayLayer(
    Image? Lock = null,
    SceneObject? StatusBadge = null,
    Image? StatusBadgeIcon = null,
    SceneObject? AttentionBadge = null
);

/// <summary>Paints a cell state and forwards pointer gestures to its slot. Every widget is optional.</summary>
public sealed class ItemCellView
    : Component,
        IPointerDown,
        IPointerUp,
        IPointerClick,
        IBeginDrag,
        IDrag,
        IEndDrag,
        IDrop
{
    /// <summary>
    /// The last state painted in full, after masking. Null forces the next Apply to paint.
    /// </summary>
    ItemCellViewState? painted;
    CellInteractionMask mask;
    /// <summary>
    /// Not null whenever mask has a flag set; the gesture methods rely on this when they use slot
    /// without a check.
    /// </summary>
    CellSlot? slot;
    bool isPressed;

    public ItemCellTheme Theme { get; init; } = new();
    public ItemCellSurfaceLayer Surface { get; init; } = new();
    public ItemCellContentLayer Content { get; init; } = new();
    public ItemCellProgressLayer Progress { get; init; } = new();
    public ItemCellRarityLayer Rarity { get; init; } = new();
    public ItemCellOverlayLayer Overlay { get; init; } = new();
    public CustomText? TopLabel { get; init; }

    /// <summary>Other channels of a state are hidden.</summary>
    public CellVisibleChannels SupportedChannels { get; init; }

    public Transform? FeedbackPivot => Content.FeedbackPivot;

    public Transform? StatusBadgeTransform => Overlay.StatusBadge?.Transform;

    /// <summary>Widgets ignore writes of an unchanged value, so only the texts need a comparison here.</summary>
    public void Apply(ItemCellViewState state)
    {
        // Masking before the comparison means that a change in unsupported channels alone causes
        // no repaint.
        state = state with { Visible = state.Visible & SupportedChannels };
        if (painted == state)
            return;
        if (painted is not { } old || (old.Count, old.CountFormat) != (state.Count, state.CountFormat))
            Content
                .Count
                ?.Text = state.CountFormat == CellCountFormat.Multiplier ? $"x{state.Count}" : $"{state.Count}";
        // Before the first paint both values on the left are null and differ from any number, so
        // even 0/0 is written.
        if ((painted?.ProgressCurrent, painted?.ProgressTarget) != (state.ProgressCurrent, state.ProgressTarget))
            Progress.Label?.Text = $"{state.ProgressCurrent}/{state.ProgressTarget}";
        PaintContent(state);
        PaintSurface(state);
        PaintOverlay(state);
        // Stored last, so a paint that throws is not taken for done and the same state can be
        // applied again.
        painted = state;
    }

    public void ResetView()
    {
        // Without this, Apply would return early if the default state was the last one painted.
        painted = null;
        Apply(default);
        SetInteraction(CellInteractionMask.None, null);
    }

    public void SetInteraction(CellInteractionMask interactionMask, CellSlot? interactionSlot)
    {
        // Must run before slot changes, so that the pointer-up reaches the handler that got the
        // pointer-down.
        CancelPress();
        slot = interactionSlot;
        mask = slot is null ? CellInteractionMask.None : interactionMask;
        Surface.Background?.IsPointerTarget = mask != CellInteractionMask.None;
    }

    /// <summary>Ends a running press; the handler gets a pointer-up without an event.</summary>
    public void CancelPress() => EndPress(null);

    public void PointerDown(PointerEvent e)
    {
        if (isPressed || HandlerFor(CellInteractionMask.Press) is not { } handler)
            return;
        // Set before the call, so a handler that cancels the press from inside it still gets its
        // pointer-up.
        isPressed = true;
        handler.OnCellPointerDown(slot!, e);
    }

    public void PointerUp(PointerEvent e) => EndPress(e);

    public void PointerClick(PointerEvent e) => HandlerFor(CellInteractionMask.Tap)?.OnCellPointerClick(slot!, e);

    public void BeginDrag(PointerEvent e) => HandlerFor(CellInteractionMask.Drag)?.OnCellBeginDrag(slot!, e);

    public void Drag(PointerEvent e) => HandlerFor(CellInteractionMask.Drag)?.OnCellDrag(slot!, e);

    public void EndDrag(PointerEvent e) => HandlerFor(CellInteractionMask.Drag)?.OnCellEndDrag(slot!, e);

    public void Drop(PointerEvent e) => HandlerFor(CellInteractionMask.Drop)?.OnCellDrop(slot!, e);

    protected override void OnAwake()
    {
        // A state may be applied before the view wakes; a reset would then erase it and unbind the
        // slot.
        if (painted is null)
            ResetView();
    }

    /// <summary>
    /// Ends the press here rather than leave the handler waiting for a release after the view is
    /// disabled.
    /// </summary>
    protected override void OnDisabled() => CancelPress();

    static void Paint(Image? image, Sprite? sprite, Color color, bool isShown)
    {
        if (image is not null)
            (image.Sprite, image.Color, image.Object.Active) = (sprite, color, isShown);
    }

    /// <summary>
    /// Also null once the slot is disposed, because disposal clears its Handler.
    /// </summary>
    ICellInteractionHandler? HandlerFor(CellInteractionMask gesture) => (mask & gesture) != 0 ? slot!.Handler : null;

    void EndPress(PointerEvent? e)
    {
        if (!isPressed)
            return;
        // Cleared before the call, so a handler that leads back here does not get a second
        // pointer-up.
        isPressed = false;
        slot!.Handler?.OnCellPointerUp(slot, e);
    }

    void PaintContent(in ItemCellViewState state)
    {
        var color = Theme.GetContentColor(state.ContentTone);
        Paint(Content.Icon, state.Icon, color, state.Shows(CellVisibleChannels.Icon));
        Content.Count?.Color = color;
        Content.Count?.Object.Active = state.Shows(CellVisibleChannels.Count);

        var durability = Math.Clamp(state.Durability01, 0, 1);
        Content.DurabilityRoot?.Active = state.Shows(CellVisibleChannels.Durability);
        Content.DurabilityFill?.FillAmount = durability;
        // Takes the alpha of the content colour, so the bar fades along with a muted icon.
        Content.DurabilityFill?.Color = Theme.GetDurabilityColor(durability).WithAlpha(color.A);

        var hintColor = Theme.GetHintColor(state.HintTone);
        Paint(Content.TypeHint, state.TypeHint, hintColor, state.Shows(CellVisibleChannels.TypeHint));
        Progress.Root?.Active = state.Shows(CellVisibleChannels.Progress);
        // Progress of 3 out of 4 fills 0.75 and 6 out of 4 stops at 1. A target below 1 gives an
        // empty bar instead of a division by zero.
        Progress
            .Fill
            ?.FillAmount =
                state.ProgressTarget < 1 ? 0 : Math.Clamp((float)state.ProgressCurrent / state.ProgressTarget, 0, 1);
    }

    void PaintSurface(in ItemCellViewState state)
    {
        Paint(Surface.Background, Theme.BackgroundSprite, Theme.BackgroundColor, true);
        var fill = state.Highlights & CellHighlightFlags.Fills;
        // The strong colour wins if several fill flags are set.
        var fillColor = (fill & CellHighlightFlags.StrongFill) != 0 ? Theme.StrongFillColor : Theme.SubtleFillColor;
        Paint(Surface.FillHighlight, Theme.FillSprite, fillColor, fill != 0);
        var highlight = Theme.GetHighlight(state.Highlights);
        Paint(Surface.InteractionHighlight, highlight?.Sprite, highlight?.Color ?? Color.White, highlight is not null);
        // The rarity frame gives way to an interaction highlight and returns when that ends.
        var showsRarity = highlight is null && state.Shows(CellVisibleChannels.Rarity);
        Paint(Rarity.Frame, state.Rarity.Sprite, state.Rarity.Color, showsRarity);
    }

    void PaintOverlay(in ItemCellViewState state)
    {
        // A visible badge replaces the lock. With both channels on, a badge of None leaves the
        // lock showing.
        var showsBadge = state.Shows(CellVisibleChannels.StatusBadge) && state.StatusBadge != CellStatusBadge.None;
        Overlay.Lock?.Color = Theme.LockColor;
        Overlay.Lock?.Object.Active = !showsBadge && state.Shows(CellVisibleChannels.Lock);
        Overlay.StatusBadge?.Active = showsBadge;
        Paint(Overlay.StatusBadgeIcon, Theme.StatusIcon, Theme.StatusBadgeColor, true);
        Overlay.AttentionBadge?.Active = state.Shows(CellVisibleChannels.AttentionBadge);
        // Only the label is painted below this return; a step for another widget placed there
        // would be skipped in views without a label.
        if (TopLabel is null)
            return;
        TopLabel.Text = state.TopLabel ?? "";
        TopLabel.Color = Theme.GetContentColor(state.TopLabelTone);
        TopLabel.Style = state.TopLabelStyle == CellTopLabelStyle.Emphasized ? FontStyle.Bold : default;
        // An empty label stays hidden even if its channel is visible.
        TopLabel.Object.Active = state.Shows(CellVisibleChannels.TopLabel) && !string.IsNullOrEmpty(state.TopLabel);
    }
}
