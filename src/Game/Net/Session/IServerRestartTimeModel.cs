namespace Emberhold.Game.Net.Session;

/// <summary>Knows when the server will restart.</summary>
public interface IServerRestartTimeModel
{
    /// <summary>It was announced, in milliseconds since 1970.</summary>
    event Action<long>? ChangeRestartTime;
}
