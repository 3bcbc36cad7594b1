namespace Emberhold.Game.Telemetry;

/// <summary>Report of how a session ended.</summary>
/// <param name="DurationMs">Foreground time.</param>
/// <param name="IdleMsBeforeQuit">Idle time before the end; -1 if not applicable.</param>
/// <param name="IdleSubtype">The character's activity while idle.</param>
/// <param name="UnconfirmedSavesAtEnd">Saves the server had not confirmed.</param>
public readonly record struct SessionEndPayload(
    string Reason,
    long DurationMs,
    long IdleMsBeforeQuit,
    string IdleSubtype,
    int UnconfirmedSavesAtEnd
);

/// <summary>Receives each session end once.</summary>
public interface ISessionEndSink
{
    void Send(SessionEndPayload end);
}
