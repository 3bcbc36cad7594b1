using Emberhold.Framework.Values;

namespace Emberhold.Framework.Core;

/// <summary>Who asked for something and waits for the answer: the value asked for, or what went wrong.</summary>
public interface ICallbacks
{
    void Ack(IValue value);
    void Fail(IValue value);
}

/// <summary>For whoever does not care about the answer.</summary>
public sealed class NoCallbacks : ICallbacks
{
    public void Ack(IValue value) { }

    public void Fail(IValue value) { }
}
