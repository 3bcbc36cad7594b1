namespace Emberhold.Game.Telemetry;

/// <summary>Watches how smooth the game runs from entering a place to leaving it.</summary>
public interface ILocationMeasurement
{
    /// <param name="location">As it is called in events.</param>
    void Enter(string location);

    /// <summary>Gives how it ran, or none and the reason why nobody can say.</summary>
    string? Leave(out string skipReason);

    /// <summary>Gives nothing: nobody has left the place, but it is gone.</summary>
    void End();
}
