/*
 * Runs the real login, request and session managers against a fake transport and gateway, with
 * failures drawn from a seeded Random so that a reported seed repeats its run. InjectFailures
 * takes 80 random steps, then Recover restores the network and steps on until the outcome is
 * acceptable. Frame moves requests, commands and server answers along, and Advance moves the
 * clocks. The fake server puts the uid it last authorized into each save, so comparing loaded with
 * login.UidSocket tells whether the save belongs to the current account.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Net;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.Game.Tests.Net;

/// <summary>
/// Fuzzes the session with outages, rejections, disconnects, pauses and account switches. Once the network recovers,
/// the player must be logged in with the right save or have seen an error dialog.
/// </summary>
public sealed class SessionFuzzTests : IGameFlow, IDisposable
{
    // For a long run: FUZZ_RUNS=20000 dotnet run -c Release --project tests/Game.Tests -- --filter-class '*SessionFuzzTests'
    static readonly int Runs = int.Parse(Environment.GetEnvironmentVariable("FUZZ_RUNS") ?? "300");

    readonly FakeTimeProvider time = new();
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("emberhold");
    readonly TestSession session = new();
    readonly TestDialogs dialogs = new();
    readonly World world;
    readonly RequestManager requests;
    readonly AuthenticationManager login;

    /// <summary>
    /// Decides how the gateway answers; the transport's IsUnreachable is kept at the opposite
    /// value.
    /// </summary>
    bool isServerUp = true;
    /// <summary>
    /// The server's answer to a login: "authorized", an error code, or "silence" for no answer.
    /// </summary>
    string authorizeResponse = "authorized";
    string authorizedUid = "";
    /// <summary>
    /// The uid found in the last save that the login manager delivered.
    /// </summary>
    string loaded = "";
    bool isPaused;

    public SessionFuzzTests()
    {
        FactoryManager.Init();
        world = new World(time);
        requests = new RequestManager(new GameBuild([]), new AnalyticsManager(), time);
        // Needed first, as the manager doesn't process requests before Init.
        requests.Init(null!);
        requests.Run(session.Manager);
        var storage = new AuthDataFileStorage(folder.FullName);
        login = new AuthenticationManager(requests, new AnalyticsManager(), dialogs, this, storage, time);
        login.OnGetData += save => loaded = save.GetString("data");
        // Lets commands stay pending over several frames, so that failures can strike between a
        // command and its effect.
        session.Transport.DefersCommands = true;
    }

    /// <summary>True while the disconnect dialog would be visible; any later session event dismisses it.</summary>
    bool IsDisconnectShown =>
        session.Events.FindLast(entry => !entry.StartsWith("time", StringComparison.Ordinal))?.StartsWith("closed")
        == true;

    bool IGameFlow.LoadCompleted => true;

    [Fact]
    public static void RecoversWithCorrectSaveAfterRandomFailures()
    {
        // Each seed gets a fresh instance, so no state carries over from one run to the next.
        for (var seed = 0; seed < Runs; seed++)
        {
            using var run = new SessionFuzzTests();
            run.InjectFailures(new Random(seed));
            Assert.True(run.Recover(), $"Seed {seed}: {string.Join(", ", run.session.Events)}");
        }
    }

    public void Dispose()
    {
        world.Dispose();
        folder.Delete(recursive: true);
    }

    void IGameFlow.RestartScene() { }

    void IGameFlow.ReloadProgress(DataNode save) { }

    Task IGameFlow.UnloadScene() => Task.CompletedTask;

    void InjectFailures(Random random)
    {
        login.ConnectAndAuthenticateToBtl("", "", "me", new StringValue("secret"), loadSave: true);
        for (var i = 0; i < 80; i++)
            switch (random.Next(14))
            {
                case 0:
                    // Gateway and transport fail or return together. The open connection is
                    // dropped as well, so the change is felt at once.
                    isServerUp = !isServerUp;
                    session.Transport.IsUnreachable = !isServerUp;
                    session.DropConnection();
                    break;
                case 1:
                    session.DropConnection();
                    break;
                case 2:
                    session.Transport.Fail();
                    break;
                case 3:
                    authorizeResponse = random.GetItems(
                        ["authorized", "already_connected", "restarting", "silence"],
                        1
                    )[0];
                    break;
                case 4:
                    Pause(!isPaused);
                    break;
                case 5:
                    Advance(random.Next(12_000));
                    break;
                // The player can retry only while the dialog is visible and the game isn't paused.
                // When a guard fails, the step becomes an ordinary frame.
                case 6 when IsDisconnectShown && !isPaused:
                    Retry();
                    break;
                // Switches the account only after the current save has loaded. The step number
                // makes each uid unique, so a late save for an earlier account can't pass for the
                // right one.
                case 7 when loaded == login.UidSocket:
                    login.LoadProgress($"friend {i}", "g2sABnNlY3JldA==");
                    break;
                // Covers at least six of the fourteen values, so that the session makes progress
                // between failures.
                default:
                    Frame(random.Next(2) == 0, random.Next(2) == 0);
                    break;
            }
    }

    bool Recover()
    {
        (isServerUp, session.Transport.IsUnreachable, authorizeResponse) = (true, false, "authorized");
        Pause(false);
        // Allows up to 1500 steps of 100 ms, which is 150 simulated seconds.
        for (var i = 0; i < 1500; i++)
        {
            // Dialogs shown during the failure phase count too, because the list isn't cleared in
            // between.
            if (dialogs.Shown.Count > 0 || (loaded == login.UidSocket && session.Manager.IsAuthenticated))
                return true;
            if (IsDisconnectShown)
                Retry();
            Advance(100);
            Frame(isNetworkFast: true, isGatewayFast: true);
        }
        return false;
    }

    void Pause(bool isPaused)
    {
        this.isPaused = isPaused;
        if (isPaused)
            session.Manager.Pause();
        else
            session.Manager.Unpause();
    }

    void Advance(int milliseconds)
    {
        // The session has a clock of its own, so both must move by the same amount.
        session.Advance(milliseconds);
        time.Advance(TimeSpan.FromMilliseconds(milliseconds));
    }

    void Retry()
    {
        // As the latest event, this hides the disconnect dialog until the session closes again.
        session.Events.Add("retry");
        session.Manager.ResetConnection();
        login.Connect();
    }

    /// <summary>
    /// Managers go first, so that the commands they issue can be sent and answered in this same
    /// frame. A slow network leaves commands in the transport's queue, and a slow gateway leaves
    /// its call pending.
    /// </summary>
    void Frame(bool isNetworkFast, bool isGatewayFast)
    {
        requests.OnUpdate();
        world.Tick();
        if (isNetworkFast)
            session.Transport.RunCommands();
        foreach (var message in session.TakeSent())
            Respond(message);
        // An empty string means that no gateway call is waiting.
        if (!isGatewayFast || session.PeekCall() == "")
            return;
        if (isServerUp)
            session.GiveChannel();
        else
            session.FailCall("busy");
    }

    void Respond(IValue message)
    {
        if (message[0].AsString() == "request")
        {
            // The ack repeats the request's id from message[1], by which the client matches it.
            var save = new DictionaryValue(new() { ["data"] = new StringValue(authorizedUid) });
            session.Receive(new StringValue("ack"), message[1], save);
        }
        else if (authorizeResponse == "authorized")
        {
            // In a login message, the second element is the uid.
            authorizedUid = message[1].AsString();
            session.Receive("authorized");
        }
        else if (authorizeResponse != "silence")
        {
            session.Receive("error", authorizeResponse);
        }
    }
}
