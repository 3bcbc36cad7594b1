/*
 * Checks when local saves are written, what they contain and what survives a failure. Most tests
 * change the player in one SavedGame, dispose it, then open a second one on the same folder and
 * compare what it loads. Disposing does not save, so the second fixture sees only what the manager
 * had already written. Save markers count the issued saves and show whether a step wrote at all.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence;
using Emberhold.Game.Persistence.Slots;
using Xunit;

namespace Emberhold.Game.Tests.Persistence;

public sealed class SavingTests
{
    readonly string folder = SavedGame.NewFolder();

    /// <summary>
    /// Relaunches the game on the same folder and returns the coins it loads, or 0 if there is no
    /// save. Call it after the previous fixture is disposed.
    /// </summary>
    int SavedCoins()
    {
        using var game = new SavedGame(folder);
        return game.Player.Coins;
    }

    /// <summary>
    /// The first change is saved at 0.1 s with marker 1. The change after it is still waiting at
    /// 2.1 s and is written at 3.1 s with marker 2, so the delay between autosaves lies between 2
    /// and 3 seconds. That save also holds the third change, made while waiting.
    /// </summary>
    [Fact]
    public void AutosavesAfterDelay()
    {
        using (var game = new SavedGame(folder).Begin())
        {
            Assert.Null(game.Loaded);
            game.Player.Set(1);
            game.Locations["home"].Trees = 7;
            game.Advance(0.1);
            game.Player.Set(2);
            game.Advance(2);
            Assert.True(CryptoManager.Dirty);
            game.Player.Set(3);
            game.Advance(1);
            Assert.False(CryptoManager.Dirty);
            // Nothing changed: nothing is written.
            game.Advance(10);
            Assert.Equal(2, game.Saves.LastIssuedSaveMarker);
        }
        using var next = new SavedGame(folder);
        Assert.Equal((3, 7), (next.Player.Coins, next.Locations["home"].Trees));
        Assert.Equal(2, next.Saves.LastIssuedSaveMarker);
    }

    /// <summary>
    /// The running save holds 1 coin, and the second call returns false because it does not queue
    /// behind it. The change to 2 coins must leave the flag set, or no later autosave would pick it
    /// up.
    /// </summary>
    [Fact]
    public void ChangeDuringSaveKeepsDirtyFlag()
    {
        using (var game = new SavedGame(folder).Begin())
        {
            game.Player.Set(1);
            var save = game.Saves.StartSaveAsync(forceAwait: false);
            game.Player.Set(2);
            Assert.False(game.Finish(game.Saves.StartSaveAsync(forceAwait: false)));
            Assert.True(game.Finish(save));
            Assert.True(CryptoManager.Dirty);
        }
        Assert.Equal(1, SavedCoins());
    }

    /// <summary>
    /// The location is fetched before the waits, so its text is saved and cached by the time Trees
    /// changes. Closing therefore has to write although the flag is clear, and must not reuse the
    /// cached text.
    /// </summary>
    [Fact]
    public void ClosingWritesEveryChange()
    {
        using (var game = new SavedGame(folder).Begin())
        {
            game.Player.Set(1);
            game.Advance(1);
            var cached = game.Locations["home"];
            game.Advance(10);
            game.Advance(10);
            // Neither marks the save dirty nor invalidates the cache.
            cached.Trees = 5;
            Assert.True(game.Finish(game.Saves.SaveBeforeClosing()));
        }
        using var next = new SavedGame(folder);
        Assert.Equal(5, next.Locations["home"].Trees);
    }

    /// <summary>
    /// While the session is open, autosaves do nothing and a forced save waits. The session's own
    /// save takes marker 1 with 2 coins; the forced one runs after the release and takes marker 2
    /// with the 3 coins set meanwhile. The second Dispose checks that releasing twice does no harm.
    /// </summary>
    [Fact]
    public void ExclusiveSessionBlocksOtherSaves()
    {
        using (var game = new SavedGame(folder).Begin())
        {
            var session = game.Finish(game.Saves.GetSaveExclusiveSession());
            game.Player.Set(1);
            game.Advance(10);
            Assert.Equal(0, game.Saves.LastIssuedSaveMarker);
            var forced = game.Saves.ForceStageAndSendAsync();
            game.Player.Set(2);
            Assert.Equal(new ImmediateSaveResult(true, 1), game.Finish(session.ImmediateSaveAsync()));
            Assert.False(forced.IsCompleted);
            game.Player.Set(3);
            session.Dispose();
            session.Dispose();
            Assert.Equal(new SaveStageResult(true, 2), game.Finish(forced));
        }
        Assert.Equal(3, SavedCoins());
    }

    /// <param name="failures">Number of attempts that hit an I/O error.</param>
    [Theory]
    [InlineData("auto", 1, "100")]
    [InlineData("forced", 2, "100 200")]
    [InlineData("exclusive", 2, "100 200")]
    [InlineData("exclusive", 3, "100 200")]
    public void TransientWriteErrorIsRetriedWithSameMarker(string caller, int failures, string delays)
    {
        // A save gets three attempts with delays of 100 and 200 ms between them, so three failures
        // use them up.
        var succeeds = failures < 3;
        using (var game = new SavedGame(folder).Begin())
        {
            using var log = new CapturedLog();
            var attempts = 0;
            // Relies on each attempt serializing the player again: the counter then equals the
            // attempt number, and the obstacle goes away just before the first attempt meant to
            // succeed.
            game.Player.OnSave = _ =>
            {
                // A file in place of the folder makes the write fail.
                if (++attempts == 1)
                {
                    // This delete is not recursive and works only because nothing has been saved
                    // in the folder yet.
                    Directory.Delete(folder);
                    File.WriteAllText(folder, "");
                }
                if (attempts > failures)
                    File.Delete(folder);
            };
            game.Player.Set(1);
            var success = caller switch
            {
                "auto" => game.Finish(game.Saves.StartSaveAsync(forceAwait: false)),
                "forced" => game.Finish(game.Saves.ForceStageAndSendAsync()).Success,
                _ => game.Finish(game.Finish(game.Saves.GetSaveExclusiveSession()).ImmediateSaveAsync()).Success,
            };
            // With three failures the hook never gets to remove the file, and the relaunch below
            // needs the path to be free.
            if (!succeeds)
                File.Delete(folder);
            // The marker is 1 even after several attempts, because a retry reuses it. After a
            // final failure the flag is set again, so the change is not lost.
            Assert.Equal((succeeds, 1, !succeeds), (success, game.Saves.LastIssuedSaveMarker, CryptoManager.Dirty));
            Assert.Equal(delays, string.Join(' ', game.RetryDelays));
            Assert.Equal(succeeds ? 0 : 1, game.Messages.Count);
            Assert.Equal(failures, log.Lines.Count(line => line.EndsWith("error: 'save_error_write_file'")));
        }
        Assert.Equal(succeeds ? 1 : 0, SavedCoins());
    }

    /// <summary>
    /// The block is set from inside serialization, when the save has already begun. It ends with
    /// false, keeps the change dirty and writes no log line or message, since this is not an error.
    /// </summary>
    [Fact]
    public void HardPreventDuringSaveCancelsItSilently()
    {
        using (var game = new SavedGame(folder).Begin())
        {
            using var log = new CapturedLog();
            game.Player.OnSave = _ => game.Saves.SetHardPreventSave(true);
            game.Player.Set(1);
            Assert.False(game.Finish(game.Saves.StartSaveAsync(forceAwait: false)));
            Assert.True(CryptoManager.Dirty);
            Assert.Empty(log.Lines.Concat(game.Messages));
        }
        Assert.Equal(0, SavedCoins());
    }

    [Theory]
    [InlineData(false, "fresh", -1)]
    [InlineData(true, "recovered_stale", 0)]
    public void FirstSaveReportsPreviousSlotSize(bool hasEmptySlots, string reason, int size)
    {
        // The empty files must exist before the fixture is created, because its constructor reads
        // the folder.
        for (var i = 0; hasEmptySlots && i < 5; i++)
            File.WriteAllText($"{folder}/aforr200000{i}.sdat", "");
        using var game = new SavedGame(folder).Begin();
        using var log = new CapturedLog();
        game.Finish(game.Saves.StartSaveAsync(forceAwait: false));
        // Only the first save reports a previous size, so the second must add no log line. The
        // size is -1 when there was no slot file and 0 when the file was empty.
        game.Finish(game.Saves.StartSaveAsync(forceAwait: false));
        Assert.EndsWith($"prev_size_bytes={size}", Assert.Single(log.Lines));
        Assert.Equal(reason, game.Saves.Catalogue.FromScratchReason);

        game.Saves.Catalogue.Clear();
        Assert.Equal(new(5, 0, 5, 0), game.Saves.Catalogue.LoadSavedPlayer().Diagnostics);
    }

    /// <summary>
    /// The save is still running when DeleteAll is called; if deletion did not wait, the save could
    /// put a file back afterwards. The stored login goes too, except in beta mode, where it stays.
    /// </summary>
    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "ada")]
    public void DeleteAllWaitsForTheRunningSaveAndKeepsASharedLogin(bool isBeta, string uid)
    {
        BetaMode.IsActive = isBeta;
        var login = AuthDataFileStorage.In(folder);
        login.SaveSocketAuth("ada", new StringValue("token"));
        using var game = new SavedGame(folder).Begin();
        var save = game.Saves.StartSaveAsync(forceAwait: false);

        game.Finish(Task.WhenAll(save, game.Saves.DeleteAll()));

        Assert.False(SaveDataCatalogue.HasPersistedSave(game.Saves.SaveFolder));
        Assert.Equal(uid, login.GetSocketAuth().Uid);
    }

    /// <summary>
    /// Once blocked, neither the autosave nor the save on closing may write, so the relaunch finds
    /// the 1 coin saved before.
    /// </summary>
    [Fact]
    public void HardPreventKeepsPreviousSave()
    {
        using (var game = new SavedGame(folder).Begin())
        {
            game.Player.Set(1);
            game.Advance(1);
            game.Player.Set(2);
            game.Saves.SetHardPreventSave(true);
            game.Advance(10);
            Assert.False(game.Finish(game.Saves.SaveBeforeClosing()));
        }
        Assert.Equal(1, SavedCoins());
    }

    /// <summary>
    /// Two ways to fail: a stray brace that spoils the written text without an exception in the
    /// hook, and an exception thrown by the hook. Each is paired with the start of the expected log
    /// text.
    /// </summary>
    public static TheoryData<string, Action<ISerializeWriter>> SerializationFailures =>
        new()
        {
            { "save_error_bytes_convert: ", writer => writer.WriteValue("}".ToCharArray()) },
            {
                "save_error_to_json: The player cannot be saved",
                _ => throw new InvalidOperationException("The player cannot be saved")
            },
        };

    [Theory]
    [MemberData(nameof(SerializationFailures))]
    public void FailedSerializationKeepsPreviousSave(string error, Action<ISerializeWriter> fail)
    {
        using (var game = new SavedGame(folder).Begin())
        {
            game.Player.Set(1);
            game.Advance(1);
            // Capturing starts after the good save, so the first line belongs to the failure.
            using var log = new CapturedLog();
            game.Player.OnSave = fail;
            game.Player.Set(2);
            // Gives autosave ten chances to fail again, yet the player may see only one message.
            for (var i = 0; i < 10; i++)
                game.Advance(100);
            Assert.True(CryptoManager.Dirty);
            Assert.Contains(error, log.Lines[0]);
            Assert.Single(game.Messages);
        }
        Assert.Equal(1, SavedCoins());
    }
}
