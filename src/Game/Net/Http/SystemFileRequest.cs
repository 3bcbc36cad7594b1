namespace Emberhold.Game.Net.Http;

/// <summary>A file read as if it had been asked of a server. It ends in the update that starts it.</summary>
public sealed class SystemFileRequest(
    string path,
    string requestId,
    IReadOnlyDictionary<string, string>? parameters,
    Action<string>? callback,
    Action<string>? callbackError
) : Request(path, requestId, parameters, 0)
{
    string result = "";

    public override void Load() => result = File.ReadAllText(Url);

    public override bool CheckLoaded() => true;

    public override string GetResponse() => result;

    public override string GetError() => "";

    public override void CallFinish()
    {
        callback?.Invoke(result);
        callbackError?.Invoke("");
    }
}
