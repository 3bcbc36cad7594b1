/*
 * Keeps the callbacks of open requests until AddResponse delivers the server's answer. FrameUpdate
 * has to be called regularly, as it fails overdue requests through the same path. Removing the
 * entry before the callbacks run limits a request to one answer.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Replication.Containers;

namespace Emberhold.Replication.Sync;

public sealed record DelayedResponseValue(bool Result, IValue Response);

/// <summary>Pairs requests with responses that the server sends later. Each request is answered exactly once.</summary>
public sealed class DelayedResponseModel(INow now, long timeout)
{
    readonly DictionaryLinkedList<long, DelayResponseInfo> pending = new();

    public int Count => pending.Count;

    public void AddCallback(long id, ICallbacks callbacks) => pending.Add(id, new(id, now.Get, callbacks));

    public void AddResponse(long key, DelayedResponseValue value)
    {
        // An answer that comes after the timeout, or a second time, finds no entry and is dropped.
        if (!pending.TryGetValue(key, out var request))
            return;
        pending.Remove(key);
        IResponse response = value.Result ? new AckResponse(value.Response) : new FailResponse(value.Response);
        response.Receive(request.Callbacks);
    }

    /// <summary>Fails the requests that have timed out.</summary>
    public void FrameUpdate()
    {
        // Checks only the first entry, which relies on entries standing in order of adding. Added
        // at 1000 with a timeout of 5000, a request fails at 6000.
        while (Count > 0 && pending.First.Ts + timeout <= (long)now.Get)
            AddResponse(pending.First.Id, new(false, new StringValue("timeout")));
    }

    sealed record DelayResponseInfo(long Id, double Ts, ICallbacks Callbacks);
}
