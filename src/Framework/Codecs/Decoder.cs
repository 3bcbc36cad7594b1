using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Codecs;

public interface IDecoder
{
    IValue Decode(ReadOnlySpan<byte> data);
    bool TryDecode(ReadOnlySpan<byte> data, [NotNullWhen(true)] out IValue? value);
}

/// <summary>
/// Turns bytes into a tree; what follows the first complete value is ignored. Bytes from outside may be damaged or
/// hostile: they end as an exception of <see cref="Decode"/>, as false of <see cref="TryDecode"/>, never worse.
/// One decoder serves any number of threads.
/// </summary>
public abstract class Decoder : IDecoder
{
    /// <summary>Room that a new dictionary starts with; a count from outside never decides it.</summary>
    protected const int UsualEntries = 8;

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
