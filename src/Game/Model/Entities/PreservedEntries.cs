using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Entities;

/// <summary>
/// Save entries that this version of the game does not recognize. They are written back unchanged, so no data is lost.
/// </summary>
public sealed class PreservedEntries
{
    readonly DataNode entries = [];

    public PreservedEntries(DataNode saved, Predicate<string> isKnown)
    {
        foreach (var (key, entry) in saved)
            if (!isKnown(key))
                entries[key] = entry;
    }

    /// <summary>Writes the known entries and then these, as one JSON object.</summary>
    public void Write<T>(ISerializeWriter writer, IEnumerable<KeyValuePair<string, T>> known)
        where T : ISerializableObject
    {
        writer.WriteDictionaryStart();
        foreach (var (key, entry) in known)
            if (entry.IsSerializable)
                writer.WriteKeyValue(key, entry);
        WriteAll(writer);
        writer.WriteDictionaryEnd();
    }

    /// <summary>Writes these into a JSON object that the caller has opened.</summary>
    public void WriteAll(ISerializeWriter writer)
    {
        foreach (var (key, entry) in entries)
            writer.WriteKey(key).WriteAny(entry);
    }
}
