using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Http;

namespace Emberhold.Game.Net.Requests;

/// <summary>
/// One message to the game server, made from texts, whose answer its caller gets as JSON text. The session sends it and
/// finishes it; nobody but <see cref="IServerRequestSender"/> makes one.
/// </summary>
public abstract class SocketRequest : Request, ISocketRequest
{
    private static readonly JsonEncoder Json = new();

    private readonly Action<SocketRequestResult>? _callback;
    private RequestStateResult _state = RequestStateResult.Uncompleted;
    private string _response = "";
    private string _error = "";

    protected SocketRequest(
        Message message,
        IReadOnlyDictionary<string, string> parameters,
        Action<SocketRequestResult>? callback
    )
        : base("", "", parameters, 0)
    {
        Message = message;
        Callbacks = new ConsoleSender(SendCompleted, SendDataError);
        _callback = callback;
    }

    private enum RequestStateResult
    {
        Success,
        Failure,
        Uncompleted,
    }

    public Message Message { get; }

    public ICallbacks Callbacks { get; }

    public virtual bool CheckFail(string uid) => false;

    public override void Load() { }

    public override bool CheckLoaded() => _state != RequestStateResult.Uncompleted;

    public override string GetResponse() => _response;

    public override string GetError() => _error;

    public virtual string GetErrorFail() => """{"error": "socket_error"}""";

    public override void CallFinish()
    {
        var result = _state switch
        {
            RequestStateResult.Success => new SocketRequestResult(true, GetResponse(), ""),
            RequestStateResult.Failure => new SocketRequestResult(false, "", GetErrorFail()),
            _ => throw new InvalidOperationException("SocketRequest::CallFinish called in an uncompleted state"),
        };
        _callback?.Invoke(result);
    }

    protected static string ToJson(IValue value) => Encoding.UTF8.GetString(Json.Encode(value));

    protected static string ToJson(params ReadOnlySpan<(string Key, IValue Value)> entries)
    {
        var items = new OrderedDictionary<string, IValue>();
        foreach (var (key, value) in entries)
            items.Add(key, value);
        return ToJson(new DictionaryValue(items));
    }

    /// <summary>The server's answer. What cannot be read may throw.</summary>
    protected virtual void SendCompleted(IValue value) => Complete(ToJson(("result", value)));

    /// <summary>The server's refusal, or why the request never got there.</summary>
    protected virtual void SendDataError(IValue value)
    {
        AnalyticsService.TrackClientError($"{GetType().Name}: '{value}'");
        _error = value.AsString(value.ToString() ?? "");
        _state = RequestStateResult.Failure;
    }

    protected void Complete(string response)
    {
        _response = response;
        _state = RequestStateResult.Success;
    }
}
