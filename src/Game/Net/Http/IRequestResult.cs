namespace Emberhold.Game.Net.Http;

/// <summary>The outcome of a finished GET request.</summary>
public interface IRequestResult
{
    WebResult Result { get; }

    string? ResponseText { get; }

    bool IsTimeOut { get; }

    long ResponseCode { get; }

    string? ErrorText { get; }
}
