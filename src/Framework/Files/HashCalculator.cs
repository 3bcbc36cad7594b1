using System.Security.Cryptography;
using System.Text;

namespace Emberhold.Framework.Files;

/// <summary>Checksums of files and of text as UTF-8. They detect corruption, not tampering.</summary>
public static class HashCalculator
{
    public static byte[] CalculateMd5Hash(ReadOnlySpan<char> text) => MD5.HashData(ToUtf8(text));

    public static byte[] CalculateFileMd5Hash(string path) => MD5.HashData(File.ReadAllBytes(path));

    public static uint Crc32(ReadOnlySpan<char> text) => (uint)Codecs.Crc32.Compute(ToUtf8(text));

    public static uint Crc32File(string path) => (uint)Codecs.Crc32.Compute(File.ReadAllBytes(path));

    static byte[] ToUtf8(ReadOnlySpan<char> text)
    {
        var bytes = new byte[Encoding.UTF8.GetByteCount(text)];
        Encoding.UTF8.GetBytes(text, bytes);
        return bytes;
    }
}
