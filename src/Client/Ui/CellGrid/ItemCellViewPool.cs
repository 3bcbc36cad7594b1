/*
 * Maps visual profiles to cell templates and recycles the views created from those templates. Rent
 * pops a view from the template's idle stack or creates one, and records that stack in origins;
 * Release looks the record up to return the view to the same stack. A view held by the pool is
 * thus either in origins or on an idle stack, and Dispose walks both to reach them all.
 */
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.CellGrid;

public enum CellVisualProfileKey
{
    Square100,
    Square100Status,
    Square100StatusTopLabel,
    Square100Hint,
    Square100Progress,
}

/// <summary>The cell template of each profile.</summary>
public sealed class CellVisualCatalog(string name, IReadOnlyDictionary<CellVisualProfileKey, Template> entries)
{
    public Template Resolve(CellVisualProfileKey key) =>
        entries.GetValueOrDefault(key)
        ?? throw new KeyNotFoundException($"Item-cell visual profile '{key}' is not configured in '{name}'.");
}

/// <summary>Keeps idle cell views per template, inactive under a root.</summary>
public sealed class EngineItemCellViewPool(SceneObject poolRoot) : IDisposable
{
    const int DefaultMaxSize = 256;

    readonly Dictionary<Template, Stack<ItemCellView>> idle = [];
    readonly Dictionary<ItemCellView, Stack<ItemCellView>> origins = [];
    bool isDisposed;

    /// <summary>Returns an inactive, blank view as the last child of the parent.</summary>
    public ItemCellView Rent(Template template, SceneObject parent)
    {
        ObjectDisposedException.ThrowIf(isDisposed, this);
        if (!idle.TryGetValue(template, out var views))
            idle.Add(template, views = []);
        if (!views.TryPop(out var view))
            view = template.Create<ItemCellView>(poolRoot);
        MoveInactive(view, parent);
        origins.Add(view, views);
        return view;
    }

    public void Release(ItemCellView view)
    {
        ObjectDisposedException.ThrowIf(isDisposed, this);
        if (!origins.Remove(view, out var views))
            throw new InvalidOperationException("The item-cell view was not rented from this pool.");
        MoveInactive(view, poolRoot);
        // The limit counts idle views per template: with 256 on this stack, the next one released
        // is destroyed, while rented views do not count.
        if (views.Count < DefaultMaxSize)
            views.Push(view);
        else
            view.Object.Destroy();
    }

    /// <summary>Destroys the rented views too.</summary>
    public void Dispose()
    {
        isDisposed = true;
        foreach (var view in origins.Keys.Concat(idle.Values.SelectMany(views => views)))
            view.Object.Destroy();
        origins.Clear();
        idle.Clear();
    }

    /// <summary>
    /// Runs on both rent and release, so a view keeps nothing from its last user, and whoever rents
    /// it has to fill and activate it.
    /// </summary>
    static void MoveInactive(ItemCellView view, SceneObject parent)
    {
        view.Object.Active = false;
        view.ResetView();
        view.Object.SetParent(parent);
    }
}
