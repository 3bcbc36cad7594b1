using Emberhold.Game.Core;

namespace Emberhold.Client.App.Boot;

/// <summary>Outcome of a boot step.</summary>
/// <param name="FailReason">Short code for reports; null on success.</param>
public readonly record struct StepResult(string? FailReason)
{
    public static StepResult Success => default;

    public bool IsSuccess => FailReason is null;

    public static StepResult Fatal(string failReason) => new(failReason);
}

/// <summary>One step of the boot sequence. Runs once.</summary>
public abstract class GameLoadStep
{
    /// <summary>Identifies the step in logs and reports.</summary>
    public abstract string StepId { get; }

    /// <summary>False for optional steps, whose failure does not stop the boot.</summary>
    protected virtual bool CanBlockBoot => true;

    /// <summary>Runs the step and turns exceptions into a result. Only cancellation throws.</summary>
    public async Task<StepResult> ExecuteAsync(CancellationToken token)
    {
        try
        {
            var result = await RunAsync().WaitAsync(token);
            if (result.IsSuccess || CanBlockBoot)
                return result;
            AnalyticsService.TrackClientError($"boot_step '{StepId}' non_fatal:{result.FailReason}");
        }
        catch (Exception exception) when (exception is not OperationCanceledException || !token.IsCancellationRequested)
        {
            AnalyticsService.TrackException(exception);
            if (CanBlockBoot)
                return StepResult.Fatal($"legacy_exception:{exception.GetType().Name}");
        }
        return StepResult.Success;
    }

    protected abstract Task<StepResult> RunAsync();
}

/// <summary>A boot step that completes synchronously.</summary>
public abstract class GameLoadStepSync : GameLoadStep
{
    protected abstract void Run();

    protected sealed override Task<StepResult> RunAsync()
    {
        Run();
        return Task.FromResult(StepResult.Success);
    }
}
