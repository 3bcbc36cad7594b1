using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Http;

/// <summary>Hears how a call to the gateway ended.</summary>
public interface IHttpCallbacks
{
    void Ack(IValue value);

    void Fail(string reason);
}
