/*
 * Collects rectangles whose layout is out of date and rebuilds them in Run. Mark records the top
 * of an affected chain of groups, while Check only queues a group for a later size comparison.
 * Each pass of Run turns resized groups into marks, then measures and applies every active marked
 * top. Mark does nothing during that work, so a size change made there counts only through Check,
 * in the next pass.
 */
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>Tracks dirty layouts and rebuilds them, widths first because heights depend on them.</summary>
sealed class LayoutQueue(World world)
{
    /// <summary>Bounds the passes per frame so that an oscillating layout cannot hang it.</summary>
    const int MaxPasses = 8;

    readonly HashSet<RectTransform> marked = [];
    readonly List<(RectTransform Top, int Depth)> round = [];
    readonly List<LayoutGroup> moved = [];
    bool isArranging;

    /// <summary>Marks the outermost layout group affected by this rectangle as dirty.</summary>
    public void Mark(RectTransform rect)
    {
        // Ignore changes made by the layout pass itself.
        if (isArranging)
            return;
        // The climb ends at the first parent without an enabled group: a label in a Row in a
        // Column on a plain panel marks the Column. A rectangle with no group, fitter or group
        // parent marks nothing.
        var top = IsLaidOut(rect) ? rect : null;
        for (var at = rect; at.Parent is RectTransform parent && Find<LayoutGroup>(parent) is not null; at = parent)
            top = parent;
        if (top is not null)
            marked.Add(top);
    }

    /// <summary>Queues a group to be laid out again if its size changed.</summary>
    public void Check(LayoutGroup group)
    {
        // The flag keeps a group in the list at most once until Run clears it.
        if (group.AwaitsCheck)
            return;
        group.AwaitsCheck = true;
        moved.Add(group);
    }

    /// <summary>
    /// Returns once a pass finds no marks. If the passes run out first, groups still in the moved
    /// list wait for the next call.
    /// </summary>
    public void Run()
    {
        for (var rounds = 0; rounds < MaxPasses; rounds++)
        {
            foreach (var group in moved)
            {
                group.AwaitsCheck = false;
                // Reading the matrix re-arms the transform's change notification.
                _ = group.Transform.LocalToWorld;
                if (group.IsOn && group.ArrangedSize != group.Object.Rect.Size)
                    Mark(group.Object.Rect);
            }
            moved.Clear();
            if (marked.Count == 0)
                return;
            // Inactive tops are dropped here, not kept for a later pass.
            foreach (var top in marked)
                if (top.Object.ActiveInHierarchy)
                    round.Add((top, DepthOf(top)));
            marked.Clear();
            // Outer tops go first because arranging them may resize the inner ones.
            round.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
            isArranging = true;
            foreach (var (top, _) in round)
                try
                {
                    Arrange(top);
                }
                catch (Exception exception)
                {
                    // Catching per top lets the remaining tops proceed and ensures that
                    // isArranging is reset.
                    world.Report(exception, Find<LayoutGroup>(top));
                }
            isArranging = false;
            round.Clear();
        }
    }

    static void Arrange(RectTransform top)
    {
        for (var axis = Axis.Horizontal; axis <= Axis.Vertical; axis++)
        {
            Measure(top, axis);
            Apply(top, axis);
        }
    }

    /// <summary>Measures bottom-up.</summary>
    static void Measure(RectTransform rect, Axis axis)
    {
        if (Find<LayoutGroup>(rect) is not { } group)
            return;
        var children = rect.Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i] is { ActiveInHierarchy: true, Transform: RectTransform inner })
                Measure(inner, axis);
        // Comes after the children because a group derives its size from theirs.
        group.Remeasure(axis);
    }

    static void Apply(RectTransform rect, Axis axis)
    {
        // Fitting precedes arranging, so the group distributes the fitted size; children follow
        // once they have been placed.
        Find<ContentFitter>(rect)?.Fit(axis);
        if (Find<LayoutGroup>(rect) is not { } group)
            return;
        group.Rearrange(axis);
        var children = rect.Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i] is { ActiveInHierarchy: true, Transform: RectTransform inner })
                Apply(inner, axis);
    }

    static bool IsLaidOut(RectTransform rect) =>
        Find<LayoutGroup>(rect) is not null || Find<ContentFitter>(rect) is not null;

    /// <summary>
    /// A disabled component counts as absent, so a disabled group ends the chain.
    /// </summary>
    static T? Find<T>(RectTransform rect)
        where T : Component => rect.Object.GetComponent<T>() is { IsOn: true } found ? found : null;

    static int DepthOf(Transform at)
    {
        var depth = 0;
        for (; at.Parent is { } parent; at = parent)
            depth++;
        return depth;
    }
}
