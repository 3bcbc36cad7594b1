using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence.Slots;

namespace Emberhold.Game.Persistence;

/// <summary>
/// Produces a packed save, reusing its buffers. <see cref="Write"/> takes a consistent snapshot on the main thread;
/// <see cref="Pack"/> runs on a worker.
/// </summary>
sealed class SaveJob
{
    readonly CustomStringBuilder builder = new(1 << 16);
    readonly JsonWriter writer;
    readonly SavePacker packer = new();
    byte[] json = [];

    public SaveJob() => writer = new JsonWriter(builder, AnalyticsService.TrackClientError);

    public void Write(ReadOnlySpan<(string Name, ISaveManager Section)> sections, SaveSerializationContext context)
    {
        builder.Clear(resetData: false);
        writer.SetContext(context);
        writer.WriteDictionaryStart();
        foreach (var (name, section) in sections)
            if (section.IsSerializable)
                writer.WriteKeyValue(name, section);
        writer.WriteDictionaryEnd();
    }

    /// <summary>Validates and packs the JSON, and returns the packed length. Throws if the JSON is malformed.</summary>
    public int Pack(ref byte[] packed)
    {
        var length = builder.GetBytes(ref json);
        var text = json.AsSpan(0, length);
        SaveText.Validate(text);
        return packer.Pack(text, ref packed);
    }
}
