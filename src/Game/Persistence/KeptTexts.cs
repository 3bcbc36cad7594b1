using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Persistence;

/// <summary>
/// Writes things of which few change from one save to the next, such as the locations that the player has left. What nobody
/// touched is written as the text that it gave before.
/// </summary>
/// <remarks>
/// Whoever forgets to tell of a change delays it, and loses nothing: every save also asks one of the others again, in turn,
/// and the last one before the game closes asks them all.
/// </remarks>
public sealed class KeptTexts
{
    // No entry for what was touched; null for what has been quiet since the last save only.
    readonly Dictionary<string, char[]?> texts = [];
    readonly CustomStringBuilder builder = new(1024);
    readonly JsonWriter textWriter;
    int saves;

    public KeptTexts() => textWriter = new JsonWriter(builder, AnalyticsService.TrackClientError);

    /// <summary>
    /// The thing has changed since the last save, or another one stands under its id. What changes all the time, such as the
    /// location around the player, is touched before every save.
    /// </summary>
    public void Touch(string id) => texts.Remove(id);

    /// <summary>Writes a map of the things in their order.</summary>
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

    /// <summary>The thing's text now; the old one if it is the same.</summary>
    char[] Read(ISerializableObject thing, SaveSerializationContext context, char[]? old)
    {
        builder.Clear(resetData: false);
        textWriter.SetContext(context);
        textWriter.WriteValue(thing);
        return old is not null && builder.Text.SequenceEqual(old) ? old : builder.Text.ToArray();
    }
}
