/*
 * Checks when a staged save is uploaded, how rejections are retried and which saves count as
 * confirmed. Each test starts with one save, marker 1, that is staged locally but not uploaded.
 * Uploads start either from ScheduleSendSaveToServer followed by a frame, or from a direct call to
 * TrySendSaveToServer or SendBeforeClosing. Tests replace the fixture's Respond to play the
 * server, then compare Sent, which holds the attempts, with confirmed, which holds the accepted
 * markers.
 */
using System.Text.RegularExpressions;
using Emberhold.Framework.Compression;
using Emberhold.Framework.Data;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Persistence;
using Emberhold.Game.Persistence.Slots;
using Xunit;

namespace Emberhold.Game.Tests.Persistence;

public sealed class SendingTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so every case has its own folder and
    /// markers start again from 1.
    /// </summary>
    readonly SavedGame game = new SavedGame(SavedGame.NewFolder()).Begin();
    readonly List<double> confirmed = [];

    public SendingTests()
    {
        game.Saves.OnSavePushedToServer += confirmed.Add;
        Change(1);
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Stages a save with the next marker and does not upload it. The assertion stops the test
    /// early if the save was refused.
    /// </summary>
    void Change(int coins)
    {
        game.Player.Set(coins);
        Assert.True(game.Finish(game.Saves.StartSaveAsync(forceAwait: false)));
    }

    static SocketRequestResult Rejection(string reason) => new(false, "", reason);

    /// <summary>
    /// An upload scheduled while sending is disabled is kept, and goes out once sending is enabled
    /// again.
    /// </summary>
    [Fact]
    public void UploadsStagedSaveOnlyWhenScheduled()
    {
        game.Advance(1);
        Assert.Empty(game.Sent);
        CryptoManager.ScheduleSendSaveToServer();
        game.Saves.SetServerSendEnabled(false);
        game.Advance(1);
        Assert.Empty(game.Sent);
        game.Saves.SetServerSendEnabled(true);
        game.Advance(1);
        var sent = SaveText.Read(SavePacker.Unpack(System.Text.Encoding.ASCII.GetBytes(Assert.Single(game.Sent))));
        Assert.Equal((1, 1), (sent.GetNode("player").GetInt("coins"), sent.GetNode("player").GetInt("save_marker")));
        Assert.Equal([1], confirmed);

        // The upload is not encrypted.
        Assert.Equal("", sent.GetNode("player").GetString("socket_auth"));
        var slot = game.Saves.Catalogue.LoadSavedPlayer().Saves[0].Save;
        Assert.Equal("secret", slot.GetNode("player").GetString("socket_auth"));

        // A later save is not uploaded unless an upload is scheduled again.
        Change(2);
        game.Advance(60);
        Assert.Single(game.Sent);
    }

    /// <summary>The numbers are the seconds between attempts while the server keeps rejecting.</summary>
    [Theory]
    [InlineData("cooldown", 10, 10, 10)]
    [InlineData("save_lock", 10, 10, 10)]
    [InlineData("load_lock", 1, 1, 1)]
    [InlineData("migration_lock", 1, 1, 1)]
    [InlineData("invalid_checksum", 0.2, 0.8, 1.8)]
    [InlineData("""{"error": "socket_error"}""", 0.2, 0.8, 1.8)]
    public void RetryDelayDependsOnRejectionReason(string reason, double first, double second, double third)
    {
        game.Respond = () => Task.FromResult(Rejection(reason));
        CryptoManager.ScheduleSendSaveToServer();
        // Triggers the first attempt while using almost no time, so the delays below are measured
        // from it.
        game.Advance(0.001);
        foreach (var delay in (double[])[first, second, third])
        {
            var before = game.Sent.Count;
            if (reason == "invalid_checksum")
            {
                // A fresh save replaces the rejected one.
                Assert.True(CryptoManager.Dirty);
                Change(5);
            }
            // Brackets each delay: for 10 seconds, nothing is sent after 9.99 and one attempt has
            // been made after 10.01. The growing delays follow 0.2 times the square of the attempt
            // number: 0.2, 0.8, 1.8.
            game.Advance(delay - 0.01);
            Assert.Equal(before, game.Sent.Count);
            game.Advance(0.02);
            Assert.Equal(before + 1, game.Sent.Count);
        }
        Assert.Empty(confirmed);
    }

    /// <param name="responses">The server's response to each attempt.</param>
    [Theory]
    [InlineData(3, "error ok", true, "")]
    [InlineData(3, "throw throw ok", true, "")]
    [InlineData(3, "error error error", false, "result=retries_exhausted attempts=3")]
    [InlineData(3, "error throw error", false, "")]
    [InlineData(3, "error invalid_checksum", false, "result=invalid_checksum attempts=2")]
    [InlineData(3, "error save_lock", false, "")]
    [InlineData(1, "throw", false, "")]
    [InlineData(0, "", false, "")]
    public void OneCallRetriesOnlyUnexplainedErrors(int maxAttempts, string responses, bool expected, string report)
    {
        using var log = new CapturedLog();
        var queue = responses.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // The fixture records the upload before asking for a response, so the first call reads
        // index 0. An exception here leaves SendRequestAsync directly and not through a failed
        // task.
        game.Respond = () =>
            queue[game.Sent.Count - 1] switch
            {
                "ok" => Task.FromResult(new SocketRequestResult(true, "ok", "")),
                "throw" => throw new IOException("No socket"),
                var reason => Task.FromResult(Rejection(reason)),
            };
        // Plain errors and exceptions are retried until maxAttempts is reached, while
        // invalid_checksum and save_lock end the call at once. With 0 attempts nothing is sent and
        // the result is false.
        Assert.Equal(expected, game.Finish(game.Saves.TrySendSaveToServer(forceAwait: true, maxAttempts)));
        Assert.Equal(queue.Length, game.Sent.Count);
        Assert.Equal(queue.Count(response => response == "throw"), log.Lines.Count(line => line.Contains("No socket")));
        // A regex without a match has an empty Value, so an empty report means that no such line
        // was logged.
        Assert.Equal(report, Regex.Match(string.Join('\n', log.Lines), @"result=\w+ attempts=\d").Value);
    }

    /// <summary>
    /// The second call comes 9.9 seconds after the first upload and returns false without sending;
    /// at 10.1 seconds the cooldown is over.
    /// </summary>
    [Fact]
    public void DirectUploadRespectsCooldown()
    {
        Assert.True(game.Finish(game.Saves.TrySendSaveToServer(forceAwait: true)));
        Change(2);
        game.Advance(9.9);
        Assert.False(game.Finish(game.Saves.TrySendSaveToServer(forceAwait: true)));
        game.Advance(0.2);
        Assert.True(game.Finish(game.Saves.TrySendSaveToServer(forceAwait: true)));
        Assert.Equal(2, game.Sent.Count);
    }

    /// <summary>
    /// Markers 2 and 3 are staged while marker 1 is still waiting for its response. The next upload
    /// follows without being scheduled again, but only after the cooldown, and carries just the
    /// latest save, so marker 2 is never confirmed by itself.
    /// </summary>
    [Fact]
    public void SaveStagedDuringUploadIsSentNext()
    {
        var response = new TaskCompletionSource<SocketRequestResult>();
        game.Respond = () => response.Task;
        CryptoManager.ScheduleSendSaveToServer();
        game.Advance(0.1);
        Change(2);
        Change(3);
        response.SetResult(new(true, "ok", ""));
        game.Advance(0.1);
        Assert.Equal((1, 2), (game.Saves.LastConfirmedSaveMarker, game.Saves.UnconfirmedSaves - 1));
        Assert.Single(game.Sent);
        game.Advance(10.1);
        Assert.Equal([1, 3], confirmed);
        Assert.Equal(0, game.Saves.UnconfirmedSaves);
    }

    /// <summary>
    /// Marker 2 goes out right after marker 1, without the ten-second wait. With a server that
    /// never answers, closing is still waiting at 1.4 seconds and gives up by 1.6, leaving marker 3
    /// unconfirmed.
    /// </summary>
    [Fact]
    public void FinalUploadSkipsCooldownAndTimesOut()
    {
        CryptoManager.ScheduleSendSaveToServer();
        game.Advance(0.1);
        Change(2);
        game.Finish(game.Saves.SendBeforeClosing());
        Assert.Equal([1, 2], confirmed);
        Assert.Equal(0, game.Saves.UnconfirmedSaves);

        Change(3);
        game.Respond = () => new TaskCompletionSource<SocketRequestResult>().Task;
        var closing = game.Saves.SendBeforeClosing();
        game.Frame(1.4);
        Assert.False(closing.IsCompleted);
        game.Frame(0.2);
        game.Finish(closing);
        Assert.Equal(1, game.Saves.UnconfirmedSaves);
    }

    /// <summary>
    /// The uid changes while the upload is under way, so even a successful response confirms
    /// nothing. A newly scheduled upload must not send the old player's data under the new uid
    /// either.
    /// </summary>
    [Fact]
    public void ResponseForPreviousPlayerIsIgnored()
    {
        var response = new TaskCompletionSource<SocketRequestResult>();
        game.Respond = () => response.Task;
        CryptoManager.ScheduleSendSaveToServer();
        game.Advance(0.1);
        game.Player.Uid = "somebody";
        response.SetResult(new(true, "ok", ""));
        game.Advance(0.1);
        Assert.Empty(confirmed);
        // The staged save belongs to the previous player.
        CryptoManager.ScheduleSendSaveToServer();
        game.Advance(60);
        Assert.Single(game.Sent);
    }

    /// <summary>
    /// KeepServerSave blocks both routes, the scheduled upload and the direct call, so nothing
    /// reaches the server.
    /// </summary>
    [Fact]
    public void CorruptServerSaveIsNotOverwritten()
    {
        game.Saves.KeepServerSave();
        CryptoManager.ScheduleSendSaveToServer();
        game.Advance(60);
        Assert.False(game.Finish(game.Saves.TrySendSaveToServer(forceAwait: true)));
        Assert.Empty(game.Sent);
    }
}
