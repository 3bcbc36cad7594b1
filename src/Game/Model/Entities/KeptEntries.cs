using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Entities;

/// <summary>
/// Entries of a save that nothing in the game knows, because it does not know them yet or no longer. They go back as they
/// came, and are there when it knows them one day.
/// </summary>
public sealed class KeptEntries
{
    readonly DataNode entries = [];

    /// <summary>Keeps the entries under these keys, as far as they are there.</summary>
    public KeptEntries(DataNode saved, params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
            if (saved.TryGetValue(key, out var entry))
                entries[key] = entry;
    }

    /// <summary>Keeps all but those that are known.</summary>
    public KeptEntries(DataNode saved, Predicate<string> isKnown)
    {
        foreach (var (key, entry) in saved)
            if (!isKnown(key))
                entries[key] = entry;
    }

    /// <summary>Writes one of them with its key, or nothing at all when there was none.</summary>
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
