using System.Globalization;
using System.Text;
using Emberhold.Framework.Codecs;

namespace Emberhold.Framework.Files;

/// <summary>
/// The CRC-32 of a save slot, in a file beside it: a flipped bit can leave valid JSON. Two files cannot be written at
/// once, so it lists the values of the old and the new save and is written first. Damage keeps the length, so a save of
/// another length is a different one, from a backup or a version without checksums.
/// </summary>
public static class SlotChecksum
{
    public static string PathOf(string slot) => Path.ChangeExtension(slot, ".crc");

    /// <summary>Returns true also if the slot has no checksum or if the checksum file itself is damaged.</summary>
    public static bool Matches(string slot, ReadOnlySpan<byte> content)
    {
        var path = PathOf(slot);
        if (!File.Exists(path) || ChecksummedFile.Read(path) is not { } file)
            return true;
        var values = Encoding.ASCII.GetString(file).Split(' ');
        var length = $":{content.Length}";
        return values.Contains(Format(content))
            || !values.Any(value => value.EndsWith(length, StringComparison.Ordinal));
    }

    /// <summary>Must be called before the slot is written.</summary>
    public static void Prepare(string slot, ReadOnlySpan<byte> next) =>
        ChecksummedFile.Write(
            PathOf(slot),
            Encoding.ASCII.GetBytes($"{OfExisting(slot)} {Format(next)}"),
            canOverwrite: true
        );

    static string OfExisting(string slot)
    {
        try
        {
            return File.Exists(slot) && File.ReadAllBytes(slot) is var old && Matches(slot, old) ? Format(old) : "";
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }

    static string Format(ReadOnlySpan<byte> content) =>
        string.Create(CultureInfo.InvariantCulture, $"{Crc32.Compute(content):x8}:{content.Length}");
}
