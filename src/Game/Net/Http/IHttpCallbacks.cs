using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Http;

/// <summary>Receives the result of a gateway call.</summary>
public interface IHttpCallbacks
{
    void Ack(IValue value);

    void Fail(string reason);
}
