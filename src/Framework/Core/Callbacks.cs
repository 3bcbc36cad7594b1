using Emberhold.Framework.Values;

namespace Emberhold.Framework.Core;

/// <summary>Receives the result of a request: the response or the failure reason.</summary>
public interface ICallbacks
{
    void Ack(IValue value);
    void Fail(IValue value);
}

/// <summary>Ignores the result.</summary>
public sealed class NoCallbacks : ICallbacks
{
    public void Ack(IValue value) { }

    public void Fail(IValue value) { }
}
