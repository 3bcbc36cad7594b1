namespace Emberhold.Game.Core;

public delegate void SelectedHandler<T>(Selection<T> selection, T? oldItem, T? newItem);

/// <summary>
/// An observable value. Every assignment raises the event, even of an equal value, so it also serves as a repeatable
/// signal.
/// </summary>
public sealed class Selection<T>
{
    public event SelectedHandler<T>? Selected;

    public T? Item
    {
        get;
        set
        {
            var oldItem = field;
            field = value;
            CallSelected(oldItem);
        }
    }

    /// <summary>Raises the event again with the current value.</summary>
    public void CallSelected(T? oldItem) => Selected?.Invoke(this, oldItem, Item);

    /// <summary>Raises the event again if the item, whose state has changed, is the current value.</summary>
    public void Refresh(T item)
    {
        if (Equals(item, Item))
            CallSelected(item);
    }
}
