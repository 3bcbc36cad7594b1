using Emberhold.Game.Core;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.CellGrid;

[Flags]
public enum CellInteractionMask
{
    None = 0,
    Tap = 1,
    Drag = 2,
    Drop = 4,
    Press = 8,
}

/// <summary>Supplies the state of one cell. The slot that binds it disposes it.</summary>
public interface ICellSource : IDisposable
{
    event Action? Changed;

    ItemCellViewState BuildViewState();
}

/// <summary>Receives the gestures that a binding's mask allows. Its owner disposes it, not the slot.</summary>
public interface ICellInteractionHandler
{
    void OnCellPointerDown(CellSlot slot, PointerEvent e) { }

    /// <param name="e">Null if the press was cancelled.</param>
    void OnCellPointerUp(CellSlot slot, PointerEvent? e) { }

    void OnCellPointerClick(CellSlot slot, PointerEvent e) { }

    void OnCellBeginDrag(CellSlot slot, PointerEvent e) { }

    void OnCellDrag(CellSlot slot, PointerEvent e) { }

    void OnCellEndDrag(CellSlot slot, PointerEvent e) { }

    void OnCellDrop(CellSlot slot, PointerEvent e) { }
}

public sealed record CellBinding(
    ICellSource Source,
    CellInteractionMask InteractionMask = CellInteractionMask.None,
    ICellInteractionHandler? InteractionHandler = null
);

/// <summary>Keeps one view in step with one source.</summary>
public sealed class CellSlot : IDisposable
{
    readonly ICellSource source;
    ItemCellViewState sourceState;
    ItemCellViewState? appliedState;
    CellHighlightFlags highlights;
    bool isSourceDirty = true;
    bool isDisposed;

    /// <summary>Paints the view at once. If that throws, the source is disposed and the view reset.</summary>
    public CellSlot(ItemCellView view, CellBinding binding)
    {
        (View, source, Handler, IsDirty) = (view, binding.Source, binding.InteractionHandler, true);
        source.Changed += OnSourceChanged;
        try
        {
            view.SetInteraction(Handler is null ? CellInteractionMask.None : binding.InteractionMask, this);
            Refresh();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Raised when a clean slot becomes dirty.</summary>
    public event Action<CellSlot>? Invalidated;

    public ItemCellView View { get; }

    public ICellInteractionHandler? Handler { get; private set; }

    public bool IsDirty { get; private set; }

    public RectTransform Transform => View.Object.Rect;

    /// <summary>Fill flags are ignored.</summary>
    public void SetInteractionHighlights(CellHighlightFlags flags)
    {
        ObjectDisposedException.ThrowIf(isDisposed, this);
        flags &= CellHighlightFlags.Interactions;
        if (flags == highlights)
            return;
        highlights = flags;
        Invalidate();
    }

    public void ClearInteractionHighlights() => SetInteractionHighlights(CellHighlightFlags.None);

    /// <summary>Returns true if the view was repainted.</summary>
    public bool Refresh()
    {
        if (isDisposed || !IsDirty)
            return false;
        var rebuilds = isSourceDirty;
        // Cleared first, so that a change raised while building marks the slot again.
        IsDirty = isSourceDirty = false;
        if (rebuilds)
            sourceState = source.BuildViewState();
        var state = sourceState with { Highlights = sourceState.Highlights | highlights };
        if (state == appliedState)
            return false;
        View.Apply(state);
        appliedState = state;
        return true;
    }

    public void Dispose()
    {
        if (isDisposed)
            return;
        (isDisposed, IsDirty, Invalidated) = (true, false, null);
        source.Changed -= OnSourceChanged;
        AnalyticsService.RunIsolated(View.CancelPress, View.ResetView, source.Dispose);
        Handler = null;
    }

    void OnSourceChanged()
    {
        isSourceDirty = true;
        Invalidate();
    }

    void Invalidate()
    {
        if (IsDirty || isDisposed)
            return;
        IsDirty = true;
        Invalidated?.Invoke(this);
    }
}
