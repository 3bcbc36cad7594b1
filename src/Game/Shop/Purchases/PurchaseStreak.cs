using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Purchases;

/// <summary>
/// Counts store purchases that are at least one interval apart, and rewards five of them. Late purchases use up the
/// streak's lifetime. All state is in player resources.
/// </summary>
public sealed class PurchaseStreak
{
    public const int PurchasesCount = 5;

    readonly Player player;
    readonly IReadOnlyList<IReward> rewards;
    readonly IResource progress;
    readonly IResource rewardIndex;
    readonly IResource rotationTime;
    readonly IResource lastPurchaseTime;
    readonly IResource lifeTime;

    public PurchaseStreak(Player player, IReadOnlyList<IReward> rewards)
    {
        (this.player, this.rewards) = (player, rewards);
        progress = player.Resource("daily_purchase_progress");
        rewardIndex = player.Resource("daily_purchase_reward_index");
        rotationTime = player.Resource("daily_purchase_last_reward_time");
        lastPurchaseTime = player.Resource("daily_purchase_last_purchase_time");
        lifeTime = player.Resource("daily_purchase_life_time");
        if (rewardIndex.GetAmount() < 0)
            rewardIndex.SetAmount(RandomSource.World.Range(0, rewards.Count));
        Update();
    }

    public int Progress => progress.GetAmount().ToInt();

    public bool CanClaim => Progress >= PurchasesCount;

    /// <summary>The saved index wraps, because the list may have become shorter.</summary>
    public IReward Reward => rewards[rewardIndex.GetAmount().ToInt() % rewards.Count];

    public double SecondsToRotation => Interval - Now % Interval;

    /// <summary>Negative once the next purchase is overdue.</summary>
    public double SecondsToNextPurchase => Interval - (Now - lastPurchaseTime.GetAmount().ToLong());

    public double SecondsToLive => lifeTime.GetAmount() + Math.Min(0, SecondsToNextPurchase);

    long Interval => Math.Max(1, player.Resource("daily_purchase_interval").GetAmount().ToLong());

    long Now => player.TimeNow.ToLong();

    /// <summary>Ends an overdue streak, and rotates the reward while none is running.</summary>
    public void Update()
    {
        if (CanClaim || (Progress > 0 && SecondsToLive > 0))
            return;
        if (rotationTime.GetAmount() <= Now)
        {
            rewardIndex.SetAmount((rewardIndex.GetAmount().ToInt() + 1) % rewards.Count);
            rotationTime.SetAmount(Now + SecondsToRotation);
        }
        Reset(progress, 0);
        Reset(lastPurchaseTime, 0);
        Reset(lifeTime, 3 * Interval);
    }

    public void CountPurchase()
    {
        Update();
        if (Progress > 0)
        {
            if (SecondsToNextPurchase >= 1)
                return;
            lifeTime.SetAmount(SecondsToLive);
        }
        progress.SetAmount(Progress + 1);
        lastPurchaseTime.SetAmount(player.TimeNow);
    }

    /// <summary>If the reward throws, it stays claimable.</summary>
    public bool TryClaim()
    {
        if (!CanClaim)
            return false;
        Reward.Award(player);
        progress.SetAmount(0);
        Update();
        return true;
    }

    // Every write marks the save dirty.
    static void Reset(IResource resource, double amount)
    {
        if (resource.GetAmount() != amount)
            resource.SetAmount(amount);
    }
}
