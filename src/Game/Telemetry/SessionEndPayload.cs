namespace Emberhold.Game.Telemetry;

/// <summary>How a run of the game ended.</summary>
/// <param name="DurationMs">How long the game was in front of the player.</param>
/// <param name="IdleMsBeforeQuit">How long he had done nothing; -1 where that does not matter.</param>
/// <param name="IdleSubtype">What his character did meanwhile.</param>
/// <param name="UnconfirmedSavesAtEnd">Saves that the server has not taken.</param>
public readonly record struct SessionEndPayload(
    string Reason,
    long DurationMs,
    long IdleMsBeforeQuit,
    string IdleSubtype,
    int UnconfirmedSavesAtEnd
);

/// <summary>Is told how runs of the game ended, each once.</summary>
public interface ISessionEndSink
{
    void Send(SessionEndPayload end);
}
