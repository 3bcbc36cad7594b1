using Emberhold.Framework.Core;
using Emberhold.Framework.Values;

namespace Emberhold.Replication.Sync;

public class SimpleCallbacks(Action<IValue> complete, Action<IValue> fail) : ICallbacks
{
    public void Ack(IValue value) => complete(value);

    public void Fail(IValue value) => fail(value);
}

/// <summary>Runs its own handlers, then the inner callbacks.</summary>
public sealed class ProxyCallbacks(Action<IValue> complete, Action<IValue> fail, ICallbacks callbacks)
    : SimpleCallbacks(complete + callbacks.Ack, fail + callbacks.Fail);

/// <summary>Logs the outcome, but not the answer, which may hold tokens.</summary>
public sealed class EngineLogCallbacks(string name)
    : SimpleCallbacks(_ => ClientLogger.Log($"{name}, Ack"), _ => ClientLogger.Log($"{name}, Fail"));

public sealed class EventCallbacks : ICallbacks
{
    public event Action<IValue>? Acked;
    public event Action<IValue>? Failed;

    public void Ack(IValue value) => Acked?.Invoke(value);

    public void Fail(IValue value) => Failed?.Invoke(value);
}
