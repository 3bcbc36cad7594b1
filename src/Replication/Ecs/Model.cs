/*
 * Gives replicated properties an owning entity and, where needed, a description. Each Model wraps
 * the property that does the replication, and the variants that take an id create a
 * DictionaryProperty for it. Derived classes reach the entity through Owner.
 */
using Emberhold.Framework.Properties;
using Emberhold.Replication.Properties;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Ecs;

/// <summary>
/// Adds no members; it lets collections and fields demand a model rather than just a property.
/// </summary>
public interface IModel : IProperty;

public interface IDescribedModel<out T> : IModel, IDescribed<T>;

/// <summary>Binds a replicated property to the entity that owns it.</summary>
public class Model<TProperty>(IEntity entity, TProperty property) : Replicated<TProperty>(property), IModel
    where TProperty : IProperty
{
    protected IEntity Owner => entity;
}

/// <summary>A model with named children.</summary>
public class Model(string id, IEntity entity) : Model<DictionaryProperty>(entity, new(id));

/// <summary>
/// Only the property goes to the base class; the description stays local.
/// </summary>
public class DescribedModel<TProperty, TDescription>(IEntity entity, TDescription description, TProperty property)
    : Model<TProperty>(entity, property),
        IDescribedModel<TDescription>
    where TProperty : IProperty
{
    public TDescription Description => description;
}

public class DescribedModel<TDescription>(string id, IEntity entity, TDescription description)
    : DescribedModel<DictionaryProperty, TDescription>(entity, description, new(id));

/// <summary>Base for a model with a local queue, which is not replicated.</summary>
public abstract class QueueModel<T>(string id, IEntity entity) : Model(id, entity)
{
    readonly Queue<T> queue = [];

    public int Count => queue.Count;

    public void Enqueue(T item) => queue.Enqueue(item);

    /// <summary>
    /// Throws on an empty queue, so check Count first.
    /// </summary>
    public T Dequeue() => queue.Dequeue();

    public void Clear() => queue.Clear();
}
