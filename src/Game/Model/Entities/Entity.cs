using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Entities;

/// <summary>What the living things of the game are built on. They consist of parts with names, and save themselves.</summary>
public abstract class Entity(string id, EntityContext context) : Identified(id), IEntity
{
    readonly OrderedDictionary<string, IModel> properties = [];

    public EntityContext Context => context;

    /// <summary>All parts, in the order in which they came.</summary>
    protected IReadOnlyDictionary<string, IModel> Parts => properties;

    public abstract void Serialize(ISerializeWriter writer);

    public T Get<T>(string key)
        where T : class, IModel => (T)properties[key];

    public T? TryGet<T>(string key)
        where T : class, IModel => (T?)properties.GetValueOrDefault(key);

    /// <summary>Adds a part and gives it back; the name must be new.</summary>
    protected T AddProperty<T>(string key, T property)
        where T : class, IModel
    {
        properties.Add(key, property);
        return property;
    }

    /// <summary>Puts a part where another of that name may stand, and gives it back.</summary>
    protected T ExchangeProperty<T>(string key, T property)
        where T : class, IModel
    {
        properties[key] = property;
        return property;
    }
}
