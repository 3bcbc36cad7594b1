using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Replication.Properties;

namespace Emberhold.Replication.Ecs;

public interface ILeafModel<T> : IModel
{
    /// <summary>Raised with the old and new value on every local or remote write, even if they are equal.</summary>
    event Action<IModel, T, T>? ValueChanged;

    T Value { get; set; }
}

/// <summary>A model that consists of a single value.</summary>
public abstract class LeafModel<T> : Model<IProperty>, ILeafModel<T>
{
    readonly PrimitiveProperty<T> leaf;

    /// <param name="root">The composite that contains the leaf, if it is not replicated directly.</param>
    protected LeafModel(IEntity entity, PrimitiveProperty<T> leaf, CompositeProperty? root = null)
        : base(entity, (IProperty?)root ?? leaf)
    {
        this.leaf = leaf;
        root?.AddProperty(leaf);
        leaf.Updated += OnUpdated;
    }

    public event Action<IModel, T, T>? ValueChanged;

    public T Value
    {
        get => leaf.Value;
        set
        {
            var old = leaf.Value;
            leaf.Value = value;
            CallValueChanged(old, value);
        }
    }

    public void CallValueChanged(T oldValue, T value) => ValueChanged?.Invoke(this, oldValue, value);

    /// <summary>Called for remote writes.</summary>
    protected virtual void OnUpdated(T oldValue, T value) => CallValueChanged(oldValue, value);
}

/// <summary>Selects one item of a fixed collection.</summary>
public class SelectedModel<T>(string id, IEntity entity, IReadOnlyCollection<T> collection)
    : LeafModel<T?>(entity, new ReferenceProperty<T>(id, collection))
    where T : class, IIdentified;

public class SelectedDescribedModel<TDescription, TSelected>(
    string id,
    IEntity entity,
    TDescription description,
    IReadOnlyCollection<TSelected> collection
) : SelectedModel<TSelected>(id, entity, collection), IDescribedModel<TDescription>
    where TSelected : class, IIdentified
{
    public TDescription Description => description;
}
