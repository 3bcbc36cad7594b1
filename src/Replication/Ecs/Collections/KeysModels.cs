/*
 * Turns the keyed collection into one that announces arrivals and removals through events. Keys
 * added locally pass through AddAndAnnounce and keys from the peer through OnArrived, and both
 * raise Added. The two concrete classes differ on a missing key: AnyKeysModels creates it during
 * lookup, while ExistKeysModels leaves that to Add.
 */
namespace Emberhold.Replication.Ecs.Collections;

public delegate void KeyModelsHandler<T>(IKeysModels<T> models, string key);

public interface IKeysModels<T> : IModel, IDictionaryCollection<T>, IEnumerable<T>
{
    event KeyModelsHandler<T>? Added;
    event KeyModelsHandler<T>? Removed;

    int Count { get; }

    bool Remove(string key);
}

/// <summary>Keyed models that are built on first access. Local and remote changes both raise the events.</summary>
public abstract class KeysModels<T>(string id, IEntity entity) : KeyedProperty<T>(id), IKeysModels<T>
    where T : class, IModel
{
    public event KeyModelsHandler<T>? Added;
    public event KeyModelsHandler<T>? Removed;

    protected IEntity Owner => entity;

    protected override bool IsLazy => true;

    public TResult Get<TResult>(string key) => (TResult)(object)this[key];

    protected T AddAndAnnounce(string key)
    {
        // Throws on a key that is already present, before Added is raised.
        var item = AddItem(key);
        Added?.Invoke(this, key);
        return item;
    }

    protected override void OnArrived(string key) => Added?.Invoke(this, key);

    /// <summary>
    /// The key is already detached here, so a handler that looks it up in AnyKeysModels creates it
    /// anew.
    /// </summary>
    protected override void OnRemoved(string key, T? item) => Removed?.Invoke(this, key);
}

/// <summary>Creates the model for any key that is looked up.</summary>
public class AnyKeysModels<T>(string id, IEntity entity) : KeysModels<T>(id, entity)
    where T : class, IModel
{
    /// <summary>
    /// Reading a missing key is a local add: it raises Added and enters the next delta.
    /// </summary>
    public override T this[string key] => Contains(key) ? base[key] : AddAndAnnounce(key);

    public override bool TryGetValue(string key, out T value)
    {
        value = this[key];
        return true;
    }

    protected override T BuildItem(string key) => Owner.Context.Factories.Build<T, ModelArgument>(new(key, Owner));
}

/// <summary>Holds only the keys that were added explicitly or received.</summary>
public sealed class ExistKeysModels<T>(string id, IEntity entity, Func<string, T> build) : KeysModels<T>(id, entity)
    where T : class, IModel
{
    public T Add(string key) => AddAndAnnounce(key);

    protected override T BuildItem(string key) => build(key);
}
