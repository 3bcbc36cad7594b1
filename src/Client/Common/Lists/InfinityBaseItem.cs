using Emberhold.Client.App;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Lists;

/// <summary>A recycled row of a virtualised list.</summary>
public abstract class InfinityBaseItem : ControllerBase
{
    /// <summary>Index of the displayed entry; negative before the first reload.</summary>
    public int Index { get; private set; } = int.MinValue;

    public RectTransform RectTransform => Object.Rect;

    protected GameManager Manager { get; private set; } = null!;

    protected IInfinityScrollView InfinityScrollView { get; private set; } = null!;

    public virtual void Init(IInfinityScrollView list, GameManager manager, object? collection)
    {
        InfinityScrollView = list;
        Manager = manager;
        CallInited();
    }

    /// <summary>Binds the row to another entry.</summary>
    public virtual void Reload(int index) => Index = index;

    /// <summary>Matches the list's width and keeps the height.</summary>
    public void FitWidth() => RectTransform.Size = RectTransform.Size with { X = InfinityScrollView.GetScrollWidth() };
}

/// <summary>A row that reads its entries from a typed collection.</summary>
public abstract class InfinityBaseItemGeneric<TCollection> : InfinityBaseItem
{
    protected TCollection Collection { get; private set; } = default!;

    public sealed override void Init(IInfinityScrollView list, GameManager manager, object? collection)
    {
        Collection = (TCollection)collection!;
        base.Init(list, manager, collection);
    }
}
