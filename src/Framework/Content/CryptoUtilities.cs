using System.Text;
using Emberhold.Framework.Compression;

namespace Emberhold.Framework.Content;

/// <summary>The form in which a server hands out the static data: compressed JSON, with every byte scrambled.</summary>
public static class CryptoUtilities
{
    // Keeps the data from being read in passing. It protects nothing, and need not.
    const byte Key = 0x5E;

    /// <summary>The JSON text of a served blob. Damaged ones throw.</summary>
    public static string GetSourceReferences(ReadOnlySpan<byte> blob) =>
        Encoding.UTF8.GetString(CompressionUtilities.DecompressWithSizeFooter(Scramble(blob)));

    public static byte[] CryptSourceReferences(string json)
    {
        byte[] packed = [];
        var length = CompressionUtilities.CompressWithSizeFooter(Encoding.UTF8.GetBytes(json), ref packed);
        return Scramble(packed.AsSpan(0, length));
    }

    static byte[] Scramble(ReadOnlySpan<byte> bytes)
    {
        var result = bytes.ToArray();
        for (var i = 0; i < result.Length; i++)
            result[i] ^= Key;
        return result;
    }
}
