using Emberhold.Replication.Logging;
using Xunit;

namespace Emberhold.Replication.Tests;

public sealed class LoggingTests : ISink
{
    static readonly AppInfo App = new("game", 1, "1.0", "test");
    static readonly TimeFormatter Time = new("yyyy");

    readonly List<string> lines = [];

    void ISink.Write(ServiceLocator services, string message) => lines.Add(message);

    [Fact]
    public void FiltersAndFormatsWithoutThrowing()
    {
        var sink = new SinkNode<LoggerEvent>(
            this,
            new SimpleLoggerFormatter("{app_name} [{level}] {source}/{category}: {message}", Time)
        );
        var root = new FilterNode<LoggerEvent>(new NotFilter<LoggerEvent>(new CategoryFilter("noisy")), sink);
        var loggers = new Loggers(new(new(), new(LoggerLevel.Info, root), App), "net");

        loggers.Get("socket").Debug("below the minimum");
        loggers.Get("noisy").Error("filtered");
        loggers.Get("socket").Error("bad format {1}", 0);
        loggers.Get("socket").Info("{0} stays");
        loggers.Get("socket").Warning("retry {0}", 2);

        Assert.Equal(["game [info] net/socket: {0} stays", "game [warning] net/socket: retry 2"], lines);
    }

    [Theory]
    [InlineData(true, "load")]
    [InlineData(false, "")]
    public void ProfilerReportsFinishedScopes(bool isEnabled, string expected)
    {
        var root = new SinkNode<ProfilerEvent>(this, new SimpleProfilerFormatter("{label}", Time));
        var profiler = new Profilers(new(new(), new(isEnabled, root), App), "game").Get("boot");

        profiler.Start("never ends");
        profiler.Start("load")?.Dispose();

        Assert.Equal(expected, string.Concat(lines));
    }
}
