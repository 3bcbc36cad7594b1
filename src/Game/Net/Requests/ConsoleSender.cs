using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;

namespace Emberhold.Game.Net.Requests;

/// <summary>Brings the server's answer to a request. One that the request cannot read counts as a failure.</summary>
public sealed class ConsoleSender(Action<IValue> ok, Action<IValue> error) : ICallbacks
{
    public void Ack(IValue value)
    {
        try
        {
            ok(value);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            error(new StringValue("invalid_format"));
        }
    }

    public void Fail(IValue value) => error(value);
}
