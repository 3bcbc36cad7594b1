using System.Buffers;
using System.Buffers.Text;
using Emberhold.Framework.Compression;

namespace Emberhold.Game.Persistence.Slots;

/// <summary>Storage and upload format of a save: JSON, LZ4-compressed, Base64-encoded.</summary>
public sealed class SavePacker
{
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
}
