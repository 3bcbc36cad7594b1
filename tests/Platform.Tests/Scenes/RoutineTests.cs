using System.Collections;
using Emberhold.Platform.Frames;
using Emberhold.Platform.Routines;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Scenes;

public class RoutineTests
{
    sealed class Owner : Component;

    readonly List<string> log = [];

    static Owner NewOwner(TestWorld test) => test.World.Scene.Create("owner").AddComponent<Owner>();

    IEnumerator Say(params object?[] waits)
    {
        for (var i = 0; i < waits.Length; i++)
        {
            log.Add($"{i}");
            yield return waits[i];
        }
        log.Add("end");
    }

    [Fact]
    public void TheFirstStepRunsInsideTheCallAndWaitsTakeTheirTime()
    {
        using var test = new TestWorld();
        var owner = NewOwner(test);
        var routine = owner.StartRoutine(Say(null, Wait.Seconds(0.1), Wait.EndOfFrame));
        Assert.Equal(["0"], log);
        test.Tick();
        Assert.Equal(["0", "1"], log);
        test.Run(0.08);
        Assert.Equal(["0", "1"], log);
        test.Tick(0.03);
        Assert.Equal(["0", "1", "2", "end"], log);
        Assert.True(routine.HasEnded);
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
    public void WhatAnUpdateStartsWaitsForTheNextFrameToo()
    {
        using var test = new TestWorld();
        object?[] waits = [null, Wait.Seconds(0), Wait.Until(() => true)];
        foreach (var wait in waits)
        {
            log.Clear();
            test.World.Scene.Create("owner").AddComponent(new Starter(() => Say(wait)));
            test.Tick();
            Assert.Equal(["0"], log);
            test.Tick();
            Assert.Equal(["0", "end"], log);
        }
    }

    [Fact]
    public void AFaultWhileARoutineTidiesUpHarmsNobodyElse()
    {
        using var test = new TestWorld();
        var owner = NewOwner(test);
        owner.StartRoutine(TidyBadly());
        var other = owner.StartRoutine(Say(null, null));
        owner.Object.Active = false;
        Assert.True(other.HasEnded);
        Assert.Equal("on purpose", Assert.Single(test.TakeFaults()).Message);

        static IEnumerator TidyBadly()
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
    public void ARoutineDiesWithItsObjectOrWhenThatIsSwitchedOff()
    {
        using var test = new TestWorld();
        var owner = NewOwner(test);
        var routine = owner.StartRoutine(Say(null, null));
        owner.Object.Active = false;
        owner.Object.Active = true;
        test.Tick();
        Assert.True(routine.HasEnded);
        owner.StartRoutine(Say(null, null));
        owner.Object.Destroy();
        test.Tick();
        test.Tick();
        Assert.Equal(["0", "0"], log);
    }

    [Fact]
    public void AFaultReachesWhoeverWaitsForTheRoutine()
    {
        using var test = new TestWorld();
        var owner = NewOwner(test);
        var failing = owner.StartRoutine(Failing());
        var waiting = owner.StartRoutine(Say(failing));
        test.Tick();
        test.Tick();
        Assert.True(waiting.HasEnded);
        Assert.Same(failing.Fault, waiting.Fault);
        Assert.Same(failing.Fault, Assert.Single(test.TakeFaults()));

        static IEnumerator Failing()
        {
            yield return null;
            throw new InvalidOperationException("on purpose");
        }
    }

    [Fact]
    public void ARoutineMayStopItself()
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
    public void WhoWaitsForAThingIsToldOfItsEndAfterTheCallThatEndedIt()
    {
        using var test = new TestWorld();
        var thing = test.World.Scene.Create("thing");
        thing.Gone.Register(static () => throw new InvalidOperationException("on purpose"));
        Watch().Forget();
        thing.DestroyNow();
        log.Add("destroyed");
        test.Tick();
        Assert.Equal(["destroyed", "told"], log);
        Assert.Single(test.TakeFaults());
        Assert.Empty(test.World.Scene.Objects);

        async Task Watch()
        {
            try
            {
                await Task.Delay(Timeout.Infinite, thing.Gone);
            }
            catch (OperationCanceledException)
            {
                log.Add("told");
            }
        }
    }

    [Fact]
    public void AwaitedCodeGoesOnAtItsPointOfTheFrame()
    {
        using var test = new TestWorld();
        var source = new CancellationTokenSource();
        Flow().Forget();
        Cancelled().Forget();
        Assert.Equal([], log);
        test.Tick();
        source.Cancel();
        Assert.Equal(["late 1"], log);
        test.Tick();
        Assert.Equal(["late 1", "next 2", "end 2"], log);
        test.Run(0.5);
        Assert.Equal(["late 1", "next 2", "end 2", "seconds"], log);

        async Task Flow()
        {
            await Frame.AfterLateUpdate();
            log.Add($"late {test.World.Time.Frame}");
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
