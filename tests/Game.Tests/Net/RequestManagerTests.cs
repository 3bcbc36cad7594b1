using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Requests;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class RequestManagerTests
{
    private readonly RequestManager _requests = new(new GameBuild([]), new AnalyticsManager(), TimeProvider.System);
    private readonly List<string> _events = [];

    [Fact]
    public void SomeRequestsRunSideBySideAndOthersInARow()
    {
        foreach (var name in (string[])["a", "b"])
        {
            _requests.AddRequest(new Download(_events, name, frames: 2));
            _requests.AddRequest(new Download(_events, name.ToUpperInvariant(), frames: 2), queue: true);
        }
        _requests.OnUpdate();
        Assert.Empty(_events);

        _requests.Init(null!);
        for (var frame = 0; frame < 6; frame++)
        {
            _events.Add("|");
            _requests.OnUpdate();
        }
        Assert.Equal("| +a +b +A | -a -b -A | +B | -B | |", string.Join(' ', _events));
    }

    [Fact]
    public async Task AFaultOfWhoeverAskedIsHisOwn()
    {
        FactoryManager.Init();
        _requests.Init(null!);
        foreach (var queue in (bool[])[false, true])
        {
            _requests.AddRequest(new Download(_events, "a", 1, () => throw new InvalidOperationException()), queue);
            _requests.AddRequest(new Download(_events, "b", 1), queue);
        }
        for (var frame = 0; frame < 3; frame++)
            _requests.OnUpdate();
        Assert.Equal("+a +b -a -b +a -a +b -b", string.Join(' ', _events));

        await Assert.ThrowsAsync<KeyNotFoundException>(() => _requests.SendRequestAsync("fly", Parameters("me")));
        await Assert.ThrowsAsync<InvalidOperationException>(() => _requests.SendRequestAsync("load", Parameters("me")));
        _requests.UidSocket = "me";
        Assert.Equal(
            new SocketRequestResult(false, "", """{"error": "socket_error"}"""),
            await _requests.SendRequestAsync("save", Parameters("somebody"))
        );
    }

    [Fact]
    public void TheClockIsInStepBeforeAnybodyHearsTheTime()
    {
        var session = new TestSession();
        _requests.Run(session.Manager);
        _requests.Init(null!);
        session.Join();
        var clock = new TsNow(100, 10);
        _requests.OnUpdateServerTs += time => _events.Add($"{time} {clock.Now}");
        session.SayTime(90_000);
        _requests.OnUpdate();
        _requests.StartUpdateTs(clock);
        foreach (var time in (long[])[150_000, 0, -5, 120_000])
            session.SayTime(time);
        _requests.OnUpdate();
        Assert.Equal(["90 100", "150 150", "120 150"], _events);
        Assert.Equal(120, _requests.ServerTs);
    }

    private static Dictionary<string, string> Parameters(string uid) =>
        new()
        {
            ["crc"] = "1",
            ["uid"] = uid,
            ["data"] = "x",
        };

    private sealed class Download(List<string> events, string name, int frames, Action? finish = null)
        : Request("", "", null, 0)
    {
        private int _frames = frames;

        public override void Load() => events.Add($"+{name}");

        public override bool CheckLoaded() => --_frames == 0;

        public override string GetResponse() => "";

        public override string GetError() => "";

        public override void CallFinish()
        {
            events.Add($"-{name}");
            finish?.Invoke();
        }
    }
}
