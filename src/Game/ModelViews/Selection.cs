namespace Emberhold.Game.ModelViews;

public delegate void SelectedHandler<T>(Selection<T> selection, T? oldItem, T? newItem)
    where T : class;

/// <summary>
/// A value that others follow. Every write is told, also that of the value which is already there: many use it to say that
/// something happened again.
/// </summary>
public sealed class Selection<T>
    where T : class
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

    /// <summary>Tells the present value once more.</summary>
    public void CallSelected(T? oldItem) => Selected?.Invoke(this, oldItem, Item);
}
