using Emberhold.Client.App;
using Emberhold.Client.Ui.Kit;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Lists;

/// <summary>One of the few rows that a long list is made of. It shows now this, now that entry.</summary>
public abstract class InfinityBaseItem : ControllerBase
{
    /// <summary>Of the entry that it shows; none yet below 0.</summary>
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

    /// <summary>Shows another entry.</summary>
    public virtual void Reload(int index) => Index = index;

    public override void Dispose() { }

    /// <summary>As wide as the list, as high as before.</summary>
    public void FitWidth() => RectTransform.Size = RectTransform.Size with { X = InfinityScrollView.GetScrollWidth() };
}

/// <summary>A row that reads its entries from a collection of a kind.</summary>
public abstract class InfinityBaseItemGeneric<TCollection> : InfinityBaseItem
{
    protected TCollection Collection { get; private set; } = default!;

    public sealed override void Init(IInfinityScrollView list, GameManager manager, object? collection)
    {
        Collection = (TCollection)collection!;
        base.Init(list, manager, collection);
    }
}
