/*
 * Tests RequestManager frame by frame, where each OnUpdate call is one frame. Download is a fake
 * request that finishes after a set number of polls and writes "+name" on load and "-name" on
 * finish to the shared events list, so the tests can compare the order as text. The last test uses
 * a TestSession to deliver server times.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Telemetry;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class RequestManagerTests
{
    readonly RequestManager requests = new(new GameBuild([]), new AnalyticsManager(), TimeProvider.System);
    readonly List<string> events = [];

    [Fact]
    public void QueuedRequestsRunSequentiallyAndOthersConcurrently()
    {
        foreach (var name in (string[])["a", "b"])
        {
            requests.AddRequest(new Download(events, name, frames: 2));
            requests.AddRequest(new Download(events, name.ToUpperInvariant(), frames: 2), queue: true);
        }
        // Nothing may load before Init, even though requests are waiting.
        requests.OnUpdate();
        Assert.Empty(events);

        requests.Init(null!);
        for (var frame = 0; frame < 6; frame++)
        {
            events.Add("|");
            requests.OnUpdate();
        }
        // Lower-case names run side by side, upper-case ones are queued. A two-frame download
        // loads in one frame and finishes in the next, and B loads only in the frame after A has
        // finished.
        Assert.Equal("| +a +b +A | -a -b -A | +B | -B | |", string.Join(' ', events));
    }

    [Fact]
    public async Task ThrowingCallbackDoesNotStopOtherRequests()
    {
        FactoryManager.Init();
        requests.Init(null!);
        foreach (var queue in (bool[])[false, true])
        {
            requests.AddRequest(new Download(events, "a", 1, () => throw new InvalidOperationException()), queue);
            requests.AddRequest(new Download(events, "b", 1), queue);
        }
        for (var frame = 0; frame < 3; frame++)
            requests.OnUpdate();
        Assert.Equal("+a +b -a -b +a -a +b -b", string.Join(' ', events));

        // An unknown id throws, and so does a known one while UidSocket is unset. Once it is set,
        // a save for another uid comes back as a failed result instead.
        await Assert.ThrowsAsync<KeyNotFoundException>(() => requests.SendRequestAsync("fly", Parameters("me")));
        await Assert.ThrowsAsync<InvalidOperationException>(() => requests.SendRequestAsync("load", Parameters("me")));
        requests.UidSocket = "me";
        Assert.Equal(
            new SocketRequestResult(false, "", """{"error": "socket_error"}"""),
            await requests.SendRequestAsync("save", Parameters("somebody"))
        );
    }

    [Fact]
    public void ClockIsSyncedBeforeServerTimeEvent()
    {
        var session = new TestSession();
        requests.Run(session.Manager);
        requests.Init(null!);
        session.Join();
        var clock = new TsNow(100, 10);
        // Reads the clock inside the handler, which shows whether it was set before the event.
        requests.OnUpdateServerTs += time => events.Add($"{time} {clock.Now}");
        session.ReceiveTime(90_000);
        requests.OnUpdate();
        requests.StartUpdateTs(clock);
        foreach (var time in (long[])[150_000, 0, -5, 120_000])
            session.ReceiveTime(time);
        requests.OnUpdate();
        // Times arrive in milliseconds and are reported in seconds. The clock stays at 100 until
        // StartUpdateTs, then follows to 150. Zero and negative times raise no event, and 120 is
        // reported without turning the clock back.
        Assert.Equal(["90 100", "150 150", "120 150"], events);
        Assert.Equal(120, requests.ServerTs);
    }

    static Dictionary<string, string> Parameters(string uid) =>
        new()
        {
            ["crc"] = "1",
            ["uid"] = uid,
            ["data"] = "x",
        };

    sealed class Download(List<string> events, string name, int frames, Action? finish = null)
        : Request("", "", null, 0)
    {
        int frames = frames;

        public override void Load() => events.Add($"+{name}");

        /// <summary>
        /// True only on the poll that brings the counter to zero; further polls would return false.
        /// </summary>
        public override bool CheckLoaded() => --frames == 0;

        public override string GetResponse() => "";

        public override string GetError() => "";

        public override void CallFinish()
        {
            // Logged before the callback, so a throwing callback still leaves its line.
            events.Add($"-{name}");
            finish?.Invoke();
        }
    }
}
