/*
 * Forwards encoding to one given encoder and decoding to one given decoder, so that code can pass
 * both directions of a wire format around as a single object with an id.
 */
using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Codecs;

/// <summary>A named encoder and decoder pair.</summary>
public sealed class Format(string id, IDecoder decoder, IEncoder encoder) : Identified(id), IEncoder, IDecoder
{
    public byte[] Encode(IValue value) => encoder.Encode(value);

    public IValue Decode(ReadOnlySpan<byte> data) => decoder.Decode(data);

    public bool TryDecode(ReadOnlySpan<byte> data, [NotNullWhen(true)] out IValue? value) =>
        decoder.TryDecode(data, out value);
}
