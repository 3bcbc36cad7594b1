using System.Buffers.Text;
using Emberhold.Framework.Compression;
using Emberhold.Framework.Files;

namespace Emberhold.LocalServer;

/// <summary>Reads the world time at which a save was made.</summary>
static class SaveTimes
{
    /// <summary>Returns the latest time in Unix milliseconds, or 0 if there is no readable save.</summary>
    public static long FindNewest(IEnumerable<string> paths) => paths.Select(Read).DefaultIfEmpty().Max();

    static long Read(string path)
    {
        try
        {
            // Local saves have no checksum line but a file beside them. A flipped bit can make the time any number.
            if (
                ChecksummedFile.Read(path, isValidWithoutHeader: _ => true) is not { } packed
                || !SlotChecksum.Matches(path, packed)
            )
                return 0;
            ReadOnlySpan<byte> json = SavePacker.Unpack(packed);
            var key = "\"last_save_ts\":"u8;
            var start = json.IndexOf(key);
            return start >= 0 && Utf8Parser.TryParse(json[(start + key.Length)..], out double seconds, out _)
                ? (long)Math.Ceiling(seconds * 1000)
                : 0;
        }
        catch (InvalidDataException)
        {
            return 0;
        }
    }
}
