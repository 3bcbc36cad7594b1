using System.Buffers;
using System.Buffers.Text;
using Emberhold.Framework.Compression;

namespace Emberhold.Game.Persistence.Slots;

/// <summary>The form in which a save lies in its file and travels to the server: JSON, compressed, in Base64.</summary>
public sealed class SavePacker
{
    byte[] compressed = [];

    /// <summary>
    /// Writes the packed text to the start of the output, which is replaced when it is too small, and gives its length.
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

    /// <summary>The JSON in UTF-8. What is damaged or holds more than <paramref name="largest"/> bytes throws.</summary>
    public static byte[] Unpack(ReadOnlySpan<byte> packed, int largest = int.MaxValue)
    {
        var bytes = new byte[Base64.GetMaxDecodedFromUtf8Length(packed.Length)];
        return Base64.DecodeFromUtf8(packed, bytes, out _, out var length) == OperationStatus.Done
            ? CompressionUtilities.DecompressWithSizeFooter(bytes.AsSpan(0, length), largest)
            : throw new InvalidDataException("The save is not in Base64");
    }
}
