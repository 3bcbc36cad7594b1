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

    public void WriteAll(ISerializeWriter writer)
    {
        foreach (var (key, entry) in entries)
            writer.WriteKey(key).WriteAny(entry);
    }
}
