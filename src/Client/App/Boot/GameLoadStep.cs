using Emberhold.Game.Core;

namespace Emberhold.Client.App.Boot;

/// <param name="FailReason">A word for reports; none when it went well.</param>
public readonly record struct StepResult(string? FailReason)
{
    public static StepResult Success => default;

    public bool IsSuccess => FailReason is null;

    public static StepResult Fatal(string failReason) => new(failReason);
}

/// <summary>One thing that has to be done before the game can be played. It runs once.</summary>
public abstract class GameLoadStep
{
    /// <summary>By this name it stands in reports.</summary>
    public abstract string StepId { get; }

    /// <summary>Off for what the game can be played without.</summary>
    protected virtual bool CanBlockBoot => true;

    /// <summary>Whatever goes wrong in it comes out as a result; only a cancelled wait throws.</summary>
    public async Task<StepResult> ExecuteAsync(CancellationToken token)
    {
        try
        {
            var result = await RunAsync().WaitAsync(token);
            if (result.IsSuccess || CanBlockBoot)
                return result;
            AnalyticsService.TrackClientError($"boot_step '{StepId}' non_fatal:{result.FailReason}");
        }
        catch (Exception fault) when (fault is not OperationCanceledException || !token.IsCancellationRequested)
        {
            AnalyticsService.TrackException(fault);
            if (CanBlockBoot)
                return StepResult.Fatal($"legacy_exception:{fault.GetType().Name}");
        }
        return StepResult.Success;
    }

    protected abstract Task<StepResult> RunAsync();
}

/// <summary>One that is done at once.</summary>
public abstract class GameLoadStepSync : GameLoadStep
{
    protected abstract void Run();

    protected sealed override Task<StepResult> RunAsync()
    {
        Run();
        return Task.FromResult(StepResult.Success);
    }
}

/// <summary>Keeps the place of a service that only phones have.</summary>
public sealed class UnavailableServiceStep(string stepId, string service) : GameLoadStepSync
{
    public override string StepId => stepId;

    protected override void Run() => AnalyticsService.TrackClientLog($"{stepId}: {service} not available");
}

/// <summary>Keeps the place of a part of the game that is still to come.</summary>
public sealed class StepToCome(string stepId, string what) : GameLoadStepSync
{
    public override string StepId => stepId;

    protected override void Run() => AnalyticsService.TrackClientLog($"{stepId}: {what} are still to come");
}
