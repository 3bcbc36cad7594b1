/*
 * Checks the order of events that GameLoader raises while it runs its queue of steps. The
 * constructor subscribes to all four events and writes them to one list, which the tests compare
 * as a single string. Steps either finish at once or wait for a frame, so Load starts the queue
 * and test.Run supplies the frames that let it go on.
 */
using Emberhold.Client.App.Boot;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.App;

public sealed class GameLoaderTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance for each test case, so the loader and the event list start
    /// empty.
    /// </summary>
    readonly TestWorld test = new();
    readonly GameLoader loader = new();
    readonly List<string> events = [];

    public GameLoaderTests()
    {
        loader.Progress += (done, total) => events.Add($"{done}/{total}");
        loader.StepDone += (step, _) => events.Add(step);
        loader.BootFailed += (step, reason) => events.Add($"{step} failed: {reason}");
        loader.Completed += () => events.Add("completed");
    }

    public void Dispose() => test.Dispose();

    sealed class Step(string id, Func<Task<StepResult>> run, bool canBlockBoot = true) : GameLoadStep
    {
        public override string StepId => id;

        protected override bool CanBlockBoot => canBlockBoot;

        protected override Task<StepResult> RunAsync() => run();
    }

    [Fact]
    public void RunsStepsInOrderIncludingLateAdditions()
    {
        loader.AddLoadStep(new Step("slow", WaitAFrame));
        loader.AddLoadStep(new Step("fast", () => Task.FromResult(StepResult.Success)));
        loader.Load();
        loader.AddLoadStep(new Step("late", WaitAFrame));
        // A call during a running load starts nothing: the expected text has a single 0/2 and a
        // single completed. The late step raises the total to 3 from the next progress event on.
        loader.Load();
        test.Run(0.1);
        Assert.Equal("0/2 slow 1/3 fast 2/3 late 3/3 completed", Events);
        Assert.Equal(["slow", "fast", "late"], loader.LastLoadStepDurations.Keys);
    }

    [Theory]
    [InlineData("result", true, "0/2 step step failed: reason")]
    [InlineData("throws", true, "0/2 step step failed: legacy_exception:InvalidDataException")]
    [InlineData("throws later", true, "0/2 step step failed: legacy_exception:InvalidDataException")]
    [InlineData("gives up", true, "0/2 step step failed: legacy_exception:TaskCanceledException")]
    [InlineData("result", false, "0/2 step 1/2 next 2/2 completed")]
    [InlineData("throws later", false, "0/2 step 1/2 next 2/2 completed")]
    public void FailureStopsLoadUnlessStepIsOptional(string failure, bool canBlockBoot, string expected)
    {
        loader.AddLoadStep(
            new Step(
                "step",
                failure switch
                {
                    "result" => () => Task.FromResult(StepResult.Fatal("reason")),
                    "throws" => () => throw new InvalidDataException(),
                    "gives up" => () => Task.FromCanceled<StepResult>(new CancellationToken(true)),
                    _ => async () =>
                    {
                        // Waiting first makes the exception arrive through the task in a later
                        // frame, whereas the "throws" case fails inside the call itself.
                        await WaitAFrame();
                        throw new InvalidDataException();
                    },
                },
                canBlockBoot
            )
        );
        loader.AddLoadStep(new Step("next", WaitAFrame));
        loader.Load();
        test.Run(0.1);
        // A failing step still raises StepDone, ahead of BootFailed. An exception is reported by
        // its type name, and a cancelled task counts as a failure too.
        Assert.Equal(expected, Events);

        // The next run continues after the failed step and does not repeat it.
        events.Clear();
        loader.Load();
        test.Run(0.1);
        Assert.Equal(canBlockBoot ? "0/1 next 1/1 completed" : "0/0 completed", Events);
    }

    [Fact]
    public void CompletedHandlerCanStartNewLoad()
    {
        void Restart()
        {
            // Without this, the completion of the second load would call Restart again and queue
            // steps without end.
            loader.Completed -= Restart;
            loader.AddLoadStep(new Step("again", WaitAFrame));
            loader.Load();
        }
        loader.Completed += Restart;
        loader.Load();
        test.Run(0.1);
        Assert.Equal("0/0 completed 0/1 again 1/1 completed", Events);
    }

    [Fact]
    public void AbortRaisesNoEvents()
    {
        loader.AddLoadStep(new Step("endless", () => new TaskCompletionSource<StepResult>().Task));
        loader.Load();
        loader.Abort();
        test.Run(0.1);
        Assert.Equal("0/1", Events);
        loader.Load();
        // The aborted step has left the queue, so this load finds nothing to do and completes
        // inside the call, without a frame.
        Assert.Equal("0/1 0/0 completed", Events);
    }

    string Events => string.Join(' ', events);

    static async Task<StepResult> WaitAFrame()
    {
        await Frame.Next();
        return StepResult.Success;
    }
}
