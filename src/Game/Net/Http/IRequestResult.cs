namespace Emberhold.Game.Net.Http;

/// <summary>What whoever waits for a GET reads of it when it is over.</summary>
public interface IRequestResult
{
    WebResult Result { get; }

    string? ResponseText { get; }

    bool IsTimeOut { get; }

    long ResponseCode { get; }

    string? ErrorText { get; }
}
