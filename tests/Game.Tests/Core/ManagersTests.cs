using Emberhold.Game.Core.Managers;
using Xunit;

namespace Emberhold.Game.Tests.Core;

public class ManagersTests
{
    [Fact]
    public void GameplayResumesWhenLastPauseIsReleased()
    {
        var log = new List<string>();
        var service = new GameplayPauseService(on => log.Add($"engine {on}"), on => log.Add($"input {on}"));
        var first = service.Acquire();
        var second = service.Acquire();
        service.Release(first);
        service.Release(first);
        Assert.True(service.IsPaused);
        Assert.Equal(["engine True", "input True"], log);
        service.Release(second);
        Assert.False(service.IsPaused);
        Assert.Equal(["engine True", "input True", "engine False", "input False"], log);
        Assert.NotEqual(second, service.Acquire());
    }

    [Fact]
    public void FailedJobStillCallsOnFinished()
    {
        var job = new FailingJob();
        Assert.False(job.Update());
        job.Start();
        Assert.True(SpinWait.SpinUntil(job.Update, TimeSpan.FromMinutes(1)));
        Assert.Equal("no room", job.Reported);
    }

    sealed class FailingJob : ThreadedJob
    {
        public string? Reported { get; private set; }

        protected override void ThreadFunction() => throw new IOException("no room");

        protected override void OnFinished() => Reported = Error;
    }
}
