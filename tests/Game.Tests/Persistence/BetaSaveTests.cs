/*
 * Checks that beta play works on its own copy of the saves and never uploads it. `Play` simulates
 * one launch: it sets the mode, applies a scheduled operation, loads, and optionally adds coins
 * and tries to send them. The test chains launches over one folder and one `options` store, so
 * each expected number depends on the launches before it.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Preferences;
using Xunit;
using static Emberhold.Game.Persistence.BetaSaveMigration;

namespace Emberhold.Game.Tests.Persistence;

public sealed class BetaSaveTests
{
    readonly string folder = SavedGame.NewFolder();
    readonly PreferenceStore options = new();

    int Play(bool isBeta, int addedCoins)
    {
        BetaMode.IsActive = isBeta;
        ApplyPendingOp(folder, options);
        using var game = new SavedGame(folder).Begin();
        var coins = game.Player.Coins;
        if (addedCoins == 0)
            return coins;
        game.Player.Set(coins + addedCoins);
        CryptoManager.ScheduleSendSaveToServer();
        // In beta this must fail, and the closing path below must not send anything either.
        Assert.Equal(!isBeta, game.Finish(game.Saves.ForceStageAndSendAsync()).Success);
        game.Advance(60);
        if (isBeta)
            game.Finish(game.Saves.SendBeforeClosing());
        Assert.Equal(isBeta ? 0 : 1, game.Sent.Count);
        return game.Player.Coins;
    }

    [Fact]
    public void BetaStartsFromCopyAndLeavesNormalSavesUntouched()
    {
        // Normal play reaches 5, beta copies that and adds 10, and normal play resumes at 5 + 1 =
        // 6.
        Assert.Equal(5, Play(isBeta: false, 5));
        Assert.Equal(15, Play(isBeta: true, 10));
        Assert.Equal(6, Play(isBeta: false, 1));
        Assert.Equal(15, Play(isBeta: true, 0));

        SchedulePendingOp(PendingOp.LoadProdIntoBeta, options);
        // Block the copy: the old saves remain, and the next launch retries.
        var obstacle = FolderIn(folder) + ".new";
        File.WriteAllText(obstacle, "");
        Assert.Equal(15, Play(isBeta: true, 0));
        File.Delete(obstacle);
        Assert.Equal(6, Play(isBeta: true, 0));
        Assert.False(options.Has(PrefsKey));
        Assert.NotEmpty(Directory.GetFiles(FolderIn(folder), "*.crc"));

        SchedulePendingOp(PendingOp.ResetBeta, options);
        // The reset is carried out even though this launch is not a beta one.
        Assert.Equal(6, Play(isBeta: false, 0));
        Assert.False(Directory.Exists(FolderIn(folder)));
    }
}
