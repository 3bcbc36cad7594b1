/*
 * Runs the subscription's activate or cancel action on the player, at once if the store is
 * initialized and otherwise when it reports that it is.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Shop.Payments;

/// <summary>Copies the store's subscription state into the player when a scene starts, or as soon as the store is ready.</summary>
public sealed class SubscriptionWatcher(PaymentsManager payments, Player player, AnalyticsManager analytics)
    : IDisposable
{
    public void Init()
    {
        if (payments.IsInitialized())
            CheckSubscription();
        else
            payments.OnInitializedComplete += CheckSubscription;
    }

    /// <summary>
    /// Has no effect if Init found the store ready and never subscribed.
    /// </summary>
    public void Dispose() => payments.OnInitializedComplete -= CheckSubscription;

    void CheckSubscription()
    {
        if (!payments.ActiveSubscription)
        {
            player.References.Actions["energy_subscription_cancel"].Make(player, Arguments.None);
            return;
        }
        var expiry = player.Resources["energy_subscription_expire_time"];
        // The saved expiry only moves forward. Going from 0 to 1000 is saved without an extension
        // event, going from 1000 to 2000 also sends one, and 1500 after 2000 changes nothing.
        if (expiry.GetAmount() < payments.SubscriptionExpireTime)
        {
            if (expiry.GetAmount() > 0)
                analytics.SubscriptionExtend();
            expiry.SetAmount(payments.SubscriptionExpireTime);
        }
        player.References.Actions["energy_subscription_activate"].Make(player, Arguments.None);
    }
}
