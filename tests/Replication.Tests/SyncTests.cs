using System.Reflection;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Session;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Models;
using Emberhold.Replication.Sync;
using Xunit;

namespace Emberhold.Replication.Tests;

public sealed class SyncTests
{
    readonly Fixture fixture = new();
    readonly IUdpWrapper connection = DispatchProxy.Create<IUdpWrapper, Connection>();
    readonly List<string> log = [];
    readonly SyncModels models;
    readonly RequestReceiverController receiver;

    public SyncTests()
    {
        models = new(fixture.Context, fixture.Clock);
        models.UserUpdater = new Updater(models.UserEntities.Get("lite"));
        receiver = new([new UserUdpEventGenerator(connection, models, fixture.Context.References, new(), new())]);
        receiver.Activate();
    }

    [Fact]
    public void ServerStateReachesFieldsOncePerStep()
    {
        var level = new LongField(models.UserUpdater!, "level");
        level.AddListener();
        level.ValueChanged += (id, old, value) => log.Add($"{id} {old}>{value}");

        Request("""["whole", [0, [{"migration_version": 1, "level": 5}, {}, {}, {}]]]""");
        Request("""["diff", [{"level": 5}, null, null, null]]""");
        Request("""["diff", [{"field_of_a_newer_server": 1, "level": 9}, null, null, null]]""");
        Assert.Empty(log);
        receiver.Receive();

        Assert.Equal(["lite 0>5", "lite 5>9"], log);
    }

    [Fact]
    public void MalformedRequestDoesNotRepeatEarlierOnes()
    {
        models.RestartTimeModel.ChangeRestartTime += time => log.Add($"{time}");
        Request("""["restart", 1]""");
        Request("""["restart", []]""");
        Request("""["restart", 3]""");

        Assert.Throws<InvalidCastException>(receiver.Receive);
        receiver.Receive();

        Assert.Equal(["1", "3"], log);
    }

    [Fact]
    public void DelayedRequestsAreAnsweredOnce()
    {
        var callbacks = new SimpleCallbacks(
            value => log.Add($"ack {value.AsString()}"),
            value => log.Add($"fail {value.AsString()}")
        );
        models.DelayedResponseModel.AddCallback(1, callbacks);
        models.DelayedResponseModel.AddCallback(2, callbacks);
        Request("""["delayed_response", 2, true, "done"]""");
        receiver.Receive();

        fixture.Clock.Set(5000);
        models.DelayedResponseModel.FrameUpdate();
        Request("""["delayed_response", 1, true, "late"]""");
        receiver.Receive();

        Assert.Equal(["ack done", "fail timeout"], log);
    }

    [Fact]
    public void ClockFollowsTheServerAndSmoothsLatency()
    {
        var time = new TimeController(new(), connection, connection, fixture.Clock);
        time.AddListener();
        time.OnReceived(Fixture.Json("""["ping", 5000]"""), new NoCallbacks());
        ((Connection)connection).Raise("LatencyUpdated", 20);
        fixture.Clock.Set(100);

        time.FrameUpdate();
        time.FrameUpdate();

        Assert.Equal((16, 5100 - 208), (time.CurrentLatency, time.SimulationTime));
    }

    [Fact]
    public void ViewModelCoalescesMoves()
    {
        var transform = fixture.NewEntity().Get<TransformModel>("t");
        var view = new TransformViewModel(transform);
        view.Activate();
        view.PositionChanged += (oldX, _, x, _) => log.Add($"{oldX}>{x}");

        transform.Translate(1, 0);
        transform.Translate(2, 0);
        view.Complete();
        view.Complete();

        Assert.Equal(["0>3"], log);
    }

    [Fact]
    public void OfflineSessionAnswersAndReportsTimeOncePerSecond()
    {
        var session = new LocalBtlConnectManager(new(), fixture.Clock);
        session.OnTsReceive += seconds => log.Add($"{seconds}");
        foreach (var time in (long[])[5000, 5999, 6000])
        {
            fixture.Clock.Set(time);
            session.Update();
        }
        session.SendMessage(new Message("any"), new SimpleCallbacks(value => log.Add(value.AsString()), _ => { }));

        Assert.Equal(["5", "6", "local ok"], log);
    }

    void Request(string json) =>
        ((Connection)connection).Raise("RequestReceived", Fixture.Json(json), new NoCallbacks());

    /// <summary>Records event subscriptions.</summary>
    public class Connection : DispatchProxy
    {
        readonly Dictionary<string, Delegate> handlers = [];

        public void Raise(string name, params object[] arguments) => handlers["add_" + name].DynamicInvoke(arguments);

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args) =>
            handlers[targetMethod!.Name] = (Delegate)args![0]!;
    }

    sealed class Updater(IEntity entity) : IUpdater
    {
        public event Action? Updated;

        public IEntity Entity => entity;

        public void From(IValue value)
        {
            entity.From(value);
            Updated?.Invoke();
        }

        public void Update(IValue value)
        {
            entity.Update(value);
            Updated?.Invoke();
        }
    }
}
