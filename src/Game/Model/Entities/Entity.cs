using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Entities;

/// <summary>Base class of serializable entities composed of named parts.</summary>
public abstract class Entity(string id, EntityContext context) : Identified(id), IEntity
{
    readonly OrderedDictionary<string, IModel> properties = [];

    public EntityContext Context => context;

    /// <summary>All parts in insertion order.</summary>
    protected IReadOnlyDictionary<string, IModel> Parts => properties;

    public abstract void Serialize(ISerializeWriter writer);

    public T Get<T>(string key)
        where T : class, IModel => (T)properties[key];

    public T? TryGet<T>(string key)
        where T : class, IModel => (T?)properties.GetValueOrDefault(key);

    /// <summary>Adds and returns a part. Throws on a duplicate key.</summary>
    protected T AddProperty<T>(string key, T property)
        where T : class, IModel
    {
        properties.Add(key, property);
        return property;
    }

    /// <summary>Adds or replaces a part and returns it.</summary>
    protected T ExchangeProperty<T>(string key, T property)
        where T : class, IModel
    {
        properties[key] = property;
        return property;
    }
}
