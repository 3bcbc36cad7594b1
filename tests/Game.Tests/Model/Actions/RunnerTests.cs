using Emberhold.Game.Model.Actions;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actions;

public sealed class RunnerTests : ActionFixture
{
    readonly List<string> log = [];

    public RunnerTests()
        : base("""{"location_actions": {"echo": {"type": "delay_proxy", "proxy_location_action_id": "echo"} } }""")
    {
        Runner.OnAddAction += action => log.Add($"{action}.added");
        Runner.OnRemoveAction += action => log.Add($"{action}.removed");
        Runner.OnChanged += state => log.Add($"{state}");
    }

    LocationEntityActions Runner => Location.Actions;

    [Fact]
    public void CompletedActionIsDisposedOneTickLater()
    {
        Runner.AddAction(new Probe("a", log, "start", probe => probe.Finish()));
        AssertLog("a.init a.added a.start a.completed a.event");
        Tick();
        AssertLog("a.disposed a.removed");
    }

    [Fact]
    public void ActionAddedOrCompletedDuringAnUpdateIsHandledInTheSameTick()
    {
        var later = new Probe("b", log);
        Runner.AddAction(
            new Probe(
                "a",
                log,
                "update",
                _ =>
                {
                    later.Finish();
                    Runner.AddAction(new Probe("c", log));
                }
            )
        );
        Runner.AddAction(later);
        log.Clear();
        Tick();
        AssertLog("a.update b.completed b.event c.init c.added c.start c.update b.disposed b.removed");
    }

    [Fact]
    public void StoppingDropsNewActionsAndDisposesRunningOnesQuietly()
    {
        Runner.AddAction(new Probe("a", log));
        Location.Leave();
        Runner.AddAction(new Probe("b", log));
        Tick();
        Tick();
        AssertLog("a.init a.added a.start Stopping a.completed a.disposed Stopped");
    }

    [Theory]
    [InlineData("init")]
    [InlineData("start")]
    [InlineData("update")]
    [InlineData("completed")]
    [InlineData("disposed")]
    public void ThrowingActionIsDisposedAndLoggedOnceWhileOthersKeepRunning(string hook)
    {
        foreach (var name in new[] { "a", "b" })
            Runner.AddAction(
                new Probe(name, log, hook, _ => throw new InvalidOperationException()) { FinishesOnUpdate = true }
            );
        Runner.AddAction(new Probe("c", log));
        Tick();
        Tick();
        Assert.Equal("c", Assert.Single(Runner.Current).ToString());
        Assert.Equal((1, 2), (log.Count(entry => entry == "a.disposed"), log.Count(entry => entry == "c.update")));
        Assert.Single(Game.TakeReports());
    }

    [Fact]
    public void ProxyThatNamesItselfDoesNotOverflowTheStack()
    {
        Context.AddAction("echo", Hero);
        RunUntil(() => IsIdle);
        Assert.Equal("default", ActiveStates(Hero));
        Assert.Single(Game.TakeReports());
    }

    void AssertLog(string expected)
    {
        Assert.Equal(expected, string.Join(' ', log));
        log.Clear();
    }

    /// <summary>Logs its hooks and runs a callback in one of them.</summary>
    sealed class Probe(string name, List<string> log, string hook = "", Action<Probe>? callback = null)
        : LocationActionBase<SimpleLocationActionDescription>(new("probe", []))
    {
        public bool FinishesOnUpdate { get; init; }

        public void Finish() => Complete();

        public override string ToString() => name;

        public override void Update(double deltaTime)
        {
            Record("update");
            if (FinishesOnUpdate)
                Complete();
        }

        protected override void OnInit()
        {
            OnComplete += _ => Record("event");
            Record("init");
        }

        protected override void OnStart() => Record("start");

        protected override void Completed() => Record("completed");

        protected override void Disposed() => Record("disposed");

        void Record(string current)
        {
            log.Add($"{name}.{current}");
            if (current == hook)
                callback!(this);
        }
    }
}
