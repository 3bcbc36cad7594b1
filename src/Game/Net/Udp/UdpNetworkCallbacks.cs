using Emberhold.Framework.Core;
using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Udp;

/// <summary>Responds to one server request. The protocol sends a failure like any other response.</summary>
sealed class UdpNetworkCallbacks(ProtocolClientUdpNetwork network, string connection, long id) : ICallbacks
{
    public void Ack(IValue value) => network.Response(connection, id, value);

    public void Fail(IValue value) => network.Response(connection, id, value);
}
