using System.Numerics;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Entities.Collections;

/// <summary>A saved value that raises an event on every write, even if unchanged, and waits for the next save.</summary>
public sealed class DataItem<T>(T value)
    where T : struct
{
    /// <summary>Raised with the old and new value.</summary>
    public event Action<T, T>? OnChange;

    public T Value
    {
        get;
        set
        {
            var oldValue = field;
            field = value;
            OnChange?.Invoke(oldValue, value);
        }
    } = value;
}

/// <summary>Per-location values by id, such as a door's health or a lock's state.</summary>
public abstract class DataItemsBase<T> : ISerializableObject
    where T : struct
{
    readonly Dictionary<string, DataItem<T>> items = [];

    protected DataItemsBase(DataNode saved, Func<DataNode, string, T> read)
    {
        foreach (var (id, _) in saved)
            Add(id, read(saved, id));
    }

    /// <summary>Adds an item, replacing any with the same id.</summary>
    public DataItem<T> Add(string id, T value) => items[id] = new DataItem<T>(value);

    public void Remove(string id) => items.Remove(id);

    public bool Contains(string id) => items.ContainsKey(id);

    /// <summary>Returns the item, creating it with the default value if it is missing.</summary>
    public DataItem<T> GetItem(string id, T defaultValue) =>
        items.TryGetValue(id, out var item) ? item : Add(id, defaultValue);

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        foreach (var (id, item) in items)
            Write(writer.WriteKey(id), item.Value);
        writer.WriteDictionaryEnd();
    }

    protected abstract void Write(ISerializeWriter writer, T value);
}

public sealed class IntDataItems(DataNode saved) : DataItemsBase<int>(saved, (node, id) => node.GetInt(id))
{
    protected override void Write(ISerializeWriter writer, int value) => writer.WriteValue(value);
}

public sealed class SbyteDataItems(DataNode saved)
    : DataItemsBase<sbyte>(saved, (node, id) => unchecked((sbyte)node.GetInt(id)))
{
    protected override void Write(ISerializeWriter writer, sbyte value) => writer.WriteValue(value);
}

public sealed class FloatDataItems(DataNode saved) : DataItemsBase<float>(saved, (node, id) => node.GetFloat(id))
{
    protected override void Write(ISerializeWriter writer, float value) => writer.WriteValue(value);
}

public sealed class VectorDataItems(DataNode saved) : DataItemsBase<Vector3>(saved, (node, id) => node.GetVector3(id))
{
    protected override void Write(ISerializeWriter writer, Vector3 value) => writer.WriteValue(value);
}
