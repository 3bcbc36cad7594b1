using System.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Platform.Frames;

namespace Emberhold.Client.App.Boot;

/// <summary>
/// Takes the game through its steps, one at a time, when it starts and whenever it begins anew. The first step that fails
/// ends it; those behind it wait for the next call.
/// </summary>
public sealed class GameLoader
{
    readonly Queue<GameLoadStep> steps = [];
    readonly Dictionary<string, long> stepDurations = [];
    readonly Stopwatch cycle = new();
    CancellationTokenSource? cancellation;
    GameLoadStep? current;

    /// <summary>Nothing is left to do.</summary>
    public event Action? Completed;

    /// <summary>The step and why.</summary>
    public event Action<string, string>? BootFailed;

    public event Action<string, StepResult>? StepDone;

    /// <summary>How many steps are done, and of how many.</summary>
    public event Action<int, int>? Progress;

    public long LastLoadTotalMs => cycle.ElapsedMilliseconds;

    /// <summary>Milliseconds of each step since the last start.</summary>
    public IReadOnlyDictionary<string, long> LastLoadStepDurations => stepDurations;

    public void AddLoadStep(GameLoadStep step) => steps.Enqueue(step);

    /// <summary>Begins, unless it is at work: then what was added meanwhile is done in the same go.</summary>
    public void Load()
    {
        if (cancellation is null)
            Run().Forget();
    }

    /// <summary>Ends it without a word.</summary>
    public void Abort() => cancellation?.Cancel();

    /// <summary>Whoever hears of the end may begin anew at once.</summary>
    async Task Run()
    {
        if (await RunSteps() is var (stepId, reason))
            BootFailed?.Invoke(stepId, reason);
        else
            Completed?.Invoke();
    }

    async Task<(string StepId, string Reason)?> RunSteps()
    {
        using var source = cancellation = new CancellationTokenSource();
        try
        {
            stepDurations.Clear();
            cycle.Restart();
            var done = 0;
            Progress?.Invoke(done, steps.Count);
            while (steps.TryDequeue(out current))
            {
                var begun = Stopwatch.GetTimestamp();
                var result = await current.ExecuteAsync(source.Token);
                stepDurations[current.StepId] = (long)Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
                StepDone?.Invoke(current.StepId, result);
                if (result.FailReason is { } reason)
                    return (current.StepId, reason);
                done++;
                Progress?.Invoke(done, done + steps.Count);
            }
            cycle.Stop();
            return null;
        }
        catch (Exception fault) when (fault is not OperationCanceledException)
        {
            // Somebody who listens has failed. The player must not wait for ever.
            AnalyticsService.TrackException(fault);
            return (current?.StepId ?? "", $"exception:{fault.GetType().Name}");
        }
        finally
        {
            current = null;
            cancellation = null;
        }
    }
}
