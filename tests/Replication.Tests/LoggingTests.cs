/*
 * Checks that log and profiler events are routed, filtered and formatted as their node trees say.
 * The test class is itself the sink: a message that reaches it is added to a list, which the test
 * then compares with the expected lines. Each test builds a tree from filter, composite, level and
 * sink nodes, wraps it in a context and logs through Loggers or Profilers. The test runner creates
 * a new instance for every case, so the list starts empty.
 */
using Emberhold.Replication.Logging;
using Xunit;

namespace Emberhold.Replication.Tests;

public sealed class LoggingTests : ISink
{
    static readonly AppInfo App = new("game", 1, "1.0", "test");
    /// <summary>
    /// The formatters require it, but no pattern used here prints a time, so the expected lines do
    /// not depend on the clock.
    /// </summary>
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
        // The category filter matches "noisy" and the negation turns that into a rejection, so
        // other categories pass on to the sink.
        var root = new FilterNode<LoggerEvent>(new NotFilter<LoggerEvent>(new CategoryFilter("noisy")), sink);
        var loggers = new Loggers(new(new(), new(LoggerLevel.Info, root), App), "net");

        loggers.Get("socket").Debug("below the minimum");
        loggers.Get("noisy").Error("filtered");
        // The pattern asks for argument 1 but only argument 0 is given. The line is dropped and
        // the caller sees no exception.
        loggers.Get("socket").Error("bad format {1}", 0);
        // Without arguments the text is not treated as a pattern, so the braces come through
        // unchanged.
        loggers.Get("socket").Info("{0} stays");
        loggers.Get("socket").Warning("retry {0}", 2);

        Assert.Equal(["game [info] net/socket: {0} stays", "game [warning] net/socket: retry 2"], lines);
    }

    [Fact]
    public void TreeRoutesByLevelAndFilterAndAppendsToAFile()
    {
        var path = Path.GetTempFileName();
        // The earlier line shows that the file sink appends instead of overwriting.
        File.WriteAllLines(path, ["earlier"]);
        // The sink has to be disposed before the file is read back and deleted below.
        using (var file = new FileSink(path))
        {
            var (format, drop) = (new SimpleLoggerFormatter("{message}", Time), new EmptyNode());
            var both = new SinkNode<LoggerEvent>(new CompositeSink(this, file), format);
            // Passes "read" for its category and "slow" for its source and level together.
            // "disk/save" is a warning too, but matches neither branch.
            var watched = new OrFilter<LoggerEvent>(
                new CategoryFilter("audit"),
                new AndFilter<LoggerEvent>(new SourceFilter("net"), new LevelMatchLoggerFilter(LoggerLevel.Warning))
            );
            // Both children receive the event. "lost" is an error, so the fourth slot writes it to
            // the list and the file, while the second branch rejects it because its level is not
            // Warning; hence it is listed once.
            var root = new CompositeNode<LoggerEvent>(
                new MatchingLoggerNode(drop, drop, drop, both, drop),
                new FilterNode<LoggerEvent>(watched, new SinkNode<LoggerEvent>(this, format))
            );
            var context = new LoggerContext(new(), new(LoggerLevel.Debug, root), App);

            new Loggers(context, "net").Get("socket").Info("dropped");
            new Loggers(context, "disk").Get("save").Warning("dropped");
            new Loggers(context, "net").Get("socket").Warning("slow");
            new Loggers(context, "disk").Get("audit").Debug("read");
            new Loggers(context, "net").Get("socket").Error("lost");
        }
        var written = File.ReadAllLines(path);
        File.Delete(path);

        Assert.Equal(["slow", "read", "lost"], lines);
        Assert.Equal(["earlier", "lost"], written);
    }

    [Theory]
    [InlineData(true, "load")]
    [InlineData(false, "")]
    public void ProfilerReportsFinishedScopes(bool isEnabled, string expected)
    {
        var root = new SinkNode<ProfilerEvent>(this, new SimpleProfilerFormatter("{label}", Time));
        var profiler = new Profilers(new(new(), new(isEnabled, root), App), "game").Get("boot");

        profiler.Start("never ends");
        // Disposing the scope is what reports it, so "never ends" stays silent. The null check
        // covers a Start that returns no scope.
        profiler.Start("load")?.Dispose();

        Assert.Equal(expected, string.Concat(lines));
    }
}
