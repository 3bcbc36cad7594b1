using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Files;

namespace Emberhold.LocalServer;

/// <summary>A file whose first line holds the CRC-32 of the rest, so that one atomic write stores both.</summary>
static class ChecksummedFile
{
    static readonly int HeaderLength = Header([]).Length;

    public static void Write(string path, ReadOnlySpan<byte> content) =>
        AtomicFile.Write(path, [.. Header(content), .. content]);

    /// <summary>Returns the content, or null if the file is corrupt.</summary>
    /// <param name="isValidWithoutHeader">Recognizes files written before checksums were added.</param>
    public static byte[]? Read(string path, Func<byte[], bool> isValidWithoutHeader)
    {
        var file = File.ReadAllBytes(path);
        if (file.Length >= HeaderLength && file.AsSpan().StartsWith(Header(file.AsSpan(HeaderLength))))
            return file[HeaderLength..];
        return file.Length > 0 && isValidWithoutHeader(file) ? file : null;
    }

    /// <summary>Renames a corrupt file, so that it can be replaced and still be inspected.</summary>
    public static void Quarantine(string path)
    {
        File.Move(path, path + ".unreadable", overwrite: true);
        Log.Warning($"{path} is corrupt and was quarantined");
    }

    static byte[] Header(ReadOnlySpan<byte> content) =>
        Encoding.ASCII.GetBytes($"#crc32:{Crc32.Compute(content):x8}\n");
}
