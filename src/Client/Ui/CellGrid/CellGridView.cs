using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.CellGrid;

/// <summary>
/// Binds cell sources to views and repaints the changed ones once a frame. It is disabled while nothing is dirty, and
/// an exception in one cell is reported and does not stop the others.
/// </summary>
public sealed class CellGridView(CellVisualCatalog catalog, SceneObject contentRoot, SceneObject poolRoot)
    : Component,
        ILateUpdate
{
    readonly List<CellSlot> slots = [];
    readonly List<ItemCellView> pooledViews = [];
    readonly Queue<CellSlot> dirtySlots = [];
    EngineItemCellViewPool? pool;

    public int Count => slots.Count;

    public ItemCellView GetView(int index) => slots[index].View;

    /// <summary>Replaces the content with pooled views. Invalid arguments leave the grid as it was.</summary>
    public void Populate(CellVisualProfileKey profile, IReadOnlyList<CellBinding> bindings)
    {
        var template = catalog.Resolve(profile);
        pool ??= new EngineItemCellViewPool(poolRoot);
        Fill(
            bindings,
            _ =>
            {
                pooledViews.Add(pool.Rent(template, contentRoot));
                return pooledViews[^1];
            }
        );
        foreach (var view in pooledViews)
            view.Object.Active = true;
    }

    /// <summary>Replaces the content with views that the caller owns.</summary>
    public void Attach(IReadOnlyList<ItemCellView> views, IReadOnlyList<CellBinding> bindings)
    {
        if (views.Count != bindings.Count)
            throw new ArgumentException("The view and binding counts must match.", nameof(views));
        if (views.ToList().IndexOf(null!) is >= 0 and var missing)
            throw new ArgumentException($"View at index {missing} is null.", nameof(views));
        if (FindRepeat(views) is var (later, first))
            throw new ArgumentException($"View at index {later} is already bound at index {first}.", nameof(views));
        Fill(bindings, index => views[index]);
    }

    public void Clear()
    {
        foreach (var slot in slots)
            slot.Dispose();
        foreach (var view in pooledViews)
            pool!.Release(view);
        slots.Clear();
        pooledViews.Clear();
        dirtySlots.Clear();
        Enabled = false;
    }

    /// <summary>Slots that become dirty during the pass wait for the next one.</summary>
    public void RefreshDirty()
    {
        for (var count = dirtySlots.Count; count > 0 && dirtySlots.TryDequeue(out var slot); count--)
            AnalyticsService.RunIsolated(() => slot.Refresh());
        Enabled = dirtySlots.Count > 0;
    }

    public void DisposePool()
    {
        // Rented views are destroyed with the pool rather than moved back into it.
        pooledViews.Clear();
        Clear();
        pool?.Dispose();
        pool = null;
    }

    public void LateUpdate() => RefreshDirty();

    protected override void OnDestroyed() => DisposePool();

    static (int Later, int First)? FindRepeat(IEnumerable<object> items)
    {
        var seen = new Dictionary<object, int>(ReferenceEqualityComparer.Instance);
        foreach (var (index, item) in items.Index())
            if (!seen.TryAdd(item, index))
                return (index, seen[item]);
        return null;
    }

    void Fill(IReadOnlyList<CellBinding> bindings, Func<int, ItemCellView> getView)
    {
        if (bindings.ToList().FindIndex(static binding => binding.Source is null) is >= 0 and var missing)
            throw new ArgumentException($"Binding at index {missing} has no source.", nameof(bindings));
        if (FindRepeat(bindings.Select(binding => binding.Source)) is var (later, first))
            throw new ArgumentException(
                $"Binding at index {later} reuses the source owned by index {first}.",
                nameof(bindings)
            );
        Clear();
        try
        {
            foreach (var (index, binding) in bindings.Index())
            {
                var slot = new CellSlot(getView(index), binding);
                slot.Invalidated += MarkDirty;
                slots.Add(slot);
                if (slot.IsDirty)
                    MarkDirty(slot);
            }
        }
        catch
        {
            Clear();
            throw;
        }
    }

    void MarkDirty(CellSlot slot)
    {
        dirtySlots.Enqueue(slot);
        Enabled = true;
    }
}
