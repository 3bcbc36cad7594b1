using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Lists;

public enum InfinityType
{
    Vertical = 0,
    Horizontal = 1,
}

public enum VerticalType
{
    TopToBottom = 0,
    BottomToTop = 1,
}

public enum HorizontalType
{
    LeftToRight = 0,
    RigthToLeft = 1,
}

/// <summary>The list as seen by its rows.</summary>
public interface IInfinityScrollView
{
    float GetScrollWidth();
}

/// <summary>
/// Virtualised list: rows that scroll out at one end are recycled at the other. Separators such as headings can be
/// inserted between entries.
/// </summary>
public class InfinityScrollView<T> : Component, IInfinityScrollView
    where T : InfinityBaseItem
{
    readonly List<T> items = [];
    T?[] shown = [];
    int lastIndex = -1;
    GameManager manager = null!;
    object? collection;

    /// <summary>The row template.</summary>
    public Template Template { get; set; } = null!;

    public ScrollView ScrollRect { get; set; } = null!;

    public RectTransform Content => ScrollRect.Content;

    public InfinityType Type { get; set; }

    public VerticalType VerticalType { get; set; }

    public HorizontalType HorizontalType { get; set; }

    /// <summary>Cross-axis position of the rows; null keeps the template's.</summary>
    public Vector2? OverrideLocation { get; set; } = Vector2.Zero;

    /// <summary>Padding before the first entry.</summary>
    public float TopPadding { get; set; } = 60;

    /// <summary>Size of an entry along the scroll axis.</summary>
    public float ItemSize { get; set; } = 100;

    /// <summary>Number of rows to create; slightly more than are visible.</summary>
    public int ItemGenerate { get; set; } = 10;

    public int TotalNumberItem { get; private set; }

    /// <summary>Indices of the entries preceded by a separator, ascending.</summary>
    public List<int> ListSkipIndex { get; set; } = [];

    /// <summary>The separator objects.</summary>
    public List<SceneObject> ListSkipObject { get; set; } = [];

    public int SkipItemHeight { get; set; }

    public IReadOnlyList<T> ItemsList => items;

    /// <summary>Sets the context passed to each row's Init.</summary>
    public void SetCollection(GameManager manager, object? collection) =>
        (this.manager, this.collection) = (manager, collection);

    /// <summary>Sets the entry count and reloads all rows, keeping the scroll position.</summary>
    public void Setup(int numberItem)
    {
        var position = Content.AnchoredPosition;
        TotalNumberItem = Math.Max(0, numberItem);
        DisposeItems();
        SetupContent();
        Content.AnchoredPosition = position;
        Refresh();
    }

    public void ScrollToIndex(int index)
    {
        if (TotalNumberItem == 0)
            return;
        var offset = OffsetOf(Math.Clamp(index, 0, TotalNumberItem - 1));
        Content.AnchoredPosition =
            Type == InfinityType.Vertical
                ? Content.AnchoredPosition with
                {
                    Y = TopPadding - Direction * offset,
                }
                : Content.AnchoredPosition with
                {
                    X = -Direction * offset,
                };
        Refresh();
    }

    public float GetScrollWidth() => Content.Size.X;

    public void FitElementsWidth()
    {
        foreach (var item in items)
            item.FitWidth();
    }

    /// <summary>Disposes the rows but keeps them for reuse.</summary>
    public void DisposeItems()
    {
        foreach (var item in items)
            item.Dispose();
    }

    /// <summary>Switches to another scroll view; call <see cref="AttachCurrentScroll"/> to follow it.</summary>
    public void SetScroll(ScrollView scroll)
    {
        DetachCurrentScroll();
        ScrollRect = scroll;
    }

    public void AttachCurrentScroll()
    {
        DetachCurrentScroll();
        ScrollRect.Moved += OnScrollChange;
    }

    /// <summary>Stops recycling rows, e.g. while another list uses the same scroll view.</summary>
    public void DetachCurrentScroll() => ScrollRect?.Moved -= OnScrollChange;

    public Vector2 GetCurrentScrollPosition() => Content.AnchoredPosition;

    public void SetCurrentScrollPosition(Vector2 position)
    {
        Content.AnchoredPosition = position;
        UpdateByScrollPosition();
    }

    /// <summary>Length of the content along the scroll axis.</summary>
    public float GetContentSize() => Type == InfinityType.Vertical ? Content.Size.Y : Content.Size.X;

    protected override void OnEnabled() => AttachCurrentScroll();

    protected override void OnDisabled() => DetachCurrentScroll();

    /// <summary>Sign of the direction in which entries follow each other; up and right are positive.</summary>
    int Direction =>
        Type == InfinityType.Vertical
            ? VerticalType == VerticalType.TopToBottom
                ? -1
                : 1
            : HorizontalType == HorizontalType.LeftToRight
                ? 1
                : -1;

    int CurrentIndex
    {
        get
        {
            var at = Content.AnchoredPosition;
            var offset = Type == InfinityType.Vertical ? (TopPadding - at.Y) * Direction : -at.X * Direction;
            foreach (var skip in ListSkipIndex)
                if (offset > ItemSize * skip)
                    offset = Math.Max(offset - SkipItemHeight, ItemSize * skip);
            return Math.Clamp(Numbers.ToInt(offset / ItemSize), 0, TotalNumberItem - 1);
        }
    }

    /// <summary>Distance from the start of the list to an entry, including separators.</summary>
    float OffsetOf(int index)
    {
        var offset = ItemSize * index;
        foreach (var skip in ListSkipIndex)
            if (skip <= index)
                offset += SkipItemHeight;
        return offset;
    }

    void OnScrollChange(Vector2 position) => UpdateByScrollPosition();

    void Refresh()
    {
        lastIndex = -1;
        UpdateByScrollPosition();
    }

    void SetupContent()
    {
        var length = SkipItemHeight * ListSkipIndex.Count + ItemSize * TotalNumberItem;
        Content.Size =
            Type == InfinityType.Vertical
                ? Content.Size with
                {
                    Y = length + TopPadding,
                }
                : Content.Size with
                {
                    X = length,
                };
        Content.AnchoredPosition = Content.AnchoredPosition with { Y = 0 };

        shown = new T?[TotalNumberItem];
        for (var i = items.Count; i < Math.Min(ItemGenerate, TotalNumberItem); i++)
            items.Add(MakeItem());
        for (var i = 0; i < items.Count; i++)
        {
            items[i].Object.Active = i < TotalNumberItem;
            if (i < TotalNumberItem)
                Show(items[i], i);
        }
        for (var i = 0; i < Math.Min(ListSkipIndex.Count, ListSkipObject.Count); i++)
            PlaceSkip(ListSkipObject[i], i);
    }

    T MakeItem()
    {
        var item = Template.Create<T>(Content.Object);
        Anchor(item.RectTransform);
        item.Init(this, manager, collection);
        return item;
    }

    void PlaceSkip(SceneObject skip, int order)
    {
        skip.Active = true;
        skip.SetParent(Content.Object);
        Anchor(skip.Rect);
        var offset = ItemSize * Math.Min(ListSkipIndex[order], TotalNumberItem) + SkipItemHeight * order;
        skip.Rect.LocalPosition = PositionAt(offset, skip.Rect);
    }

    /// <summary>Anchors a rectangle to the start of the list.</summary>
    void Anchor(RectTransform rect)
    {
        var end = Direction < 0 ? 1 : 0;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) =
            Type == InfinityType.Vertical
                ? (rect.AnchorMin with { Y = end }, rect.AnchorMax with { Y = end }, rect.Pivot with { Y = end })
                : (rect.AnchorMin with { X = end }, rect.AnchorMax with { X = end }, rect.Pivot with { X = end });
    }

    Vector3 PositionAt(float offset, RectTransform rect)
    {
        var across = OverrideLocation ?? new Vector2(rect.LocalPosition.X, rect.LocalPosition.Y);
        return Type == InfinityType.Vertical
            ? new Vector3(across.X, Direction * (offset + TopPadding), 0)
            : new Vector3(Direction * offset, across.Y + TopPadding, 0);
    }

    void Show(T item, int index)
    {
        shown[index] = item;
        item.RectTransform.LocalPosition = PositionAt(OffsetOf(index), item.RectTransform);
        item.Reload(index);
    }

    void UpdateByScrollPosition()
    {
        if (shown.Length == 0)
            return;
        var first = CurrentIndex;
        if (first == lastIndex)
            return;
        lastIndex = first;
        // Scrolling back recycles the last row to the front; scrolling forward recycles the first to the end.
        if (!IsSteppedTo(first))
            ShowFrom(first);
        else if (shown[first] is null)
            Move(first + items.Count, first);
        else if (first > 0)
            Move(first - 1, first - 1 + items.Count);
    }

    /// <summary>True if the inner rows are already correct, so that at most one row has to move.</summary>
    bool IsSteppedTo(int first)
    {
        for (var i = first + 1; i < Math.Min(first + items.Count - 1, TotalNumberItem); i++)
            if (shown[i] is null)
                return false;
        return true;
    }

    void ShowFrom(int first)
    {
        Array.Clear(shown);
        first = Math.Max(0, Math.Min(first, TotalNumberItem - items.Count));
        for (var i = 0; i < items.Count && first + i < TotalNumberItem; i++)
            Show(items[i], first + i);
    }

    void Move(int from, int to)
    {
        if (from >= TotalNumberItem || to >= TotalNumberItem || shown[from] is not { } item || shown[to] is not null)
            return;
        shown[from] = null;
        Show(item, to);
    }
}
