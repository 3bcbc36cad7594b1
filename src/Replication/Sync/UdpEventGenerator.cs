using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Session;

namespace Emberhold.Replication.Sync;

/// <summary>Turns a connection's events into actions to run later. Requests are acknowledged at once.</summary>
public abstract class UdpEventGenerator(IUdpWrapper wrapper)
{
    public event Action<Action>? Generated;

    public void Activate()
    {
        wrapper.RequestReceived += OnRequestReceived;
        wrapper.Disconnected += OnDisconnected;
        wrapper.Closed += OnClosed;
    }

    public void Deactivate()
    {
        wrapper.RequestReceived -= OnRequestReceived;
        wrapper.Disconnected -= OnDisconnected;
        wrapper.Closed -= OnClosed;
    }

    protected abstract void RequestHandle(IValue value);

    protected abstract void DisconnectHandle();

    protected abstract void CloseHandle(string reason);

    void OnRequestReceived(IValue value, ICallbacks callbacks)
    {
        callbacks.Ack(new StringValue("ok"));
        Generated?.Invoke(() => RequestHandle(value));
    }

    void OnDisconnected() => Generated?.Invoke(DisconnectHandle);

    void OnClosed(string reason) => Generated?.Invoke(() => CloseHandle(reason));
}

/// <summary>Queues generated events until the owner calls <see cref="Receive"/>.</summary>
public sealed class UdpRequestReceiver
{
    readonly Queue<Action> events = [];

    public void Register(UdpEventGenerator generator)
    {
        generator.Generated += events.Enqueue;
        generator.Activate();
    }

    public void Unregister(UdpEventGenerator generator)
    {
        generator.Deactivate();
        generator.Generated -= events.Enqueue;
    }

    /// <summary>Runs each queued event once. Events generated meanwhile, or left by an exception, wait for the next call.</summary>
    public void Receive()
    {
        for (var count = events.Count; count > 0 && events.TryDequeue(out var next); count--)
            next();
    }
}

public sealed class RequestReceiverController(List<UdpEventGenerator> generators)
{
    readonly UdpRequestReceiver receiver = new();

    public void Activate() => generators.ForEach(receiver.Register);

    public void Deactivate() => generators.ForEach(receiver.Unregister);

    public void Receive() => receiver.Receive();
}
