using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Players.Resources;

/// <summary>A resource collection that saves only non-default values.</summary>
public sealed class ResourceCollection : OrderedDictionary<string, IResource>, IResourceCollection
{
    // Saved entries that the static data does not define or that the owner adds later; preserved on save.
    readonly DataNode unknown = [];

    public ResourceCollection(Descriptions<IResourceDescription> descriptions, DataNode saved)
    {
        foreach (var (id, description) in descriptions)
            Add(id, Build(description, saved.TryGetNode(id)));
        foreach (var (id, node) in saved)
            if (!ContainsKey(id))
                unknown[id] = node;
    }

    /// <param name="saved">Empty for a new resource.</param>
    public static IResource Build(IResourceDescription description, DataNode saved) =>
        FactoryManager.Factory.Build<IResource>(description.Type, description.Id, description, new SavedFields(saved));

    public void AddItem(string key, IResource resource) => Add(key, resource);

    public T Get<T>(string key)
        where T : IResource => (T)this[key];

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        foreach (var (id, resource) in this)
            if (!resource.IsDefault)
                writer.WriteKeyValue(id, resource);
        foreach (var (id, node) in unknown)
            if (!ContainsKey(id))
                writer.WriteKey(id).WriteAny(node);
        writer.WriteDictionaryEnd();
    }
}
