using System.Text;
using System.Text.Json;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Slots;

/// <summary>Validates and parses the JSON of a save: one object with a node per section.</summary>
static class SaveText
{
    // Matches the depth limit of JsonReader.
    static readonly JsonReaderOptions Options = new() { MaxDepth = 1000 };

    /// <summary>Throws if the JSON is malformed. Does not allocate.</summary>
    public static void Validate(ReadOnlySpan<byte> json)
    {
        var reader = new Utf8JsonReader(json, Options);
        while (reader.Read()) { }
    }

    public static DataNode Read(ReadOnlySpan<byte> json, int maxValues = int.MaxValue) =>
        JsonReader.ReadNode(Encoding.UTF8.GetString(json), maxValues: maxValues);

    /// <summary>Returns the save marker, or the timestamp for old saves that have none.</summary>
    public static double GetMarker(DataNode save)
    {
        var player = save.TryGetNode("player");
        return player.GetDouble("save_marker", player.GetDouble("last_save_ts"));
    }
}
