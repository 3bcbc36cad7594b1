using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Requests;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class SocketRequestTests
{
    private const string SocketError = """{"error": "socket_error"}""";

    private static readonly Dictionary<string, string> Parameters = new()
    {
        ["crc"] = "-7",
        ["uid"] = "me",
        ["data"] = "123456789",
    };

    private readonly List<SocketRequestResult> _results = [];

    public SocketRequestTests() => FactoryManager.Init();

    [Theory]
    [InlineData("load", """["google_get",-7]""")]
    [InlineData("save", """["google_set",-7,"123456789",3421780262]""")]
    public void SaysWhatItWantsOnTheWire(string id, string expected) =>
        Assert.Equal(expected, Json(Build(id).Message.To(new ReplicationSettings())));

    [Theory]
    [InlineData("load", true, "null", true, "{}")]
    [InlineData("load", true, """{"data":"x"}""", true, """{"data":"x"}""")]
    [InlineData("load", false, "\"invalid_checksum\"", true, """{"error":"invalid_checksum"}""")]
    [InlineData("load", false, "\"load_lock\"", false, "load_lock")]
    [InlineData("save", true, "\"ok\"", true, "ok")]
    [InlineData("save", false, "\"cooldown\"", false, "cooldown")]
    // An answer that makes no sense must not leave the caller waiting.
    [InlineData("save", true, "[1]", false, "invalid_format")]
    public void TellsItsCallerHowItEnded(string id, bool isAck, string answer, bool success, string text)
    {
        var request = Build(id);
        Assert.False(request.CheckLoaded());
        var value = new JsonDecoder().Decode(Encoding.UTF8.GetBytes(answer));
        if (isAck)
            request.Callbacks.Ack(value);
        else
            request.Callbacks.Fail(value);
        Assert.True(request.CheckLoaded());
        request.CallFinish();
        Assert.Equal([new SocketRequestResult(success, success ? text : "", success ? "" : text)], _results);
    }

    [Fact]
    public void ASaveBelongsToItsPlayer()
    {
        Assert.False(Build("save").CheckFail("me"));
        Assert.True(Build("save").CheckFail("somebody"));
        Assert.Equal(SocketError, Build("save").GetErrorFail());
    }

    private static string Json(IValue value) => Encoding.UTF8.GetString(new JsonEncoder().Encode(value));

    private SocketRequest Build(string id) =>
        FactoryManager.Factory.Build<SocketRequest>(id, Parameters, (Action<SocketRequestResult>)_results.Add);
}
