namespace Emberhold.Game.Net.Http;

/// <summary>
/// Something asked of a server: started with <see cref="Load"/>, polled once a frame with <see cref="CheckLoaded"/>
/// until that is true, then ended with <see cref="CallFinish"/>, which tells whoever asked.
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

    /// <summary>In seconds, of which the whole ones count; none of them means no time-out.</summary>
    protected double MaxTimeOut { get; init; }

    protected IReadOnlyDictionary<string, string> Parameters { get; }

    public abstract void Load();

    public abstract bool CheckLoaded();

    public abstract string GetResponse();

    public abstract string GetError();

    public abstract void CallFinish();
}
