using System.Numerics;
using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Entities;

/// <summary>
/// The saved state of a model. Each value is declared once: it is read at once, marks the save when it changes, and is
/// written in the order of declaration.
/// </summary>
/// <example><code>readonly SavedField&lt;int> counter = saved.Int("counter");</code></example>
public sealed class SavedFields(DataNode node)
{
    readonly List<(string Key, Action<ISerializeWriter>? Write)> entries = [];

    /// <summary>The loaded state. The first save releases it.</summary>
    public DataNode Node { get; private set; } = node;

    public static implicit operator SavedFields(DataNode node) => new(node);

    /// <summary>Marks the save dirty, for changes of state that is not a <see cref="SavedField{T}"/>.</summary>
    public static void MarkChanged() => CryptoManager.MarkDirtyAndBumpVersion();

    public SavedField<bool> Bool(string key, bool defaultValue = false) =>
        Add(key, Node.GetBool(key, defaultValue), static (to, value) => to.WriteValue(value));

    public SavedField<int> Int(string key, int defaultValue = 0) =>
        Add(key, Node.GetInt(key, defaultValue), static (to, value) => to.WriteValue(value));

    public SavedField<long> Long(string key, long defaultValue = 0) =>
        Add(key, Node.GetLong(key, defaultValue), static (to, value) => to.WriteValue(value));

    public SavedField<float> Float(string key, float defaultValue = 0) =>
        Add(key, Node.GetFloat(key, defaultValue), static (to, value) => to.WriteValue(value));

    public SavedField<double> Double(string key, double defaultValue = 0) =>
        Add(key, Node.GetDouble(key, defaultValue), static (to, value) => to.WriteValue(value));

    /// <summary>Extra numbers in the save are ignored.</summary>
    public SavedField<Vector3> Vector(string key, Vector3 defaultValue = default) =>
        Add(key, Node.GetLeadingVector3(key, defaultValue), static (to, value) => to.WriteValue(value));

    public SavedField<string> String(string key, string defaultValue = "") =>
        Add(key, Node.GetString(key, defaultValue), static (to, value) => to.WriteValue(value));

    // After changing a list or map, call MarkChanged.
    public SavedField<List<int>> IntList(string key) =>
        Add(key, Node.GetIntList(key), static (to, values) => to.WriteValue(values));

    public SavedField<List<string>> StringList(string key) =>
        Add(key, Node.GetStringList(key), static (to, values) => to.WriteValue(values));

    public SavedField<HashSet<string>> StringSet(string key) =>
        Add(key, Node.GetHashSetList(key), static (to, values) => to.WriteValue(values));

    public SavedField<OrderedDictionary<string, int>> IntMap(string key) =>
        Map(key, static (values, id) => values.GetInt(id), static (to, value) => to.WriteValue(value));

    public SavedField<OrderedDictionary<string, List<int>>> IntListMap(string key) =>
        Map(key, static (values, id) => values.GetIntList(id), static (to, values) => to.WriteValue(values));

    public SavedField<OrderedDictionary<string, Vector3>> VectorMap(string key) =>
        Map(key, static (values, id) => values.GetLeadingVector3(id), static (to, value) => to.WriteValue(value));

    public SavedField<OrderedDictionary<string, T>> Map<T>(
        string key,
        Func<DataNode, string, T> read,
        Action<ISerializeWriter, T> write
    ) =>
        Add(
            key,
            Node.TryGetNode(key).ToMap(read),
            (to, values) =>
            {
                to.WriteDictionaryStart();
                foreach (var (id, value) in values)
                    write(to.WriteKey(id), value);
                to.WriteDictionaryEnd();
            }
        );

    /// <summary>A record, saved by its id. The fallback replaces one that the static data no longer has.</summary>
    public SavedField<T> Record<T>(string key, IReadOnlyDictionary<string, T> records, T fallback)
        where T : IIdentified =>
        Add(
            key,
            records.GetValueOrDefault(Node.GetString(key), fallback),
            static (to, record) => to.WriteValue(record.Id)
        );

    /// <summary>Builds a model from its saved node. It saves and marks itself.</summary>
    public T Part<T>(string key, Func<DataNode, T> build)
        where T : ISerializableObject => Part(key, build(Node.TryGetNode(key)));

    public T Part<T>(string key, T part)
        where T : ISerializableObject
    {
        Add(
            key,
            to =>
            {
                if (part.IsSerializable)
                    to.WriteKeyValue(key, part);
            }
        );
        return part;
    }

    /// <summary>Adds a function that writes a value in a format of its own.</summary>
    public void Custom(string key, Action<ISerializeWriter> write) => Add(key, to => write(to.WriteKey(key)));

    /// <summary>Adds a function that writes the key and its value, or nothing.</summary>
    public void Add(string key, Action<ISerializeWriter> write)
    {
        for (var i = 0; i < entries.Count; i++)
            if (entries[i].Key == key)
            {
                if (entries[i].Write is not null)
                    throw new ArgumentException($"The saved value '{key}' is declared twice");
                entries[i] = (key, write);
                return;
            }
        entries.Add((key, write));
    }

    /// <summary>Fixes the order of keys that are declared in another one. Call it before declaring anything.</summary>
    /// <param name="keys">Separated by spaces.</param>
    public void Order(string keys)
    {
        foreach (var key in keys.Split(' '))
            entries.Add((key, null));
    }

    public void Write(ISerializeWriter writer)
    {
        Node = EmptyRaw.Default;
        writer.WriteDictionaryStart();
        foreach (var (_, write) in entries)
            write?.Invoke(writer);
        writer.WriteDictionaryEnd();
    }

    SavedField<T> Add<T>(string key, T value, Action<ISerializeWriter, T> write)
    {
        var field = new SavedField<T>(key, value, write);
        Add(key, field.Write);
        return field;
    }
}

/// <summary>A saved value. Writing a different one marks the save dirty.</summary>
public sealed class SavedField<T>(string key, T value, Action<ISerializeWriter, T> write)
{
    T value = value;
    Action? changed = SavedFields.MarkChanged;
    Func<T?>? source;
    bool isOptional;

    public T Value
    {
        get => value;
        set
        {
            var isSame = EqualityComparer<T>.Default.Equals(this.value, value);
            this.value = value;
            if (!isSame)
                changed?.Invoke();
        }
    }

    /// <summary>Lets changes wait for the next save.</summary>
    public SavedField<T> Unmarked()
    {
        changed = null;
        return this;
    }

    /// <summary>Lets changes only move the save's change counter.</summary>
    public SavedField<T> CountedOnly()
    {
        changed = CryptoManager.BumpVersion;
        return this;
    }

    /// <summary>Leaves out the value false, 0 or "".</summary>
    public SavedField<T> Optional()
    {
        isOptional = true;
        return this;
    }

    /// <summary>
    /// Returns the loaded value and saves a property from now on, whose changes are marked elsewhere or not at all.
    /// </summary>
    /// <example><code>Progress = Saved.Double("progress").Of(() => Progress);</code></example>
    public T Of(Func<T?> property)
    {
        source = property;
        return value;
    }

    /// <summary>Repairs the loaded value.</summary>
    public SavedField<T> Corrected(Func<T, T> correct)
    {
        value = correct(value);
        return this;
    }

    internal void Write(ISerializeWriter writer)
    {
        var current = source is null ? value : source()!;
        if (!isOptional || !(current is "" || EqualityComparer<T>.Default.Equals(current, default)))
            write(writer.WriteKey(key), current);
    }
}
