using SDL;
using Xunit;

namespace Emberhold.Platform.Tests.Hosting;

[Collection("Window")]
public sealed unsafe class WindowTests
{
    [Fact]
    public void TheWindowClosesAlthoughSomebodyFailsToSave()
    {
        using var test = new TestWindow();
        var saved = new TaskCompletionSource();
        test.World.Application.Quitting += closing => closing.Wait(saved.Task);
        test.World.Application.Quitting += _ => throw new InvalidOperationException("on purpose");
        SDL_Event quit = default;
        quit.type = (uint)SDL_EventType.SDL_EVENT_QUIT;
        SDL3.SDL_PushEvent(&quit);

        test.PumpAndTick();
        Assert.Equal("on purpose", Assert.Single(test.TakeFaults()).Message);
        Assert.False(test.World.Application.HasQuit);
        saved.SetResult();
        test.PumpAndTick();
        Assert.True(test.World.Application.HasQuit);
    }
}
