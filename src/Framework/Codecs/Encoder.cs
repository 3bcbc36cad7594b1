using Emberhold.Framework.Values;

namespace Emberhold.Framework.Codecs;

public interface IEncoder
{
    byte[] Encode(IValue value);
}

/// <summary>Encodes a value tree to bytes. Thread-safe.</summary>
public abstract class Encoder : IEncoder
{
    // Reused between calls, so that only the result is allocated.
    Stream? cachedStream;

    public byte[] Encode(IValue value)
    {
        var stream = Interlocked.Exchange(ref cachedStream, null) ?? CreateStream();
        try
        {
            value.Write(stream);
            return stream.ToArray();
        }
        finally
        {
            stream.Clear();
            Volatile.Write(ref cachedStream, stream);
        }
    }

    private protected abstract Stream CreateStream();
}
