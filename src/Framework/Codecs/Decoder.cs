using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Codecs;

public interface IDecoder
{
    IValue Decode(ReadOnlySpan<byte> data);
    bool TryDecode(ReadOnlySpan<byte> data, [NotNullWhen(true)] out IValue? value);
}

/// <summary>
/// Decodes bytes into a value tree, ignoring anything after the first complete value. Corrupt or hostile input only
/// makes <see cref="Decode"/> throw and <see cref="TryDecode"/> return false. Thread-safe.
/// </summary>
/// <param name="maxNodes">Larger trees are rejected. The default bounds a tree to about 25 MB besides its texts.</param>
public abstract class Decoder(int maxNodes = Decoder.DefaultMaxNodes) : IDecoder
{
    public const int DefaultMaxNodes = 100_000;

    /// <summary>Highest initial capacity of a dictionary: a count read from the input is not trusted.</summary>
    protected const int InitialCapacity = 8;

    protected int MaxNodes => maxNodes;

    public abstract IValue Decode(ReadOnlySpan<byte> data);

    public bool TryDecode(ReadOnlySpan<byte> data, [NotNullWhen(true)] out IValue? value)
    {
        try
        {
            value = Decode(data);
            return true;
        }
        catch (Exception)
        {
            value = null;
            return false;
        }
    }
}
