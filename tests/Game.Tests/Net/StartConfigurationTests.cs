using System.Globalization;
using System.Text.RegularExpressions;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class StartConfigurationTests : IConfigRequestSender
{
    readonly FakeTimeProvider time = new();

    // Each URL encodes its behaviour: the delay in seconds, then the response.
    [Theory]
    [InlineData("", "winning_index=-1 t_total_ms=0 hedge_fired=0")]
    [InlineData("0.2 {}", "winning_index=0 t_total_ms=200 hedge_fired=0 ms_0=200")]
    [InlineData("0.9 {}|0 {}", "winning_index=0 t_total_ms=900 hedge_fired=0 ms_0=900")]
    [InlineData(
        "9 {}|0.3 {}|0.5 {}",
        "winning_index=1 t_total_ms=1300 hedge_fired=1 reason_0=superseded ms_0=1300 ms_1=300 "
            + "reason_2=superseded ms_2=300"
    )]
    [InlineData(
        "0 cannot resolve|0.1 {}",
        "winning_index=1 t_total_ms=1100 hedge_fired=1 reason_0=cannot_resolve ms_0=0 ms_1=100"
    )]
    [InlineData(
        "0.1 []|0.1 503|0.1 404|0.2",
        "winning_index=-1 t_total_ms=1200 hedge_fired=1 reason_0=parse ms_0=100 reason_1=http_5xx ms_1=100 "
            + "reason_2=http_4xx ms_2=100 reason_3=parse ms_3=200"
    )]
    public async Task FirstValidResponseWins(string addresses, string expected)
    {
        var reports = new List<string>();
        void Capture(LogLevel level, string text) =>
            reports.Add(Regex.Replace(text, "event init action=config_load | net_type=[a-z]*", ""));
        using var world = new World(time);
        CloudServicesAdapter.Instance.Init();
        Log.Written += Capture;
        try
        {
            var urls = addresses.Split('|', StringSplitOptions.RemoveEmptyEntries);
            var fetch = new ConfigFetcher(this, urls, time).FetchAsync();
            for (var tenth = 0; tenth < 60 && !fetch.IsCompleted; tenth++)
            {
                world.Tick();
                time.Advance(TimeSpan.FromSeconds(0.1));
            }
            Assert.True(fetch.IsCompleted);
            Assert.Equal(expected.Contains("=-1"), await fetch == null);
            Assert.Equal([expected], reports);
        }
        finally
        {
            Log.Written -= Capture;
        }
    }

    [Fact]
    public async Task FailingReportDoesNotBlockStartup()
    {
        static void ThrowOnLog(LogLevel level, string text) => throw new IOException("No room for the log");
        CloudServicesAdapter.Instance.Init();
        Log.Written += ThrowOnLog;
        try
        {
            Assert.NotNull(await new ConfigFetcher(this, ["0 {}"], time).FetchAsync());
        }
        finally
        {
            Log.Written -= ThrowOnLog;
        }
    }

    [Theory]
    [InlineData("""{"versions":{"1":{"platform":["android"],"host_urls":["http://g"]}}}""", "http://g")]
    [InlineData("""{"versions":{"1":{"platform":["android"],"host_urls":5}}}""", "no connection 02")]
    [InlineData("""{"versions":{"1":{"platform":["ios"]}}}""", "update")]
    [InlineData("""{"versions":{"2":{"platform":["android"]}}}""", "update")]
    [InlineData("{}", "update")]
    [InlineData("busy", "no connection 02")]
    public async Task InvalidConfigurationShowsMatchingDialog(string document, string expected)
    {
        using var server = new WebServer(_ => WebServer.Response(200, document));
        Assert.Equal(expected, await Start(new GameBuild([server.Url]) { IsServerEmbedded = true }));
    }

    [Theory]
    [InlineData(true, "http://g")]
    [InlineData(false, "no connection 02")]
    public async Task OnlyAnEmbeddedServerMayTakeSeconds(bool isServerEmbedded, string expected)
    {
        using var server = new WebServer(_ =>
        {
            Thread.Sleep(3500);
            return WebServer.Response(200, """{"versions":{"1":{"platform":["android"],"host_urls":["http://g"]}}}""");
        });
        Assert.Equal(expected, await Start(new GameBuild([server.Url]) { IsServerEmbedded = isServerEmbedded }));
    }

    [Fact]
    public void PlatformOverridesSkipConnectionSettings()
    {
        var version = JsonReader.ReadNode(
            """
            {"wait_save_time": 1, "timeout_server": 5, "lag_ts": 60, "send_additional_stats_events": true,
             "platform_specific": {"android": {"wait_save_time": 5, "lag_ts": 1}, "ios": {"wait_save_time": 7}}}
            """
        );
        var info = new ConnectionInfo(version, "android", new ConnectionParams());
        Assert.Equal((5, 60, 1000), (info.WaitSaveTime, info.LagTs, info.TimeOut));
        Assert.False(info.SendAdditionalStatsEvents);
        Assert.Null(info.SocketUrl);
        // What a crash may lose on a server that does not set it.
        Assert.InRange(new ConnectionInfo(new DataNode(), "", new ConnectionParams()).WaitSaveTime, 1, 5);
    }

    [Fact]
    public void MissingGatewayShowsDialog()
    {
        using var world = new World(time);
        using var requests = new RequestManager(new GameBuild([]), new AnalyticsManager(), time);
        var dialogs = new TestDialogs();
        var parameters = new ConnectionParams();
        var info = new ConnectionInfo([], "android", parameters);
        var connect = new StandardHostConnector(requests, dialogs, info, parameters).Connect();
        world.Tick();
        Assert.True(connect.IsCompleted);
        Assert.Equal(["no connection 04"], dialogs.Shown);
    }

    [Theory]
    [InlineData("\u00012\u00010\u0001Cannot resolve host", "cannot_resolve")]
    [InlineData("\u00013\u0001503\u0001", "http_5xx")]
    [InlineData("\u00013\u0001302\u0001", "cannot_connect")]
    [InlineData("\u00011\u0001200\u0001", "unknown")]
    [InlineData(" Disconnected ", "disconnected")]
    [InlineData("the request timed out", "timeout")]
    [InlineData("a bad TLS certificate", "ssl")]
    [InlineData("invalid_host::-1", "unknown")]
    [InlineData("", "unknown")]
    public void ClassifiesDisconnectReasons(string reason, string expected) =>
        Assert.Equal(expected, DisconnectReason.Classify(reason));

    [Fact]
    public void EverySessionReasonHasItsOwnToken()
    {
        var tokens = Enum.GetValues<DisconnectSessionReason>().Select(DisconnectReason.Token).ToList();

        Assert.Equal(tokens, tokens.Select(DisconnectReason.Classify));
        Assert.Equal(tokens, tokens.Distinct());
        Assert.DoesNotContain("unknown", tokens);
    }

    /// <summary>Fetches the configuration. Returns its gateway, or the dialog shown instead.</summary>
    static async Task<string> Start(GameBuild build)
    {
        using var world = new World();
        var analytics = new AnalyticsManager();
        using var requests = new RequestManager(build, analytics, TimeProvider.System);
        requests.Init(null!);
        var dialogs = new TestDialogs();
        var start = new BasicConnectionInitializer(
            build,
            requests,
            analytics,
            dialogs,
            new ConnectionParams(build.IsServerEmbedded),
            TimeProvider.System
        ).Init();
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    requests.OnUpdate();
                    world.Tick();
                    return start.IsCompleted;
                },
                TimeSpan.FromSeconds(90)
            )
        );
        return await start is { } info ? info.SocketUrl! : Assert.Single(dialogs.Shown);
    }

    async Task<IRequestResult> IConfigRequestSender.SendAsync(
        string address,
        float timeoutSeconds,
        CancellationToken token
    )
    {
        var (seconds, answer) = address.Split(' ', 2) is [var first, var rest] ? (first, rest) : (address, "");
        await Task.Delay(TimeSpan.FromSeconds(double.Parse(seconds, CultureInfo.InvariantCulture)), time, token);
        return long.TryParse(answer, out var code) ? new FakeResult(WebResult.ProtocolError, null, code, null)
            : answer.StartsWith("cannot", StringComparison.Ordinal)
                ? new FakeResult(WebResult.ConnectionError, null, 0, answer)
            : new FakeResult(WebResult.Success, answer, 200, null);
    }

    sealed record FakeResult(WebResult Result, string? ResponseText, long ResponseCode, string? ErrorText)
        : IRequestResult
    {
        public bool IsTimeOut => false;
    }
}
