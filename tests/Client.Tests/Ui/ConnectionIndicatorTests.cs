/*
 * Checks that the indicator's root is active while a stubbed connection reports no authentication,
 * and that later connection events leave it alone after disposal.
 */
using Emberhold.Client.Ui.Hud;
using Emberhold.Game.Net.Session;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.Ui;

public sealed class ConnectionIndicatorTests
{
    [Fact]
    public void ShowsWhileUnauthenticatedUntilDisposed()
    {
        var (connection, isAuthenticated) = (Stub<IUdpWrapper>.Make(), false);
        // The answer reads the captured local on every call, so changing isAuthenticated below
        // changes what the indicator sees at the next raised event.
        connection.Answers["get_IsAuthenticated"] = _ => isAuthenticated;
        var indicator = new ConnectionController { Root = new SceneObject("root") { Active = false } };
        indicator.Init(connection.Object);
        connection.Raise("Disconnected");
        Assert.True(indicator.Root.Active);
        isAuthenticated = true;
        connection.Raise("Authorized");
        Assert.False(indicator.Root.Active);
        isAuthenticated = false;
        indicator.Dispose();
        connection.Raise("Closed", "quit");
        Assert.False(indicator.Root.Active);
    }
}
