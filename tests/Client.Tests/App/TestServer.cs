using System.Net;
using System.Net.Sockets;
using System.Text;
using Emberhold.Framework.Content;
using Emberhold.Framework.Values;
using Emberhold.Game.Tests.Net;
using Emberhold.Platform.Assets;

namespace Emberhold.Client.Tests.App;

/// <summary>
/// A server that answers at once and never leaves the process, but for the files that it serves over HTTP. What it answers
/// can be changed, and it can die.
/// </summary>
public sealed class TestServer : IDisposable
{
    static readonly byte[] References = ReferencesTree.Pack(
        ReferencesTree.Read(Path.Combine(Content.Folder, "references"))
    );

    readonly HttpListener listener = new();
    readonly string address;

    public TestServer()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        address = $"http://{probe.LocalEndpoint}/";
        probe.Stop();
        listener.Prefixes.Add(address);
        listener.Start();
        Files = new Dictionary<string, byte[]>
        {
            ["config"] = Encoding.UTF8.GetBytes(
                $$"""
                {"versions": {"1": {
                    "platform": ["android"], "host_urls": ["{{address}}gateway"],
                    "reference_urls": ["{{address}}references"], "show_patch_note": false, "ftue_dialog": 2
                } } }
                """
            ),
            ["references"] = References,
        };
        Task.Run(Serve);
    }

    public string StartUrl => address + "config";

    public Dictionary<string, byte[]> Files { get; }

    public TestSession Session { get; } = new();

    /// <summary>How it answers the request for the player's save: "ack" or "fail", and with what; or it "dies" of it.</summary>
    public (string Answer, IValue Value) Load { get; set; } = ("ack", new NullValue());

    /// <summary>Answers all that was asked since the last frame.</summary>
    public void Update(double seconds)
    {
        while (Session.TakeCall() is { Length: > 0 } call)
            if (Session.Transport.IsDead)
                Session.Refuse("lost_connection");
            else if (call == "generate")
                Session.Answer("""{"uid":"me","token":"g2sABnNlY3JldA=="}""");
            else
                Session.GiveChannel();
        foreach (var message in Session.TakeSent())
            switch (message[0].AsString())
            {
                case "request" when Load.Answer == "dies":
                    Die();
                    break;
                case "authorize":
                    Session.Say("authorized");
                    Session.SayTime((long)(seconds * 1000));
                    break;
                case "request" when message[2][0].AsString() == "google_get":
                    Session.Say(new StringValue(Load.Answer), message[1], Load.Value);
                    break;
                case "request":
                    Session.Say(new StringValue("ack"), message[1], new StringValue("ok"));
                    break;
            }
    }

    public void Die()
    {
        Session.Transport.IsDead = true;
        Session.Break();
    }

    public void Dispose() => listener.Close();

    async Task Serve()
    {
        try
        {
            while (true)
            {
                var context = await listener.GetContextAsync();
                var isThere = Files.TryGetValue(context.Request.Url!.AbsolutePath[1..], out var file);
                context.Response.StatusCode = isThere ? 200 : 404;
                context.Response.Close(file ?? [], willBlock: true);
            }
        }
        catch (Exception end) when (end is HttpListenerException or ObjectDisposedException)
        {
            // Closed.
        }
    }
}
