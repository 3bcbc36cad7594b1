namespace Emberhold.Game.Net.Http;

/// <summary>
/// A polled request: <see cref="Load"/> starts it, <see cref="CheckLoaded"/> is called each frame until true, and
/// <see cref="CallFinish"/> then invokes the callbacks.
/// </summary>
public abstract class Request
{
    protected Request(
        string baseAddress,
        string requestId,
        IReadOnlyDictionary<string, string>? parameters,
        double maxTime
    )
    {
        MaxTime = maxTime;
        MaxTimeOut = maxTime == 0 ? 60 : maxTime;
        RequestId = requestId;
        Url = baseAddress + requestId;
        Parameters = parameters ?? new Dictionary<string, string>();
    }

    public double MaxTime { get; }

    public string Url { get; }

    public string RequestId { get; }

    /// <summary>In seconds, truncated. Less than one second disables the timeout.</summary>
    protected double MaxTimeOut { get; init; }

    protected IReadOnlyDictionary<string, string> Parameters { get; }

    public abstract void Load();

    public abstract bool CheckLoaded();

    public abstract string GetResponse();

    public abstract string GetError();

    public abstract void CallFinish();
}
