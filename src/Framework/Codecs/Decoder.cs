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
public abstract class Decoder : IDecoder
{
    /// <summary>Initial dictionary capacity. A count read from the input is never trusted for allocation.</summary>
    protected const int InitialCapacity = 8;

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
