using System.Text;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence.Slots;

/// <summary>Parses the JSON of a save: one object with a node per section.</summary>
static class SaveText
{
    public static DataNode Read(ReadOnlySpan<byte> json, int maxValues = int.MaxValue) =>
        JsonReader.ReadNode(Encoding.UTF8.GetString(json), maxValues: maxValues);

    /// <summary>Returns the save marker, or the timestamp for old saves that have none.</summary>
    public static double GetMarker(DataNode save)
    {
        var player = save.TryGetNode("player");
        return player.GetDouble("save_marker", player.GetDouble("last_save_ts"));
    }
}
