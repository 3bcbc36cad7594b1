using System.Reflection;
using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Unused;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Udp;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Dialogs;

public sealed class StatisticViewTests : ScreenFixture
{
    [Fact]
    public void OverlaysFollowTheConnection()
    {
        var (wrapper, statistic) = (
            DispatchProxy.Create<IUdpWrapper, Stub>(),
            DispatchProxy.Create<INetworkStatistic, Stub>()
        );
        var (connection, figures) = (((Stub)wrapper).Results, (Stub)statistic);
        (connection["get_Statistic"], connection["get_ConnectState"], connection["get_IsAuthenticated"]) = (
            statistic,
            UdpConnectState.Connected,
            true
        );
        figures.Results["GetParam"] = new NetworkStatisticParam { PacketLost = 0.125 };
        var host = World.Scene.Create("overlays");
        var network = host.AddComponent(
            new NetworkStatisticView { Root = new SceneObject("network", host), Text = new CustomText() }
        );
        var system = host.AddComponent(
            new SystemStatisticView { Root = new SceneObject("system", host), Text = new CustomText() }
        );
        network.SetWrapper(wrapper);
        system.SetWrapper(wrapper);
        system.SetTimeController(() => 120);
        network.Activate();
        Run(1.2);
        Assert.Contains("Packet lost: 12.50%", network.Text.Text);
        Assert.Equal((true, "InterpolationTime: 120"), (network.Root.Active, system.Text.Text));

        (connection["get_ConnectState"], connection["get_IsAuthenticated"]) = (UdpConnectState.Connecting, false);
        Run(1.2);
        Assert.Equal((false, "InterpolationTime: -"), (network.Root.Active, system.Text.Text));

        connection["get_ConnectState"] = UdpConnectState.Connected;
        network.Deactivate();
        Run(1.2);
        Assert.Equal((false, "Clear"), (network.Root.Active, figures.LastCall));
    }

    public class Stub : DispatchProxy
    {
        public Dictionary<string, object> Results { get; } = [];

        public string LastCall { get; private set; } = "";

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args) =>
            Results.GetValueOrDefault(LastCall = targetMethod!.Name);
    }
}
