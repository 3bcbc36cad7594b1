namespace Emberhold.Client.App.Telemetry;

/// <summary>The operating system's consent prompt for cross-app ad tracking.</summary>
public interface ITrackingPrompt
{
    bool IsAvailable { get; }

    /// <summary>Returns true if the player consents.</summary>
    Task<bool> Ask();
}

/// <summary>Desktop implementation: no prompt and no tracking.</summary>
public sealed class NoTrackingPrompt : ITrackingPrompt
{
    public bool IsAvailable => false;

    public Task<bool> Ask() => Task.FromResult(false);
}
