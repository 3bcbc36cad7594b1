using System.Buffers;
using System.Buffers.Text;
using System.Text.Json;

namespace Emberhold.Framework.Compression;

/// <summary>Storage and upload format of a save: JSON, LZ4-compressed, Base64-encoded.</summary>
public sealed class SavePacker
{
    /// <summary>Unpacked size limit for a save from another machine, fifty times the largest real one.</summary>
    public const int MaxForeignSize = 6 << 20;

    // Matches the depth limit of JsonReader.
    static readonly JsonReaderOptions Options = new() { MaxDepth = 1000 };

    byte[] compressed = [];

    /// <summary>
    /// Packs into <paramref name="output"/>, reallocating it if it is too small, and returns the number of bytes
    /// written.
    /// </summary>
    public int Pack(ReadOnlySpan<byte> json, ref byte[] output)
    {
        var length = CompressionUtilities.CompressWithSizeFooter(json, ref compressed);
        var needed = Base64.GetMaxEncodedToUtf8Length(length);
        if (output.Length < needed)
            output = new byte[needed + needed / 4];
        Base64.EncodeToUtf8(compressed.AsSpan(0, length), output, out _, out var written);
        return written;
    }

    /// <summary>
    /// Returns the UTF-8 JSON. Throws if the input is corrupt or expands beyond <paramref name="maxSize"/> bytes.
    /// </summary>
    public static byte[] Unpack(ReadOnlySpan<byte> packed, int maxSize = int.MaxValue)
    {
        var bytes = new byte[Base64.GetMaxDecodedFromUtf8Length(packed.Length)];
        return Base64.DecodeFromUtf8(packed, bytes, out _, out var length) == OperationStatus.Done
            ? CompressionUtilities.DecompressWithSizeFooter(bytes.AsSpan(0, length), maxSize)
            : throw new InvalidDataException("The save is not in Base64");
    }

    /// <summary>
    /// Empties the account's credential in the JSON of a save, in place. Uploads are not encrypted, so they must not contain
    /// it. Throws if the JSON is malformed.
    /// </summary>
    /// <returns>False if there was none.</returns>
    public static bool EraseCredential(Span<byte> json)
    {
        var isErased = false;
        var reader = new Utf8JsonReader(json, Options);
        while (reader.Read())
        {
            if (reader.TokenType != JsonTokenType.PropertyName || !reader.ValueTextEquals("socket_auth"))
                continue;
            reader.Read();
            if (reader.TokenType != JsonTokenType.String || reader.ValueSpan.IsEmpty)
                continue;
            // Spaces after the closing quote keep the length.
            var value = json[(int)reader.TokenStartIndex..(int)reader.BytesConsumed];
            value.Fill((byte)' ');
            value[0] = value[1] = (byte)'"';
            isErased = true;
        }
        return isErased;
    }
}
