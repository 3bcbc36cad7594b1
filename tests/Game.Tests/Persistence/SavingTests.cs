using Emberhold.Framework.Data;
using Emberhold.Game.Persistence;
using Xunit;

namespace Emberhold.Game.Tests.Persistence;

public sealed class SavingTests
{
    readonly string folder = SavedGame.NewFolder();

    int SavedCoins()
    {
        using var game = new SavedGame(folder);
        return game.Player.Coins;
    }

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

    [Fact]
    public void ClosingWritesUnsavedChanges()
    {
        using (var game = new SavedGame(folder).Begin())
        {
            game.Player.Set(1);
            game.Advance(1);
            var cached = game.Locations["home"];
            game.Advance(10);
            game.Advance(10);
            // A change that neither invalidates the cache nor marks the save dirty.
            cached.Trees = 5;
            CryptoManager.BumpVersion();
            game.Advance(10);
            Assert.True(game.Finish(game.Saves.SaveBeforeClosing()));
            var marker = game.Saves.LastIssuedSaveMarker;
            Assert.True(game.Finish(game.Saves.SaveBeforeClosing()));
            Assert.Equal(marker, game.Saves.LastIssuedSaveMarker);
        }
        using var next = new SavedGame(folder);
        Assert.Equal(5, next.Locations["home"].Trees);
    }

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
            Assert.Equal(new SaveStageResult(true, 1), game.Finish(session.ImmediateSaveAsync()));
            Assert.False(forced.IsCompleted);
            game.Player.Set(3);
            session.Dispose();
            session.Dispose();
            Assert.Equal(new SaveStageResult(true, 2), game.Finish(forced));
        }
        Assert.Equal(3, SavedCoins());
    }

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

    public static TheoryData<string, Action<ISerializeWriter>> SerializationFailures =>
        new()
        {
            { "broken text", writer => writer.WriteValue("}".ToCharArray()) },
            { "a fault", _ => throw new InvalidOperationException("The player cannot be saved") },
        };

    [Theory]
    [MemberData(nameof(SerializationFailures))]
    public void FailedSerializationKeepsPreviousSave(string description, Action<ISerializeWriter> fail)
    {
        using (var game = new SavedGame(folder).Begin())
        {
            game.Player.Set(1);
            game.Advance(1);
            game.Player.OnSave = fail;
            game.Player.Set(2);
            for (var i = 0; i < 10; i++)
                game.Advance(100);
            Assert.True(CryptoManager.Dirty, description);
            Assert.Single(game.Messages);
        }
        Assert.Equal(1, SavedCoins());
    }
}
