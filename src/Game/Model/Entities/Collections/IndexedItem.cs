/*
 * Pairs an id with a collection index and saves both under the keys that the loading constructor
 * reads. It does not hold the item, so whoever uses it has to look that up.
 */
using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Entities.Collections;

/// <summary>A saved reference to an item of an <see cref="IndexedCollection{T}"/>.</summary>
public sealed class IndexedItem(string id, string index) : ISerializableObject
{
    public IndexedItem(DataNode saved)
        : this(saved.GetString("id"), saved.GetString("index")) { }

    public string Id { get; set; } = id;

    public string Index { get; set; } = index;

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("id", Id);
        writer.WriteKeyValue("index", Index);
        writer.WriteDictionaryEnd();
    }
}
