using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Net.Requests;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class SocketRequestTests
{
    const string SocketError = """{"error": "socket_error"}""";

    static readonly Dictionary<string, string> Parameters = new()
    {
        ["crc"] = "-7",
        ["uid"] = "me",
        ["data"] = "123456789",
        ["social_uid"] = "player",
        ["social_auth_key"] = "c2ln",
        ["salt"] = "c2FsdA==",
        ["timestamp"] = "5",
    };

    readonly List<SocketRequestResult> results = [];

    public SocketRequestTests() => FactoryManager.Init();

    [Theory]
    [InlineData("load", """["google_get",-7]""")]
    [InlineData("save", """["google_set",-7,"123456789",3421780262]""")]
    [InlineData("get_google", """["google_get_binding","c2ln"]""")]
    [InlineData("bind_google", """["google_bind","c2ln"]""")]
    [InlineData("unbind_google", """["google_unbind","c2ln"]""")]
    [InlineData("get_gc", """["apple_get_binding","player","sig","salt",5]""")]
    [InlineData("bind_gc", """["apple_bind","player","sig","salt",5]""")]
    [InlineData("unbind_gc", """["apple_unbind","player","sig","salt",5]""")]
    public void SerializesExpectedMessage(string id, string expected) =>
        Assert.Equal(expected, Json(Build(id).Message.To(new ReplicationSettings())));

    [Theory]
    [InlineData("load", true, "null", true, "{}")]
    [InlineData("load", true, """{"data":"x"}""", true, """{"data":"x"}""")]
    [InlineData("load", false, "\"invalid_checksum\"", true, """{"error":"invalid_checksum"}""")]
    [InlineData("load", false, "\"load_lock\"", false, "load_lock")]
    [InlineData("save", true, "\"ok\"", true, "ok")]
    [InlineData("save", false, "\"cooldown\"", false, "cooldown")]
    [InlineData("get_google", true, """["friend","key"]""", true, """{"uid":"friend","auth":"a2V5"}""")]
    [InlineData("get_google", false, "\"not_found\"", true, """{"error":"not_found"}""")]
    [InlineData("get_google", false, "\"busy\"", false, SocketError)]
    [InlineData("get_google", true, "{}", false, SocketError)]
    [InlineData("bind_google", true, "5", true, """{"result":5}""")]
    // A malformed response must still complete the request.
    [InlineData("save", true, "[1]", false, "invalid_format")]
    public void MapsResponseToResult(string id, bool isAck, string response, bool success, string text)
    {
        var request = Build(id);
        Assert.False(request.CheckLoaded());
        var value = new JsonDecoder().Decode(Encoding.UTF8.GetBytes(response));
        if (isAck)
            request.Callbacks.Ack(value);
        else
            request.Callbacks.Fail(value);
        Assert.True(request.CheckLoaded());
        request.CallFinish();
        Assert.Equal([new SocketRequestResult(success, success ? text : "", success ? "" : text)], results);
    }

    [Fact]
    public void SaveIsRejectedForAnotherAccount()
    {
        Assert.False(Build("save").CheckFail("me"));
        Assert.True(Build("save").CheckFail("somebody"));
        Assert.Equal(SocketError, Build("save").GetErrorFail());
    }

    static string Json(IValue value) => Encoding.UTF8.GetString(new JsonEncoder().Encode(value));

    SocketRequest Build(string id) =>
        FactoryManager.Factory.Build<SocketRequest>(id, Parameters, (Action<SocketRequestResult>)results.Add);
}
