namespace Emberhold.Game.Telemetry;

/// <summary>Measures frame rate between entering and leaving a location.</summary>
public interface ILocationMeasurement
{
    /// <summary>Starts a measurement.</summary>
    /// <param name="location">The location's label in events.</param>
    void Enter(string location);

    /// <summary>Returns the frame statistics, or null and the reason why there are none.</summary>
    string? Leave(out string skipReason);

    /// <summary>Ends the measurement without a result, when the location is torn down.</summary>
    void End();
}
