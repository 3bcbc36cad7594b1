using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;

namespace Emberhold.Game.Net.Requests;

/// <summary>
/// Forwards the server's response to a request. If the success handler throws, the request fails with "invalid_format".
/// </summary>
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
