using System.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Boot;

/// <summary>
/// Runs the queued boot steps in order, at startup and on every restart. The first failure stops the run; the remaining
/// steps stay queued for the next call.
/// </summary>
public sealed class GameLoader
{
    readonly Queue<GameLoadStep> steps = [];
    readonly Dictionary<string, long> stepDurations = [];
    readonly Stopwatch runTimer = new();
    CancellationTokenSource? cancellation;
    GameLoadStep? current;

    /// <summary>Raised when the queue is empty.</summary>
    public event Action? Completed;

    /// <summary>Raised with the step id and the failure reason.</summary>
    public event Action<string, string>? BootFailed;

    public event Action<string, StepResult>? StepDone;

    /// <summary>Raised with the completed and total step counts.</summary>
    public event Action<int, int>? Progress;

    public long LastLoadTotalMs => runTimer.ElapsedMilliseconds;

    /// <summary>Duration of each step of the last run, in milliseconds.</summary>
    public IReadOnlyDictionary<string, long> LastLoadStepDurations => stepDurations;

    public void AddLoadStep(GameLoadStep step) => steps.Enqueue(step);

    /// <summary>Starts a run. If one is in progress, it picks up the newly queued steps instead.</summary>
    public void Load()
    {
        if (cancellation is null)
            Run().Forget();
    }

    /// <summary>Cancels the run without raising any event.</summary>
    public void Abort() => cancellation?.Cancel();

    /// <summary>Raises the final event after cleanup, so a handler may start a new run.</summary>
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
            runTimer.Restart();
            var done = 0;
            Progress?.Invoke(done, steps.Count);
            while (steps.TryDequeue(out current))
            {
                var startTimestamp = Stopwatch.GetTimestamp();
                var result = await current.ExecuteAsync(source.Token);
                stepDurations[current.StepId] = (long)Stopwatch.GetElapsedTime(startTimestamp).TotalMilliseconds;
                StepDone?.Invoke(current.StepId, result);
                if (result.FailReason is { } reason)
                    return (current.StepId, reason);
                done++;
                Progress?.Invoke(done, done + steps.Count);
            }
            runTimer.Stop();
            return null;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // An event handler threw. Report a failure so the loading screen does not hang.
            AnalyticsService.TrackException(exception);
            return (current?.StepId ?? "", $"exception:{exception.GetType().Name}");
        }
        finally
        {
            current = null;
            cancellation = null;
        }
    }
}
