/*
 * Plays the server's part for a session without a network. Connect, Authorize and Close raise
 * their events at once, inside the call, and SendMessage acknowledges before it returns. Update
 * has to be called regularly, since it supplies the time reports. The transport, protocol and
 * wrapper are built to fill the two Udp properties; the session's own methods do not use them.
 * Many members are empty because there is no connection to act on.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Udp;

namespace Emberhold.Replication.Sync;

/// <summary>An offline session that acknowledges every message itself. Its network stack is never started.</summary>
public sealed class LocalBtlConnectManager : IBtlConnectManager
{
    const double TimeReportInterval = 1000;

    readonly INow now;
    /// <summary>
    /// Starts at 0, so with a wall clock the first Update reports at once.
    /// </summary>
    double lastReport;

    /// <param name="now">The wall clock.</param>
    public LocalBtlConnectManager(ConnectionParams connectionParams, INow now)
    {
        this.now = now;
        var transport = new EnetClientUdpTransport(
            maxConnections: 2,
            updateTime: 20,
            timeoutMinimum: 500,
            timeoutMaximum: 5000,
            throttleInterval: 100,
            isChecksumEnabled: false,
            isStatisticEnabled: false,
            statisticUpdateTime: 1000,
            now
        );
        var protocol = new TransportClientUdpProtocol(transport, new MessagePackDecoder(), new MessagePackEncoder());
        UdpNetworkClient = new ProtocolClientUdpNetwork(protocol, now, 3000);
        UdpUserWrapper = new UdpWrapper(
            UdpNetworkClient,
            null,
            "user",
            now,
            connectionParams,
            new(_ => { }),
            new(_ => { })
        );
    }

    public event BtlConnectManagerHandler? OnConnected;
    public event BtlConnectManagerHandler? OnAuthenticated;
    public event BtlConnectManagerClosedHandler? OnClosed;
    public event BtlConnectManagerDoubleHandler? OnTsReceive;

#pragma warning disable CS0067 // An offline session has no gateway and never reconnects.
    public event BtlConnectManagerHandler? OnStartAuthenticated;
    public event BtlConnectManagerHandler? OnUserConnecting;
    public event BtlConnectManagerAuthHandler? OnGetAuth;
    public event Action<int>? LogGenerated;
    public event Action<int>? LogMigrated;
    public event Action<int>? LogChannel;
    public event Action<int>? LogUdpConnected;
    public event Action<int>? LogUdpAuthenticated;
#pragma warning restore CS0067

    public bool IsAuthenticated { get; private set; }

    public bool IsTransportStopped => false;

    public INetworkStatistic Statistic { get; } = new LocalNetworkStatistic();

    public IClientUdpNetwork UdpNetworkClient { get; }

    public IUdpWrapper UdpUserWrapper { get; }

    public void Connect() => OnConnected?.Invoke();

    /// <summary>
    /// Accepts any uid and auth without looking at them. The flag is set before the event, so
    /// handlers already see IsAuthenticated as true.
    /// </summary>
    public void Authorize(string uid, IValue auth)
    {
        IsAuthenticated = true;
        OnAuthenticated?.Invoke();
    }

    public void Close()
    {
        // Cleared first, so that OnClosed handlers see the session as no longer authenticated.
        IsAuthenticated = false;
        OnClosed?.Invoke("");
    }

    public void Update()
    {
        // With a last report at 10000, an Update at 10999 does nothing and one at 11000 reports
        // 11, as the time is passed on in seconds.
        if (now.Get - lastReport < TimeReportInterval)
            return;
        lastReport = now.Get;
        OnTsReceive?.Invoke(lastReport / 1000);
    }

    /// <summary>
    /// The callbacks run inside this call, so a sender must finish its own bookkeeping before it
    /// sends, as SingleMessageSender does with its flag.
    /// </summary>
    public void SendMessage(Message message, ICallbacks callbacks) => callbacks.Ack(new StringValue("local ok"));

    public void Generate() { }

    public void Migrate(string uid, string auth) { }

    public void AddRequest(ISocketRequest request) { }

    public void ResetConnection() { }

    public void Dispose() { }

    public void Pause() { }

    public void Unpause() { }
}

/// <summary>The statistics of an offline session: no samples.</summary>
public sealed class LocalNetworkStatistic : INetworkStatistic
{
    public bool Check() => false;

    public void SetActive(bool active) { }

    public void SetLatency(int latency, float packetLoss) { }

    public void Clear() { }

    public NetworkStatisticParam GetParam() => default;

    public double GetPacketLoss() => 0;

    public double GetLastPing() => 0;

    public double GetPercentile(double level) => 0;
}
