using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Entities;

/// <summary>Base class of serializable entities composed of named parts.</summary>
public abstract class Entity(string id, EntityContext context, SavedFields? saved = null) : Identified(id), IEntity
{
    readonly OrderedDictionary<string, IModel> properties = [];

    public EntityContext Context => context;

    /// <summary>All parts in insertion order.</summary>
    protected IReadOnlyDictionary<string, IModel> Parts => properties;

    /// <summary>The state that <see cref="Serialize"/> writes.</summary>
    protected SavedFields Saved { get; } = saved ?? EmptyRaw.Default;

    public virtual void Serialize(ISerializeWriter writer) => Saved.Write(writer);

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

    /// <summary>Builds a part from its saved state, adds it and saves it under its key.</summary>
    protected T AddSaved<T>(string key, Func<DataNode, T> build)
        where T : class, IModel => AddProperty(key, Saved.Part(key, build));

    /// <summary>Adds or replaces a part and returns it.</summary>
    protected T ExchangeProperty<T>(string key, T property)
        where T : class, IModel
    {
        properties[key] = property;
        return property;
    }
}
