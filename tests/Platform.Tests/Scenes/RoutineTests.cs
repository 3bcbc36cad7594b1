using System.Collections;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Scenes;

public class RoutineTests
{
    sealed class Owner : Component;

    readonly List<string> log = [];

    static Owner NewOwner(TestWorld test) => test.World.Scene.Create("owner").AddComponent<Owner>();

    IEnumerator LogSteps(params object?[] waits)
    {
        for (var i = 0; i < waits.Length; i++)
        {
            log.Add($"{i}");
            yield return waits[i];
        }
        log.Add("end");
    }

    [Fact]
    public void FirstStepIsSynchronousAndWaitsAreHonoured()
    {
        using var test = new TestWorld();
        var owner = NewOwner(test);
        var routine = owner.StartRoutine(LogSteps(null, Wait.Seconds(0.1), Wait.EndOfFrame));
        Assert.Equal(["0"], log);
        test.Tick();
        Assert.Equal(["0", "1"], log);
        test.Run(0.08);
        Assert.Equal(["0", "1"], log);
        test.Tick(0.03);
        Assert.Equal(["0", "1", "2", "end"], log);
        Assert.True(routine.HasEnded);
    }

    sealed class Counter : Component, IUpdate, ILateUpdate
    {
        public int Frames { get; private set; }

        public void Update() => Frames++;

        public void LateUpdate() => Frames++;
    }

    [Fact]
    public void PauseStopsPausableObjectsAndTheirWaitsOnly()
    {
        using var test = new TestWorld();
        var place = test.World.Scene.Create("place");
        place.IsPausable = true;
        var (still, menu) = (
            new SceneObject("wolf", place).AddComponent<Counter>(),
            NewOwner(test).Object.AddComponent<Counter>()
        );
        still.StartRoutine(LogSteps(Wait.Seconds(0.5)));
        test.Run(0.3);
        var (frames, now) = (still.Frames, test.World.Time.PlayNow);

        test.World.Time.IsPaused = true;
        test.Run(1);
        Assert.Equal((frames, now, frames + 120), (still.Frames, test.World.Time.PlayNow, menu.Frames));

        test.World.Time.IsPaused = false;
        test.Run(0.1);
        Assert.Equal((frames + 12, "0"), (still.Frames, string.Join(' ', log)));
        test.Run(0.15);
        Assert.Equal(["0", "end"], log);
    }

    sealed class Starter(Func<IEnumerator> steps) : Component, IUpdate
    {
        public void Update()
        {
            StartRoutine(steps());
            Enabled = false;
        }
    }

    /// <summary>Updates run before routines within a frame.</summary>
    [Fact]
    public void RoutineStartedInUpdateResumesNextFrame()
    {
        using var test = new TestWorld();
        object?[] waits = [null, Wait.Seconds(0), Wait.Until(() => true)];
        foreach (var wait in waits)
        {
            log.Clear();
            test.World.Scene.Create("owner").AddComponent(new Starter(() => LogSteps(wait)));
            test.Tick();
            Assert.Equal(["0"], log);
            test.Tick();
            Assert.Equal(["0", "end"], log);
        }
    }

    [Fact]
    public void ThrowingFinallyDoesNotAffectOtherRoutines()
    {
        using var test = new TestWorld();
        var owner = NewOwner(test);
        owner.StartRoutine(ThrowInFinally());
        var other = owner.StartRoutine(LogSteps(null, null));
        owner.Object.Active = false;
        Assert.True(other.HasEnded);
        Assert.Equal("on purpose", Assert.Single(test.TakeExceptions()).Message);

        static IEnumerator ThrowInFinally()
        {
            try
            {
                yield return null;
            }
            finally
            {
                throw new InvalidOperationException("on purpose");
            }
        }
    }

    [Fact]
    public void RoutineStopsOnDeactivateOrDestroy()
    {
        using var test = new TestWorld();
        var owner = NewOwner(test);
        var routine = owner.StartRoutine(LogSteps(null, null));
        owner.Object.Active = false;
        owner.Object.Active = true;
        test.Tick();
        Assert.True(routine.HasEnded);
        owner.StartRoutine(LogSteps(null, null));
        owner.Object.Destroy();
        test.Tick();
        test.Tick();
        Assert.Equal(["0", "0"], log);
    }

    [Fact]
    public void ExceptionPropagatesToWaitingRoutine()
    {
        using var test = new TestWorld();
        var owner = NewOwner(test);
        var failing = owner.StartRoutine(Failing());
        var waiting = owner.StartRoutine(LogSteps(failing));
        test.Tick();
        test.Tick();
        Assert.True(waiting.HasEnded);
        Assert.Same(failing.Exception, waiting.Exception);
        Assert.Same(failing.Exception, Assert.Single(test.TakeExceptions()));

        static IEnumerator Failing()
        {
            yield return null;
            throw new InvalidOperationException("on purpose");
        }
    }

    [Fact]
    public void RoutineCanStopItself()
    {
        using var test = new TestWorld();
        var owner = NewOwner(test);
        Routine? routine = null;
        routine = owner.StartRoutine(Steps());
        test.Tick();
        test.Tick();
        Assert.Equal(["stopped"], log);

        IEnumerator Steps()
        {
            yield return null;
            routine!.Stop();
            log.Add("stopped");
            yield return null;
            log.Add("never");
        }
    }

    [Fact]
    public void DestroyTokenResumesAwaitersAfterDestroyReturns()
    {
        using var test = new TestWorld();
        var target = test.World.Scene.Create("thing");
        target.DestroyToken.Register(static () => throw new InvalidOperationException("on purpose"));
        Watch().Forget();
        target.DestroyNow();
        log.Add("destroyed");
        test.Tick();
        Assert.Equal(["destroyed", "told"], log);
        Assert.Single(test.TakeExceptions());
        Assert.Empty(test.World.Scene.Objects);

        async Task Watch()
        {
            try
            {
                await Task.Delay(Timeout.Infinite, target.DestroyToken);
            }
            catch (OperationCanceledException)
            {
                log.Add("told");
            }
        }
    }

    [Fact]
    public void FrameAwaitersResumeInTheirPhase()
    {
        using var test = new TestWorld();
        var source = new CancellationTokenSource();
        Flow().Forget();
        Cancelled().Forget();
        Assert.Equal([], log);
        test.Tick();
        source.Cancel();
        Assert.Equal(["next 1", "end 1"], log);
        test.Run(0.5);
        Assert.Equal(["next 1", "end 1", "seconds"], log);

        async Task Flow()
        {
            await Frame.Next();
            log.Add($"next {test.World.Time.Frame}");
            await Frame.End();
            log.Add($"end {test.World.Time.Frame}");
            await Frame.Seconds(0.4);
            log.Add("seconds");
        }

        async Task Cancelled()
        {
            await Frame.Seconds(0.1, source.Token);
            log.Add("never");
        }
    }
}
