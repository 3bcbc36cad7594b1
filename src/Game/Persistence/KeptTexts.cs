using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Persistence;

/// <summary>
/// Caches the JSON of rarely changing save entries, such as unloaded locations, and reuses it until the entry is
/// invalidated.
/// </summary>
/// <remarks>A missed invalidation only delays a change: each save refreshes one cached entry round-robin, and the final
/// save bypasses the cache.</remarks>
public sealed class KeptTexts
{
    // No entry: invalidated. Null: unchanged since the last save, but not cached yet.
    readonly Dictionary<string, char[]?> texts = [];
    readonly CustomStringBuilder builder = new(1024);
    readonly JsonWriter textWriter;
    int saves;

    public KeptTexts() => textWriter = new JsonWriter(builder, AnalyticsService.TrackClientError);

    /// <summary>
    /// Invalidates an entry that changed or was replaced. Call it before every save for entries that always change,
    /// such as the current location.
    /// </summary>
    public void Touch(string id) => texts.Remove(id);

    /// <summary>Writes the entries as a JSON object, in order.</summary>
    public void Write<T>(ISerializeWriter writer, IReadOnlyDictionary<string, T> things)
        where T : ISerializableObject
    {
        if (texts.Count > things.Count)
            foreach (var id in texts.Keys)
                if (!things.ContainsKey(id))
                    texts.Remove(id);
        var turn = things.Count == 0 ? 0 : saves++ % things.Count;
        writer.WriteDictionaryStart();
        foreach (var (id, thing) in things)
        {
            if (!thing.IsSerializable)
                continue;
            writer.WriteKey(id);
            if (writer.Context.IsLast || !texts.TryGetValue(id, out var text))
            {
                writer.WriteValue(thing);
                texts[id] = null;
            }
            else
            {
                if (text is null || turn == 0)
                    texts[id] = text = Read(thing, writer.Context, text);
                writer.WriteValue(text);
            }
            turn--;
        }
        writer.WriteDictionaryEnd();
    }

    /// <summary>Serializes an entry, returning the old array if the JSON is unchanged.</summary>
    char[] Read(ISerializableObject thing, SaveSerializationContext context, char[]? old)
    {
        builder.Clear(resetData: false);
        textWriter.SetContext(context);
        textWriter.WriteValue(thing);
        return old is not null && builder.Text.SequenceEqual(old) ? old : builder.Text.ToArray();
    }
}
