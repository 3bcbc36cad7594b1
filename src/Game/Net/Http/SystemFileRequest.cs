/*
 * Loads a file's text synchronously in Load, so CheckLoaded can report completion at once and
 * CallFinish can deliver the stored text and error. The path is the base address joined with the
 * request id.
 */
namespace Emberhold.Game.Net.Http;

/// <summary>Reads a local file through the request API. Finishes in the update that starts it.</summary>
public sealed class SystemFileRequest(
    string path,
    string requestId,
    IReadOnlyDictionary<string, string>? parameters,
    Action<string>? callback,
    Action<string>? callbackError
) : Request(path, requestId, parameters, 0)
{
    string result = "";
    string error = "";

    public override void Load()
    {
        try
        {
            result = File.ReadAllText(Url);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The result stays empty here; other exception types leave Load.
            error = exception.Message;
        }
    }

    public override bool CheckLoaded() => true;

    public override string GetResponse() => result;

    public override string GetError() => error;

    public override void CallFinish()
    {
        // Both run, and the one that does not apply receives an empty string.
        callback?.Invoke(result);
        callbackError?.Invoke(error);
    }
}
