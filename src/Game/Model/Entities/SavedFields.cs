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
    readonly List<Action<ISerializeWriter>> writers = [];

    /// <summary>The loaded state. The first save releases it.</summary>
    public DataNode Node { get; private set; } = node;

    public static implicit operator SavedFields(DataNode node) => new(node);

    /// <summary>Marks the save dirty, for changes of state that is not a <see cref="SavedField{T}"/>.</summary>
    public static void MarkChanged() => CryptoManager.MarkDirtyAndBumpVersion();

    public SavedField<bool> Bool(string key, bool defaultValue = false) =>
        Add(key, Node.GetBool(key, defaultValue), static (to, value) => to.WriteValue(value));

    public SavedField<int> Int(string key, int defaultValue = 0) =>
        Add(key, Node.GetInt(key, defaultValue), static (to, value) => to.WriteValue(value));

    public SavedField<float> Float(string key, float defaultValue = 0) =>
        Add(key, Node.GetFloat(key, defaultValue), static (to, value) => to.WriteValue(value));

    public SavedField<double> Double(string key, double defaultValue = 0) =>
        Add(key, Node.GetDouble(key, defaultValue), static (to, value) => to.WriteValue(value));

    public SavedField<string> String(string key, string defaultValue = "") =>
        Add(key, Node.GetString(key, defaultValue), static (to, value) => to.WriteValue(value));

    /// <summary>A record, saved by its id. The fallback replaces one that the static data no longer has.</summary>
    public SavedField<T> Record<T>(string key, IReadOnlyDictionary<string, T> records, T fallback)
        where T : IIdentified =>
        Add(
            key,
            records.GetValueOrDefault(Node.GetString(key), fallback),
            static (to, record) => to.WriteValue(record.Id)
        );

    /// <summary>A model that saves itself. It does its own marking.</summary>
    public T Part<T>(string key, Func<DataNode, T> build)
        where T : ISerializableObject
    {
        var part = build(Node.TryGetNode(key));
        Custom(to =>
        {
            if (part.IsSerializable)
                to.WriteKeyValue(key, part);
        });
        return part;
    }

    /// <summary>Adds a function that writes keys and values in a format of their own.</summary>
    public void Custom(Action<ISerializeWriter> write) => writers.Add(write);

    public void Write(ISerializeWriter writer)
    {
        Node = EmptyRaw.Default;
        writer.WriteDictionaryStart();
        foreach (var write in writers)
            write(writer);
        writer.WriteDictionaryEnd();
    }

    SavedField<T> Add<T>(string key, T value, Action<ISerializeWriter, T> write)
    {
        var field = new SavedField<T>(key, value, write);
        writers.Add(field.Write);
        return field;
    }
}

/// <summary>A saved value. Writing a different one marks the save dirty.</summary>
public sealed class SavedField<T>(string key, T value, Action<ISerializeWriter, T> write)
{
    T value = value;
    Action? changed = SavedFields.MarkChanged;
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

    /// <summary>Repairs the loaded value.</summary>
    public SavedField<T> Corrected(Func<T, T> correct)
    {
        value = correct(value);
        return this;
    }

    internal void Write(ISerializeWriter writer)
    {
        if (!isOptional || !(value is "" || EqualityComparer<T>.Default.Equals(value, default)))
            write(writer.WriteKey(key), value);
    }
}
