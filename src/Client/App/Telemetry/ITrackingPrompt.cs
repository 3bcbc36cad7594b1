namespace Emberhold.Client.App.Telemetry;

/// <summary>The system's question whether advertisers may follow the player from one program to the next.</summary>
public interface ITrackingPrompt
{
    bool IsAvailable { get; }

    /// <summary>Gives whether he allows it.</summary>
    Task<bool> Ask();
}

/// <summary>The desktop has no such question: nobody is asked, and nobody followed.</summary>
public sealed class NoTrackingPrompt : ITrackingPrompt
{
    public bool IsAvailable => false;

    public Task<bool> Ask() => Task.FromResult(false);
}
