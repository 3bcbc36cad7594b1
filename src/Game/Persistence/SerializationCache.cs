using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Persistence;

/// <summary>
/// Caches the JSON of rarely changing save entries, such as unloaded locations, and reuses it until the entry is
/// invalidated.
/// </summary>
/// <remarks>A missed invalidation only delays a change: each save refreshes one cached entry round-robin, and the final
/// save bypasses the cache.</remarks>
public sealed class SerializationCache
{
    // No entry: invalidated. Null: unchanged since the last save, but not cached yet.
    readonly Dictionary<string, char[]?> cachedJson = [];
    readonly CustomStringBuilder builder = new(1024);
    readonly JsonWriter textWriter;
    int saveCount;

    public SerializationCache() => textWriter = new JsonWriter(builder, AnalyticsService.TrackClientError);

    /// <summary>
    /// Invalidates an entry that changed or was replaced. Call it before every save for entries that always change,
    /// such as the current location.
    /// </summary>
    public void Invalidate(string id) => cachedJson.Remove(id);

    /// <summary>Writes the entries as a JSON object, in order.</summary>
    public void Write<T>(ISerializeWriter writer, IReadOnlyDictionary<string, T> entries)
        where T : ISerializableObject
    {
        writer.WriteDictionaryStart();
        WriteEntries(writer, entries);
        writer.WriteDictionaryEnd();
    }

    /// <summary>Writes the entries into a JSON object that the caller has opened.</summary>
    public void WriteEntries<T>(ISerializeWriter writer, IReadOnlyDictionary<string, T> entries)
        where T : ISerializableObject
    {
        if (cachedJson.Count > entries.Count)
            foreach (var id in cachedJson.Keys)
                if (!entries.ContainsKey(id))
                    cachedJson.Remove(id);
        var refreshCountdown = entries.Count == 0 ? 0 : saveCount++ % entries.Count;
        foreach (var (id, entry) in entries)
        {
            if (!entry.IsSerializable)
                continue;
            writer.WriteKey(id);
            if (writer.Context.IsLast || !cachedJson.TryGetValue(id, out var text))
            {
                writer.WriteValue(entry);
                cachedJson[id] = null;
            }
            else
            {
                if (text is null || refreshCountdown == 0)
                    cachedJson[id] = text = SerializeEntry(entry, writer.Context, text);
                writer.WriteValue(text);
            }
            refreshCountdown--;
        }
    }

    /// <summary>Serializes an entry, returning the old array if the JSON is unchanged.</summary>
    char[] SerializeEntry(ISerializableObject entry, SaveSerializationContext context, char[]? old)
    {
        builder.Clear(resetData: false);
        textWriter.SetContext(context);
        textWriter.WriteValue(entry);
        return old is not null && builder.Text.SequenceEqual(old) ? old : builder.Text.ToArray();
    }
}
