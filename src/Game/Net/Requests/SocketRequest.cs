/*
 * Carries one game server request from sending to its callback. The response reaches
 * ConsoleSender, which calls SendCompleted or SendDataError, and these only store the outcome in
 * the state, response and error fields. The session polls CheckLoaded and then calls CallFinish,
 * which hands the stored outcome to the caller. An override of either handler has to end in
 * Complete or the base SendDataError, or the request stays uncompleted.
 */
using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Http;

namespace Emberhold.Game.Net.Requests;

/// <summary>
/// A game server request with string parameters and a JSON result. Created by <see cref="IServerRequestSender"/>, then
/// sent and completed by the session.
/// </summary>
public abstract class SocketRequest : Request, ISocketRequest
{
    static readonly JsonEncoder Json = new();

    readonly Action<SocketRequestResult>? callback;
    RequestStateResult state = RequestStateResult.Uncompleted;
    string response = "";
    string error = "";

    protected SocketRequest(
        Message message,
        IReadOnlyDictionary<string, string> parameters,
        Action<SocketRequestResult>? callback
    )
        : base("", "", parameters, 0)
    {
        Message = message;
        // Both handlers are virtual, so these delegates run the subclass's overrides. They are
        // only stored here, not called during construction.
        Callbacks = new ConsoleSender(SendCompleted, SendDataError);
        this.callback = callback;
    }

    enum RequestStateResult
    {
        Success,
        Failure,
        Uncompleted,
    }

    public Message Message { get; }

    public ICallbacks Callbacks { get; }

    public virtual bool CheckFail(string uid) => false;

    public override void Load() { }

    public override bool CheckLoaded() => state != RequestStateResult.Uncompleted;

    public override string GetResponse() => response;

    public override string GetError() => error;

    /// <summary>
    /// Hides the server's reason behind a fixed JSON text; the reason itself stays available
    /// through GetError.
    /// </summary>
    public virtual string GetErrorFail() => """{"error": "socket_error"}""";

    /// <summary>
    /// Call only once CheckLoaded returns true, because an uncompleted request throws here.
    /// </summary>
    public override void CallFinish()
    {
        var result = state switch
        {
            RequestStateResult.Success => new SocketRequestResult(true, GetResponse(), ""),
            RequestStateResult.Failure => new SocketRequestResult(false, "", GetErrorFail()),
            _ => throw new InvalidOperationException("SocketRequest::CallFinish called in an uncompleted state"),
        };
        callback?.Invoke(result);
    }

    protected static string ToJson(IValue value) => Encoding.UTF8.GetString(Json.Encode(value));

    protected static string ToJson(params ReadOnlySpan<(string Key, IValue Value)> entries)
    {
        // Keeps the entries in the order given. A repeated key makes Add throw.
        var items = new OrderedDictionary<string, IValue>();
        foreach (var (key, value) in entries)
            items.Add(key, value);
        return ToJson(new DictionaryValue(items));
    }

    /// <summary>Handles the server's response. May throw if it is malformed.</summary>
    protected virtual void SendCompleted(IValue value) => Complete(ToJson(("result", value)));

    /// <summary>Handles a server rejection or a delivery failure.</summary>
    protected virtual void SendDataError(IValue value)
    {
        AnalyticsService.TrackClientError($"{GetType().Name}: '{value}'");
        // Keeps the reason as text, falling back to the value's printed form if it is not a
        // string.
        error = value.AsString(value.ToString() ?? "");
        state = RequestStateResult.Failure;
    }

    protected void Complete(string response)
    {
        this.response = response;
        state = RequestStateResult.Success;
    }
}
