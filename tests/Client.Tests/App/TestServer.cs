/*
 * Connects a small web server, which hands out the start configuration and the packed references,
 * with a test session that stands in for the gateway and its channel. Nothing on the session is
 * answered by itself: a test calls Update once per frame, which first settles the pending gateway
 * calls and then replies to the messages sent over the channel. Tests steer it through Files, Load
 * and Die, and can inspect Calls afterwards.
 */
using System.Text;
using Emberhold.Framework.Content;
using Emberhold.Framework.Values;
using Emberhold.Game.Tests.Net;
using Emberhold.Platform.Assets;

namespace Emberhold.Client.Tests.App;

/// <summary>
/// In-process fake server with configurable responses and simulated outages. Only its files are served over real HTTP.
/// </summary>
public sealed class TestServer : IDisposable
{
    /// <summary>
    /// Static, so the references are read and packed once for all servers of a test run.
    /// </summary>
    static readonly byte[] References = ReferencesTree.Pack(
        ReferencesTree.Read(Path.Combine(Content.Folder, "references"))
    );

    readonly WebServer web;

    public TestServer()
    {
        // Looks the file up on each request, so a test can replace entries at any time. The first
        // character is the slash: "/config" finds "config". Files is still null here, because its
        // content needs the address of the running server.
        web = new WebServer(address =>
            Files!.TryGetValue(address[1..], out var file) ? WebServer.Response(200, file) : WebServer.Response(404, "")
        );
        Files = new Dictionary<string, byte[]>
        {
            ["config"] = Encoding.UTF8.GetBytes(
                $$"""
                {"versions": {"1": {
                    "platform": ["android"], "host_urls": ["{{web.Url}}gateway"],
                    "reference_urls": ["{{web.Url}}references"], "show_patch_note": false, "ftue_dialog": 2
                } } }
                """
            ),
            ["references"] = References,
        };
    }

    public string StartUrl => web.Url + "config";

    public Dictionary<string, byte[]> Files { get; }

    public TestSession Session { get; } = new();

    /// <summary>Response to the save request: "ack" or "fail" with a value, or "dies" to drop the connection.</summary>
    public (string Answer, IValue Value) Load { get; set; } = ("ack", new NullValue());

    /// <summary>All gateway calls so far, with their credentials.</summary>
    public List<string> Calls { get; } = [];

    /// <summary>Answers all requests sent since the last frame.</summary>
    public void Update(double seconds)
    {
        // Each branch answers the call it peeked at. A branch that did not would meet the same
        // call again and loop forever.
        while (Session.PeekCall() is { Length: > 0 } call)
        {
            Calls.Add(call);
            // The order matters: an outage fails all calls, "generate" needs no credentials
            // because it hands them out, and any other call must end with the token given there.
            if (Session.Transport.IsUnreachable)
                Session.FailCall("lost_connection");
            else if (call == "generate")
                Session.AckCall("""{"uid":"me","token":"g2sABnNlY3JldA=="}""");
            else if (!call.EndsWith(" g2sABnNlY3JldA=="))
                Session.FailCall("unauthenticated");
            else
                Session.GiveChannel();
        }
        // A message holds its kind, then an id that the reply must repeat, then the request with
        // its name first. Kinds without a case are ignored.
        foreach (var message in Session.TakeSent())
            switch (message[0].AsString())
            {
                // Stands before the other request cases, so that any request drops the connection
                // in this mode.
                case "request" when Load.Answer == "dies":
                    Die();
                    break;
                case "authorize":
                    Session.Receive("authorized");
                    Session.ReceiveTime((long)(seconds * 1000));
                    break;
                case "request" when message[2][0].AsString() == "google_get":
                    Session.Receive(new StringValue(Load.Answer), message[1], Load.Value);
                    break;
                case "request":
                    Session.Receive(new StringValue("ack"), message[1], new StringValue("ok"));
                    break;
            }
    }

    public void Die()
    {
        // Set before the drop, so that a reconnect triggered by it already fails. Nothing in this
        // class sets it back.
        Session.Transport.IsUnreachable = true;
        Session.DropConnection();
    }

    public void Dispose() => web.Dispose();
}
