/*
 * Converts between byte values and raw bytes; null encodes as an empty array, which decodes as an
 * empty byte array rather than null.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Values;

namespace Emberhold.Replication.Models;

/// <summary>Passes raw bytes through unchanged.</summary>
public sealed class BinaryEncoder : IEncoder
{
    public byte[] Encode(IValue value) => value.IsNull ? [] : value.AsByteArray();
}

public sealed class BinaryDecoder : Decoder
{
    public override IValue Decode(ReadOnlySpan<byte> data) => new ByteArrayValue(data.ToArray());
}
