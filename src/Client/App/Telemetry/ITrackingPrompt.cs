namespace Emberhold.Client.App.Telemetry;

/// <summary>The operating system's consent prompt for cross-app ad tracking.</summary>
public interface ITrackingPrompt
{
    bool IsAvailable { get; }

    /// <summary>Returns true if the player consents.</summary>
    Task<bool> Show();

    /// <summary>Shows the alert that leads to the system's tracking settings.</summary>
    void DisplayTrackingAccessAlert();
}

/// <summary>Desktop implementation: no prompt and no tracking.</summary>
public sealed class IdfaManager : ITrackingPrompt
{
    public bool IsAvailable => false;

    public Task<bool> Show() => Task.FromResult(false);

    public void DisplayTrackingAccessAlert() { }
}
