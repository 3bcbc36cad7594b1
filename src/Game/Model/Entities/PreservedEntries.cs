using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Entities;

/// <summary>
/// Save entries that this version of the game does not recognize. They are written back unchanged, so no data is lost.
/// </summary>
public sealed class PreservedEntries
{
    readonly DataNode entries = [];

    /// <summary>Preserves the entries with these keys, if present.</summary>
    public PreservedEntries(DataNode saved, params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
            if (saved.TryGetValue(key, out var entry))
                entries[key] = entry;
    }

    /// <summary>Preserves every entry that is not known.</summary>
    public PreservedEntries(DataNode saved, Predicate<string> isKnown)
    {
        foreach (var (key, entry) in saved)
            if (!isKnown(key))
                entries[key] = entry;
    }

    /// <summary>Writes one entry with its key, if it was present.</summary>
    public void Write(ISerializeWriter writer, string key)
    {
        if (entries.TryGetValue(key, out var entry))
            writer.WriteKey(key).WriteAny(entry);
    }

    public void WriteAll(ISerializeWriter writer)
    {
        foreach (var (key, entry) in entries)
            writer.WriteKey(key).WriteAny(entry);
    }
}
