using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;

namespace Emberhold.Replication.Ecs.Collections;

/// <summary>Described models under keys that come from a replicated running index.</summary>
public abstract class IndexedCollection<TDescription, TModel> : Model, IDictionaryCollection<TModel>
    where TDescription : class, IIdentified
    where TModel : class, IDescribedModel<TDescription>
{
    readonly LongProperty index;

    protected IndexedCollection(string id, IEntity entity)
        : base(id, entity) => index = Data.AddProperty(new LongProperty("index", 0));

    public int Count => Items.Count;

    public IEnumerable<string> Keys => Items.Keys;

    protected abstract KeyedProperty<DescribedModelContainer<TDescription, TModel>> Items { get; }

    /// <summary>The model is null while its entry has no description.</summary>
    public TModel this[string key] => Items[key].Model!;

    public bool Contains(string key) => Items.Contains(key);

    public bool Remove(string key) => Items.Remove(key);

    public bool TryGetValue(string key, [MaybeNullWhen(false)] out TModel value)
    {
        value = Contains(key) ? this[key] : null;
        return Contains(key);
    }

    /// <summary>Advances the index, skipping keys that are in use because the peer set it back.</summary>
    protected string TakeKey()
    {
        while (Contains($"{index.Value}"))
            index.Value++;
        return $"{index.Value++}";
    }
}

public interface IIndexedModels<in TDescription, TModel> : IKeysModels<TModel>
{
    TModel Add(TDescription description);
}

/// <summary>Builds received entries on first access.</summary>
public sealed class IndexedModels<TDescription, TModel>
    : IndexedCollection<TDescription, TModel>,
        IIndexedModels<TDescription, TModel>
    where TDescription : class, IIdentified
    where TModel : class, IDescribedModel<TDescription>
{
    public IndexedModels(string id, IEntity entity, IReadOnlyCollection<TDescription> reference)
        : base(id, entity)
    {
        Items = new("items", entity, key => new(key, entity, reference));
        Data.AddProperty(Items);
        Items.Added += (_, key) => Added?.Invoke(this, key);
        Items.Removed += (_, key) => Removed?.Invoke(this, key);
    }

    /// <summary>For a local addition, raised before the entry has its model.</summary>
    public event KeyModelsHandler<TModel>? Added;
    public event KeyModelsHandler<TModel>? Removed;

    protected override ExistKeysModels<DescribedModelContainer<TDescription, TModel>> Items { get; }

    public TModel Add(TDescription description)
    {
        var container = Items.Add(TakeKey());
        container.Description = description;
        return container.Model!;
    }

    public TResult Get<TResult>(string key) => (TResult)(object)this[key];

    public IEnumerator<TModel> GetEnumerator() => Items.Select(container => container.Model!).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Builds entries on arrival and can list the models of a description.</summary>
public sealed class IndexedDescribedModels<TDescription, TModel>
    : IndexedCollection<TDescription, TModel>,
        IEnumerable<TModel>
    where TDescription : class, IIdentified
    where TModel : class, IDescribedModel<TDescription>
{
    public IndexedDescribedModels(string id, IEntity entity, IReadOnlyCollection<TDescription> reference)
        : base(id, entity)
    {
        Items = new("items", key => new(key, entity, reference));
        Data.AddProperty(Items);
        Items.Added += (_, container) => Raise(Added, container.Model);
        Items.Removed += (_, container) => Raise(Removed, container.Model);
    }

    public event Action<TModel>? Added;
    public event Action<TModel>? Removed;

    protected override DictionaryModels<DescribedModelContainer<TDescription, TModel>> Items { get; }

    /// <summary>Evaluated when enumerated.</summary>
    public IEnumerable<TModel> this[TDescription description] => this.Where(model => model.Description == description);

    public bool Contains(TDescription description) => this[description].Any();

    public TModel Add(TDescription description)
    {
        var container = Items.Add(TakeKey());
        container.Description = description;
        Raise(Added, container.Model);
        return container.Model!;
    }

    public IEnumerator<TModel> GetEnumerator() =>
        Items.Select(container => container.Model).OfType<TModel>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static void Raise(Action<TModel>? handler, TModel? model)
    {
        if (model is not null)
            handler?.Invoke(model);
    }
}
