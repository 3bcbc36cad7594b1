using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Udp;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>A debug overlay about a connection. It must sit outside its <see cref="Root"/>, which it hides.</summary>
public abstract class StatisticView : Component
{
    public required SceneObject Root { get; init; }

    public required CustomText Text { get; init; }

    protected IUdpWrapper? Wrapper { get; private set; }

    public void SetWrapper(IUdpWrapper wrapper) => Wrapper = wrapper;

    public void SetActive(bool active) => Root.Active = active;

    public virtual void Activate() => SetActive(true);

    public virtual void Deactivate() => SetActive(false);
}

/// <summary>Shows ping, traffic and packet loss once a second, while connected.</summary>
public sealed class NetworkStatisticView : StatisticView
{
    static readonly Wait Period = Wait.Seconds(1);

    public static string Format(NetworkStatisticParam statistic) =>
        $"""
            Ping: {statistic.Ping}
            Bytes send: {statistic.OutgoingTraffic}
            Bytes send per minute: {statistic.AverageOutgoingTraffic}
            Bytes receive: {statistic.IngoingTraffic}
            Bytes receive per minute: {statistic.AverageIngoingTraffic}
            Packet lost: {statistic.PacketLost * 100:0.00}%
            Packet lost per minute: {statistic.AveragePacketLost * 100:0.00}%
            Jitter: {statistic.Jitter:0.00}
            """;

    public override void Activate()
    {
        StopRoutines();
        StartRoutine(Refresh());
    }

    public override void Deactivate()
    {
        Wrapper?.Statistic.Clear();
        StopRoutines();
        base.Deactivate();
    }

    IEnumerator Refresh()
    {
        while (true)
        {
            SetActive(Wrapper?.ConnectState == UdpConnectState.Connected);
            if (Root.Active)
                Text.Text = Format(Wrapper!.Statistic.GetParam());
            yield return Period;
        }
    }
}

/// <summary>Shows the interpolation time of replicated entities once a second.</summary>
public sealed class SystemStatisticView : StatisticView, IUpdate
{
    Func<long>? interpolationTime;
    float elapsed;

    /// <param name="source">Returns milliseconds. A delegate, since the client does not reference the replication library.</param>
    public void SetTimeController(Func<long> source) => interpolationTime = source;

    public void Update()
    {
        elapsed += World.Time.Delta;
        if (elapsed <= 1)
            return;
        elapsed = 0;
        if (interpolationTime is not null && Wrapper is not null)
            Text.Text = $"InterpolationTime: {(Wrapper.IsAuthenticated ? interpolationTime() : "-")}";
    }
}
