namespace Emberhold.Game.Net.Session;

/// <summary>Tracks the scheduled server restart.</summary>
public interface IServerRestartTimeModel
{
    /// <summary>Raised with the announced restart time in Unix milliseconds.</summary>
    event Action<long>? ChangeRestartTime;
}
