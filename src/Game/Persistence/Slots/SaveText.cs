using System.Text;
using System.Text.Json;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Slots;

/// <summary>The JSON text of a whole save: one object with a node for each section.</summary>
static class SaveText
{
    // As deep as the reader of nodes goes.
    static readonly JsonReaderOptions Options = new() { MaxDepth = 1000 };

    /// <summary>Throws when the text would not read back. Makes no garbage.</summary>
    public static void Check(ReadOnlySpan<byte> json)
    {
        var reader = new Utf8JsonReader(json, Options);
        while (reader.Read()) { }
    }

    public static DataNode Read(ReadOnlySpan<byte> json) => JsonReader.ReadNode(Encoding.UTF8.GetString(json));

    /// <summary>The number of a save. Very old ones have only their time.</summary>
    public static double GetMarker(DataNode save)
    {
        var player = save.TryGetNode("player");
        return player.GetDouble("save_marker", player.GetDouble("last_save_ts"));
    }
}
