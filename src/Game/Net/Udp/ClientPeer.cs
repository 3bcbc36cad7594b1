/*
 * Tracks the requests of one connection until each is answered, times out or is cut off by a
 * disconnect. Request stores an entry both by id, for responses, and in send order, for expiry.
 * Every completion goes through Take, which removes the entry from both collections, so a callback
 * cannot run twice.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Udp;

/// <summary>A named connection and its pending requests. A request is removed before its callback runs.</summary>
sealed class ClientPeer(IClientUdpProtocol protocol, string address, INow now, int timeout, string connection)
{
    static readonly StringValue TimeoutMessage = new("timeout");
    static readonly StringValue DisconnectMessage = new("disconnect");

    readonly Dictionary<long, LinkedListNode<PendingRequest>> requests = [];

    // In send order. All share one timeout, so the first expires first.
    readonly LinkedList<PendingRequest> sent = [];
    long count;

    public string Address => address;

    public string Connection => connection;

    public void Request(IValue value, ICallbacks callbacks)
    {
        var id = count++;
        // Stored before sending, so that the entry exists whenever the response arrives.
        requests.Add(id, sent.AddLast(new PendingRequest((long)now.Get, callbacks, id)));
        protocol.Request(address, id, value);
    }

    /// <summary>
    /// An unknown id is ignored, such as a response that arrives after its request timed out.
    /// </summary>
    public void Ack(long id, IValue value) => Take(id)?.Ack(value);

    public void Fail(long id, IValue value) => Take(id)?.Fail(value);

    public void FailTimedOut()
    {
        if (sent.Count == 0)
            return;
        // With a timeout of 5000, a request stamped 1000 fails once the time reaches 6000.
        var time = (long)now.Get;
        while (sent.First is { } oldest && time >= oldest.Value.Time + timeout)
            FailOldest(oldest.Value, TimeoutMessage);
    }

    public void FailAll()
    {
        // Reads the head again on each pass because callbacks may change the list. A request added
        // by a callback is failed too.
        while (sent.First is { } oldest)
            FailOldest(oldest.Value, DisconnectMessage);
    }

    ICallbacks? Take(long id)
    {
        if (!requests.Remove(id, out var node))
            return null;
        sent.Remove(node);
        return node.Value.Callbacks;
    }

    void FailOldest(PendingRequest sent, IValue reason)
    {
        // Removal comes first, so the calling loops advance even if the callback throws.
        Take(sent.Id);
        try
        {
            sent.Callbacks.Fail(reason);
        }
        catch (Exception exception)
        {
            // The remaining requests must still be failed.
            Log.Error($"Failure callback threw ({reason.AsString()})", exception);
        }
    }

    readonly record struct PendingRequest(long Time, ICallbacks Callbacks, long Id);
}
