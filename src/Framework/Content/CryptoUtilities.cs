using System.Security.Cryptography;
using System.Text;
using Emberhold.Framework.Compression;

namespace Emberhold.Framework.Content;

/// <summary>Download format of the static data: LZ4-compressed JSON, XOR-obfuscated.</summary>
public static class CryptoUtilities
{
    // Obfuscation against casual reading only; not a security measure.
    const byte Key = 0x5E;

    const int MaxUnpackedBytes = 64 << 20;

    /// <summary>Unpacks a downloaded blob to JSON. Throws if it is corrupt or expands beyond 64 MB.</summary>
    public static string GetSourceReferences(ReadOnlySpan<byte> blob) =>
        Encoding.UTF8.GetString(CompressionUtilities.DecompressWithSizeFooter(Scramble(blob), MaxUnpackedBytes));

    public static byte[] CryptSourceReferences(string json)
    {
        byte[] packed = [];
        var length = CompressionUtilities.CompressWithSizeFooter(Encoding.UTF8.GetBytes(json), ref packed);
        return Scramble(packed.AsSpan(0, length));
    }

    /// <summary>SHA-256 in lower-case hexadecimal, cut to a positive <paramref name="hexLength"/>. Empty stays empty.</summary>
    public static string Sha256Hex(string input, int hexLength)
    {
        var digest = input == "" ? "" : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(input)));
        return hexLength > 0 && hexLength < digest.Length ? digest[..hexLength] : digest;
    }

    static byte[] Scramble(ReadOnlySpan<byte> bytes)
    {
        var result = bytes.ToArray();
        for (var i = 0; i < result.Length; i++)
            result[i] ^= Key;
        return result;
    }
}
