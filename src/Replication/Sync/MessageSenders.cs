/*
 * Base classes for message senders, whose callers have to test Check and CanSend themselves, as
 * Send tests neither.
 */
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Session;

namespace Emberhold.Replication.Sync;

public abstract class BaseMessageSender(IUdpWrapper wrapper)
{
    protected IUdpWrapper Wrapper => wrapper;

    /// <param name="status">The reason for a refusal.</param>
    public virtual bool Check(IReadOnlyDictionary<string, object?> parameters, out string? status)
    {
        status = null;
        return true;
    }
}

/// <summary>Tracks whether a request is in flight.</summary>
public abstract class SingleMessageSender(IUdpWrapper wrapper) : BaseMessageSender(wrapper)
{
    bool isRequesting;

    public virtual bool CanSend => !isRequesting;

    protected void Send(Message message)
    {
        // Set before sending, as the callbacks may run inside SendMessage; set afterwards, the
        // flag would then stay true.
        isRequesting = true;
        Wrapper.SendMessage(message, new SimpleCallbacks(OnComplete, OnFail));
    }

    /// <summary>
    /// An override must call the base, or CanSend stays false.
    /// </summary>
    protected virtual void OnComplete(IValue value) => isRequesting = false;

    protected virtual void OnFail(IValue value) => isRequesting = false;
}
