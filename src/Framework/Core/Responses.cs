using Emberhold.Framework.Values;

namespace Emberhold.Framework.Core;

/// <summary>A stored result of a request, which can be delivered any number of times.</summary>
public interface IResponse
{
    void Receive(ICallbacks callbacks);
}

public sealed class AckResponse(IValue value) : IResponse
{
    public void Receive(ICallbacks callbacks) => callbacks.Ack(value);
}

public sealed class FailResponse(IValue value) : IResponse
{
    public void Receive(ICallbacks callbacks) => callbacks.Fail(value);
}
