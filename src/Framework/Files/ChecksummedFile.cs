using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Diagnostics;

namespace Emberhold.Framework.Files;

/// <summary>A file whose first line holds the CRC-32 of the rest, so that one atomic write stores both.</summary>
public static class ChecksummedFile
{
    static readonly int HeaderLength = Header([]).Length;

    /// <param name="isDamaged">Recognizes files that must be renamed instead of overwritten.</param>
    /// <param name="canOverwrite">See <see cref="AtomicFile.Write"/>.</param>
    public static void Write(
        string path,
        ReadOnlySpan<byte> content,
        Predicate<string>? isDamaged = null,
        bool canOverwrite = false
    ) => AtomicFile.Write(path, [.. Header(content), .. content], isDamaged: isDamaged, canOverwrite: canOverwrite);

    /// <summary>Returns the content, or null if the file is corrupt or cannot be read.</summary>
    /// <param name="isValidWithoutHeader">Recognizes files written before checksums were added.</param>
    public static byte[]? Read(string path, Func<byte[], bool>? isValidWithoutHeader = null)
    {
        try
        {
            var file = File.ReadAllBytes(path);
            if (file.Length >= HeaderLength && file.AsSpan().StartsWith(Header(file.AsSpan(HeaderLength))))
                return file[HeaderLength..];
            return file.Length > 0 && isValidWithoutHeader?.Invoke(file) == true ? file : null;
        }
        catch (Exception exception) when (UnreadableFile.IsCauseOf(exception))
        {
            Log.Warning($"{path} cannot be read: {exception.Message}");
            return null;
        }
    }

    static byte[] Header(ReadOnlySpan<byte> content) =>
        Encoding.ASCII.GetBytes($"#crc32:{Crc32.Compute(content):x8}\n");
}
