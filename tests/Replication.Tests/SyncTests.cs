/*
 * Checks the client side of the session: requests from the server, fields that report changes,
 * callbacks, timing and small view models. A dynamic proxy stands in for the connection; it keeps
 * the subscribed handlers so that a test can raise an event, and keeps the callbacks of a sent
 * message so that a test can answer it. Requests raised this way wait until the receiver's Receive
 * is called. Most tests write what they observe to a shared log and compare it at the end, which
 * checks order and count together.
 */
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
    /// <summary>
    /// The created object both implements the interface and derives from Connection, which is why
    /// tests can cast it back to reach Raise and Pending.
    /// </summary>
    readonly IUdpWrapper connection = DispatchProxy.Create<IUdpWrapper, Connection>();
    readonly List<string> log = [];
    readonly SyncModels models;
    readonly RequestReceiverController receiver;

    /// <summary>
    /// Activate must run before a test calls Request: Raise looks the handler up by event name and
    /// throws if nothing has subscribed.
    /// </summary>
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
        // Repeats the value from the full state. It is applied but reports no change, so three
        // requests lead to two log entries.
        Request("""["diff", [{"level": 5}, null, null, null]]""");
        // A field that this client does not know is skipped, and "level" beside it is still
        // applied.
        Request("""["diff", [{"field_of_a_newer_server": 1, "level": 9}, null, null, null]]""");
        // Nothing may reach the fields before Receive is called.
        Assert.Empty(log);
        receiver.Receive();

        Assert.Equal(["lite 0>5", "lite 5>9"], log);
    }

    [Fact]
    public void FieldsReportTheFirstOldAndLastNewValueUntilRemoved()
    {
        var updater = models.UserUpdater!;
        var (entity, gold) = (updater.Entity, updater.Entity.Get<IModels<IResource>>("amounts")["gold"]);
        var name = entity.Get<IModels<IString>>("str")["name"];
        // Set before the field is created, so that the reported old value is "Ash" and not null.
        name.Value = "Ash";

        Check(new BoolField(updater, "online"), Setter(entity.Get<IBoolModel>("online")), [true, true]);
        Check<byte>(new ByteField(updater, "rank"), Setter(entity.Get<IByte>("rank")), [3, 255]);
        Check(new StateField(updater, "visible"), Setter(entity.Get<IModels<IState>>("sts")["visible"]), [false]);
        Check(new StringField(updater, "name"), Setter(name), ["Birch", "Fir"]);
        Check(new ResourceField(updater, gold), amount => gold.Amount = amount, [5, 8]);

        Assert.Equal(["False>True", "0>255", "True>False", "Ash>Fir", "0>8"], log);

        static Action<T> Setter<T>(ILeafModel<T> model) => value => model.Value = value;

        // Several writes are followed by one update, so "Ash", "Birch", "Fir" is reported as
        // "Ash>Fir". The empty JSON object changes nothing and serves to raise Updated. The second
        // update must stay silent, and so must the third, which follows a real change back to the
        // initial value after the listener is removed.
        void Check<T>(Field<T> field, Action<T> write, T[] values)
        {
            var initial = field.Value;
            field.AddListener();
            field.ValueChanged += (_, old, value) => log.Add($"{old}>{value}");
            Array.ForEach(values, write);
            updater.Update(Fixture.Json("{}"));
            updater.Update(Fixture.Json("{}"));
            field.RemoveListener();
            write(initial);
            updater.Update(Fixture.Json("{}"));
        }
    }

    [Theory]
    [InlineData(true, "ack")]
    [InlineData(false, "fail")]
    public void ProxyRunsItsOwnHandlerBeforeTheInnerCallbacks(bool succeeds, string outcome)
    {
        var inner = new EventCallbacks();
        inner.Acked += value => log.Add($"inner ack {value.AsString()}");
        inner.Failed += value => log.Add($"inner fail {value.AsString()}");

        Answer(new ProxyCallbacks(_ => log.Add("ack"), _ => log.Add("fail"), inner), succeeds);

        // The order is part of the contract: the proxy's own handler runs first, then the inner
        // callbacks with the same value.
        Assert.Equal([outcome, $"inner {outcome} answer"], log);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void SenderIsBusyUntilEitherAnswer(bool succeeds)
    {
        var sender = new Sender(connection);

        sender.Send();
        // The sender is blocked while an answer is pending; a failure must free it just as an
        // acknowledgement does.
        Assert.False(sender.CanSend);
        Answer(((Connection)connection).Pending!, succeeds);

        Assert.True(sender.CanSend);
    }

    [Fact]
    public void SenderIsFreeAfterAnImmediateAnswer()
    {
        ((Connection)connection).AnswersAtOnce = true;
        var sender = new Sender(connection);

        // The answer arrives inside this call, before it returns. The sender must therefore mark
        // itself busy before it passes the message on; marking it afterwards would leave it busy
        // with no answer to come.
        sender.Send();

        Assert.True(sender.CanSend);
    }

    [Theory]
    [InlineData(9, "", 4)]
    [InlineData(20, "10 20 20", 1)]
    [InlineData(99, "10 20 20 30", 0)]
    public void TimelineReleasesDueDeltasOnce(long now, string due, int left)
    {
        var timeline = new TimelineDiff();
        // Two deltas share time 20, and both must be kept.
        foreach (var time in (long[])[10, 20, 20, 30])
            timeline.Add(time, new NullValue());

        // The limit is inclusive: at 20 the deltas at 10, 20 and 20 are released and the one at 30
        // stays.
        Assert.Equal(due, string.Join(' ', timeline.ExtractDiffsBefore(now).Select(diff => diff.Ts)));
        Assert.Empty(timeline.ExtractDiffsBefore(now));
        Assert.Equal(left, timeline.Count);
    }

    [Fact]
    public void InviteIsStashedBeforeItIsAnnouncedAndShownForLessThanItLives()
    {
        var invites = new Invites();
        // The handler reads the stash while the event is being raised, so an invite has to be
        // stored before it is announced.
        invites.InviteAdded += () => log.Add(string.Join('+', invites.StashedInvites));

        invites.Receive("a");
        invites.Receive("b");
        invites.ClearStash();
        invites.Receive("c");

        Assert.Equal(["a", "a+b", "c"], log);
        // The model below sets a real lifetime of 30000, so the invite is shown for 4000 less than
        // it lives.
        Assert.Equal(26_000, invites.InviteDuration);
    }

    [Fact]
    public void MalformedRequestDoesNotRepeatEarlierOnes()
    {
        models.RestartTimeModel.ChangeRestartTime += time => log.Add($"{time}");
        Request("""["restart", 1]""");
        // Lacks the time argument and sits between two good requests.
        Request("""["restart", []]""");
        Request("""["restart", 3]""");

        // The first call handles 1 and then throws on the malformed request. That request and the
        // ones before it must already be off the queue, so the second call goes on with 3 and does
        // not repeat 1.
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
        // Answers id 2 ahead of id 1, so callbacks are found by id and not by the order they were
        // added.
        Request("""["delayed_response", 2, true, "done"]""");
        receiver.Receive();

        fixture.Clock.Set(5000);
        // By now request 1 has waited too long and fails with "timeout". Its callbacks are dropped
        // with that, so the late answer below finds none and is ignored.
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

        // After two frames the latency stands at 16, on its way to the reported 20. The server's
        // 5000 plus the 100 that passed locally gives 5100, and the simulation runs 208 behind
        // that.
        Assert.Equal((16, 5100 - 208), (time.CurrentLatency, time.SimulationTime));
    }

    [Fact]
    public void ViewModelCoalescesMoves()
    {
        var transform = fixture.NewEntity().Get<TransformModel>("t");
        var view = new TransformViewModel(transform);
        view.Activate();
        view.PositionChanged += (oldX, _, x, _) => log.Add($"{oldX}>{x}");

        // Two moves before Complete are joined into one report from the first old position to the
        // last new one, 0 to 3. The second Complete has nothing left to report.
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
        // 5999 is still within second 5, so it adds nothing; 6000 starts second 6.
        foreach (var time in (long[])[5000, 5999, 6000])
        {
            fixture.Clock.Set(time);
            session.Update();
        }
        // With no server involved, the answer comes back during the call itself.
        session.SendMessage(new Message("any"), new SimpleCallbacks(value => log.Add(value.AsString()), _ => { }));

        Assert.Equal(["5", "6", "local ok"], log);
    }

    static void Answer(ICallbacks callbacks, bool succeeds)
    {
        if (succeeds)
            callbacks.Ack(new StringValue("answer"));
        else
            callbacks.Fail(new StringValue("answer"));
    }

    void Request(string json) =>
        ((Connection)connection).Raise("RequestReceived", Fixture.Json(json), new NoCallbacks());

    /// <summary>Records event subscriptions and the callbacks of the last message.</summary>
    public class Connection : DispatchProxy
    {
        /// <summary>
        /// Keyed by accessor name, such as "add_RequestReceived". A later subscription to the same
        /// event replaces the earlier one.
        /// </summary>
        readonly Dictionary<string, Delegate> handlers = [];

        public ICallbacks? Pending { get; private set; }

        public bool AnswersAtOnce { get; set; }

        /// <summary>
        /// The arguments are matched to the handler at run time, so a wrong count or type shows up
        /// as an exception here and not as a compile error.
        /// </summary>
        public void Raise(string name, params object[] arguments) => handlers["add_" + name].DynamicInvoke(arguments);

        /// <summary>
        /// A call with a message and callbacks is taken as a send. Any other call is treated as an
        /// event accessor whose first argument is the handler, so a member with a different shape
        /// fails on the cast.
        /// </summary>
        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            if (args is not [Message, ICallbacks callbacks])
                return handlers[targetMethod!.Name] = (Delegate)args![0]!;
            // Stored before the immediate answer, so Pending is set in both modes.
            Pending = callbacks;
            if (AnswersAtOnce)
                Answer(callbacks, succeeds: true);
            return null;
        }
    }

    /// <summary>
    /// Gives the tests a public way to send through the base class, which holds the busy state.
    /// </summary>
    sealed class Sender(IUdpWrapper wrapper) : SingleMessageSender(wrapper)
    {
        public void Send() => Send(new Message("join"));
    }

    sealed class Invites : BaseInvitesModel<string>
    {
        protected override long RealInviteDuration => 30_000;

        public void Receive(string invite) => OnInviteAdded(invite);

        public override void AddListener() { }

        public override void RemoveListener() { }
    }

    /// <summary>
    /// Applies the value first and raises Updated afterwards, so listeners read the new state. It
    /// raises the event even when the value changed nothing, which the field tests rely on.
    /// </summary>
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
