using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence.Slots;

namespace Emberhold.Game.Persistence;

/// <summary>
/// Turns the game into the packed text of a save. The sections are written on the main thread, all of one moment; what
/// remains is for another thread. Its buffers serve one save after the other.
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

    /// <summary>Gives the length of the packed text. A text that would not read back throws.</summary>
    public int Pack(ref byte[] packed)
    {
        var length = builder.GetBytes(ref json);
        var text = json.AsSpan(0, length);
        SaveText.Check(text);
        return packer.Pack(text, ref packed);
    }
}
