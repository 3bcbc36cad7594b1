using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Properties;

namespace Emberhold.Replication.Ecs.Collections;

/// <summary>Keyed properties that are built on arrival.</summary>
public sealed class DictionaryModels<T>(string id, Func<string, T> build) : KeyedProperty<T>(id)
    where T : class, IProperty
{
    /// <summary>Raised for items from the peer only.</summary>
    public event Action<DictionaryModels<T>, T>? Added;
    public event Action<DictionaryModels<T>, T>? Removed;

    protected override bool IsLazy => false;

    public T Add(string key) => AddItem(key);

    protected override T BuildItem(string key) => build(key);

    protected override void OnArrived(string key) => Added?.Invoke(this, this[key]);

    protected override void OnRemoved(string key, T? item) => Removed?.Invoke(this, item!);
}

/// <summary>Base for a model whose state is one keyed collection.</summary>
public abstract class DictionaryModel<T> : Model<ArrayProperty>
    where T : class, IModel
{
    readonly ExistKeysModels<T> items;

    protected DictionaryModel(string id, IEntity entity)
        : base(entity, new(id))
    {
        items = Data.AddProperty(new ExistKeysModels<T>("items", entity, Build));
        items.Added += (_, key) => Added?.Invoke(this, key);
        items.Removed += (_, key) => Removed?.Invoke(this, key);
    }

    public event Action<DictionaryModel<T>, string>? Added;
    public event Action<DictionaryModel<T>, string>? Removed;

    public int Count => items.Count;

    public IEnumerable<string> Keys => items.Keys;

    public T this[string key] => items[key];

    public T Add(string key) => items.Add(key);

    public bool Remove(string key) => items.Remove(key);

    public bool Contains(string key) => items.Contains(key);

    public bool TryGet(string key, [MaybeNullWhen(false)] out T item) => items.TryGetValue(key, out item);

    protected abstract T Build(string key);
}
