using System.Buffers.Binary;
using K4os.Compression.LZ4;

namespace Emberhold.Framework.Compression;

/// <summary>LZ4 block compression with a four-byte little-endian footer that holds the uncompressed size.</summary>
public static class CompressionUtilities
{
    const int FooterSize = 4;

    // Upper bound of the LZ4 compression ratio. A footer that claims more is rejected before allocating.
    const int MaxCompressionRatio = 255;

    /// <summary>
    /// Compresses into <paramref name="output"/>, reallocating it if it is too small, and returns the number of bytes
    /// written.
    /// </summary>
    public static int CompressWithSizeFooter(ReadOnlySpan<byte> input, ref byte[] output)
    {
        var needed = LZ4Codec.MaximumOutputSize(input.Length) + FooterSize;
        if (output.Length < needed)
            output = new byte[needed + needed / 4];
        var length = LZ4Codec.Encode(input, output, LZ4Level.L09_HC);
        if (length < 1)
            throw new InvalidDataException("Compression failed");
        BinaryPrimitives.WriteInt32LittleEndian(output.AsSpan(length), input.Length);
        return length + FooterSize;
    }

    public static byte[] DecompressWithSizeFooter(ReadOnlySpan<byte> input, int maxSize = int.MaxValue)
    {
        var size = GetLZ4UncompressedSize(input);
        var block = input[..^FooterSize];
        if (size < 0 || size > maxSize || size > (long)block.Length * MaxCompressionRatio)
            throw new InvalidDataException($"Decompression failed: {block.Length} bytes cannot hold {size}");
        var output = new byte[size];
        if (LZ4Codec.Decode(block, output) != size)
            throw new InvalidDataException("Decompression failed");
        return output;
    }

    public static int GetLZ4UncompressedSize(ReadOnlySpan<byte> input) =>
        input.Length < FooterSize
            ? throw new InvalidDataException($"Decompression failed: {input.Length} bytes are too short for a block")
            : BinaryPrimitives.ReadInt32LittleEndian(input[^FooterSize..]);
}
