using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Collections;

/// <summary>A small saved value that tells every write, also that of the value which is already there.</summary>
public sealed class DataItem<T>(T value)
    where T : struct
{
    /// <summary>Told the value before and the value now.</summary>
    public event Action<T, T>? OnChange;

    public T Value
    {
        get;
        set
        {
            var oldValue = field;
            field = value;
            CryptoManager.MarkDirtyAndBumpVersion();
            OnChange?.Invoke(oldValue, value);
        }
    } = value;
}

/// <summary>The small values of a location by their ids: the health of a door, the state of a lock.</summary>
public abstract class DataItemsBase<T> : ISerializableObject
    where T : struct
{
    readonly Dictionary<string, DataItem<T>> items = [];

    protected DataItemsBase(DataNode saved, Func<DataNode, string, T> read)
    {
        foreach (var (id, _) in saved)
            Add(id, read(saved, id));
    }

    /// <summary>A new item, in the place of the one of that id.</summary>
    public DataItem<T> Add(string id, T value) => items[id] = new DataItem<T>(value);

    public void Remove(string id) => items.Remove(id);

    public bool Contains(string id) => items.ContainsKey(id);

    /// <summary>The item of that id; without one, a new one that holds the default.</summary>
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
