/*
 * Checks how a daily purchase streak grows, runs out and pays its reward. Play feeds purchases to
 * a new streak on a clock that starts at 1000 with intervals of 100 seconds, and the tests then
 * read the progress, the time left and the claim.
 */
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Shop.Purchases;
using Xunit;

namespace Emberhold.Game.Tests.Shop;

public sealed class PurchaseStreakTests : ShopFixture
{
    /// <param name="times">Purchase times in intervals; the last entry is the time of the check.</param>
    [Theory]
    [InlineData(new[] { 0, 0.5, 0.5 }, 1, 300)]
    [InlineData(new[] { 0, 1.5, 1.5 }, 2, 250)]
    [InlineData(new[] { 0, 3.5 }, 1, 50)]
    [InlineData(new[] { 0, 4.0 }, 0, 300)]
    [InlineData(new[] { 0, 1, 9, 9.0 }, 1, 300)]
    public void LatePurchasesUseUpTheStreak(double[] times, int progress, double lifeTime)
    {
        // A purchase covers its own interval, and lateness after that eats into 300 seconds of
        // life. Bought at 0 and 1.5, the second is 50 late and leaves 250; a lone purchase has 50
        // left at 3.5 and is lost at 4.
        var streak = Play(times);

        Assert.Equal(progress, streak.Progress);
        Assert.Equal(
            lifeTime,
            progress > 0 ? streak.SecondsToLive : Player.Resource("daily_purchase_life_time").GetAmount()
        );
    }

    [Fact]
    public void CompletedStreakWaitsSurvivesAFailedRewardAndPaysOnce()
    {
        // Five purchases complete the streak, which is still claimable at interval 99, long after
        // an unfinished one would have run out.
        var streak = Play([0, 1, 2, 3, 4, 99]);
        Break();
        Assert.Throws<InvalidOperationException>(() => streak.TryClaim());
        Break(false);

        // The tuple is evaluated from left to right, so the first claim pays and the second finds
        // nothing.
        Assert.Equal((true, false, "0 0 1"), (streak.TryClaim(), streak.TryClaim(), Got));
    }

    PurchaseStreak Play(double[] times)
    {
        Player.Resource("daily_purchase_interval").SetAmount(100);
        var streak = new PurchaseStreak(Player, [Game.References.Rewards["c"]]);
        foreach (var time in times[..^1])
        {
            At(1000 + 100 * time);
            streak.CountPurchase();
        }
        // The last entry just moves the clock and updates the streak; it is not a purchase.
        At(1000 + 100 * times[^1]);
        streak.Update();
        return streak;
    }
}
